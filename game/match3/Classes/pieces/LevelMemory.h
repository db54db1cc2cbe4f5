#pragma once

#include "engine/base/Life.h"
#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pieces/Ticket.h"

#include <functional>
#include <memory>

// How many pieces of a type are on the board, and how many more may come: no more than the level's goal asks for.
struct Allowance {
    int onBoard = 0;
    int leftToCreate = 0;

    // One more is there. One that vanishes uncleared makes room for another.
    void admit(Ticket& ticket);
};

// The counts that pieces keep for one level. Each level gets a new one.
struct LevelMemory {
    static LevelMemory& get();

    Allowance filberts, doughnuts, clams, releasers;
    Allowance gems;   // in ice blocks and boxes
    s_filbert_mes filbertRule;
    int movesSinceFilbert = 0;

    int work = 0;   // see levelpieces::isBusy
    // The level counts as busy until this ticket is settled.
    void addWork(Ticket& ticket);

    std::shared_ptr<int> flights = std::make_shared<int>();   // to the goal bar; a reset leaves the old ones behind
    engine::Life life;
};

// As the node's `once`, for what may still change the board or count for a goal: the level waits for it.
void workLater(engine::Node* node, std::string_view key, float delay, std::function<void()> f);
