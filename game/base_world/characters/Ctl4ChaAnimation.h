#pragma once

#include "game/base_world/characters/ChaRhom.h"
#include "game/base_world/characters/figure/AnimRequest.h"
#include "game/base_world/characters/plots/PlotInfo.h"

#include <optional>

namespace bworld {

class CAnimationPlayer;
class Character;

// How a person stands on the map: their pose, side, action and cell. Everything that changes one of them goes through
// here, to the animation player and the floor.
//
// All of it is kept in the settings. At the next start the person comes back where and as they were, who was hidden
// with their next step; who was on the way stands at the last cell that they reached.
class Ctl4ChaAnimation {
public:
    // Both outlive it. Begins to restore the saved state.
    Ctl4ChaAnimation(Character& character, CAnimationPlayer& player);

    // --- The figure. An empty pose or orientation keeps the present one ---
    // For the upper body. Who is on the way keeps looking where they go. Answers the request's id.
    int playAction(const std::string& action, const std::string& orientation, bool loop, bool afterCurrent,
                   bool withTransitions, const AnimCallback& onBegin, const AnimCallback& onEnd);
    // For the legs; the action goes on.
    void changePoseAndOrientation(const std::string& pose, const std::string& orientation, bool cut = false,
                                  bool turnOut = false, const AnimCallback& onBegin = {},
                                  const AnimCallback& onEnd = {});
    void resetAction();   // idleness, from the next request on
    const std::string& getPose() const { return _pose; }
    const std::string& getAction() const { return _action; }
    const std::string& getOrientation() const { return _orientation; }
    void makeVisible(bool visible);   // who is seen again stands on their cell again
    void changeSkin(const std::string& texture);

    // --- The parameters of the event that last moved each machine ---
    const PlotParams& getEvtParams4Pose() const { return _evtParams4Pose; }
    void setEvtParams4Pose(PlotParams params) { _evtParams4Pose = std::move(params); }
    const PlotParams& getEvtParams4Action() const { return _evtParams4Action; }
    void setEvtParams4Action(PlotParams params) { _evtParams4Action = std::move(params); }
    // A new step begins: forgets them. Of a restoring that hasn't begun only the place is left, taken at once: the step
    // starts from there.
    void reset();

    // --- The floor. Without one these change nothing ---
    void jumpTo(engine::Vec2 cell);   // the node too; never to a cell that doesn't exist
    void updateGridPosition(engine::Vec2 cell, bool isFlying);
    void updateGridPosition();   // anew on the same cell, for who stands on the floor
    void removeGridPosition();
    engine::Vec2 getGridPos() const { return _rhom.getGridPos(); }
    ChaRhom& getGridItem() { return _rhom; }
    // As the floor has it: among other people the node's may differ. Worked out anew with their next cell.
    int getLocalZOrder() { return _rhom.getCurZOrder(); }
    void setLocalZOrder(int z);
    // Who steps behind something is behind it at once; in front of it only when they are there.
    void beginStepTo(engine::Vec2 cell, bool isFlying);

private:
    struct Place {
        engine::Vec2 cell;
        std::string pose, orientation;
    };

    std::string key(const char* suffix) const;
    void saveState();
    void recoverFromLastState();

    Character& _character;
    CAnimationPlayer& _player;
    PlotParams _evtParams4Pose, _evtParams4Action;
    std::string _pose, _orientation, _action;
    bool _actionLoop = false;
    bool _visible = true;
    bool _maySave = false;              // until the first step, only who hides changes the saved state
    std::optional<Place> _savedPlace;   // until the restoring or the first step begins
    ChaRhom _rhom;
};

}   // namespace bworld
