// Reads the skeletons' files:
//
//   {"size": [w, h],
//    "bones": [{"name": "arm", "parent": "body", "at": [x, y], "turn": 0, "scale": [1, 1]}],
//    "slots": [{"name": "arm", "bone": "arm", "show": "arm"}],
//    "skins": {"default": {"slot": {"arm": {"region": "arm", "at": [x, y], "turn": 0, "scale": [1, 1]}}}},
//    "animations": {"in": {"seconds": 1,
//      "bones": {"arm": {"turn": [[t, degrees]], "at": [[t, x, y]], "scale": [[t, x, y]]}},
//      "slots": {"arm": {"show": [[t, "arm"]], "color": [[t, r, g, b, a]]}},
//      "order": [[t, ["slot"]]],
//      "events": [[t, "name", "audio path"]]}}}
//
// Parents stand before their children. Angles are degrees clockwise, colours bytes.
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/skeleton/SkeletonData.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {
Vec2 toPoint(const Json& json, Vec2 fallback = {}) {
    return json.isList() ? Vec2(json[0].toFloat(), json[1].toFloat()) : fallback;
}

template <class Keys> void sortByTime(Keys& keys) {
    std::stable_sort(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
}

template <int N> SkeletonData::Curve<N> toCurve(const Json& json, float unit = 1) {
    SkeletonData::Curve<N> curve;
    for (const Json& source : json.toList()) {
        auto& key = curve.keys.emplace_back();
        key.time = source[0].toFloat();
        for (int i = 0; i < N; ++i) key.values[size_t(i)] = source[i + 1].toFloat() * unit;
    }
    sortByTime(curve.keys);
    return curve;
}

// The names of the members of `text[member]` as they stand in the text, which a Json doesn't keep.
// The text is known to be right.
std::vector<std::string> namesInOrder(std::string_view text, std::string_view member) {
    std::vector<std::string> names;
    std::string parent;
    int depth = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '{' || c == '[') ++depth;
        if (c == '}' || c == ']') --depth;
        if (c != '"') continue;

        const size_t begin = i++;
        while (text[i] != '"') i += text[i] == '\\' ? 2 : 1;
        const size_t next = text.find_first_not_of(" \t\r\n", i + 1);
        if (depth > 2 || next == text.npos || text[next] != ':') continue;
        std::string name = Json::parse(text.substr(begin, i + 1 - begin)).toText();
        if (depth == 1)
            parent = std::move(name);
        else if (parent == member)
            names.push_back(std::move(name));
    }
    return names;
}
}   // namespace

// Fills one skeleton. The first mistake that leaves no sense in it is kept; parts that hang on nothing known are left
// out.
class SkeletonReader {
public:
    explicit SkeletonReader(SkeletonData& data) : _data(data) {}

    const char* read(const Json& json, std::string_view text) {
        if (!json["bones"].isList()) return "it has no bones";
        _data._size = {json["size"][0].toFloat(), json["size"][1].toFloat()};
        for (const Json& bone : json["bones"].toList())
            if (!readBone(bone)) return "a bone stands before its parent";
        for (const Json& slot : json["slots"].toList())
            if (!readSlot(slot)) return "a slot has no bone";
        for (const auto& [name, skin] : json["skins"].toObject()) readSkin(name, skin);
        const Json& animations = json["animations"];
        for (const std::string& name : namesInOrder(text, "animations"))
            if (!_data.findAnimation(name)) readAnimation(name, animations[name]);
        return nullptr;
    }

private:
    bool readBone(const Json& json) {
        SkeletonData::Bone bone;
        bone.name = json["name"].toText();
        if (json.has("parent")) {
            bone.parent = find(_bones, json["parent"].toText());
            if (bone.parent < 0) return false;
        }
        bone.at = toPoint(json["at"]);
        bone.turn = json["turn"].toFloat();
        bone.scale = toPoint(json["scale"], {1, 1});
        _bones.emplace(bone.name, int(_data._bones.size()));
        _data._bones.push_back(std::move(bone));
        return true;
    }

    bool readSlot(const Json& json) {
        SkeletonData::Slot slot;
        slot.name = json["name"].toText();
        slot.bone = find(_bones, json["bone"].toText());
        if (slot.bone < 0) return false;
        slot.show = attachmentName(json["show"]);
        _slots.emplace(slot.name, int(_data._slots.size()));
        _data._slots.push_back(std::move(slot));
        return true;
    }

    void readSkin(const std::string& name, const Json& json) {
        SkeletonData::Skin skin;
        skin.name = name;
        for (const auto& [slotName, attachments] : json.toObject()) {
            const int slot = find(_slots, slotName);
            if (slot < 0) continue;
            for (const auto& [attachment, source] : attachments.toObject()) {
                const std::string& regionName = source["region"].toText();
                if (const auto* region = _data._sheet->find(regionName))
                    skin.attachments.push_back(place(slot, attachmentName(attachment), source, *region));
                else
                    log("%s has no region \"%s\"", _data._sheet->getFile().c_str(), regionName.c_str());
            }
        }
        std::sort(skin.attachments.begin(), skin.attachments.end(),
                  [](const auto& a, const auto& b) { return std::pair(a.slot, a.name) < std::pair(b.slot, b.name); });
        _data._skins.push_back(std::move(skin));
    }

    // The untrimmed picture is centred on its place.
    static SkeletonData::Attachment place(int slot, int name, const Json& json, const SkeletonSheet::Region& region) {
        SkeletonData::Attachment attachment;
        attachment.slot = slot;
        attachment.name = name;
        attachment.page = region.page;

        const Vec2 at = toPoint(json["at"]), scale = toPoint(json["scale"], {1, 1});
        const float turn = toRadians(-json["turn"].toFloat());
        const Size half = region.uprightSize() / 2;
        const Rect& r = region.rect;
        const Vec2 upperLeft(r.left(), r.origin.y), lowerLeft(r.left(), r.origin.y + r.size.height);
        const Vec2 upperRight(r.right(), upperLeft.y), lowerRight(r.right(), lowerLeft.y);
        const Vec2 sides[] = {{-half.width, half.height},
                              {-half.width, -half.height},
                              {half.width, half.height},
                              {half.width, -half.height}};
        for (size_t i = 0; i < 4; ++i) {
            const Vec2 p = sides[i] + region.offset;
            attachment.corners[i] = at + Vec2(p.x * scale.x, p.y * scale.y).rotated(turn);
        }
        if (region.turned)   // the picture's upper edge runs down the right side of its place
            attachment.uv = {upperRight, upperLeft, lowerRight, lowerLeft};
        else
            attachment.uv = {upperLeft, lowerLeft, upperRight, lowerRight};
        return attachment;
    }

    void readAnimation(const std::string& name, const Json& json) {
        SkeletonData::Animation animation;
        animation.name = name;
        animation.seconds = std::max(json["seconds"].toFloat(), 0.f);
        for (const auto& [boneName, source] : json["bones"].toObject())
            if (const int bone = find(_bones, boneName); bone >= 0)
                animation.bones.push_back(
                    {bone, toCurve<1>(source["turn"]), toCurve<2>(source["at"]), toCurve<2>(source["scale"])});
        for (const auto& [slotName, source] : json["slots"].toObject()) {
            const int slot = find(_slots, slotName);
            if (slot < 0) continue;
            auto& track = animation.slots.emplace_back();
            track.slot = slot;
            track.color = toCurve<4>(source["color"], 1 / 255.f);
            for (const Json& key : source["show"].toList())
                track.show.keys.push_back({key[0].toFloat(), attachmentName(key[1])});
            sortByTime(track.show.keys);
        }
        for (const Json& key : json["order"].toList())
            animation.order.keys.push_back({key[0].toFloat(), toOrder(key[1])});
        sortByTime(animation.order.keys);
        for (const Json& event : json["events"].toList())
            animation.events.push_back({event[0].toFloat(), event[1].toText(), event[2].toText()});
        sortByTime(animation.events);
        _data._animations.push_back(std::move(animation));
    }

    // Every slot once; those that the list leaves out are drawn last.
    std::vector<int> toOrder(const Json& names) const {
        std::vector<int> order;
        std::vector<bool> taken(_data._slots.size());
        const auto take = [&](int slot) {
            if (slot < 0 || taken[size_t(slot)]) return;
            taken[size_t(slot)] = true;
            order.push_back(slot);
        };
        for (const Json& name : names.toList()) take(find(_slots, name.toText()));
        for (size_t i = 0; i < taken.size(); ++i) take(int(i));
        return order;
    }

    int attachmentName(const Json& name) {
        if (name.toText().empty()) return -1;
        const auto [entry, isNew] = _attachments.emplace(name.toText(), int(_attachments.size()));
        if (isNew) _data._attachmentNames.push_back(entry->first);
        return entry->second;
    }

    using Names = std::map<std::string, int, std::less<>>;
    static int find(const Names& names, std::string_view name) {
        const auto found = names.find(name);
        return found == names.end() ? -1 : found->second;
    }

    SkeletonData& _data;
    Names _bones, _slots, _attachments;
};

SkeletonData* SkeletonData::parse(std::string_view text, const std::string& file, SkeletonSheet* sheet) {
    Json::Error error;
    const Json json = Json::parse(text, &error);
    auto* data = new SkeletonData;
    data->autorelease();
    data->_sheet = sheet;
    const char* reason = error.reason.empty() ? SkeletonReader(*data).read(json, text) : error.reason.c_str();
    if (!reason) return data;
    log("%s is no skeleton: %s", file.c_str(), reason);
    return nullptr;
}

}   // namespace engine
