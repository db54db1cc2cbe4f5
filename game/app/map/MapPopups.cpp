#include "game/app/map/MapPopups.h"

#include "engine/app/Stage.h"
#include "engine/base/Json.h"
#include "engine/controls/EditBox.h"
#include "engine/files/Files.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/Addresses.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"
#include "game/zyr_utils/tools/Chance.h"

#include <string>
#include <utility>

using namespace engine;
using zyrutils::VorbelNotifyData;

namespace mappopups {

namespace {

constexpr std::string_view kSetVariables = "初始化程序变量";

void open(const char* windowName, const char* file, zyrutils::ZUVorbelLayer::Notified notified) {
    Node* parent = MapUIController::getInstance()->getTopNode();
    if (!parent) return;
    auto* popup = zyrutils::VorbelPopupLayer::create(windowName, file, {}, std::move(notified));
    parent->add(popup);
    popup->popup();
}

void fill(const VorbelNotifyData& data, const char* variable, const char* textKey) {
    data.vorbelManager->setCoderDataVar(variable, MultiLanguageManager::getInstance()->getContent(textKey));
}

void suggestName(EditBox* box) {
    const Json names = Json::parse(files().text("randomNames.json"));
    if (names.size() > 0) box->setText(names[zyrutils::randomInt(0, int(names.size()) - 1)].toText());
}

}   // namespace

void startLevel() {
    merge6::Merge6GameSystem::getInstance()->startMerge6Game();
}

void notEnoughStars() {
    open("星星不足页面", "popupLayer_noStarByTask.zyream", [](const VorbelNotifyData& data) {
        if (data.notifyName == kSetVariables)
            data.vorbelManager->setCoderDataVar("P-描述", "pass levels to earn stars！");
        else if (data.notifyName == "开始关卡按钮点击了")
            startLevel();
    });
}

void starGuide() {
    open("星星引导页面", "popupLayer_guideStar.zyream", [](const VorbelNotifyData& data) {
        if (data.notifyName != kSetVariables) return;
        fill(data, "P-关卡多语言", "intro_stars1");
        fill(data, "P-任务多语言", "intro_stars3");
        fill(data, "P-星星多语言", "intro_stars2");
        fill(data, "P-继续多语言", "intro_continue");
    });
}

void exitGame() {
    open("退出游戏页面", "popupLayer_exitGame.zyream", [](const VorbelNotifyData& data) {
        if (data.notifyName == kSetVariables)
            fill(data, "P-标题多语言", "exitgame_tip2");
        else if (data.notifyName == "确认按钮点击了")
            stage().end();
    });
}

void rate() {
    open("评星页面", "popupLayer_rate.zyream", [](const VorbelNotifyData& data) {
        if (data.notifyName == "赞按钮点击了")
            CorvanePlatform::getInstance()->showSelfMarket();
        else if (data.notifyName == "踩按钮点击了")
            CorvanePlatform::getInstance()->sendMail(addresses::feedbackMail(), "feedback", "");
    });
}

void playerName(const std::function<void()>& onDone) {
    open("用户名编辑页面", "lyTaskPlayerName.zyream", [onDone](const VorbelNotifyData& data) {
        auto* box = dynamic_cast<EditBox*>(data.node);
        if (!box) return;
        if (data.notifyName == "初始化随机名字") return suggestName(box);
        if (data.notifyName != "用户名编辑完成" || box->getText().empty()) return;
        UserDataManager::getInstance()->setPlayerName(box->getText());
        const auto done = onDone;   // closing may end this window
        data.vorbelManager->runBehaviacWhitFunName("关闭面板");
        if (done) done();
    });
}

}   // namespace mappopups
