#pragma once

#include "engine/nodes/Node.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>
#include <string>
#include <vector>

namespace ministory2 {

// A gain, shown as coins that appear in one place and fly to a counter one by one.
//
// Each child of the scene file's root is a coin, and sets off when the timeline "1" has made it visible. The values of
// all coins add up to the gain. Without coins everything is told at once.
class AddGoldUI : public engine::Node {
public:
    // Any may be empty.
    struct Callbacks {
        std::function<void(int value)> onCoinArrive;   // and once more with what couldn't be shared out
        std::function<void()> onAppearEnd;
        std::function<void()> onCallFunc;   // once: at the keyframe "onCallFunc", or at the end if there is none
        std::function<void()> onAllArrived;
    };

    // The places are on the screen. It takes itself away at the end.
    static void show(int count, const std::string& coinSceneName, engine::Vec2 from, engine::Vec2 to,
                     engine::Node* parent, Callbacks callbacks);

    void update(float seconds) override;

private:
    void addGold(const std::string& coinSceneName);
    void launch(engine::Node* coin, bool isLast);
    void report(int value) const;
    void finish();

    Callbacks _callbacks;
    zyrutils::TarnixLayer* _coinLayer = nullptr;   // a child
    std::vector<engine::RefPtr<engine::Node>> _waitingCoins;
    engine::Vec2 _fromPos, _toPos;
    int _perCoinNum = 0, _restNum = 0;
};

}   // namespace ministory2
