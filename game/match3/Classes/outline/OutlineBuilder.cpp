/*
 * Turns a region of cells into outline pieces by matching the eight neighbours of each inside cell
 * against tables of rules. A rule that fits gives one piece at one corner, which is shown and then
 * entered under the cell and under the neighbours that the rule wants inside. Whether a piece
 * still exists is decided by _live alone; cells may hold ids of pieces that are gone. Erasing a
 * cell therefore also opens gaps at its neighbours, which have to be built again.
 */
#include "game/match3/Classes/outline/OutlineBuilder.h"

#include "engine/time/Random.h"
#include "game/match3/Classes/board/CtlGridMap.h"

using namespace engine;

namespace {

// Each value is 1 shifted by the index of its way in kWays, so a change to one list needs the same
// change in the other.
enum Side : unsigned { L = 1, R = 2, U = 4, D = 8, DR = 16, UR = 32, DL = 64, UL = 128 };
constexpr LogicPos kWays[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};   // in that order

// The low bit is "right", the high one "bottom".
enum Corner { topLeft, topRight, bottomLeft, bottomRight };

constexpr Vec2 offsetOf(int corner) {
    // Rows count downward but points upward, so the bottom corners get the minus: bottomRight is
    // 3, which gives half a cell right and half a cell down.
    return Vec2(corner & 1 ? 1.f : -1.f, corner & 2 ? -1.f : 1.f) * (m3::kCellSize / 2);
}

// The same point, as the neighbour in that direction sees it.
constexpr int seenFrom(LogicPos way, int corner) {
    // The topRight corner, 1, is topLeft, 0, for the neighbour on the right, and bottomLeft, 2,
    // for the one diagonally above it.
    return corner ^ (way.x != 0 ? 1 : 0) ^ (way.y != 0 ? 2 : 0);
}

// Two pictures for the same edge, between which apply chooses by chance.
constexpr PALACES_POS kLowerEdge = 7, kOtherLowerEdge = 10;

}   // namespace

// Where these neighbours are in the region and those aren't, this piece lies at that corner. It is shared with those
// that are in.
struct OutlineBuilder::Rule {
    // A neighbour named in neither set may be inside or outside.
    unsigned in, out;
    Corner corner;
    PALACES_POS piece;
    bool needsFreeCorner = true;
};

bool OutlineBuilder::init(const std::string& inImage, const std::string& outImage) {
    reset();
    return _factory.init(inImage, outImage);
}

bool OutlineBuilder::init(const Game9PalacesFactory& factory) {
    reset();
    _factory = factory;
    return true;
}

void OutlineBuilder::setLayer(Node* parent, int z) {
    // The parent keeps the layers alive; the builder only watches them, and once they are gone
    // show adds nothing.
    for (WeakPtr<Node>* layer : {&_inLayer, &_outLayer}) {
        *layer = Node::create();
        parent->add(*layer, z);
    }
}

void OutlineBuilder::build() {
    for (int column = 0; column < m3::kColumns; ++column)
        for (int row = 0; row < m3::kRows; ++row) buildAtPos({float(column), float(row)});
}

void OutlineBuilder::buildAtPos(LogicPos cell) {
    // These look only right and down, so each edge or filling is found by just one of the cells
    // that share it.
    static constexpr Rule kEdges[] = {
        {R, U | UR, topRight, 1},    {R, D | DR, bottomRight, kLowerEdge}, {D, R | DR, bottomRight, 12},
        {D, L | DL, bottomLeft, 14}, {R | D | DR, 0, bottomRight, 4},
    };
    // The outer corners don't ask for the diagonal neighbour, so two cells that touch at a point
    // each get their own corner there.
    static constexpr Rule kSeparate[] = {
        {0, L | U, topLeft, 0},   {0, R | U, topRight, 2},  {0, L | D, bottomLeft, 6}, {0, R | D, bottomRight, 8},
        {U | UL, L, topLeft, 11}, {U | UR, R, topRight, 9}, {R | UR, U, topRight, 17}, {R | U, UR, topRight, 15},
    };
    // Here a diagonal touch takes two pieces at one point: with UL inside but L and U outside, 11
    // and 15 both lie at topLeft. That is why these rules don't need a free corner.
    static constexpr Rule kJoined[] = {
        {0, L | U | UL, topLeft, 0},     {0, R | U | UR, topRight, 2}, {0, L | D | DL, bottomLeft, 6},
        {0, R | D | DR, bottomRight, 8}, {UL, L, topLeft, 11, false},  {UR, R, topRight, 9, false},
        {UR, U, topRight, 17, false},    {UL, U, topLeft, 15, false},
    };
    if (!m3::onBoard(cell) || !isInside(cell)) return;
    // With only the right and lower neighbours inside this is 2 | 8 = 10. The first edge rule
    // needs 2 and forbids 4 | 32 = 36, so it fits; the second forbids 8 and doesn't.
    unsigned around = 0;
    for (size_t i = 0; i < std::size(kWays); ++i) around |= unsigned(isInside(cell + kWays[i])) << i;

    const auto applyAll = [&](const auto& rules) {
        for (const Rule& rule : rules)
            if ((around & rule.in) == rule.in && !(around & rule.out)) apply(rule, cell);
    };
    applyAll(kEdges);
    applyAll(_separateDiagonals ? kSeparate : kJoined);
}

void OutlineBuilder::eraseAtPos(LogicPos cell) {
    // The pieces must leave their layer before forget drops them, as nothing here can find them
    // afterwards.
    for (GamePalace* piece : piecesAt(cell)) piece->leave();
    forget(cell);
}

void OutlineBuilder::melt(LogicPos cell) {
    // By now isInside has to answer no for this cell, or the neighbours would be drawn as if it
    // were still there.
    eraseAtPos(cell);
    for (const LogicPos way : {LogicPos(0, -1), {0, 1}, {-1, 0}, {1, 0}, {1, -1}, {-1, -1}, {1, 1}, {-1, 1}})
        buildAtPos(cell + way);
}

void OutlineBuilder::clear() {
    // This comes before reset, which empties the list that allPieces reads.
    for (GamePalace* piece : allPieces()) piece->leave();
    reset();
}

void OutlineBuilder::reset() {
    _cells = {};
    _live.clear();
}

void OutlineBuilder::show(GamePalace* piece, LogicPos cell, Vec2 corner) {
    piece->setPosition(CtlGridMap::getInstance()->getGridPosition(cell) + corner);
    if (Node* layer = piece->getPalacePosition() < 9 ? _inLayer : _outLayer) layer->add(piece);
}

std::vector<GamePalace*> OutlineBuilder::piecesAt(LogicPos cell) const {
    std::vector<GamePalace*> pieces;
    if (!m3::onBoard(cell)) return pieces;
    for (const uint32_t id : _cells[m3::indexOf(cell)].pieces)
        if (const auto found = _live.find(id); found != _live.end()) pieces.push_back(found->second);
    return pieces;
}

std::vector<GamePalace*> OutlineBuilder::allPieces() const {
    std::vector<GamePalace*> pieces;
    for (const auto& [id, piece] : _live) pieces.push_back(piece);
    return pieces;
}

// Its neighbours keep the ids; but as these aren't live, their corners count as free.
void OutlineBuilder::forget(LogicPos cell) {
    if (!m3::onBoard(cell)) return;
    for (const uint32_t id : std::exchange(_cells[m3::indexOf(cell)].pieces, {})) _live.erase(id);
}

void OutlineBuilder::apply(const Rule& rule, LogicPos cell) {
    // A live piece already serves all cells that share it, so building a cell again doesn't double
    // it.
    if (rule.needsFreeCorner && _live.contains(_cells[m3::indexOf(cell)].corners[rule.corner])) return;
    GamePalace* piece = _factory.getPalaces(rule.piece == kLowerEdge && rand31() % 2 ? kOtherLowerEdge : rule.piece);
    if (!piece) return;

    show(piece, cell, offsetOf(rule.corner));
    // Pieces come autoreleased; this reference keeps them, even when there is no layer to hold
    // them.
    _live[piece->id()] = piece;
    enter(piece->id(), cell, rule.corner);
    for (size_t i = 0; i < std::size(kWays); ++i)
        if (rule.in >> i & 1) enter(piece->id(), cell + kWays[i], seenFrom(kWays[i], rule.corner));
}

void OutlineBuilder::enter(uint32_t id, LogicPos cell, int corner) {
    // A neighbour beyond the board may count as inside, but has no record to enter the piece in.
    if (!m3::onBoard(cell)) return;
    Cell& known = _cells[m3::indexOf(cell)];
    known.pieces.push_back(id);
    known.corners[corner] = id;
}
