#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"

#include "engine/controls/Members.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

using namespace engine;

namespace {

constexpr float kClickDelay = 0.1f;

}   // namespace

TarnixLoader* TarnixLoader::Layer(const std::string& fileName) {
    return zyrutils::readScreen<TarnixLoader>(fileName, {zyrutils::screenClass<TarnixLoader>("TarnixLoader")});
}

ControlMember TarnixLoader::onResolveZYRQxControlSelector(Ref* target, const std::string& name) {
    const bool isOwn = target == static_cast<Ref*>(this) && name == "OnClickCCBButton";
    return isOwn ? member<ControlMember>(&TarnixLoader::OnClickCCBButton) : nullptr;
}

void TarnixLoader::OnClickCCBButton(Ref* sender, uint32_t) {
    if (!std::exchange(_clickEnabled, false)) return;
    const auto* control = dynamic_cast<Node*>(sender);
    once("clickBtnSechel", kClickDelay, [this, tag = control ? control->getTag() : 0](float) {
        const RefPtr<TarnixLoader> held(this);
        if (const auto clicked = clickCallback) clicked(this, tag);
    });
}
