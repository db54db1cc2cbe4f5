#pragma once

#include "engine/app/Device.h"
#include "engine/math/Vec.h"

#include <functional>
#include <map>
#include <string>

namespace engine {
class Action;
class Node;
}   // namespace engine

namespace base_story {

// What stories want of the game around them: places on the screen, texts, and the world that they play in.
//
// Each `done` runs once, inside the call or later. One that is let go without having run ends its plot, too.
class BaseStoryDelegate {
public:
    using Texts = std::map<std::string, std::string>;

    virtual engine::Node* getStoryBackgroundParentNode() = 0;   // never called
    virtual engine::Node* getCGParentNode() = 0;                // null: cut-scenes fail
    virtual engine::Node* getDialogueUIParentNode() = 0;        // null: dialogues are left out
    virtual std::string getPlayerName() = 0;
    virtual const Texts& getMultiLanguageMap(engine::Language language) = 0;
    virtual bool respondSystemEvent(const std::string& event, const Texts& parameters, std::function<void()> done) = 0;

    // No plot runs any more. Not `whole`: it was broken off, and couldn't undo what its system events had done.
    virtual void onStoryLeft(bool whole) {}

    virtual std::string getStateMachineName(const std::string& object) = 0;   // "" when unknown
    virtual void sendEventToObject(const std::string& object, const std::string& event, const Texts& parameters,
                                   std::function<void(bool taken)> done) = 0;
    virtual void sendEventToObjectByNoAnim(const std::string& object, const std::string& event) = 0;

    virtual engine::Node* getCharacterNode(const std::string& character) = 0;   // null when unknown
    virtual engine::Vec2 getGridToMapPos(engine::Vec2 cell) = 0;
    virtual engine::Vec2 getObjectPosition(const std::string& object) = 0;
    virtual void mapRunAction(engine::Action* action) = 0;   // on the map's scroll view

    // A handle for this story's part of the character's life; 0 when the character can't take part.
    virtual int characterBeginPlotSegment(const std::string& character) = 0;
    virtual void characterEndPlotSegment(const std::string& character, int segment) = 0;
    virtual void sendOneOffEventToCharacter(int segment, const std::string& character, const std::string& event,
                                            const Texts& parameters, std::function<void()> done) = 0;
    virtual void sendLoopEventToCharacter(int segment, const std::string& character, const std::string& event,
                                          const Texts& parameters) = 0;

    // The game puts the bubble over the character's head and keeps it there until it is stopped. One that gets no
    // parent is left out. Thoughts have no arrow.
    virtual void playSpeechBubble(const std::string& character, engine::Node* bubble, engine::Node* arrow, float width,
                                  float height) = 0;
    virtual void stopSpeechBubble(const std::string& character) = 0;

    virtual ~BaseStoryDelegate() = default;
};

}   // namespace base_story
