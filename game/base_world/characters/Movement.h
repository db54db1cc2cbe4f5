#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_world/characters/MoveConfig.h"
#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace bworld {

class Character;

// Takes a person over the floor, from cell to cell in one even motion, and turns them to where they go.
//
// The way is searched when it is asked for. Requests are taken up once a frame, and the newest wins: a move that is
// replaced or stopped never reports its arrival, while each stop reports.
class Movement : public engine::Ref {
public:
    using OnArrived = std::function<void(const std::string& lastOrientation)>;
    using OnStopped = std::function<void()>;

    explicit Movement(Character& character) : _character(character) {}

    // Both answer whether the person sets out. `ignoreCharacter`: through other people; `supportOblique`: in eight
    // directions, not four. With `flashToEnd` they are at a blocked target at once, which is how they get onto a seat.
    bool moveTo(engine::Vec2 target, MoveConfig::MOVE_TYPE type, OnArrived onArrived, bool ignoreCharacter,
                bool supportOblique, bool flashToEnd);
    bool flyTo(engine::Vec2 target, MoveConfig::MOVE_TYPE type, OnArrived onArrived, bool supportOblique);
    void stopMoving(OnStopped onStopped);   // where they are, also between two cells

    bool isMoving() const { return _current.has_value(); }
    bool isAboutToMove() const { return !_requests.empty() && _requests.back().type == REQ_TYPE::move; }

    void update(float seconds);

    // Empty unless the cells are neighbours.
    static std::string getOrientation(engine::Vec2 from, engine::Vec2 to);

private:
    enum class REQ_TYPE { stop = 1, move = 2 };
    using Path = std::vector<zyrutils::RhombusPathNode>;
    struct _request {
        REQ_TYPE type;
        MoveConfig::MOVE_TYPE moveType = MoveConfig::MOVE_TYPE::walk;
        Path path;   // from the person's cell to the target
        OnArrived onArrived;
        OnStopped onStopped;
    };

    template <class Search> int findWay(bool supportOblique, Search search);
    void pushRequest(_request request);
    void startMove(_request request);
    void doNextMoves();
    void beginStep(engine::Vec2 cell, const std::string& orientation);
    void arrive();
    bool isFlying() const { return _current->moveType == MoveConfig::MOVE_TYPE::fly; }
    float speedTowards(const std::string& orientation) const;

    Character& _character;   // our owner
    std::vector<_request> _requests;
    std::optional<_request> _current;
    int _moveNumber = 0;        // so that what comes late knows its own move
    std::string _orientation;   // of the last step
};

}   // namespace bworld
