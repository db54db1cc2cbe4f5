#include "game/app/delegates/BaseStoryDelegateImpl.h"

#include "engine/base/Single.h"
#include "game/app/launch/People.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/building/BuildingSys.h"

#include <algorithm>

using namespace engine;

namespace {

bworld::BaseWorldSys& world() {
    return *bworld::BaseWorldSys::getInstance();
}

}   // namespace

BaseStoryDelegateImpl::~BaseStoryDelegateImpl() {
    if (auto* stories = Single<base_story::BaseStorySystem>::peek()) stories->setBaseStoryDelegate(nullptr);
}

// --- The screen and the player ---

Node* BaseStoryDelegateImpl::getCGParentNode() {
    return MapUIController::getInstance()->getTopNode();
}

Node* BaseStoryDelegateImpl::getDialogueUIParentNode() {
    return MapUIController::getInstance()->getTopNode();
}

std::string BaseStoryDelegateImpl::getPlayerName() {
    return UserDataManager::getInstance()->getPlayerName();
}

const BaseStoryDelegateImpl::Texts& BaseStoryDelegateImpl::getMultiLanguageMap(Language language) {
    return MultiLanguageManager::getInstance()->getContentMap(language);
}

bool BaseStoryDelegateImpl::respondSystemEvent(const std::string& event, const Texts&, std::function<void()> done) {
    _events.responseStoryEvent(event, done);
    return true;
}

// --- Things ---

std::string BaseStoryDelegateImpl::getStateMachineName(const std::string& object) {
    return world().getStateMachineName(object);
}

void BaseStoryDelegateImpl::sendEventToObject(const std::string& object, const std::string& event,
                                              const Texts& parameters, std::function<void(bool)> done) {
    world().sendEventToObject(object, event, parameters, done);
}

void BaseStoryDelegateImpl::sendEventToObjectByNoAnim(const std::string& object, const std::string& event) {
    world().sendEventToObjectByNoAnim(object, event);
}

// --- The camera ---

Node* BaseStoryDelegateImpl::getCharacterNode(const std::string& character) {
    return building::BuildingSys::getInstance()->getCharacterNode(character);
}

Vec2 BaseStoryDelegateImpl::getGridToMapPos(Vec2 cell) {
    return building::BuildingSys::getInstance()->getGridToMapPos(cell);
}

Vec2 BaseStoryDelegateImpl::getObjectPosition(const std::string& object) {
    return world().getObjectPosition(object);
}

void BaseStoryDelegateImpl::mapRunAction(Action* action) {
    world().mapRunAction(action);
}

// --- People ---

int BaseStoryDelegateImpl::characterBeginPlotSegment(const std::string& character) {
    if (!world().getCharacterNode(character) && std::ranges::count(kPeople, character) > 0) bringToMap(character);
    return world().characterBeginPlotSegment(character);
}

void BaseStoryDelegateImpl::characterEndPlotSegment(const std::string& character, int segment) {
    world().characterEndPlotSegment(character, segment);
}

void BaseStoryDelegateImpl::sendOneOffEventToCharacter(int segment, const std::string& character,
                                                       const std::string& event, const Texts& parameters,
                                                       std::function<void()> done) {
    world().sendOneOffEventToCharacter(segment, character, event, parameters, done);
}

void BaseStoryDelegateImpl::sendLoopEventToCharacter(int segment, const std::string& character,
                                                     const std::string& event, const Texts& parameters) {
    world().sendLoopEventToCharacter(segment, character, event, parameters);
}

void BaseStoryDelegateImpl::playSpeechBubble(const std::string& character, Node* bubble, Node* arrow, float width,
                                             float) {
    _bubbles.place(character, bubble, arrow, width);
}
