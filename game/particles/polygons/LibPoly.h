#pragma once

#include "engine/math/Math.h"

#include <clipper.hpp>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
class ProgramState;
class ShapeNode;
class Sprite;
}   // namespace engine

// Shapes made of nodes: their boxes grow together into outlines, which can be drawn, filled or cut out of a curtain
// that covers the window. Also blurs whatever a node shows.
//
// Polygons have whole numbers for corners.
class LibPoly {
public:
    using Path = ClipperLib::Path;
    using Paths = ClipperLib::Paths;
    using Nodes = std::vector<engine::Node*>;

    // --- The object's own polygons ---
    void push_back(const Nodes& nodes, bool world);   // their upright boxes in the world or in their parents
    void push_back(const std::vector<engine::Rect>& rects);
    void push_back(Paths paths);
    void push_back(const std::shared_ptr<LibPoly>& other);
    const Paths& getPaths() const { return _paths; }

    void expand(int delta, ClipperLib::JoinType join);   // below 0 they shrink; those that meet become one
    std::shared_ptr<LibPoly> offset(engine::Vec2 by) const;
    engine::Rect getBoundingBox() const;
    engine::ShapeNode* createDrawNode(engine::ColorF color) const;   // filled; neighbours one point apart merge
    engine::ShapeNode* drawSolidOn(engine::Node* parent, engine::ColorF color) const;
    // The whole window in one colour, with holes where the polygons are.
    engine::Sprite* createPolyBlur(engine::Color4 color, bool blurred) const;

    // --- Any polygons ---
    static Paths offset(const Paths& paths, const ClipperLib::IntPoint& by);
    static Paths polyToPoly(const Path& path, int delta);
    // All grow by `outer` together, so that neighbours merge, then each by `inner`.
    static Paths pathsToPoly(const Paths& paths, int inner, int outer);
    static Paths nodesToPoly(const Nodes& nodes, int inner, int outer, bool world);
    static Paths rectsToPoly(const std::vector<engine::Rect>& rects, int inner, int outer);
    static Paths trianglize(const Paths& paths);   // holes count as polygons, too
    static engine::ShapeNode* createDrawNode(const Paths& paths, engine::ColorF color);
    // On one child of the parent, which keeps what was drawn before.
    static engine::ShapeNode* draw(const Paths& paths, engine::Node* parent);   // white outlines
    static engine::ShapeNode* drawSolid(const Paths& paths, engine::Node* parent, engine::ColorF color);
    static bool isPointInPoly(engine::Vec2 point, const Path& path);   // the edge belongs to it
    static std::vector<engine::Vec2> polyCenter(const Paths& paths);   // the means of their corners
    static ClipperLib::IntPoint vec2IntPoint(engine::Vec2 point);      // cut towards zero
    static Path vecToPath(const std::vector<engine::Vec2>& points);
    static Paths vecToPaths(const std::vector<std::vector<engine::Vec2>>& lists);

    // --- Blur ---
    struct BlurStep {
        float radius = 0;    // in pixels of the scaled picture
        float samples = 0;   // for each radius, in both directions
        float percent = 0;   // the scale at which the node is drawn for it
    };
    // A sprite with a blurred picture of the node, not added to any parent. Over more than a frame's time the blur goes
    // from one step to the other; unless the first picture is kept, the node is drawn anew for each. The hidden nodes
    // are left out. Null when there is nothing to draw.
    static engine::Sprite* blur(engine::Node* node, BlurStep from, BlurStep to, float seconds, bool keepFirst,
                                const Nodes& hidden);
    static engine::Sprite* blurSimple(engine::Node* node, float radius, float samples, float percent,
                                      const Nodes& unused = {});
    // The one state that all blurred sprites share.
    static engine::ProgramState* createBlurProgramState(engine::Size pixels, int radius, int samples);
    static void resetProgrameState(engine::Node* node);   // sprites are drawn plainly again
    static void centerNode(engine::Node* node, bool middleAnchor, bool ignoreAnchor);   // in its parent
    static std::string blurName() { return "__BlurSprite__"; }

private:
    Paths _paths;
};
