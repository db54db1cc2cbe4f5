#pragma once

#include "engine/base/Value.h"
#include "engine/textures/SpriteFrame.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace engine {

// All pictures that were cut out of sheets, by name.
//
// Frames of one name from several sheets live side by side. A sheet is known by the text given, or else by its file
// name without folder. A sheet counts as loaded only while all its frames are here.
class SpriteFrames {
public:
    SpriteFrames();
    ~SpriteFrames();

    // False when the sheet or its picture is missing. A loaded sheet is left alone.
    bool addSheet(const std::string& plist);
    bool addSheet(const std::string& plist, Texture* texture);
    bool addSheet(const std::string& plist, const std::string& imageName);
    // They belong to the sheet that the dictionary's metadata names, else to the picture's name with ".plist".
    bool addFrames(const Dict& dictionary, Texture* texture);

    using Sheets = std::set<std::string, std::less<>>;
    SpriteFrame* find(std::string_view name) const;                         // the one added last
    SpriteFrame* find(std::string_view name, const Sheets& sheets) const;   // only from these; an empty set: any
    // As the engine's switches want it: an unknown name loads the image of that name and files it as a frame.
    SpriteFrame* findOrLoad(const std::string& name);
    bool isLoaded(std::string_view plist) const;

    void put(const std::string& name, SpriteFrame* frame);   // replaces; a placeholder's frame is dropped
    void remove(std::string_view name);
    void removeSheet(std::string_view plist);
    void removeFrames(const Dict& dictionary);
    void removeUnused();

    void putAnimation(const std::string& name, FrameAnimation* animation);
    FrameAnimation* findAnimation(std::string_view name) const;
    void removeAnimation(std::string_view name);

private:
    struct State;
    std::unique_ptr<State> _state;
};

SpriteFrames& spriteFrames();

}   // namespace engine
