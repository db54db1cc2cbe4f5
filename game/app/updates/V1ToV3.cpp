// Version 1 kept a small JSON text in the settings for each task and each thing. Two packaged tables tell what they are
// called today.

#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/app/updates/FinishedTasks.h"
#include "game/app/updates/UserDataUpdater.h"

#include <algorithm>

using engine::Json;

namespace {

Json readTable(const char* file) {
    return Json::parse(engine::files().text(file));
}

Json oldProgress(const std::string& key) {
    return Json::parse(engine::settings().getText(key));
}

// Follows each part of the old chain up to its first open task.
class TaskWalk {
public:
    FinishedTasks finished;
    std::string openChapter;

    void walk(const Json& parts) {
        for (const Json& part : parts.toList()) {
            if (allOf(part["chapters"], &TaskWalk::isChapterDone)) finished.parts[part["systemId"].toText()] = true;
        }
    }

private:
    bool allOf(const Json& list, bool (TaskWalk::*isDone)(const Json&)) {
        return std::ranges::all_of(list.toList(), [&](const Json& entry) { return (this->*isDone)(entry); });
    }

    bool isChapterDone(const Json& chapter) {
        const bool isDone = allOf(chapter["sections"], &TaskWalk::isSectionDone);
        if (isDone)
            finished.chapters[chapter["chapterId"].toText()] = true;
        else
            openChapter = chapter["chapterId"].toText();
        return isDone;
    }

    bool isSectionDone(const Json& section) {
        const bool isDone = allOf(section["tasks"], &TaskWalk::isTaskDone);
        if (isDone) finished.sections[section["sectionId"].toText()] = true;
        return isDone;
    }

    bool isTaskDone(const Json& task) {
        const std::string& id = task["taskId"].toText();
        const Json progress = oldProgress(oldKeyOf(id));
        const int steps = std::min(progress["curStage"].toInt(), int(task["subTasks"].size()));
        for (int i = 0; i < steps; ++i) {
            finished.subTasks[task["subTasks"][i]["subTaskId"].toText()] = true;
            finished.stories[task["subTasks"][i]["storyId"].toText()] = true;
        }
        const bool isDone = progress["finish"].toInt() != 0;
        if (isDone) finished.tasks[id] = true;
        return isDone;
    }

    // Tasks that have got new ids were numbered, and two have changed places.
    std::string oldKeyOf(const std::string& id) {
        if (id.find('_') == std::string::npos) return "m1_task_0_" + std::to_string(++_renamed);
        if (id == "m1_task_57") return "m1_task_71";
        if (id == "m1_task_71") return "m1_task_57";
        return id;
    }

    int _renamed = 0;
};

// The nearest that the list has, for some things had a step more than they have today. Null for an empty list.
Json stateAt(const Json& states, int index) {
    return states[std::max(std::min(index, int(states.size()) - 1), 0)];
}

// Null for a thing that the player hasn't touched.
Json stateOf(const Json& thing, const Json& machine, const TaskWalk& tasks) {
    const std::string& chapter = thing["章id"].toText();
    const bool isChapterDone = tasks.finished.chapters.contains(chapter);
    if (!isChapterDone && chapter != tasks.openChapter) return {};

    const Json progress = oldProgress(thing["旧物件id"].toText());
    const Json &steps = machine["建造"], &looks = machine["三选一"];
    if (!isChapterDone && progress["buildFinish"].toInt() == 0) {
        const int step = progress["buildStep"].toInt();
        return step < 1 ? Json() : stateAt(steps, step);
    }
    return looks.size() > 0 ? stateAt(looks, progress["styleIdx"].toInt()) : stateAt(steps, int(steps.size()));
}

}   // namespace

void updates::fromV1ToV3() {
    TaskWalk tasks;
    tasks.walk(readTable("V1ToV3TaskTrans.conf"));
    tasks.finished.save();

    const Json table = readTable("V1ToV3ObjectTrans.conf");
    std::unordered_map<std::string, bworld::UserData::StateNames> states;
    for (const auto& [name, thing] : table["物件"].toObject()) {
        const Json state = stateOf(thing, table["主状态机"][thing["主状态机"].toText()], tasks);
        if (!state.isNull()) states[name] = {state["主状态"].toText(), state["子状态"].toText()};
    }
    bworld::UserData::getInstance()->setObjectStates(states);
}
