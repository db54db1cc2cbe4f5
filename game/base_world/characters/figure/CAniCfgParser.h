#pragma once

#include "engine/math/Vec.h"
#include "game/base_world/characters/figure/AnimRequest.h"

#include <map>
#include <optional>
#include <string>

namespace bworld {

// One baked animation of one half of the body.
struct _halfActionTL {
    std::string tl;
    std::string bone;   // of the legs: the upper body follows it
    std::string slot;   // of the upper body: the legs are drawn just before it
    engine::Vec2 pos;   // its anchor
    bool xflip = false;
};

// How one half does an action in a pose, to one side: its entry, the action itself, its exit. Each may be missing.
struct _halfActionTLs {
    std::optional<_halfActionTL> in, on, out;
};

// Which baked animations show what a person does. A value of the wrong kind counts as missing.
class CAniCfgParser {
public:
    bool parse(const std::string& text);   // false only for what is no JSON

    const std::string& getName() const { return _name; }   // of the bake file

    // Null when there is none; otherwise it lives as long as the parser.
    const _halfActionTLs* findBodyTLs(const _animParam& param) const;
    const _halfActionTLs* findLegTLs(const _animParam& param) const;

    template <class T> using ByName = std::map<std::string, T>;
    using Actions = ByName<ByName<ByName<_halfActionTLs>>>;   // by action, pose and orientation
    const Actions* getHalfAction(const std::string& halfName) const;
    static const _halfActionTLs* findTLs(const _animParam& param, const Actions* actions);

private:
    ByName<Actions> _timelines;
    std::string _name;
};

}   // namespace bworld
