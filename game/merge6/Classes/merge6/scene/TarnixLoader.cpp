#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"

#include "engine/controls/Members.h"
#include "engine/particles/QuadEmitter.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

using namespace engine;

namespace {

using TarnixLoaderLoader = zyream::LoaderFor<TarnixLoader, zyream::LayerLoader>;

constexpr float kClickDelay = 0.1f;

}   // namespace

TarnixLoader* TarnixLoader::Layer(const std::string& fileName) {
    return LayerWithLib(fileName, zyream::NodeLoaderLibrary::createOverShared());
}

TarnixLoader* TarnixLoader::LayerWithLib(const std::string& fileName, zyream::NodeLoaderLibrary* library) {
    library->registerNodeLoader("TarnixLoader", RefPtr<zyream::NodeLoader>::adopt(new TarnixLoaderLoader));
    return dynamic_cast<TarnixLoader*>(zyrutils::readTarnixLayerWith(library, fileName));
}

void TarnixLoader::clScheduOnce(float delay) {
    once("scheduOnce", delay, [this](float) { tellClick(-1); });
}

void TarnixLoader::resetParticle(const std::string& name) {
    if (QuadEmitter* particles = getParticle(name)) particles->resetSystem();
}

ControlMember TarnixLoader::onResolveZYRQxControlSelector(Ref* target, const std::string& name) {
    const bool isOwn = target == static_cast<Ref*>(this) && name == "OnClickCCBButton";
    return isOwn ? member<ControlMember>(&TarnixLoader::OnClickCCBButton) : nullptr;
}

CallMember TarnixLoader::onResolveZYRQxCallFuncSelector(Ref* target, const std::string& name) {
    const bool isOwn = target == static_cast<Ref*>(this) && name == "onCCBTimeLineCallBacks";
    return isOwn ? member<CallMember>(&TarnixLoader::onCCBTimeLineCallBacks) : nullptr;
}

void TarnixLoader::OnClickCCBButton(Ref* sender, uint32_t) {
    if (!std::exchange(_clickEnabled, false)) return;
    const auto* control = dynamic_cast<Node*>(sender);
    once("clickBtnSechel", kClickDelay, [this, tag = control ? control->getTag() : 0](float) { tellClick(tag); });
}

void TarnixLoader::onCCBTimeLineCallBacks(Node* node) {
    if (const auto reached = timelineCallback) reached(node);
}

void TarnixLoader::tellClick(int tag) {
    const RefPtr<TarnixLoader> held(this);
    if (const auto clicked = clickCallback) clicked(this, tag);
}
