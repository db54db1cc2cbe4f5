/*
 * Draws borders around the honey and around each tray of boxes, by giving an outline a question to
 * ask about each cell. The question looks at the board whenever it is asked, so a rebuild follows
 * the current state. drawBoxes also hands out the group indices by which boxes later find their
 * tray.
 */
#include "game/match3/Classes/regions/Outlines.h"

#include "engine/base/Single.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/regions/GameCandy18.h"

Outline drawOutline(const std::string& stem, int z, std::function<bool(LogicPos)> isInside) {
    Outline outline(Game9PalacesConstruct::create((stem + "_in.png").c_str(), (stem + "_out.png").c_str(), true));
    outline->setQuery(
        [isInside = std::move(isInside)](LogicPos cell, int) { return m3::onBoard(cell) && isInside(cell); });
    outline->setLayer(shows::layer(shows::Layer::candy), z);
    outline->build();
    return outline;
}

Outlines& Outlines::get() {
    return *engine::Single<Outlines>::get();
}

void Outlines::drawHoney() {
    _honey = drawOutline("img_tile_honey", 1, [](LogicPos cell) {
        const GameTile* tile = cells::board().getTile(cell);
        return tile && tile->honeyFinish();
    });
}

void Outlines::honeyGrew() {
    engine::Node* layer = shows::layer(shows::Layer::candy);
    if (!layer) return;
    // The rebuild is left to the layer's scheduler, and the outline is looked up only then, as
    // there may be none.
    layer->once("honey_outline", 0, [](float) {
        if (const Outline& honey = get()._honey) honey->reBuild();
    });
}

void Outlines::drawBoxes() {
    for (const GameCandy18* first : cells::pieces<GameCandy18>()) {
        // A box reached from an earlier one already has its group, so each tray is drawn once.
        if (first->getGroupIndex() >= 0) continue;
        // The group number is also the outline's index in the list, which boxesBroke relies on;
        // the list must keep its order.
        const int group = int(_boxes.size());
        const auto isAlike = [first](LogicPos cell) {
            const auto* box = cells::piece<GameCandy18>(cell);
            return box && box->getGroupType() == first->getGroupType();
        };
        for (const LogicPos cell : cells::connected(first->getLogicPos(), isAlike))
            cells::piece<GameCandy18>(cell)->setGroupIndex(group);

        // Only the number is captured, since this question outlives the loop and the box it
        // started from.
        _boxes.push_back(drawOutline("img_candy_18_1", 29, [group](LogicPos cell) {
            const auto* box = cells::piece<GameCandy18>(cell);
            return box && box->getGroupIndex() == group;
        }));
    }
}

void Outlines::boxesBroke(int group) {
    // A box in no tray has group -1, which must not be used as an index.
    if (group >= 0 && group < int(_boxes.size())) _boxes[group]->reBuild();
}

void Outlines::show(LogicPos cell, bool appear, float fade, float delay) {
    const auto showPart = [&](const Outline& outline) {
        if (appear)
            outline->palaceAppear(cell, fade, delay);
        else
            outline->palaceDissapper(cell, fade, delay);
    };
    if (_honey) showPart(_honey);
    for (const Outline& outline : _boxes) showPart(outline);
}
