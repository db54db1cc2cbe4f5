#pragma once

#include "engine/base/RefPtr.h"
#include "engine/math/Color.h"
#include "engine/skeleton/SkeletonSheet.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A jointed figure and all it can do: bones that hang on each other, slots that show a part on a bone, skins that
// dress the slots, and animations. Shared by all nodes that show it; it never changes.
//
// Angles are degrees clockwise.
class SkeletonData : public Ref {
public:
    struct Bone {
        std::string name;
        int parent = -1;   // always before its children
        Vec2 at;
        float turn = 0;
        Vec2 scale{1, 1};
    };
    struct Slot {
        std::string name;
        int bone = 0;
        int show = -1;   // what it shows at rest, as a number of `getAttachmentNames`; -1: nothing
    };
    // A picture as it lies on a bone.
    struct Attachment {
        int slot = 0, name = 0;
        int page = 0;
        // Upper left, lower left, upper right, lower right.
        std::array<Vec2, 4> corners, uv;   // in the bone's space; in the page, in pixels
    };
    struct Skin {
        std::string name;
        std::vector<Attachment> attachments;   // by slot, then by name
        const Attachment* find(int slot, int name) const;
    };

    // Values at times, straight lines between them.
    template <int N> struct Curve {
        struct Key {
            float time;
            std::array<float, N> values;
        };
        std::vector<Key> keys;
        std::array<float, N> at(float time) const;   // there is at least one key
    };
    // Values that hold until the next key.
    template <class T> struct Steps {
        struct Key {
            float time;
            T value;
        };
        std::vector<Key> keys;
        const T* at(float time) const;   // null before the first key
    };
    struct BoneTrack {
        int bone = 0;
        Curve<1> turn;
        Curve<2> at, scale;
    };
    struct SlotTrack {
        int slot = 0;
        Steps<int> show;
        Curve<4> color;   // 0 to 1
    };
    struct Event {
        float time = 0;
        std::string name, audioPath;
    };
    struct Animation {
        std::string name;
        float seconds = 0;
        std::vector<BoneTrack> bones;
        std::vector<SlotTrack> slots;
        Steps<std::vector<int>> order;   // slots, those behind first
        std::vector<Event> events;       // by time
    };

    // Parsed once for each pair of files. Null when the file is missing or no skeleton; a later call tries again.
    static SkeletonData* load(const std::string& file, SkeletonSheet* sheet);
    static SkeletonData* parse(std::string_view text, const std::string& file, SkeletonSheet* sheet);

    float getWidth() const { return _size.width; }
    float getHeight() const { return _size.height; }
    SkeletonSheet* getSheet() const { return _sheet; }
    const std::vector<Bone>& getBones() const { return _bones; }
    const std::vector<Slot>& getSlots() const { return _slots; }   // in drawing order at rest
    const std::vector<Skin>& getSkins() const { return _skins; }
    const std::vector<std::string>& getAttachmentNames() const { return _attachmentNames; }
    const std::vector<Animation>& getAnimations() const { return _animations; }   // in the file's order
    const Animation* findAnimation(std::string_view name) const;
    const Skin* findSkin(std::string_view name) const;
    int findBone(std::string_view name) const;   // -1: none
    int findSlot(std::string_view name) const;

private:
    friend class SkeletonReader;

    RefPtr<SkeletonSheet> _sheet;
    Size _size;
    std::vector<Bone> _bones;
    std::vector<Slot> _slots;
    std::vector<Skin> _skins;
    std::vector<std::string> _attachmentNames;
    std::vector<Animation> _animations;
};

}   // namespace engine
