#pragma once

// Where installs keep their retention figures in the Java side's store.
namespace retentionkeys {

inline constexpr char kIntervalLoginDay[] = "ReturnIntervalLoginDay2";
inline constexpr char kLastLoginDay[] = "ReturnLastLoginDay";
inline constexpr char kLastToldDay[] = "ReturnLastToldDay";
inline constexpr char kExitTime[] = "ReturnExitGameSec";
inline constexpr char kServerLoginDate[] = "ReturnServerLoginDate2";
inline constexpr char kSendDay[] = "ReturnIntervalSendDay2";
inline constexpr char kLevelType[] = "return_levelType";
inline constexpr char kDeviceInfoSent[] = "c01_sdi";
inline constexpr char kDeviceIdSent[] = "c0_isgif";
inline constexpr char kLoginsForDay[] = "c1_nfd";
inline constexpr char kSecondsForDay[] = "c2_sfd";
inline constexpr char kReturnArray[] = "ZYRReturnArray";
inline constexpr char kIntSpares[] = "ZYRIntSpare";
inline constexpr char kStringSpares[] = "ZYRStringSpare";
inline constexpr char kIsImported[] = "c999_ifod";

// Of the code before; each but the first two is followed by a day or an index.
namespace older {
inline constexpr char kFirstVersion[] = "ReturnFirstVersionCode";
inline constexpr char kClientLoginDay[] = "ReturnClientLoginDay2";
inline constexpr char kUseTime[] = "ReturnUseTime_";
inline constexpr char kLogins[] = "ReturnLoginDay_";
inline constexpr char kReturnArray[] = "ReturnUnitLoginDay2_";
inline constexpr char kIntSpares[] = "Return_IntSpareList_";
inline constexpr char kStringSpares[] = "Return_StringSpareList_";
}   // namespace older

// Of the other phone system. The last two are JSON: texts of numbers by day.
namespace ios {
inline constexpr char kFirstVersion[] = "ZYRFirstVersion";
inline constexpr char kFirstDay[] = "ZYRFirstDate";
inline constexpr char kSendDay[] = "ZYRSendedDate";
inline constexpr char kSeconds[] = "ZYRSecForDays";
inline constexpr char kLogins[] = "ZYRNumForDays";
}   // namespace ios

}   // namespace retentionkeys
