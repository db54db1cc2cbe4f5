#include "game/base_world/characters/PeoplesOrder.h"

#include "engine/base/Single.h"
#include "game/base_world/characters/Cast.h"
#include "game/base_world/characters/Ctl4ChaAnimation.h"

#include <algorithm>
#include <cmath>

namespace bworld::peoplesorder {

namespace {

// In cells: as far as two people's pictures reach each other, or will within a step.
constexpr engine::Vec2 kReach{3, 10};

struct Person {
    Character* node;
    ChaRhom* item;
    Depth depth;

    float row() const { return item->getGridPos().y; }
    bool covers(const Person& other) const {
        const engine::Vec2 away = other.item->getGridPos() - item->getGridPos();
        return away.y > 0 && away.y <= kReach.y && std::fabs(away.x) <= kReach.x;
    }
};

std::vector<Person> peopleOnTheFloor() {
    std::vector<Person> people;
    for (const auto& [id, character] : engine::Single<Cast>::get()->characters) {
        ChaRhom& item = character->getCtl4Animation()->getGridItem();
        if (item.getFloor()) people.push_back({character, &item, item.getDepth()});
    }
    return people;
}

}   // namespace

Depth amongFurniture(zyrutils::MapRhombusGrid& floor, engine::Vec2 cell, bool isFlying) {
    std::vector<Person> people = peopleOnTheFloor();
    std::erase_if(people, [&](const Person& person) { return person.item->getFloor() != &floor; });
    for (const Person& person : people) floor.itemRemoved(person.item);
    Depth depth;
    depth.z = floor.getGridZorder(cell, depth.isBehindThing, nullptr, isFlying);
    for (const Person& person : people) floor.itemAdded(person.item);
    return depth;
}

void arrangePeople() {
    std::vector<Person> people = peopleOnTheFloor();
    std::ranges::sort(people, std::greater(), &Person::row);
    // From the back, who may rises over those behind them; then from the front, the rest sink.
    for (Person& near : people) {
        for (const Person& far : people) {
            if (near.covers(far) && !near.depth.isBehindThing) near.depth.z = std::max(near.depth.z, far.depth.z + 1);
        }
    }
    std::ranges::reverse(people);
    for (Person& far : people) {
        for (const Person& near : people) {
            if (near.covers(far)) far.depth.z = std::min(far.depth.z, near.depth.z - 1);
        }
        far.node->setLocalZ(far.depth.z);
    }
}

}   // namespace bworld::peoplesorder
