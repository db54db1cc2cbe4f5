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
class BaseStoryDelegate {
public:
    using Texts = std::map<std::string, std::string>;

    virtual engine::Node* getStoryBackgroundParentNode() = 0;   // never called
    virtual engine::Node* getCGParentNode() = 0;                // null: cut-scenes fail
    virtual engine::Node* getDialogueUIParentNode() = 0;        // never null
    virtual std::string getPlayerName() = 0;
    virtual Texts getMultiLanguageMap(engine::Language language) = 0;
    // `done` runs once, when the event is over.
    virtual bool respondSystemEvent(std::string event, Texts parameters, std::function<void()> done) = 0;

    virtual std::string getStateMachineName(std::string object) = 0;
    virtual void sendEventToObject(std::string object, std::string event, Texts parameters,
                                   std::function<void(bool)> done) = 0;
    virtual void sendEventToObjectByNoAnim(std::string object, std::string event) = 0;

    virtual engine::Node* getCharacterNode(std::string character) = 0;   // null when unknown
    virtual engine::Vec2 getGridToMapPos(engine::Vec2 cell) = 0;
    virtual engine::Vec2 getObjectPosition(std::string object) = 0;
    virtual void mapRunAction(engine::Action* action) = 0;

    // A handle for this story's part of the character's life; 0 when the character can't take part.
    virtual int characterBeginPlotSegment(std::string character) = 0;
    virtual void characterEndPlotSegment(std::string character, int segment) = 0;
    virtual void sendOneOffEventToCharacter(int segment, std::string character, std::string event, Texts parameters,
                                            std::function<void()> done) = 0;
    virtual void sendLoopEventToCharacter(int segment, std::string character, std::string event, Texts parameters) = 0;

    virtual void playSpeechBubble(std::string character, engine::Node* bubble, engine::Node* arrow, float width,
                                  float height) = 0;
    virtual void stopSpeechBubble(std::string character) = 0;

    virtual ~BaseStoryDelegate() = default;
};

}   // namespace base_story
