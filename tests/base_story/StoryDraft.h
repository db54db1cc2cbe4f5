/*
 * Builds a story's protobuf message plot by plot, so that a test can write it to a file and play
 * it. The other adding methods go through `add`, and what `add` and `event` return refers into
 * `message`, where further fields can be set.
 */
#pragma once

#include "game/proto/Story.pb.h"

#include <string>
#include <vector>

namespace base_story {

// A story file in the making.
struct StoryDraft {
    using Fronts = std::vector<std::string>;   // "id", or "id@mount point"

    // Creates the plot on first use and finds the same one later, so a repeated id changes the
    // existing plot.
    bs_story_proto::Plot& plot(const std::string& id) { return (*message.mutable_plots())[id]; }

    bs_story_proto::CustomData& add(const std::string& id, const std::string& type, const Fronts& fronts = {}) {
        bs_story_proto::Plot& added = plot(id);
        added.set_type(type);
        added.set_front_mode("MaxTime");
        added.set_wait_finish(true);
        for (const std::string& front : fronts) {
            // "walk@door" gives the front plot "walk" and stores the mount point "door" under
            // "walk". Without an "@", `substr` takes the whole text, as `at` is then `npos`.
            const size_t at = front.find('@');
            added.add_all_front_plots(front.substr(0, at));
            if (at != std::string::npos)
                (*added.mutable_plot_mount_points())[front.substr(0, at)] = front.substr(at + 1);
        }
        return *added.mutable_custom_data();
    }

    // A system event that is called like its plot.
    bs_story_proto::Plot& event(const std::string& id, const Fronts& fronts = {}) {
        add(id, "系统事件", fronts).mutable_event_data()->set_event(id);
        return plot(id);
    }

    void object(const std::string& id, const std::string& name, const std::string& event, const Fronts& fronts = {}) {
        auto* data = add(id, "物件事件", fronts).mutable_object_data();
        data->set_object_name(name);
        data->set_event(event);
    }

    bs_story_proto::StoryConfig message;
};

}   // namespace base_story
