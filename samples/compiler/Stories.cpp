#include "samples/compiler/Stories.h"

#include "game/proto/MapObjects.pb.h"
#include "game/proto/Story.pb.h"
#include "samples/compiler/Tables.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace samples {

namespace {

constexpr std::string_view kFirstLine = "# message: bs_story_proto.StoryConfig";
constexpr const char* kCell = "坐标";   // a parameter of what people do: "x:y"

class PlotCheck {
public:
    PlotCheck(Place place, const objectproto::MapObjects& world, const Names& names) :
        _place(std::move(place)), _world(world), _names(names) {}

    void run(const bs_story_proto::CustomData& plot) const {
        const auto& parameters = plot.character_data().params();
        if (parameters.contains(kCell)) checkWalk(parameters.at(kCell));

        const bs_story_proto::CameraMoveCustomData& camera = plot.camera_move_data();
        if (camera.has_character()) checkLookAtCell(camera.character().grid_pos());
        if (camera.has_grid()) checkLookAtCell(camera.grid().grid_pos());
        if (camera.has_object()) checkLookAtThing(camera.object().object_name(), camera.object().offset());

        checkSound(plot.bgm_data().zyrwise_event());
        for (const auto& bubble : plot.speech_bubble_data().speak_infos()) checkText(bubble.words().content());
        for (const auto& step : plot.dialogue_data().dialog_infos()) {
            checkText(step.words());
            if (!step.talker().empty() && step.talker() != "左" && step.talker() != "右")
                fail("who talks stands \"左\" or \"右\"");
        }
    }

private:
    [[noreturn]] void fail(const std::string& wrong) const { throw SourceError(_place, wrong); }

    void checkText(const std::string& key) const {
        if (!key.empty() && !_names.texts.contains(key)) fail("there is no text \"" + key + "\"");
    }

    void checkSound(const std::string& event) const {
        const auto hasIt = [&](const auto& bank) { return bank.second.contains(event); };
        if (!event.empty() && std::ranges::none_of(_names.events, hasIt)) fail("no bank has a sound \"" + event + "\"");
    }

    void checkCell(float x, float y) const {
        if (x != std::trunc(x) || y != std::trunc(y) || std::fmod(x + y, 2.f) != 1)
            fail("that is no cell: x and y must be whole numbers, and x + y odd");
        const objectproto::MapInfo& map = _world.map_info();
        if (map.has_map_size() && (x * map.character_grid_size().width() / 2 >= map.map_size().width() ||
                                   y * map.character_grid_size().height() / 2 >= map.map_size().height()))
            fail("that cell lies off the map");
    }

    void checkWalk(const std::string& cell) const {
        float x = 0, y = 0;
        char more = 0;
        if (std::sscanf(cell.c_str(), "%f:%f%c", &x, &y, &more) != 2) fail("a cell is written \"x:y\"");
        checkCell(x, y);
    }

    void checkLookAtCell(const bs_story_proto::Vec2& cell) const {
        checkCell(cell.x(), cell.y());
        const objectproto::Size& diamond = _world.map_info().character_grid_size();
        checkLookAt(cell.x() * diamond.width() / 2, cell.y() * diamond.height() / 2);
    }

    void checkLookAtThing(const std::string& name, const bs_story_proto::Vec2& offset) const {
        if (!_world.objects().contains(name)) fail("the map has no \"" + name + "\"");
        const objectproto::Vec2& position = _world.objects().at(name).position();
        checkLookAt(position.x() + offset.x(), position.y() + offset.y());
    }

    void checkLookAt(float x, float y) const {
        if (!_world.map_info().has_focus_to()) return;
        const objectproto::Vec2 &from = _world.map_info().focus_from(), &to = _world.map_info().focus_to();
        if (x < from.x() || x > to.x() || y < from.y() || y > to.y())
            fail("the camera can't get there: it lies outside the map's \"focus\"");
    }

    Place _place;
    const objectproto::MapObjects& _world;
    const Names& _names;
};

}   // namespace

bool isStory(const std::string& file) {
    return readFile(file).starts_with(kFirstLine);
}

void checkStory(const std::string& file, const std::string& story, const std::string& world, const Names& names) {
    bs_story_proto::StoryConfig config;
    objectproto::MapObjects map;
    config.ParseFromString(story);
    map.ParseFromString(world);
    for (const auto& [id, plot] : config.plots()) PlotCheck(placeOfKey(file, id), map, names).run(plot.custom_data());
}

}   // namespace samples
