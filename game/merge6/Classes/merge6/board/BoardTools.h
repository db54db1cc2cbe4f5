#pragma once

#include "engine/nodes/Node.h"
#include "engine/sprites/Sprite.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <map>
#include <string>
#include <string_view>

class TarnixLoader;

// What the board, its shelves and its goods share.
namespace board {

inline merge6TilesGen& dealer() {
    return *merge6TilesGen::getInstance();
}

inline engine::Size goodsSize() {
    return {float(merge6::kGoodsWidth), float(merge6::kGoodsHeight)};
}

// The first goal levels count every clear, later ones only those of their own goods.
inline bool countsAllClears() {
    return dealer().getLevelID() <= merge6::round1::kLastSingleLevel;
}

// The moves that the hand shows in the first story level, by the board's numbers of shelves and goods.
struct GuideStep {
    int source, goods, target;
    std::string_view timeline;
};
inline constexpr GuideStep kGuideSteps[] = {{3, 8, 1, merge6::scene::kGuideStep1},
                                            {1, 12, 2, merge6::scene::kGuideStep2}};

std::string timeText(int seconds);   // "01:05"

// Never null: a game without this picture can still be played.
engine::Sprite* picture(const std::string& name);
// The whole picture, marks on it included, drawn so large.
void stretch(engine::Sprite* sprite, engine::Size size);
void showPicture(engine::Sprite* sprite, const std::string& name);   // null and unknown names change nothing

// A small scene file. Null, with a line in the log, when it is missing.
TarnixLoader* loadLayer(std::string_view file);

// Plays one timeline of a small scene file at a place in the world, then takes the file away. Answers its seconds.
// `pictures`: what its named sprites show. Without a parent or file nothing is played.
float playOnce(engine::Node* parent, int z, engine::Vec2 place, std::string_view file, std::string_view timeline,
               const std::map<std::string, std::string>& pictures = {});

}   // namespace board
