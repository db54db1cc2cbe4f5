#include "game/base_story/Classes/Module/dialogue/DialogueUI.h"

#include "engine/base/Log.h"
#include "game/base_story/Classes/Module/dialogue/DialogueNames.h"
#include "game/base_story/Classes/Module/dialogue/DialogueSlots.h"

#include <utility>

using namespace engine;

namespace base_story {

using namespace dialogue;

namespace {

constexpr const char* kPatienceTimer = "patience";
constexpr float kPatience = 30;   // seconds, more than a scene takes that writes letter by letter

std::map<std::string, std::string> naming(size_t slot) {
    return {{function::kSlotParameter, kDialogueSlots[slot].name}};
}

}   // namespace

DialogueUI* DialogueUI::create(Notified onNotify) {
    return createRef<DialogueUI>(std::move(onNotify));
}

bool DialogueUI::init(Notified onNotify) {
    _vorbelLayer = zyrutils::ZUVorbelLayer::createVorbelLayer(kSceneFile);
    if (!Node::init() || !_vorbelLayer->getVorbelZyrManager()) return false;
    add(_vorbelLayer);
    _vorbelLayer->registerOnNotify([self = WeakPtr<DialogueUI>(this)](const auto& notification) {
        if (const RefPtr<DialogueUI> held = self.get()) held->dealVorbelNotify(notification);
    });

    Parameters slotNumbers;
    for (size_t slot = 0; slot < kDialogueSlots.size(); ++slot)
        slotNumbers[kDialogueSlots[slot].name] = std::to_string(slot);
    _vorbelLayer->runBehaviacWhitFunName(function::kSetCharacterIds, {}, slotNumbers);
    _onNotify = std::move(onNotify);
    return true;
}

void DialogueUI::playInAnim(int characterAnimNum, Finished onFinish) {
    playAnim(function::kPlayIn, {notify::kInFinished, characterAnimNum + 1, std::move(onFinish)});
}

void DialogueUI::playOutAnim(int characterAnimNum, Finished onFinish) {
    playAnim(function::kPlayOut, {notify::kOutFinished, characterAnimNum + 1, std::move(onFinish)});
}

Node* DialogueUI::catchCharacterTopZyream(size_t slot) {
    return catchNode(function::kCatchTopNode, notify::kTopNode, naming(slot));
}

Node* DialogueUI::catchCharacterUpParentNode(size_t slot) {
    return catchNode(function::kCatchUpNode, notify::kUpNode, naming(slot));
}

Node* DialogueUI::catchCharacterDownParentNode(size_t slot) {
    return catchNode(function::kCatchDownNode, notify::kDownNode, naming(slot));
}

Node* DialogueUI::catchCGParentNode() {
    return catchNode(function::kCatchCGNode, notify::kCGNode, {});
}

void DialogueUI::silence() {
    _vorbelLayer->registerOnNotify({});
    _animation = {};
}

void DialogueUI::playAnim(const char* function, Animation animation) {
    _animation = std::move(animation);
    cancel(kPatienceTimer);
    once(kPatienceTimer, kPatience, [this, function](float) {
        log("%s: \"%s\" doesn't tell its end", kSceneFile, function);
        finishAnim();
    });
    if (_vorbelLayer->runBehaviacWhitFunName(function).empty()) finishAnim();
}

void DialogueUI::finishAnim() {
    cancel(kPatienceTimer);
    if (const Finished finished = std::exchange(_animation, {}).onFinish) finished();
}

Node* DialogueUI::catchNode(const char* function, std::string_view answer, const Parameters& parameters) {
    _request = {answer};
    _vorbelLayer->runBehaviacWhitFunName(function, {}, parameters);
    return std::exchange(_request, {}).node;
}

void DialogueUI::dealVorbelNotify(const zyrutils::VorbelNotifyData& notification) {
    if (notification.notifyName == _request.answer) {
        _request.node = notification.node;
    } else if (notification.notifyName == _animation.endNotification) {
        if (--_animation.missingEnds == 0) finishAnim();
    } else if (_onNotify) {
        _onNotify(notification);
    }
}

}   // namespace base_story
