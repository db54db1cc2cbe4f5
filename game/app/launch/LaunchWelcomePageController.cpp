#include "game/app/launch/LaunchWelcomePageController.h"

#include "engine/actions/act.h"
#include "engine/app/Services.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/app/ScriptVariables.h"
#include "game/app/launch/AdManager.h"
#include "game/app/player/Addresses.h"
#include "game/app/player/UserDataManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <utility>

using namespace engine;

namespace {

namespace notify {
constexpr std::string_view kShowAd = "播放插屏广告";
constexpr std::string_view kSetVariables = "初始化程序变量";
constexpr std::string_view kHasLeft = "退出动画播放完成";
constexpr std::string_view kReadPolicy = "隐私政策跳转按钮点击";
constexpr std::string_view kTickPolicy = "隐私政策确认按钮点击";
}   // namespace notify

}   // namespace

LaunchWelcomePageController* LaunchWelcomePageController::create() {
    return createRef<LaunchWelcomePageController>();
}

LaunchWelcomePageController::~LaunchWelcomePageController() {
    if (!services()) return;
    if (_page && _page->getParent()) _page->run(act::removeSelf());
    dropPictures();
}

void LaunchWelcomePageController::dropPictures() {
    textures().remove("s_appwelcome.webp");
    spriteFrames().removeSheet("appLaunchLy2.plist");
    textures().remove("appLaunchLy2.webp");
}

void LaunchWelcomePageController::popLaunchWelcomePage(Node* parent, std::function<void()> done) {
    _done = std::move(done);
    if (_page)
        _page->leave();
    else
        _createLaunchWelcomePage();
    parent->add(_page);
    if (_page->runBehaviacWhitFunName("进入页面").empty()) _reportEnd();   // nothing else would
}

void LaunchWelcomePageController::_createLaunchWelcomePage() {
    using Self = LaunchWelcomePageController;
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {notify::kShowAd, &Self::_showLaunchAd},
        {notify::kSetVariables, &Self::_updateVorbelProgrameVars},
        {notify::kHasLeft, &Self::_reportEnd},
        {notify::kReadPolicy, &Self::_openPrivacyPolicyURL},
        {notify::kTickPolicy, &Self::_changePrivacyPolicySelectStatus},
    };
    _page = zyrutils::ZUVorbelLayer::createVorbelLayer("launchWelcome.zyream");
    _page->registerOnNotify(zyrutils::answering(this, kAnswers));
}

void LaunchWelcomePageController::_showLaunchAd() {
    if (AdManager::getInstance()->isReadyForLaunchAd()) AdManager::getInstance()->showLaunchAd({});
}

void LaunchWelcomePageController::_reportEnd() {
    if (const auto done = std::exchange(_done, {})) done();
}

void LaunchWelcomePageController::_updateVorbelProgrameVars() {
    const bool ticked = UserDataManager::getInstance()->getPrivacyPolicyStatus();
    _page->setCoderDataVar("P-隐私是否打勾", ticked ? scriptvariables::kYes : scriptvariables::kNo);
}

void LaunchWelcomePageController::_openPrivacyPolicyURL() {
    CorvaneTool::getInstance()->openAddress(addresses::privacyPolicy());
}

void LaunchWelcomePageController::_changePrivacyPolicySelectStatus() {
    UserDataManager* player = UserDataManager::getInstance();
    player->setPrivacyPolicyStatus(!player->getPrivacyPolicyStatus());
    _updateVorbelProgrameVars();
}
