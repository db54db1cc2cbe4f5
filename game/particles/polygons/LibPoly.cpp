/*
 * Turns boxes and points into polygons with whole-number corners, grows and merges them with
 * Clipper, and passes the results to shape nodes. The object's own methods work on _paths and
 * largely hand over to the static ones, which take any polygons. Float points come in through
 * vec2IntPoint, which drops fractions and limits the range, and corners go back to floats through
 * toVec.
 */
#include "game/particles/polygons/LibPoly.h"

#include "engine/math/Polygon.h"
#include "engine/nodes/Node.h"
#include "engine/render/ShapeNode.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using namespace engine;
using ClipperLib::IntPoint;

namespace {

constexpr float kLineWidth = 2, kBorderWidth = 4;
constexpr char kOutlines[] = "__LibPoly_DRAWNODE__", kFilled[] = "__LibPoly_DRAWNODE_SOLID__";

Vec2 toVec(const IntPoint& p) {
    return {float(p.X), float(p.Y)};
}

// An empty list is allowed: front() stands inside decltype and is not evaluated.
template <class List, class Mapping> auto convert(const List& list, Mapping mapping) {
    std::vector<decltype(mapping(list.front()))> result;
    result.reserve(list.size());
    for (const auto& each : list) result.push_back(mapping(each));
    return result;
}

std::vector<Vec2> toPoints(const LibPoly::Path& path) {
    return convert(path, toVec);
}

LibPoly::Path toPath(const Rect& r) {
    // Counter-clockwise as long as y points up, which Clipper takes for an outer outline; the
    // opposite direction marks a hole.
    return LibPoly::vecToPath(
        {{r.left(), r.bottom()}, {r.right(), r.bottom()}, {r.right(), r.top()}, {r.left(), r.top()}});
}

LibPoly::Paths grow(const LibPoly::Paths& paths, int delta, ClipperLib::JoinType join) {
    // The 2 is Clipper's miter limit: with mitered joins a corner reaches out at most twice delta,
    // and sharper ones are squared off. The 0.25 is the tolerance for round joins.
    ClipperLib::ClipperOffset offset(2, 0.25);
    offset.AddPaths(paths, join, ClipperLib::etClosedPolygon);
    LibPoly::Paths result;
    // Also unites what overlaps. Boxes from 0 to 10 and from 11 to 20, grown by 1, reach from -1
    // to 11 and from 10 to 21 and come out as one.
    offset.Execute(result, delta);
    return result;
}

// The parent's child of that name, made when there is none.
ShapeNode* shapesOn(Node* parent, const char* name) {
    // Found again by name, so repeated calls share one node. A child of that name that is no
    // ShapeNode does not count, and a new one is added beside it.
    if (auto* shapes = dynamic_cast<ShapeNode*>(parent->childNamed(name))) return shapes;
    ShapeNode* shapes = ShapeNode::create(kLineWidth);
    shapes->setName(name);
    parent->add(shapes);
    return shapes;
}

}   // namespace

// --- The object's own polygons ---

void LibPoly::push_back(const Nodes& nodes, bool world) {
    // Goes on to the overload for rectangles. Each node is dereferenced, so none may be null.
    push_back(convert(nodes, [=](const Node* node) { return world ? node->boxInWorld() : node->boxInParent(); }));
}

void LibPoly::push_back(const std::vector<Rect>& rects) {
    push_back(convert(rects, toPath));
}

void LibPoly::push_back(Paths paths) {
    _paths.insert(_paths.end(), std::make_move_iterator(paths.begin()), std::make_move_iterator(paths.end()));
}

void LibPoly::push_back(const std::shared_ptr<LibPoly>& other) {
    // The paths are copied into the by-value parameter before anything is inserted, so the other
    // object keeps its own, and it may even be this object.
    if (other) push_back(other->_paths);
}

void LibPoly::expand(int delta, ClipperLib::JoinType join) {
    _paths = grow(_paths, delta, join);
}

std::shared_ptr<LibPoly> LibPoly::offset(Vec2 by) const {
    auto moved = std::make_shared<LibPoly>();
    moved->_paths = offset(_paths, vec2IntPoint(by));
    return moved;
}

Rect LibPoly::getBoundingBox() const {
    // The limits start inside out, so that the first corner replaces them. 2^31 lies beyond the
    // 1e9 that vec2IntPoint lets through.
    constexpr float kFar = 2147483648.f;
    Vec2 low(kFar, kFar), high(-kFar, -kFar);
    for (const Path& path : _paths) {
        for (const IntPoint& corner : path) {
            const Vec2 p = toVec(corner);
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
    }
    return {low, Size(high - low)};
}

ShapeNode* LibPoly::createDrawNode(ColorF color) const {
    // The outer 1 is not taken back by the inner 0, so the shape is drawn one point larger on each
    // side than _paths.
    return createDrawNode(pathsToPoly(_paths, 0, 1), color);
}

ShapeNode* LibPoly::drawSolidOn(Node* parent, ColorF color) const {
    return drawSolid(_paths, parent, color);
}

// --- Any polygons ---

LibPoly::Paths LibPoly::offset(const Paths& paths, const IntPoint& by) {
    return convert(paths, [&](const Path& path) {
        return convert(path, [&](const IntPoint& p) { return IntPoint(p.X + by.X, p.Y + by.Y); });
    });
}

LibPoly::Paths LibPoly::polyToPoly(const Path& path, int delta) {
    return grow({path}, delta, ClipperLib::jtMiter);
}

LibPoly::Paths LibPoly::pathsToPoly(const Paths& paths, int inner, int outer) {
    Paths result;
    // With outer 3 and inner -3, boxes from 0 to 10 and from 14 to 24 become -3 to 13 and 11 to
    // 27, merge, and shrink back to 0 to 24 with the gap closed. The second step takes each
    // outline alone, so those that meet there stay separate.
    for (const Path& merged : grow(paths, outer, ClipperLib::jtMiter)) {
        const Paths grown = polyToPoly(merged, inner);
        result.insert(result.end(), grown.begin(), grown.end());
    }
    return result;
}

LibPoly::Paths LibPoly::nodesToPoly(const Nodes& nodes, int inner, int outer, bool world) {
    LibPoly poly;
    poly.push_back(nodes, world);
    return pathsToPoly(poly._paths, inner, outer);
}

LibPoly::Paths LibPoly::rectsToPoly(const std::vector<Rect>& rects, int inner, int outer) {
    return pathsToPoly(convert(rects, toPath), inner, outer);
}

LibPoly::Paths LibPoly::trianglize(const Paths& paths) {
    Paths triangles;
    for (const Path& path : paths) {
        // Corners are numbered with 16 bits, so longer paths are left out; paths without area have
        // nothing to fill.
        if (path.size() > UINT16_MAX || ClipperLib::Area(path) == 0) continue;
        const std::vector<uint16_t> corners = cutIntoTriangles(toPoints(path));
        for (size_t i = 0; i < corners.size(); i += 3)
            triangles.push_back({path[corners[i]], path[corners[i + 1]], path[corners[i + 2]]});
    }
    return triangles;
}

ShapeNode* LibPoly::createDrawNode(const Paths& paths, ColorF color) {
    ShapeNode* shapes = ShapeNode::create(kLineWidth);
    for (const Path& t : trianglize(paths)) shapes->triangle(toVec(t[0]), toVec(t[1]), toVec(t[2]), color);
    return shapes;
}

ShapeNode* LibPoly::draw(const Paths& paths, Node* parent) {
    ShapeNode* shapes = shapesOn(parent, kOutlines);
    for (const Path& path : paths) shapes->polygon(toPoints(path), {0, 0, 0, 0}, kBorderWidth, {1, 1, 1, 1});
    return shapes;
}

ShapeNode* LibPoly::drawSolid(const Paths& paths, Node* parent, ColorF color) {
    ShapeNode* shapes = shapesOn(parent, kFilled);
    for (const Path& path : paths)
        if (!path.empty()) shapes->solidPolygon(toPoints(path), color);
    return shapes;
}

bool LibPoly::isPointInPoly(Vec2 point, const Path& path) {
    // Clipper answers 0 outside, 1 inside and -1 on the edge, hence the comparison with 0. The
    // point loses its fraction first: (10.7, 5) is tested as (10, 5).
    return ClipperLib::PointInPolygon(vec2IntPoint(point), path) != 0;
}

std::vector<Vec2> LibPoly::polyCenter(const Paths& paths) {
    std::vector<Vec2> centers;
    for (const Path& path : paths) {
        // Empty paths get no entry, so an index into the result need not match the one into the
        // paths.
        if (path.empty()) continue;
        Vec2 sum;
        for (const IntPoint& corner : path) sum += toVec(corner);
        centers.push_back(sum * (1 / float(path.size())));
    }
    return centers;
}

IntPoint LibPoly::vec2IntPoint(Vec2 point) {
    static constexpr float kMost = 1e9f;   // what polygons can be joined with
    // NaN is caught first, because clamp would let it through and its conversion to an integer is
    // undefined. 3.9 becomes 3, -3.9 becomes -3, and 5e9 becomes 1000000000.
    const auto cut = [](float v) { return std::isnan(v) ? 0 : ClipperLib::cInt(std::clamp(v, -kMost, kMost)); };
    return {cut(point.x), cut(point.y)};
}

LibPoly::Path LibPoly::vecToPath(const std::vector<Vec2>& points) {
    return convert(points, vec2IntPoint);
}

LibPoly::Paths LibPoly::vecToPaths(const std::vector<std::vector<Vec2>>& lists) {
    return convert(lists, vecToPath);
}
