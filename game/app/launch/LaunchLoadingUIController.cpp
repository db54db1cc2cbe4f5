#include "game/app/launch/LaunchLoadingUIController.h"

#include "game/app/SystemManager.h"
#include "game/zyr_utils/loading/ResLoader.h"

#include <utility>

using namespace engine;

LaunchLoadingUIController* LaunchLoadingUIController::create() {
    return createRef<LaunchLoadingUIController>();
}

LaunchLoadingUIController::~LaunchLoadingUIController() {
    if (_page) _page->leave();
}

void LaunchLoadingUIController::popLaunchLoadingPage(Node* parent) {
    _page = LaunchLoadingUI::create();
    parent->add(_page);
    _map = Node::create();
}

void LaunchLoadingUIController::startLoadResAsync(const std::function<void()>& done) {
    _done = done;
    zyrutils::ResLoader* loader = zyrutils::ResLoader::instance("kLoaderKey4AppLaunch");
    SystemManager::getInstance()->queueLoading(*loader, _map);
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
    if (const auto done = std::exchange(_done, {})) done();
}
