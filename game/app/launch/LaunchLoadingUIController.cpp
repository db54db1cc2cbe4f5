#include "game/app/launch/LaunchLoadingUIController.h"

#include "engine/actions/act.h"
#include "engine/textures/Textures.h"
#include "game/app/SystemManager.h"
#include "game/app/launch/People.h"
#include "game/app/map/MapUIController.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "game/zyr_utils/loading/ResLoader.h"

#include <string>
#include <utility>
#include <vector>

using namespace engine;

namespace {

void loadPeople() {
    for (const char* name : kPeople) textures().addImageAsync(std::string("character_") + name + ".webp");
    for (const char* build : {"男模版", "女模版"})
        ZyrSpineBakeManage::getInstance()->loadAnimationFileAsync(build, "", true);
}

}   // namespace

LaunchLoadingUIController* LaunchLoadingUIController::create() {
    return createRef<LaunchLoadingUIController>();
}

void LaunchLoadingUIController::popLaunchLoadingPage(Node* parent) {
    _page = LaunchLoadingUI::create();
    parent->add(_page);
    _map = Node::create();
}

void LaunchLoadingUIController::startLoadResAsync(const std::function<void()>& done) {
    _done = done;
    SystemManager* systems = SystemManager::getInstance();
    const std::vector<std::function<void()>> steps = {
        loadPeople,
        [systems] { systems->initDatas(); },
        [systems, map = _map] { systems->getBuildingSys()->createBuildMapLayer(map); },
        [map = _map] { MapUIController::getInstance()->createMapUI(map); },
        [] { MultiLanguageManager::getInstance()->initContentMap(); },
        match3::Match3GameSystem::preloadRes,
        [] { TextureLiteManager::getInstance()->checkPlistScale(); },
    };

    zyrutils::ResLoader* loader = zyrutils::ResLoader::instance("kLoaderKey4AppLaunch");
    loader->addImgs2Load({"s_appwelcome.webp", "s_appLoading.webp", "vml_jiazaizi.png"});
    loader->addPlists2Load({"appLaunchLy2.webp", "gameMapUI.webp", "gameUI.webp", "m3-common.webp", "lyPopupLevel.webp",
                            "bi-taskboard.webp", "icon_ui.webp", "对话.webp"});
    loader->addFuncs2Load(steps);
    // The loader keeps the first function for good, the second until it has run.
    loader->startLoadAsync(
        [weak = WeakPtr(this)](float percent) {
            if (weak) weak->_updateResLoadProgress(percent);
        },
        [self = RefPtr(this)] { self->_onLoadResFinished(); });
}

void LaunchLoadingUIController::_updateResLoadProgress(const float& percent) {
    _page->updateProgress(percent);
}

void LaunchLoadingUIController::_onLoadResFinished() {
    _page->run(act::removeSelf());
    if (const auto done = std::exchange(_done, {})) done();
}
