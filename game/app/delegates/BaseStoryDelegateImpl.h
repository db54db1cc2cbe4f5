#pragma once

#include "engine/base/Single.h"
#include "game/app/delegates/StoryEventManager.h"
#include "game/app/map/SpeechBubblePlaces.h"
#include "game/base_story/Classes/Module/BaseStoryDelegate.h"

// Gives stories the home to play in: its people, things and camera, the room over the map, and the player's language.
class BaseStoryDelegateImpl : public base_story::BaseStoryDelegate, public engine::Singleton<BaseStoryDelegateImpl> {
public:
    ~BaseStoryDelegateImpl() override;

    engine::Node* getStoryBackgroundParentNode() override { return nullptr; }
    engine::Node* getCGParentNode() override;
    engine::Node* getDialogueUIParentNode() override;
    std::string getPlayerName() override;
    const Texts& getMultiLanguageMap(engine::Language language) override;
    bool respondSystemEvent(const std::string& event, const Texts& parameters, std::function<void()> done) override;
    void onStoryLeft(bool whole) override { _events.onStoryLeft(whole); }

    std::string getStateMachineName(const std::string& object) override;
    void sendEventToObject(const std::string& object, const std::string& event, const Texts& parameters,
                           std::function<void(bool)> done) override;
    void sendEventToObjectByNoAnim(const std::string& object, const std::string& event) override;

    engine::Node* getCharacterNode(const std::string& character) override;
    engine::Vec2 getGridToMapPos(engine::Vec2 cell) override;
    engine::Vec2 getObjectPosition(const std::string& object) override;
    void mapRunAction(engine::Action* action) override;

    // Someone whom an earlier story has sent away comes back for this one.
    int characterBeginPlotSegment(const std::string& character) override;
    void characterEndPlotSegment(const std::string& character, int segment) override;
    void sendOneOffEventToCharacter(int segment, const std::string& character, const std::string& event,
                                    const Texts& parameters, std::function<void()> done) override;
    void sendLoopEventToCharacter(int segment, const std::string& character, const std::string& event,
                                  const Texts& parameters) override;

    void playSpeechBubble(const std::string& character, engine::Node* bubble, engine::Node* arrow, float width,
                          float height) override;
    void stopSpeechBubble(const std::string& character) override { _bubbles.remove(character); }

private:
    StoryEventManager _events;
    SpeechBubblePlaces _bubbles;
};
