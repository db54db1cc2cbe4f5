#include "game/base_story/Classes/Module/world/ObjectEvents.h"

#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/data/StoryTables.h"

#include <memory>

namespace base_story {

namespace {

struct ObjectEvent {
    ObjectData data;
    std::vector<tables::ObjectStep> steps;
    PlotReport report;
};

std::optional<std::vector<tables::ObjectStep>> stepsOf(const ObjectData& data) {
    return tables::getEventDatas(game().getStateMachineName(data.objectName), data.eventName);
}

void sendStep(const std::shared_ptr<const ObjectEvent>& event, size_t index) {
    if (index == event->steps.size() || !hasGame()) return event->report.ended();
    const auto onDone = [event, index](bool taken) {
        const auto held = event;   // the thing may let go of this callback for its next event
        const size_t next = index + 1;
        if (!taken) return held->report.failed();
        held->report.reached(held->steps[index].mountPoint);
        sendStep(held, next);
    };
    game().sendEventToObject(event->data.objectName, event->steps[index].eventName, event->data.params, onDone);
}

}   // namespace

void execObjectEvent(const ObjectData& data, const PlotReport& report) {
    auto steps = stepsOf(data);
    if (!steps) return report.failed();
    sendStep(std::make_shared<const ObjectEvent>(ObjectEvent{data, std::move(*steps), report}), 0);
}

void fakeExecObjectEvent(const ObjectData& data) {
    const auto steps = stepsOf(data);
    if (steps && !steps->empty()) game().sendEventToObjectByNoAnim(data.objectName, steps->front().eventName);
}

}   // namespace base_story
