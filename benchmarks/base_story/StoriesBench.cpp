// Stories begin without a hitch, and a dialogue that waits for the player costs next to nothing.

#include "benchmarks/FrameTimes.h"
#include "game/base_story/Classes/Module/data/StoryTexts.h"
#include "game/base_story/Classes/Module/dialogue/DialogueManager.h"
#include "tests/base_story/StoryDraft.h"
#include "tests/base_story/Theatre.h"

#include <benchmark/benchmark.h>

using namespace base_story;

namespace {

// Behind a first plot that waits, a chain of things that change and dialogues of three steps.
bs_story_proto::StoryConfig longStory(int plots) {
    StoryDraft draft;
    draft.event("wait");
    std::string before = "wait";
    for (int i = 1; i < plots; ++i) {
        const std::string id = "plot number " + std::to_string(i);
        if (i % 5 != 0) {
            draft.object(id, "sofa", "装修", {before});
        } else {
            auto* dialogue = draft.add(id, "角色对话", {before}).mutable_dialogue_data();
            for (int step = 0; step < 3; ++step) {
                auto* info = dialogue->add_dialog_infos();
                info->set_words("s_open_1");
                for (int slot = 0; slot < 3; ++slot) info->add_first_characters()->set_character_id("mary");
                for (int slot = 0; slot < 3; ++slot) info->add_second_characters()->set_character_id("jack");
            }
        }
        before = id;
    }
    return draft.message;
}

// From the request to the first plot, and taken apart again. Must stay under 5 ms.
void storyOf300PlotsBegins(benchmark::State& state) {
    Theatre theatre;
    theatre.write("long.pb", longStory(300));
    for (auto _ : state) {
        theatre.play("long");
        theatre.stories().stopStory();
        theatre.endEvent("wait");
    }
}
BENCHMARK(storyOf300PlotsBegins)->Unit(benchmark::kMillisecond);

// As the task board asks for them, each time it opens.
void objectsOf50Stories(benchmark::State& state) {
    Theatre theatre;
    for (int i = 0; i < 50; ++i) theatre.write("tale" + std::to_string(i) + ".pb", longStory(30));
    for (auto _ : state)
        for (int i = 0; i < 50; ++i)
            benchmark::DoNotOptimize(theatre.stories().getObjectList("tale" + std::to_string(i)));
}
BENCHMARK(objectsOf50Stories)->Unit(benchmark::kMicrosecond);

// One allocation: the text that is handed out.
void storyTextOf10000(benchmark::State& state) {
    Theatre theatre;
    for (int i = 0; i < 10000; ++i)
        theatre.texts[engine::Language::english]["line_" + std::to_string(i)] = "What a lovely house, and so sunny!";
    const size_t before = countAllocations();
    for (auto _ : state) benchmark::DoNotOptimize(getContent("line_7777"));
    state.counters["allocations"] = double(countAllocations() - before) / double(state.iterations());
}
BENCHMARK(storyTextOf10000)->Unit(benchmark::kMicrosecond);

// No frame asks for memory.
void dialogueWaitsForThePlayer(benchmark::State& state) {
    Theatre theatre;
    DialogueManager dialogues;
    dialogues.play({{.talker = TalkerDirection::left,
                     .talkerName = "mary",
                     .words = "s_open_1",
                     .firstCharacters = {{"mary", "开心", true}, {}, {}},
                     .secondCharacters = {{"jack", "平常"}, {}, {}}}},
                   {});
    theatre.runner.run(10);
    timeFrames(state, [&] { theatre.runner.step(); });
}
BENCHMARK(dialogueWaitsForThePlayer)->Unit(benchmark::kMicrosecond);

}   // namespace
