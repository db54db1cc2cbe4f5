#pragma once

#include <functional>
#include <memory>

// Something that a piece has taken from its level: a place in the count of its colour, one of the doughnuts that the
// level allows. It is settled once, at the latest when the piece ends, and never with a later level.
class Ticket {
public:
    // `spent`: the piece was cleared by the player. Else it has just vanished, and another may come in its place.
    using Settle = std::function<void(bool spent)>;

    Ticket() = default;
    Ticket(const Ticket&) = delete;
    Ticket& operator=(const Ticket&) = delete;
    ~Ticket() { giveBack(); }

    void take(Settle settle);
    void giveBack() { settle(false); }
    void spend() { settle(true); }

private:
    void settle(bool spent);

    Settle _settle;
    std::weak_ptr<char> _level;
};
