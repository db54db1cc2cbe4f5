/*
 * Plays the game's part towards the story system: it registers itself as the delegate of the one
 * `BaseStorySystem` and answers from plain public fields. Tests change these fields or write files
 * to shape what a story meets, then read `noted`, `busyPeople` and `bubbleSize` to see what it
 * did. Objects and characters answer half a second later through timers of the scene; system
 * events are answered within the call or held until `endEvent`. The engine must be there before a
 * troupe is built, which `Theatre` ensures by the order of its bases.
 */
#pragma once

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/controls/ScrollView.h"
#include "engine/files/Files.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/start/Start.h"
#include "tests/support/TempFolder.h"

#include <google/protobuf/message_lite.h>

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace base_story {

// A home for stories on a running engine, without the game around them: a bare map, people who are points on it, and
// things that do what they are told in half a second. It notes what it is asked.
class Troupe : public BaseStoryDelegate {
public:
    Troupe() {
        start::scenes();
        engine::files().addSearchPath(_folder.path(), true);
        engine::stage().run(_scene);
        map = engine::ScrollView::create();
        map->setContentSize({7800, 5250});
        map->setZoomLimits(0.5f, 2);
        map->setBounceable(false);
        lookAt({3900, 2625});
        top = engine::Node::create();
        _scene->add(map);
        _scene->add(top);
        for (const char* name : {"mary", "jack", "kitty", "monica", "miller"}) {
            people[name] = engine::Node::create();
            people[name]->setPosition(3900, 2625);
            map->add(people[name]);
        }
        // Just the English texts are loaded. For a language without texts, `getMultiLanguageMap`
        // adds an empty map and returns that.
        for (const auto& [key, text] : engine::plist::read("story_lan_english.plist"))
            texts[engine::Language::english][key] = text.toText();
        stories().setBaseStoryDelegate(this);
    }
    // The story system is a singleton that outlives the troupe, so it must not keep a pointer to
    // it.
    ~Troupe() override { stories().setBaseStoryDelegate(nullptr); }

    static BaseStorySystem& stories() { return *BaseStorySystem::getInstance(); }

    // Files in place of the game's own.
    void write(const std::string& file, std::string_view bytes) { _folder.write(file, bytes); }
    void write(const std::string& file, const google::protobuf::MessageLite& message) {
        write(file, message.SerializeAsString());
    }

    // As the map does it, which stops a story that has failed.
    bool play(const std::string& story) {
        // Both callbacks copy the name, because they may run long after `play` has returned.
        return stories().playStory(
            story, [this, story] { noted.push_back(story + " succeeded"); },
            [this, story] {
                noted.push_back(story + " failed");
                stories().stopStory();
            });
    }

    // Ends the system event of that name, which has waited since it was sent.
    void endEvent(const std::string& event) { std::exchange(waitingEvents.at(event), {})(); }

    std::vector<std::string> takeNotes() { return std::exchange(noted, {}); }
    // `viewCenter` is the inverse. With a view of 1000 x 600 and a zoom of 0.5, the point 3900,
    // 2625 needs the offset 500 - 1950 = -1450 and 300 - 1312.5 = -1012.5; back again, (500 +
    // 1450) / 0.5 is 3900.
    void lookAt(engine::Vec2 point) { map->setContentOffset(map->getViewSize().toVec() / 2 - point * map->getZoom()); }
    engine::Vec2 viewCenter() const {
        return (map->getViewSize().toVec() / 2 - map->getContentOffset()) / map->getZoom();
    }

    // --- What stories ask ---
    engine::Node* getStoryBackgroundParentNode() override { return nullptr; }
    engine::Node* getCGParentNode() override { return top; }
    engine::Node* getDialogueUIParentNode() override { return top; }
    std::string getPlayerName() override { return playerName; }
    const Texts& getMultiLanguageMap(engine::Language language) override { return texts[language]; }

    // Those that begin with "wait" go on until `endEvent`.
    bool respondSystemEvent(const std::string& event, const Texts&, std::function<void()> done) override {
        noted.push_back(event);
        // Other events end inside this very call, without the half second, and even when
        // `forgetsCallbacks` is set.
        if (event.starts_with("wait"))
            waitingEvents[event] = std::move(done);
        else
            done();
        return true;
    }

    std::string getStateMachineName(const std::string& object) override {
        return things.contains(object) ? "restored" : "";
    }
    void sendEventToObject(const std::string& object, const std::string& event, const Texts&,
                           std::function<void(bool)> done) override {
        noted.push_back(object + " " + event);
        // The comparison is made now, as `event` is just a reference and may be gone when the
        // timer fires. An event called "refused" is turned down and others are accepted, whether
        // or not the object is among `things`.
        later([done, taken = event != "refused"] { done(taken); });
    }
    void sendEventToObjectByNoAnim(const std::string& object, const std::string& event) override {
        noted.push_back(object + " " + event + " at once");
    }

    engine::Node* getCharacterNode(const std::string& character) override {
        // `contains` comes first, since `people[character]` alone would add an entry for a
        // stranger.
        return people.contains(character) ? people[character].get() : nullptr;
    }
    engine::Vec2 getGridToMapPos(engine::Vec2 cell) override { return {cell.x * 50, cell.y * 25}; }
    engine::Vec2 getObjectPosition(const std::string& object) override {
        // The same place as cell 76:103 in `getGridToMapPos` (76 * 50, 103 * 25). The people start
        // at cell 78:105.
        return things.contains(object) ? engine::Vec2(3800, 2575) : engine::Vec2();
    }
    void mapRunAction(engine::Action* action) override {
        // Without a map the action is dropped, and whatever waits for it gets no sign.
        if (map) map->run(action);
    }

    int characterBeginPlotSegment(const std::string& character) override {
        // A stranger gets 0 and is not noted. Real numbers start at 1 and are shared by all
        // people, so no two segments have the same.
        if (!people.contains(character)) return 0;
        noted.push_back(character + " joins");
        busyPeople.insert(character);
        return ++_lastSegment;
    }
    void characterEndPlotSegment(const std::string& character, int) override {
        noted.push_back(character + " is free");
        // People are freed by name and the number is ignored, so a single end frees someone who
        // has joined twice.
        busyPeople.erase(character);
    }
    void sendOneOffEventToCharacter(int, const std::string& character, const std::string& event,
                                    const Texts& parameters, std::function<void()> done) override {
        noteEvent(character, event, parameters);
        engine::Vec2 cell;
        // "78:107" leads to 3900, 2675. Both numbers must be read, or the person stays put. "走"
        // takes half a second to get there, any other event moves the person without delay.
        if (parameters.contains("坐标") && !areWaysBlocked &&
            std::sscanf(parameters.at("坐标").c_str(), "%f:%f", &cell.x, &cell.y) == 2)
            people[character]->run(engine::act::moveTo(event == "走" ? 0.5f : 0, getGridToMapPos(cell)));
        // Also answers where the way is blocked or the cell cannot be read. Otherwise the delay
        // matches the length of a walk.
        later(std::move(done));
    }
    void sendLoopEventToCharacter(int, const std::string& character, const std::string& event,
                                  const Texts& parameters) override {
        noteEvent(character, event, parameters);
    }

    void playSpeechBubble(const std::string& character, engine::Node* bubble, engine::Node*, float width,
                          float height) override {
        if (!people.contains(character)) return;
        people[character]->add(bubble);
        // The size as the caller states it, not measured on the node. A bubble for a stranger
        // leaves it unchanged.
        bubbleSize = {width, height};
    }
    void stopSpeechBubble(const std::string& character) override {
        // Removes all that hangs on the person, so nothing but bubbles should be added to people.
        if (people.contains(character)) people[character]->clear();
    }

    // These fields just point at their nodes, which hang in `_scene`. Setting one to null hides
    // the node from stories but does not remove it from the scene.
    engine::WeakPtr<engine::ScrollView> map;
    engine::WeakPtr<engine::Node> top;
    std::map<std::string, engine::WeakPtr<engine::Node>> people;
    std::set<std::string> things{"sofa", "plant", "music"};
    std::map<engine::Language, Texts> texts;
    std::string playerName = "Robin";
    bool areWaysBlocked = false, forgetsCallbacks = false;

    std::vector<std::string> noted;
    std::set<std::string> busyPeople;
    // Kept by name, so an event sent again replaces the one that waits. `endEvent` empties the
    // entry before it calls, which lets the same event be sent anew from inside. It throws for a
    // name that was never sent, and a wait can be ended just once.
    std::map<std::string, std::function<void()>> waitingEvents;
    engine::Size bubbleSize;   // of the latest

private:
    void later(std::function<void()> f) {
        // The counter gives each timer a name of its own, so several answers can be on their way
        // together. With `forgetsCallbacks` the function is dropped and the story hears nothing.
        if (!forgetsCallbacks) _scene->once(std::to_string(++_lastTimer), 0.5f, [f](float) { f(); });
    }
    void noteEvent(const std::string& character, const std::string& event, const Texts& parameters) {
        noted.push_back(character + " " + event);
        for (const auto& [name, value] : parameters) noted.back() += " " + name + "=" + value;
    }

    // Created before the constructor's body runs, so the engine is needed even earlier than
    // `start::scenes`.
    engine::RefPtr<engine::Scene> _scene = engine::Scene::create();
    TempFolder _folder;
    int _lastSegment = 0, _lastTimer = 0;
};

}   // namespace base_story
