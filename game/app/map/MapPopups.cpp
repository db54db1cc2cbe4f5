#include "game/app/map/MapPopups.h"

#include "engine/app/Stage.h"
#include "engine/base/Json.h"
#include "engine/controls/EditBox.h"
#include "engine/files/Files.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/Addresses.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"
#include "game/zyr_utils/tools/Chance.h"

#include <string>
#include <utility>

using namespace engine;
using zyrutils::answering;
using zyrutils::VorbelNotifyData;

namespace mappopups {

namespace {

namespace notify {
constexpr std::string_view kSetVariables = "初始化程序变量";
constexpr std::string_view kStartLevelTapped = "开始关卡按钮点击了";
constexpr std::string_view kConfirmTapped = "确认按钮点击了";
constexpr std::string_view kLikeTapped = "赞按钮点击了";
constexpr std::string_view kDislikeTapped = "踩按钮点击了";
constexpr std::string_view kSuggestName = "初始化随机名字";
constexpr std::string_view kNameEntered = "用户名编辑完成";
}   // namespace notify

void open(const char* windowName, const char* file, zyrutils::Notified notified) {
    Node* parent = MapUIController::getInstance()->getTopNode();
    if (!parent) return;
    auto* popup = zyrutils::VorbelPopupLayer::create(windowName, file, {}, std::move(notified));
    parent->add(popup);
    popup->popup();
}

void fill(const VorbelNotifyData& data, const char* variable, const char* textKey) {
    data.vorbelManager->setCoderDataVar(variable, MultiLanguageManager::getInstance()->getContent(textKey));
}

void suggestName(const VorbelNotifyData& data) {
    auto* box = dynamic_cast<EditBox*>(data.node);
    const Json names = Json::parse(files().text("randomNames.json"));
    if (box && names.size() > 0) box->setText(names[zyrutils::randomInt(0, int(names.size()) - 1)].toText());
}

}   // namespace

void startLevel() {
    if (Levels::getInstance()->openHomeLevel() == Levels::Opening::broken) AudioPlayer::getInstance()->resumeMapBGM();
}

void notEnoughStars() {
    const auto describe = [](const VorbelNotifyData& data) {
        data.vorbelManager->setCoderDataVar("P-描述", "pass levels to earn stars！");
    };
    open("星星不足页面", "popupLayer_noStarByTask.zyream",
         answering({{notify::kSetVariables, describe}, {notify::kStartLevelTapped, [](auto&) { startLevel(); }}}));
}

void starGuide() {
    const auto describe = [](const VorbelNotifyData& data) {
        fill(data, "P-关卡多语言", "intro_stars1");
        fill(data, "P-任务多语言", "intro_stars3");
        fill(data, "P-星星多语言", "intro_stars2");
        fill(data, "P-继续多语言", "intro_continue");
    };
    open("星星引导页面", "popupLayer_guideStar.zyream", answering({{notify::kSetVariables, describe}}));
}

void exitGame() {
    const auto describe = [](const VorbelNotifyData& data) { fill(data, "P-标题多语言", "exitgame_tip2"); };
    open("退出游戏页面", "popupLayer_exitGame.zyream",
         answering({{notify::kSetVariables, describe}, {notify::kConfirmTapped, [](auto&) { stage().end(); }}}));
}

void rate() {
    const auto like = [](auto&) { CorvanePlatform::getInstance()->showSelfMarket(); };
    const auto dislike = [](auto&) {
        CorvanePlatform::getInstance()->sendMail(addresses::feedbackMail(), "feedback", "");
    };
    open("评星页面", "popupLayer_rate.zyream",
         answering({{notify::kLikeTapped, like}, {notify::kDislikeTapped, dislike}}));
}

void playerName(const std::function<void()>& onDone) {
    const auto store = [onDone](const VorbelNotifyData& data) {
        auto* box = dynamic_cast<EditBox*>(data.node);
        if (!box || box->getText().empty()) return;
        UserDataManager::getInstance()->setPlayerName(box->getText());
        data.vorbelManager->runBehaviacWhitFunName("关闭面板");
        if (onDone) onDone();
    };
    open("用户名编辑页面", "lyTaskPlayerName.zyream",
         answering({{notify::kSuggestName, suggestName}, {notify::kNameEntered, store}}));
}

}   // namespace mappopups
