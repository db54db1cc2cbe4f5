#include "game/base_story/Classes/Module/dialogue/DialogueAnimParams.h"

#include "game/base_story/Classes/Module/dialogue/DialogueNames.h"

#include <algorithm>

namespace base_story {

using namespace dialogue::word;

namespace {

using Characters = std::vector<CharacterInfo>;

const char* boxWord(const DialogInfo& step, const char* left, const char* right, const char* nameless) {
    if (step.talkerName.empty()) return nameless;
    switch (step.talker) {
    case TalkerDirection::left: return left;
    case TalkerDirection::right: return right;
    case TalkerDirection::none: break;
    }
    return "";
}

const char* boxInWord(const DialogInfo& step) {
    return boxWord(step, kInLeft, kInRight, kInNameless);
}

bool bringsNewTag(const DialogInfo& before, const DialogInfo& now) {
    if (before.talkerName.empty() || now.talkerName.empty()) return before.talkerName != now.talkerName;
    if (before.talker == TalkerDirection::none) return false;
    return before.talker != now.talker || before.talkerName != now.talkerName;
}

void addArrivals(DialogueAnimParams& params, const DialogInfo& before, const DialogInfo& now) {
    for (size_t slot = 0; slot < kDialogueSlots.size(); ++slot) {
        const CharacterInfo& character = characterIn(now, slot);
        if (!isSomebody(character) || character.characterId == characterIn(before, slot).characterId) continue;
        params.moves[slot] = kComes;
        params.scales[slot] = character.highlight ? kLarge : kSmall;
        params.fades[slot] = kFaceStays;
    }
}

void addDeparturesAndFaces(DialogueAnimParams& params, const DialogInfo& before, const DialogInfo& now) {
    for (size_t slot = 0; slot < kDialogueSlots.size(); ++slot) {
        const CharacterInfo &old = characterIn(before, slot), &character = characterIn(now, slot);
        if (isSomebody(old) && old.characterId != character.characterId) params.moves[slot] = kGoes;
        if (!changesFace(old, character)) continue;
        params.fades[slot] = kFaceChanges;
        if (old.highlight != character.highlight) params.scales[slot] = character.highlight ? kGrows : kShrinks;
    }
}

size_t countPeople(const Characters& side) {
    return size_t(std::ranges::count_if(side, isSomebody));
}

// 1 when a full side gets a gap, -1 when its last gap is filled.
int roomGained(const Characters& before, const Characters& now) {
    const auto isFull = [places = before.size()](const Characters& side) {
        return side.size() >= places && std::all_of(side.begin(), side.begin() + places, isSomebody);
    };
    return int(isFull(before)) - int(isFull(now));
}

}   // namespace

int DialogueAnimParams::getCharacterAnimNum() const {
    return int(moves.size()) - int(std::ranges::count(moves, std::string()));
}

DialogueAnimParams paramsToOpen(const DialogInfo& first) {
    const size_t crowd = std::max(countPeople(first.firstCharacters), countPeople(first.secondCharacters));
    DialogueAnimParams params{kOpens, boxInWord(first), crowd == first.firstCharacters.size() ? kSmall : kLarge};
    addArrivals(params, {}, first);
    return params;
}

DialogueAnimParams paramsToSwitchOut(const DialogInfo& before, const DialogInfo& now) {
    DialogueAnimParams params{kGoesOn};
    const int room = roomGained(before.firstCharacters, now.firstCharacters) +
                     roomGained(before.secondCharacters, now.secondCharacters);
    if (room != 0) params.characterUI = room > 0 ? kGrows : kShrinks;
    addDeparturesAndFaces(params, before, now);
    return params;
}

DialogueAnimParams paramsToSwitchIn(const DialogInfo& before, const DialogInfo& now) {
    DialogueAnimParams params{kGoesOn, bringsNewTag(before, now) ? boxInWord(now) : ""};
    addArrivals(params, before, now);
    return params;
}

DialogueAnimParams paramsToClose(const DialogInfo& last) {
    DialogueAnimParams params{kCloses, boxWord(last, kOutLeft, kOutRight, kOutNameless)};
    addDeparturesAndFaces(params, last, {});
    return params;
}

}   // namespace base_story
