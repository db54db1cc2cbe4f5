/*
 * Reads a story's protobuf file into plain plot structs. readStory parses the bytes, readPlot
 * takes what all plots have in common, and readData finds the reader for the plot's type in a
 * table. An unknown word doesn't stop the reading: a plot becomes UnknownData, and a bubble's type
 * or style or a talker's side becomes none. Only empty bytes or bytes that can't be parsed give no
 * story at all.
 */
#include "game/base_story/Classes/Module/data/StoryFile.h"

#include "engine/files/Files.h"
#include "game/proto/Story.pb.h"

#include <algorithm>

namespace base_story {

namespace {

namespace proto = bs_story_proto;

// Pairs a word of the story file with its value in the code. The text is a view, so a row must be
// made from something that outlives it, as the literals below do.
template <class Value> struct Word {
    std::string_view text;
    Value value;
};

// An unknown word gives Value(), so the zero value has to mean "nothing" for each type used here:
// none for the enums, null for the readers. An enum whose first entry had another meaning would
// take unknown words for it.
template <class Value, size_t count> Value lookUp(const Word<Value> (&words)[count], std::string_view text) {
    const auto found = std::ranges::find(words, text, &Word<Value>::text);
    return found == std::end(words) ? Value() : found->value;
}

constexpr Word<SpeechBubbleType> kBubbleTypes[] = {
    {"文字", SpeechBubbleType::words},
    {"emoji", SpeechBubbleType::emoji},
};
constexpr Word<SpeechBubbleStyle> kBubbleStyles[] = {
    {"对话框", SpeechBubbleStyle::dialog},
    {"想象", SpeechBubbleStyle::imagine},
    {"无框", SpeechBubbleStyle::noFrame},
};
constexpr Word<TalkerDirection> kTalkers[] = {
    {"左", TalkerDirection::left},
    {"右", TalkerDirection::right},
};

// --- Pieces that several messages have ---

engine::Vec2 pointOf(const proto::Vec2& point) {
    return {point.x(), point.y()};
}

// Works for each message that has a params map. Protobuf keeps no fixed order in its maps; the
// copy is sorted by key.
template <class Message> Params paramsOf(const Message& message) {
    return {message.params().begin(), message.params().end()};
}

template <class Message> AnimChoice animOf(const Message& message) {
    return {message.asset_key(), message.anim_name(), paramsOf(message)};
}

template <class Message> EaseOutRate easeOf(const Message& message) {
    // The flag decides, not the name. With the flag set and no name given, the result still holds
    // a rate, whose name is empty.
    return message.ease_out() ? EaseOutRate(message.ease_out_rate()) : std::nullopt;
}

// --- The types of plots ---

PlotCustomData readCameraFocus(const proto::CustomData& custom) {
    // For a part that isn't set, protobuf gives a message of default values, so the readers don't
    // test whether their part is there. A zoom scale that is left out arrives as 0, which leaves
    // the zoom alone.
    const auto& data = custom.camera_focus_data();
    return CameraFocusData{data.duration(), data.zoom_scale(), easeOf(data)};
}

PlotCustomData readCameraMove(const proto::CustomData& custom) {
    // One plot type covers three kinds of move. The inner type says which part to read, and the
    // other two are ignored even if they are filled.
    const auto& data = custom.camera_move_data();
    if (data.type() == "跟随人物") {
        const auto& move = data.character();
        return CameraFollowData{move.character_id(), pointOf(move.grid_pos()), move.follow()};
    }
    if (data.type() == "网格目标") {
        const auto& move = data.grid();
        return CameraToGridData{move.duration(), pointOf(move.grid_pos()), easeOf(move)};
    }
    if (data.type() == "物件目标") {
        const auto& move = data.object();
        return CameraToObjectData{move.duration(), move.object_name(), pointOf(move.offset()), easeOf(move)};
    }
    return UnknownData{"the camera move \"" + data.type() + '"'};
}

PlotCustomData readCameraShake(const proto::CustomData& custom) {
    return CameraShakeData{custom.camera_shake_data().duration(), custom.camera_shake_data().level()};
}

PlotCustomData readCG(const proto::CustomData& custom) {
    return CGData{animOf(custom.cg_data())};
}

PlotCustomData readBGM(const proto::CustomData& custom) {
    return BGMData{custom.bgm_data().zyrwise_event()};
}

PlotCustomData readCharacter(const proto::CustomData& custom) {
    const auto& data = custom.character_data();
    return CharacterData{data.character_id(), data.event(), paramsOf(data)};
}

PlotCustomData readSpeechBubbles(const proto::CustomData& custom) {
    const auto& data = custom.speech_bubble_data();
    // Filled by position, so the struct's first two fields must keep their order; the two lists
    // are added below.
    SpeechBubbleData bubbles{data.character_id(), data.random()};
    bubbles.intervalRange.assign(data.interval_range().begin(), data.interval_range().end());
    for (const auto& bubble : data.speak_infos()) {
        SpeakInfo info{lookUp(kBubbleTypes, bubble.type()), lookUp(kBubbleStyles, bubble.style())};
        // Only the part that fits the type is copied. A bubble of unknown type stays in the list
        // with neither, and is passed over when its turn comes, because no frame matches it.
        if (info.type == SpeechBubbleType::words) info.words = bubble.words().content();
        if (info.type == SpeechBubbleType::emoji) info.emoji = animOf(bubble.emoji());
        bubbles.speakInfos.push_back(std::move(info));
    }
    return bubbles;
}

template <class List> std::vector<CharacterInfo> charactersOf(const List& list) {
    std::vector<CharacterInfo> characters;
    for (const auto& one : list) characters.push_back({one.character_id(), one.emotion(), one.highlight()});
    return characters;
}

PlotCustomData readDialogue(const proto::CustomData& custom) {
    DialogueData dialogue;
    for (const auto& step : custom.dialogue_data().dialog_infos()) {
        // Both lists of characters are taken over in the file's order. The flag that keeps the
        // picture is read from the picture's message but belongs to the step.
        dialogue.dialogInfos.push_back({
            .talker = lookUp(kTalkers, step.talker()),
            .talkerName = step.talker_name(),
            .words = step.words(),
            .firstCharacters = charactersOf(step.first_characters()),
            .secondCharacters = charactersOf(step.second_characters()),
            .cg = animOf(step.cg()),
            .keepCurrentCG = step.cg().keep_current_cg(),
        });
    }
    return dialogue;
}

PlotCustomData readObject(const proto::CustomData& custom) {
    const auto& data = custom.object_data();
    return ObjectData{data.object_name(), data.event(), paramsOf(data)};
}

PlotCustomData readEvent(const proto::CustomData& custom) {
    return EventData{custom.event_data().event(), paramsOf(custom.event_data())};
}

PlotCustomData readStorySpeed(const proto::CustomData& custom) {
    return StorySpeedData{custom.story_speed_data().speed()};
}

using ReadData = PlotCustomData (*)(const proto::CustomData&);
// A new type needs a row here, a reader with this signature and its struct among the alternatives
// of PlotCustomData. The table comes after the readers because it holds their addresses.
constexpr Word<ReadData> kPlotTypes[] = {
    {"焦距调整", readCameraFocus},   {"镜头移动", readCameraMove},
    {"镜头晃动", readCameraShake},   {"过场动画", readCG},
    {"背景音乐", readBGM},           {"角色", readCharacter},
    {"角色气泡", readSpeechBubbles}, {"角色对话", readDialogue},
    {"物件事件", readObject},        {"系统事件", readEvent},
    {"变速播放", readStorySpeed},
};

PlotCustomData readData(const proto::Plot& plot) {
    const ReadData read = lookUp(kPlotTypes, plot.type());
    if (!read) return UnknownData{"the type \"" + plot.type() + '"'};
    // Tested here because readPlot takes each mode but MinTime for maxTime. A plot with another
    // word thus loses its data but keeps its place in the order, with its delay and its fronts.
    if (plot.front_mode() != "MaxTime" && plot.front_mode() != "MinTime")
        return UnknownData{"the mode \"" + plot.front_mode() + '"'};
    return read(plot.custom_data());
}

PlotConfig readPlot(const std::string& id, const proto::Plot& plot) {
    // Named fields must follow the order in which the struct declares them. frontPlots is left out
    // and filled below.
    PlotConfig config{
        .plotId = id,
        .delay = plot.delay(),
        .execMode = plot.front_mode() == "MinTime" ? PlotExecMode::minTime : PlotExecMode::maxTime,
        .waitFinish = plot.wait_finish(),
        .customData = readData(plot),
    };
    const auto& mountPoints = plot.plot_mount_points();
    // The list says which plots are awaited, and the map of mount points only refines it. With
    // fronts a and b and a mount point for b alone, a is awaited until its end and b until that
    // point. A mount point for a plot that isn't in the list has no effect.
    for (const std::string& frontId : plot.all_front_plots()) {
        PlotConfig::Front front{frontId};
        if (const auto named = mountPoints.find(frontId); named != mountPoints.end()) front.mountPoint = named->second;
        config.frontPlots.push_back(std::move(front));
    }
    return config;
}

}   // namespace

std::optional<std::vector<PlotConfig>> readStory(const std::string& name) {
    const std::string bytes = engine::files().text(name + ".pb");
    proto::StoryConfig story;
    // Empty bytes need a test of their own, since protobuf can read them as a valid message
    // without plots.
    if (bytes.empty() || !story.ParseFromString(bytes)) return std::nullopt;

    std::vector<PlotConfig> plots;
    plots.reserve(story.plots().size());
    for (const auto& [id, plot] : story.plots()) plots.push_back(readPlot(id, plot));
    // The order in which protobuf's map is walked isn't fixed, so sorting gives the same list at
    // each reading. Ids are keys of that map, so no two are equal. They compare as text: "10"
    // comes before "2".
    std::ranges::sort(plots, {}, &PlotConfig::plotId);
    return plots;
}

}   // namespace base_story
