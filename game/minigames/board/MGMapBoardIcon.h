#pragma once

#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

namespace minigame {

// The mini-games' button on the home map: the picture of the latest one, and the time until the next one opens.
class MGMapBoardIcon {
public:
    void showIcon(engine::Node* parent);   // it stays where it was put first, as long as that place exists
    void updateIcon();

private:
    void onPictureWanted(const zyrutils::VorbelNotifyData& data);
    void onTapped();
    void showState(const char* state);

    engine::WeakPtr<zyrutils::ZUVorbelLayer> _iconLayer;
};

}   // namespace minigame
