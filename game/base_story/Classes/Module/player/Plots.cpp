#include "game/base_story/Classes/Module/player/Plots.h"

#include "engine/base/Log.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/ModuleController.h"
#include "game/base_story/Classes/Module/world/ObjectEvents.h"
#include "game/zyream/timeline/SoundPort.h"

namespace base_story {

namespace {

struct Exec {
    const std::string& plotId;
    const PlotReport& report;
    ModuleController& crew = *ModuleController::getInstance();

    void endUnless(bool hasBegun) const {
        if (!hasBegun) report.ended();
    }

    void operator()(const CameraFocusData& data) const {
        endUnless(crew.cameraManager.cameraFocus(data, report.onEnd()));
    }
    void operator()(const CameraFollowData& data) const {
        endUnless(crew.cameraManager.cameraFollow(data, report.onEnd()));
    }
    void operator()(const CameraToGridData& data) const {
        endUnless(crew.cameraManager.cameraMove(data, report.onEnd()));
    }
    void operator()(const CameraToObjectData& data) const {
        endUnless(crew.cameraManager.cameraMove(data, report.onEnd()));
    }
    void operator()(const CameraShakeData& data) const {
        endUnless(crew.cameraManager.cameraShake(data, report.onEnd()));
    }
    void operator()(const CharacterData& data) const {
        endUnless(crew.characterManager.triggerCharacterEvent(data, report.onEnd()));
    }
    void operator()(const DialogueData& data) const {
        endUnless(crew.dialogueManager.play(data.dialogInfos, report.onEnd()));
    }

    void operator()(const ObjectData& data) const { execObjectEvent(data, report); }
    void operator()(const EventData& data) const {
        game().respondSystemEvent(data.eventName, data.params, report.onEnd());
    }

    void operator()(const CGData& data) const {
        CGManager* cutScenes = &crew.cgManager;
        const auto onFinish = [cutScenes, report = report] {
            cutScenes->stop();
            report.ended();
        };
        engine::Node* parent = game().getCGParentNode();
        if (!parent || !cutScenes->play(parent, data.anim, onFinish)) report.failed();
    }

    void operator()(const BGMData& data) const {
        if (const auto& postEvent = zyream::SoundPort::plug().postEvent) postEvent(data.eventName, true);
        report.ended();
    }

    void operator()(const SpeechBubbleData& data) const {
        crew.speechBubblePlayer.playSpeechBubbles(data);
        report.ended();
    }

    void operator()(const StorySpeedData& data) const {
        crew.storySpeed.set(data.speed);
        report.ended();
    }

    void operator()(const UnknownData& data) const {
        engine::log("Stories: plot \"%s\" is left out, for %s is unknown", plotId.c_str(), data.what.c_str());
        report.ended();
    }
};

}   // namespace

void execPlot(const PlotConfig& config, const PlotReport& report) {
    std::visit(Exec{config.plotId, report}, config.customData);
}

void fakeExecPlot(const PlotConfig& config) {
    if (const auto* data = std::get_if<ObjectData>(&config.customData)) fakeExecObjectEvent(*data);
}

}   // namespace base_story
