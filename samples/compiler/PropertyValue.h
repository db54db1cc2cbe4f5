#pragma once

#include "game/proto/SceneProperties.h"
#include "game/proto/Value.pb.h"
#include "samples/compiler/Names.h"
#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// The texts of one scene file. Each is stored once and known by its index; the empty text is index 0, which
// is what an absent index means.
class TextCache {
public:
    TextCache() { index(""); }
    int index(const std::string& text);
    const std::vector<std::string>& texts() const { return _texts; }

private:
    std::vector<std::string> _texts;
    std::map<std::string, int> _indexes;
};

// Turns the values of a source into those of a scene file.
//
//   "position": ["50%", 240, "TL"]     a place in percent of the parent, counted from its top left corner
//   "contentSize": ["100%", "-40"]     the parent's width, and its height minus 40
//   "color": "leaf"                    a word of the palette, or "#RRGGBB"
class PropertyValues {
public:
    // `controlEvents` are those that call a button's selector.
    PropertyValues(const Names& names, TextCache& texts, int controlEvents) :
        _names(names), _texts(texts), _controlEvents(controlEvents) {}

    ZyreamInfo::Value property(zyream::PropertyKind kind, const Value& source);

    // A value of a track. A position is counted like `rest`, the one written on the node (or null).
    ZyreamInfo::Value keyframe(zyream::PropertyKind kind, const Value& source, const Value* rest);

private:
    void setFrame(ZyreamInfo::SpriteFrame& frame, const Value& source);
    int scene(const Value& source);

    const Names& _names;
    TextCache& _texts;
    int _controlEvents;
};

}   // namespace samples
