/*
 * Builds the node for an animation named in the tables and tells its end once. `create` lets
 * `play` choose one of three builders by the type in the table. Their ends meet in
 * `execAnimFinishCallback`: after a timer of the timeline's length, from the figure's own
 * callback, or through a delegate that answers the scripts.
 */
#include "game/base_story/Classes/Module/animations/TemplateAnim.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/base_story/Classes/Module/ModuleController.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <utility>

using namespace engine;

namespace base_story {

namespace {
// About 0.033 s, which is two frames at 60 a second.
constexpr float kRemovalDelay = 1 / 30.0f;
}

TemplateAnim* TemplateAnim::create(const AnimChoice& choice, Finished onFinish) {
    auto* anim = createRef<TemplateAnim>();
    Node* content = anim->play(choice);
    if (!content) {
        log("Stories: the animation \"%s\" of \"%s\" is missing", choice.animName.c_str(), choice.assetKey.c_str());
        return nullptr;
    }
    anim->setCascadeOpacityEnabled(true);
    anim->add(content);
    anim->_onFinish = std::move(onFinish);
    // Cleared last, when content and callback are in place; from here on an end is told directly.
    anim->_isStarting = false;
    return anim;
}

void TemplateAnim::execAnimFinishCallback() {
    // During `create` the callback isn't stored yet, and an end told now would be lost. The timer
    // calls again later, when the flag is off.
    if (_isStarting) return finishIn(0);
    // The member is emptied before the call, so a second end, or one reported from inside the
    // callback, finds nothing to run.
    if (const Finished finished = std::exchange(_onFinish, {})) finished();
}

void TemplateAnim::stop() {
    // The callback goes first: a timer or script that still reports an end before the node leaves
    // is then unheard.
    _onFinish = {};
    setVisible(false);
    once("TemplateAnimPlayer_stop", kRemovalDelay, [this](float) { leave(); });
}

Node* TemplateAnim::play(const AnimChoice& choice) {
    const auto config = tables::getTemplateAnimConfig(choice.assetKey);
    if (!config || choice.animName.empty() || !files().exists(config->fileName)) return nullptr;
    switch (config->type) {
    case tables::TemplateAnimType::zyream: return playTimeline(*config, choice);
    case tables::TemplateAnimType::spine: return playFigure(*config, choice);
    case tables::TemplateAnimType::vorbel: return playScripts(*config, choice);
    case tables::TemplateAnimType::none: break;
    }
    return nullptr;
}

Node* TemplateAnim::playTimeline(const tables::TemplateAnimConfig& config, const AnimChoice& choice) {
    const auto reader =
        RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(zyream::NodeLoaderLibrary::getInstance()));
    Node* root = reader->readNodeGraphFromFile(config.fileName);
    auto* timelines = root ? zyream::ZYRAnimationManager::fromNode(root) : nullptr;
    // An ID of -1 means that the timeline has no such sequence, so this is tested before anything
    // runs.
    if (!timelines || timelines->getSequenceId(choice.animName) == -1) return nullptr;
    timelines->runAnimationsForSequenceNamed(choice.animName);
    finishIn(timelines->getSequenceDuration(choice.animName));
    return root;
}

Node* TemplateAnim::playFigure(const tables::TemplateAnimConfig& config, const AnimChoice& choice) {
    auto* figure = zyrutils::TarnixSpine::createWithBinaryFile(config.fileName, config.textureName);
    if (!figure || !figure->getSkeletonData()->findAnimation(choice.animName)) return nullptr;
    // The node holds the figure and the figure holds this callback; a strong pointer would close
    // the ring and keep both alive.
    figure->playAnim(choice.animName, [self = WeakPtr<TemplateAnim>(this)] {
        if (self) self->execAnimFinishCallback();
    });
    return figure;
}

Node* TemplateAnim::playScripts(const tables::TemplateAnimConfig& config, const AnimChoice& choice) {
    auto* layer = zyrutils::ZUVorbelLayer::createVorbelLayer(config.fileName);
    const VorbelDelegate& answer = ModuleController::getInstance()->vorbelDelegates.get(config.vorbelDelegateName);
    // Registered before the scripts run, so that notifications from their first steps are
    // answered, too. The delegate is captured as a copy.
    layer->registerOnNotify([self = WeakPtr<TemplateAnim>(this), answer](const auto& notification) {
        if (self && answer) answer(*self, notification);
    });
    // Without its function the scene is shown as it is drawn, and no script will tell of an end.
    if (layer->runBehaviacWhitFunName(choice.animName, {}, choice.params).empty()) finishIn(0);
    return layer;
}

void TemplateAnim::finishIn(float seconds) {
    once("playAnim", seconds, [this](float) { execAnimFinishCallback(); });
}

}   // namespace base_story
