#pragma once

namespace zyrutils {
class ZUVorbelLayer;
}

// The card of one mini-game on a board: its picture, whether it is done, open or still to come, and the way in.
namespace minigame::MGMapBoardCell {

zyrutils::ZUVorbelLayer* createCell();
// The index behind the last scene gives the card that promises more.
void updateCell(zyrutils::ZUVorbelLayer* card, int index);

}   // namespace minigame::MGMapBoardCell
