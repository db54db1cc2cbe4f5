#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <optional>
#include <string>
#include <vector>

// The five tables that all stories share. Each is read when it is first asked, and anew once newer files have come; a
// missing one is empty.
namespace base_story::tables {

// --- The camera's rates: 0 for an unknown name ---
float getCameraFocusRate(const std::string& name);
float getCameraMoveRate(const std::string& name);
float getCameraShakeRate(const std::string& name);

// --- What stories may ask of people ---
struct CharacterEvent {
    std::string realEvent;   // as the character's state machines know it
    Params params;           // for those that the plot doesn't give
};
std::optional<CharacterEvent> getCharacterEvent(const std::string& character, const std::string& event);

// --- The people of dialogues ---
std::string getCharacterName(const std::string& character);   // "" when unknown
// `side` is "left" or "right".
std::optional<AnimChoice> getPortrait(const CharacterInfo& character, const std::string& side);

// --- What stories may ask of things ---
struct ObjectStep {
    std::string eventName;    // sent to the thing
    std::string mountPoint;   // reached when that is done
};
std::optional<std::vector<ObjectStep>> getEventDatas(const std::string& stateMachine, const std::string& event);

// --- What stories may show by name ---
enum class TemplateAnimType { none, vorbel, zyream, spine };
struct TemplateAnimConfig {
    TemplateAnimType type = TemplateAnimType::none;
    std::string fileName;
    std::string textureName;          // the atlas of a "spine"
    std::string vorbelDelegateName;   // who answers the scripts of a "vorbel"
};
std::optional<TemplateAnimConfig> getTemplateAnimConfig(const std::string& name);

}   // namespace base_story::tables
