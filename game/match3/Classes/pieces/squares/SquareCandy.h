#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

// One of the four pieces that make a blocker of two by two cells. The lower left one, the anchor, has the look and
// takes the hits of all. A corner without an anchor is only in the way.
class SquareCandy : public GameCandy {
public:
    engine::Vec2 getXBeatPos() const override { return middle(); }

protected:
    enum Corner { kAnchor = 1, kUpperLeft, kUpperRight, kLowerRight };
    static constexpr engine::Vec2 kMiddle{45, 45};   // from the anchor

    // For types whose data is their corner + 8 x a count. Leaves the count.
    void splitData();
    bool isAnchor() const { return _corner == kAnchor; }
    engine::Vec2 middle() const;   // on the board

    // Null when another piece or none stands there.
    SquareCandy* corner(int which) const;
    template <class Square> Square* anchor() const { return static_cast<Square*>(corner(kAnchor)); }
    void passHitOn();
    // All four cells can be refilled after that time. The anchor stays until it removes itself.
    void leaveSquare(float seconds);

    int _corner = 0;

private:
    LogicPos anchorCell() const;
};

// A square under a cover, which its first hit blows away.
class CoveredSquare : public SquareCandy {
public:
    void playInAni(float delay) override;
    void playOutAni(float delay) override;

protected:
    // These three are the anchor's.
    void showLook(const std::string& file);
    void uncover();
    void breakUp();   // and removes itself

    shows::Scene* _look = nullptr;   // a child of the anchor

private:
    engine::WeakPtr<shows::Scene> _cover;   // above all pieces
};
