#include "game/match3/Classes/pieces/LevelMemory.h"

#include "engine/base/Single.h"

#include <utility>

void Ticket::take(Settle settle) {
    giveBack();
    _settle = std::move(settle);
    _level = LevelMemory::get().life.token();
}

void Ticket::settle(bool spent) {
    const Settle settle = std::exchange(_settle, nullptr);
    if (settle && !_level.expired()) settle(spent);
}

void Allowance::admit(Ticket& ticket) {
    ++onBoard;
    --leftToCreate;
    ticket.take([this](bool spent) {
        --onBoard;
        if (!spent) ++leftToCreate;
    });
}

LevelMemory& LevelMemory::get() {
    return *engine::Single<LevelMemory>::get();
}

void LevelMemory::addWork(Ticket& ticket) {
    ticket.take([this](bool) { --work; });
    ++work;
}

void workLater(engine::Node* node, std::string_view key, float delay, std::function<void()> f) {
    const auto ticket = std::make_shared<Ticket>();
    LevelMemory::get().addWork(*ticket);
    node->once(key, delay, [ticket, f = std::move(f)](float) {
        ticket->spend();
        f();
    });
}
