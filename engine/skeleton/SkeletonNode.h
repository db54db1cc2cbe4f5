#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/SkeletonData.h"
#include "engine/skeleton/Track.h"
#include "engine/textures/Texture.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A jointed figure on the stage.
//
// Its pose is its rest pose, changed by what its tracks play. An animation that doesn't loop holds its last picture;
// when the last track is stopped, the figure stays as it stands. A pose counts from the next update, `update(0)` makes
// it count at once. Its origin is the root of its bones, whatever the anchor.
class SkeletonNode : public Node {
public:
    static SkeletonNode* create();   // empty
    // Null when a file is missing or broken.
    static SkeletonNode* create(const std::string& dataFile, const std::string& atlasFile, float scale = 1);
    static SkeletonNode* create(const std::string& dataFile, SkeletonSheet* sheet, float scale = 1);
    static SkeletonNode* create(SkeletonData* data);

    // Also again, in place: the node shows the other figure, its tracks are gone, its listeners stay. On failure
    // nothing changes.
    bool init() override;
    bool init(const std::string& dataFile, const std::string& atlasFile, float scale = 1);
    bool init(const std::string& dataFile, SkeletonSheet* sheet, float scale = 1);
    bool init(SkeletonData* data, float scale = 1);

    // The figure appears as soon as both are known.
    void setDataFile(const std::string& file);
    void setAtlasFile(const std::string& file);

    SkeletonData* getData() const { return _data; }   // null while empty

    // --- Playing ---
    // Replaces what plays on the track, without blending. Null for an unknown name: the old one goes on.
    Track* play(int track, const std::string& name, bool loop);
    Track* track(int number) const;   // null when nothing plays
    void stopTrack(int number);
    void stopTracks();
    // Stops all tracks; the figure goes back to its rest pose within `mix` seconds.
    void playNothing(float mix = 0);
    void resetPose();                                        // to the rest pose at once; tracks go on
    bool setSkin(std::string_view name);                     // false, and nothing changes, for an unknown one
    void setTimeScale(float scale) { _timeScale = scale; }   // -1 runs backwards
    float getTimeScale() const { return _timeScale; }

    // Listeners run after the step, in the order of what happened. They may play, stop or remove the node. A new one
    // replaces the old one. At an end the node's is told before the track's own.
    using Completed = std::function<void(Track* track)>;
    using Happened = std::function<void(Track* track, const std::string& name, const std::string& audioPath)>;
    void setCompleted(Completed f) { _completed = std::move(f); }
    void setEvent(Happened f) { _event = std::move(f); }

    // --- What is seen ---
    Vec2 boneInNode(std::string_view name) const;   // an unknown one: the origin
    Vec2 boneInWorld(std::string_view name) const { return toWorld(boneInNode(name)); }

    const std::vector<int>& getDrawOrder() const { return _order; }   // slots, those behind first
    // What a slot shows now, in the node's space. The arrays live until the next call or update.
    struct SlotPicture {
        const std::string* attachment = nullptr;   // null: nothing is shown
        Texture* texture = nullptr;
        BlendFunc blend;
        Triangles triangles;
    };
    SlotPicture slotPicture(int slot) const;

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

private:
    struct BonePose {
        Vec2 at, scale;
        float turn;
    };
    struct SlotPose {
        int show;
        std::array<float, 4> color;
    };
    // Bone → node: x axis, y axis, origin.
    struct Place {
        Vec2 x, y, origin;
        Vec2 turn(Vec2 v) const { return x * v.x + y * v.y; }
        Vec2 apply(Vec2 p) const { return turn(p) + origin; }
    };
    // An end or an event that was passed in a step.
    struct Happening {
        RefPtr<Track> track;
        const SkeletonData::Event* event;   // null: an end
        float after;                        // how far into the step
    };

    void rest();
    void goToRest(float seconds);
    void advance(Track& track, float seconds);
    void notePassed(Track& track, float from, float to, bool withFrom, float already);
    void apply(const SkeletonData::Animation& animation, float time);
    void placeBones();
    void tell();
    const SkeletonData::Attachment* shown(int slot) const;
    const SkeletonData::Attachment* fillQuad(int slot, Quad& quad) const;   // what is shown; null: nothing

    RefPtr<SkeletonData> _data;
    std::string _dataFile, _atlasFile;
    float _scale = 1, _timeScale = 1;
    std::vector<RefPtr<Texture>> _pages;
    const SkeletonData::Skin *_skin = nullptr, *_defaultSkin = nullptr;   // what the first lacks, the second has

    std::vector<BonePose> _bones;
    std::vector<SlotPose> _slots;
    std::vector<int> _order;
    std::vector<Place> _places;   // of the bones

    std::vector<RefPtr<Track>> _tracks;   // by rising number
    float _restIn = -1;                   // seconds until the rest pose; below 0: it isn't wanted
    std::vector<Happening> _happenings;

    Completed _completed;
    Happened _event;
    std::vector<Quad> _quads;
    mutable Quad _slotQuad;
    DrawQuads _command;
};

}   // namespace engine
