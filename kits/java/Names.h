#pragma once

#include <string>
#include <string_view>

// What both sides of the bridge call the same.
namespace javaside {

inline constexpr std::string_view kPlatform = "common/platform";
inline constexpr std::string_view kFirebase = "com/zyr/google/ZyrFirebaseAnalytics";
inline constexpr std::string_view kBinaryFiles = "com/plumvale/engine/BinaryFiles";
inline constexpr std::string_view kAdLayer = "com/facebook/appevents/a/AdUtils";

// A signature in short: "(SIZ)S" with S for a text and [I, [B for lists of ints and bytes.
inline std::string signature(std::string_view shortForm) {
    std::string full;
    for (const char letter : shortForm) {
        if (letter == 'S')
            full += "Ljava/lang/String;";
        else
            full += letter;
    }
    return full;
}

// Methods of kPlatform whose bodies lie in the game. The game provides them like any other method; the Java side calls
// them on the engine thread only, never inside a call from the game.
namespace native {
inline constexpr std::string_view kHasDeviceId = "nativeIsCorvaneHasDeviceId";                        // ()Z
inline constexpr std::string_view kDeviceIdFound = "nativeCorvaneRequestInterstitialAdMapCallback";   // (S)V
inline constexpr std::string_view kInterstitialCallback = "nativeCorvaneInterstitialAdCallback";      // (S)V
inline constexpr std::string_view kHasInterstitial = "nativeIsHasCorvaneInterstitialAd";              // (S)Z
inline constexpr std::string_view kSendMessage = "nativeSendMessage2Cpp";                             // (SS)V
inline constexpr std::string_view kRemoteConfigFetched = "nativeRemoteConfigFetchComplete";           // ()V
inline constexpr std::string_view kSourceFound = "nativeInstallSourceFound";                          // (SSSSFI)V
}   // namespace native

// The same for the ad layer. A text as the first argument is the ad key.
namespace adnative {
inline constexpr std::string_view kClass = "com/facebook/appevents/a/AdJniHelper";

struct Native {
    std::string_view name, signature;
};
inline constexpr Native kStartLoading{"nativeOnAdStartLoading", "(S)V"};
inline constexpr Native kLoaded{"nativeOnAdLoaded", "(S)V"};
inline constexpr Native kLoadError{"nativeOnAdLoadError", "(SZS)V"};   // no fill, else the text says why
inline constexpr Native kLost{"nativeOnChangeLoadedState2Failed", "(S)V"};
inline constexpr Native kContinue{"onSdkAdContinue", "(S)V"};
inline constexpr Native kShown{"nativeOnAdShow", "(S)V"};
inline constexpr Native kClicked{"nativeOnAdClicked", "(S)V"};
inline constexpr Native kClosed{"nativeOnAdClosed", "(S)V"};
inline constexpr Native kRewarded{"nativeOnVideoAdRewardGot", "(S)V"};   // before the close
inline constexpr Native kPriceReady{"nativeCallbackOnPriceReady", "(SF)V"};
inline constexpr Native kPriceError{"nativeCallbackOnPriceError", "(SS)V"};
inline constexpr Native kEncryptedPrice{"nativeCallbackOnGotEncryptCPM", "(SS)V"};
inline constexpr Native kPauseByAd{"nativeOnPauseGameByAd", "()V"};
inline constexpr Native kBidRequest{"nativeOnGoogleBidRequest", "(IIIII)V"};
inline constexpr Native kBidResponse{"nativeOnGoogleBidResponse", "(III)V"};
inline constexpr Native kConsent{"nativeOnUpdateCanRequestAds", "(ZZ)V"};   // it could be asked for; it is given
}   // namespace adnative

}   // namespace javaside
