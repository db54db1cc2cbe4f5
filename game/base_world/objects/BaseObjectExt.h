#pragma once

#include "game/texture_merge/NameSets.h"

#include <map>
#include <string>
#include <vector>

namespace bworld {

class BaseObject;
class Block;

// An object's share in the atlases of its area: the sheets of the scene files that it shows while it rests.
class BaseObjectExt {
public:
    using ScenePlists = std::map<std::string, tp::NameSet>;

    explicit BaseObjectExt(BaseObject* owner) : _bsObject(owner) {}

    BaseObject* getBSObject() const { return _bsObject; }
    std::vector<Block*> idleStateBlocks() const;   // those of its saved state

    // What it shows now, which from here on counts as merged.
    const ScenePlists& handOverIdlePlists();
    // Whether it shows a scene file that wasn't handed over.
    bool HasNewPlist() const;

    // Further frames that are to join the atlases. Without names, all of that sheet.
    void addExtMergeTextureInfo(const std::string& plist, const tp::NameSet& frames);
    const tp::PlistFrames& getExtFrames() const { return _extFramesMap; }

    // Its part of the area's record. What is no JSON object changes nothing.
    engine::Json getSaveZyreamPlist() const;
    void setSaveZyreamPlist(const engine::Json& record);

private:
    ScenePlists findIdlePlists() const;

    BaseObject* _bsObject;
    ScenePlists _saveZyreamPlistMap;
    tp::PlistFrames _extFramesMap;
};

}   // namespace bworld
