#pragma once

#include "engine/math/Vec.h"
#include "game/zyream/reader/Sequences.h"

#include <string>

namespace engine {
class FiniteAction;
}

namespace zyream {

// A way that was drawn in the editor, for any node to fly along, from wherever it is to wherever it must go.
//
// It comes from a file (".zyranim") with one sequence that animates one node. The drawn path is turned and stretched as
// a whole until its ends lie on the two points wanted; what else is animated plays as it is, pictures excepted.
// What a file lacks is logged and left out.
class ZyreamAnim : public engine::Ref {
public:
    static ZyreamAnim* createFromAnimFile(const std::string& name);

    // As drawn, until changed. They count from the next `getAction` on.
    engine::Vec2 startPoint, endPoint;

    // The first step puts the node on the start; all tracks end together with the sequence.
    engine::FiniteAction* getAction() const;

private:
    void load(const std::string& name);
    engine::FiniteAction* trackAction(const std::string& property, const ZYRSequenceProperty& track) const;
    engine::Vec2 fit(engine::Vec2 drawn) const;

    float _duration = 0;
    NodeTracks _tracks;
    engine::Vec2 _drawnStart, _drawnEnd;
};

}   // namespace zyream
