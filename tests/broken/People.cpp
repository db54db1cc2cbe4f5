/*
 * Plays the home's tasks and triggers together, and puts a person with their animations on a small
 * grid. A task chain needs trigger variables and these need a save, so playThrough() takes all
 * three texts, and callers replace one of them with broken bytes while the others stay whole or
 * empty. Trigger and task singletons are ended after each play, and characters are released, so no
 * call starts with the state of the one before.
 */
#include "tests/broken/People.h"

#include "engine/base/Single.h"
#include "engine/files/Saves.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"
#include "game/base_world/characters/Movement.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/base_world/tasks/TaskUpdateChecker.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "tests/broken/Engine.h"
#include "tests/tasks/DrawnChain.h"

using namespace bworld;
using namespace engine;
using trigger::TriggerModule;

namespace {

constexpr const char* kTriggerSave = "trigger_data_archive.dat";
// This and the chain below are shorthand; drawnTriggers() and drawnChain() turn them into the
// contents of the files.
constexpr const char* kTriggers = "a once bool a = 真 | float x <= 1.5; b int n > $limit text t != u";
constexpr const char* kChain = "p v:c; c v:d >c2; c2 start:a; d AUTO v:t1 v:t2 >d2; d2 v:t4; t1 v:s1 >t3; s1 AUTO >s2; "
                               "s2 end:b; t2 end:a >t3; t3 v:s3; s3; t4 group:other";

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

void playThrough(std::string_view chain, std::string_view triggers, std::string_view triggerSave) {
    theEngine();
    // Stored before the trigger module is fetched, and stored even when empty, so that a save from
    // an earlier play is replaced.
    saves().put(kTriggerSave, std::string(triggerSave));
    TriggerModule* variables = TriggerModule::getInstance();
    TaskSys* tasks = TaskSys::getInstance();
    variables->parseFile(fastFolder().write("triggers.pb", triggers));
    tasks->parseFile(fastFolder().write("chain.pb", chain), false);
    // The variables change at the end of a round, so the steps of the next round meet them: the
    // second round sees n as 0, the fourth sees 2. The 3 set last is there only for the update
    // check below.
    for (int round = 0; round < 4; ++round) {
        std::vector<TaskSubItem*> steps;
        tasks->getTriggeredSubTasks(steps);
        for (TaskSubItem* step : steps) MultiLinkUtils::checkChainCompletion(step);
        variables->setBool("a", true);
        variables->setInt("n", round);
    }
    TaskUpdateChecker().checkUpdateTask("");
    UserData::getInstance()->clearTaskData();
    Single<TriggerModule>::end();
    Single<TaskSys>::end();
}

}   // namespace

std::vector<Bytes> taskChainSamples() {
    return {bytesOf(drawnChain(kChain))};
}

void readTaskChain(ByteSpan bytes) {
    playThrough(asText(bytes), drawnTriggers(kTriggers), "");
}

std::vector<Bytes> triggerSamples() {
    // This play is there for its side effect, the save file that is read back in the next line. If
    // there is none, the second sample is empty.
    playThrough("", drawnTriggers(kTriggers), "");
    return {bytesOf(drawnTriggers(kTriggers)), bytesOf(saves().read(kTriggerSave).value_or(""))};
}

void readTriggers(ByteSpan bytes) {
    // Broken definitions first, with a good chain and no save. Then the same bytes as a save, with
    // good definitions, so that reading gets as far as the save.
    playThrough(drawnChain(kChain), asText(bytes), "");
    playThrough(drawnChain(kChain), drawnTriggers(kTriggers), asText(bytes));
}

std::vector<Bytes> personSamples() {
    // The timelines are nested by upper and lower body, then idle, then standing or walking, then
    // the direction right. The innermost keys are the parts "in", "on" and "out", and some of them
    // are left out on purpose of variety: walking has only "on".
    return {
        bytesOf(R"({"scale": 0.5, "bubble-offset": [0, 20], "pedastal_area": [[0, 0], [1, 1]], "visible_area": [[0, 2]],
        "walk-distance": {"右": [200]}, "spine": "none", "timelines": {
        "上半身": {"空闲": {"站着": {"右": {"in": {"tl": "a"}, "on": {"tl": "b", "xflip": true}, "out": {"tl": "c"}}},
                            "走着": {"右": {"on": {"tl": "走路", "pos.x": 1, "pos.y": 2}}}}},
        "下半身": {"空闲": {"站着": {"右": {"on": {"tl": "d", "bone": "hip", "slot": "coat"}, "out": {"tl": "走"}}}}}}})")};
}

void readPerson(ByteSpan bytes) {
    Runner& runner = theEngine();
    const std::string text(asText(bytes));
    const auto floor = RefPtr<zyrutils::MapRhombusGrid>::adopt(new zyrutils::MapRhombusGrid);
    floor->initialize({500, 250}, {100, 50}, true);
    Character* person = Character::createWith("broken", text);
    person->setMapRhombusGrid(floor);
    person->getCtl4Animation()->jumpTo({3, 4});
    person->getMoveMgr()->moveTo({7, 4}, MoveConfig::MOVE_TYPE::walk, {}, false, true, true);
    person->getHeight();

    const RefPtr<CAnimationPlayer> player = CAnimationPlayer::createWith(text, "");
    // Standing twice asks for the pose that is already playing; the other two change to walking
    // and back, with transitions.
    for (const char* name : {pose::kStanding, pose::kStanding, pose::kWalking, pose::kStanding}) {
        player->play({name, action::kIdle, "右", SwitchMode::withTransitions, true}, CareAboutWhat::both, {}, {});
        runner.step();
    }
    Character::releaseAllCharacters();
    // One more step after the release, so that the frame following the end of the characters is
    // tried too. The person pointer must not be used any more here.
    runner.step();
}
