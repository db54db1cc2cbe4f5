/*
 * Measures a behaviour tree shared by 2,000 agents: what it costs to start one, and what a tick
 * costs while it waits. The tree's text is a constant that a file manager hands out from memory,
 * so no disk is involved. startMap() registers the agent type and brings each agent to the waiting
 * step; endMap() destroys them and sets the clock back for the next run.
 */
#include "benchmarks/Allocations.h"
#include "kits/behaviac/behaviac.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>

// Many agents that share one tree of twenty steps and wait in the middle of it, like the blocks and
// gestures of a full map.

namespace {

using namespace behaviac;

constexpr int kAgents = 2000;

// The first tick runs down to wait: count goes from 0 to 1, 0.25 is less than 0.4, and kind isn't
// init, so c is noted. As kind isn't empty, wait keeps returning BT_RUNNING and the steps below it
// aren't reached. Kind takes 23 bytes in UTF-8, more than common std::string types hold inline, so
// copying it in a tick would show up as an allocation.
constexpr char kTree[] = R"(<tree agent="Block">
  <local name="count" type="int"/>
  <local name="kind" type="string" value="长按TOUCH 长按TOUCH"/>
  <test var="actionType" Equal="init"/>
  <call name="note" p0="a"/>
  <set var="count" to="var count" Add="1"/>
  <test var="count" Equal="1"/>
  <call name="note" p0="var kind"/>
  <test var="getDuration" Less="0.4"/>
  <if var="kind" Equal="init"><call name="note" p0="b"/><else><call name="note" p0="c"/></else></if>
  <call name="note" p0="d"/>
  <call name="wait" p0="var kind"/>
  <call name="note" p0="e"/>
  <test var="getDuration" Less="0.4"/>
  <set var="kind" to="done"/>
  <test var="kind" Equal="done"/>
  <call name="note" p0="var kind"/>
  <set var="count" to="0"/>
  <call name="note" p0="f"/>
</tree>)";

class Block : public Agent {
public:
    void note(const std::string& text) { noted += text.size(); }
    EBTStatus wait(const std::string& text) { return text.empty() ? BT_FAILURE : BT_RUNNING; }
    float getDuration() { return 0.25f; }

    std::string actionType = "init";
    size_t noted = 0;
};

class TreeInMemory : public CFileManager {
    struct File : IFile {
        uint32_t Read(void* buffer, uint32_t count) override {
            std::copy_n(kTree, count, static_cast<char*>(buffer));
            return 1;
        }
        uint32_t Write(const void*, uint32_t) override { return 0; }
        uint32_t Seek(int32_t, int) override { return 0; }
        // The array ends in a zero that isn't part of the text, hence the minus one. Read() copies
        // as many bytes as it is asked for, so a caller must not ask for more than this.
        uint32_t GetSize() override { return sizeof kTree - 1; }
    };
    IFile* FileOpen(const char*, int) override { return new File; }
    void FileClose(IFile* file) override { delete file; }
    bool FileExists(const char*) override { return true; }
    uint32_t FileGetSize(const char*) override { return 0; }
};

Block* startBlock() {
    auto* block = Agent::Create<Block>();
    // A tree that doesn't load or doesn't wait would make the times meaningless, so the program
    // stops at once.
    if (!block->btload("base")) std::abort();
    block->btsetcurrent("base");
    if (block->btexec() != BT_RUNNING) std::abort();
    return block;
}

std::vector<Block*> startMap() {
    static TreeInMemory files;
    AgentMeta::describe<Block>("Block", 0)
        .RegisterMemberProperty("actionType", &Block::actionType)
        .RegisterMethod("note", &Block::note)
        .RegisterMethod("wait", &Block::wait)
        .RegisterMethod("getDuration", &Block::getDuration);
    std::vector<Block*> blocks;
    for (int i = 0; i < kAgents; ++i) blocks.push_back(startBlock());
    return blocks;
}

void endMap(const std::vector<Block*>& blocks) {
    for (Block* block : blocks) block->destroy_();
    Workspace::get().setClock(0, 0);
}

// What each click and each new block costs: create, load, first tick.
void behaviourTreeStart(benchmark::State& state) {
    const auto map = startMap();
    std::vector<Block*> started;
    for (auto _ : state) {
        started.push_back(startBlock());
        // Started blocks are cleared away 2,000 at a time with the clock paused, which limits the
        // memory in use. The map's own 2,000 stay alive throughout.
        if (started.size() < kAgents) continue;
        state.PauseTiming();
        endMap(started);
        started.clear();
        state.ResumeTiming();
    }
    endMap(started);
    endMap(map);
}
BENCHMARK(behaviourTreeStart)->Unit(benchmark::kMicrosecond);

// One frame in which all agents wait.
void behaviourTreeWait(benchmark::State& state) {
    const auto map = startMap();
    const size_t before = countAllocations();
    for (auto _ : state) {
        for (Block* block : map) benchmark::DoNotOptimize(block->btexec());
    }
    // One iteration ticks all agents, so 100 iterations make 200,000 ticks. kIsRate shows them per
    // second.
    const double ticks = static_cast<double>(state.iterations()) * kAgents;
    state.counters["allocations/tick"] = static_cast<double>(countAllocations() - before) / ticks;
    state.counters["ticks"] = benchmark::Counter(ticks, benchmark::Counter::kIsRate);
    endMap(map);
}
BENCHMARK(behaviourTreeWait)->Unit(benchmark::kMicrosecond);

}   // namespace
