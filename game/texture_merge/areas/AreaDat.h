#pragma once

#include "game/texture_merge/NameSets.h"

namespace tp {

// What is remembered of an area's atlases.
struct AreaDat {
    static AreaDat fromJson(const engine::Json& json);
    engine::Json toJson() const;

    bool hasFrames() const;
    // Whether the atlases are too old for what the area shows now. Within one version of the app the same scene files
    // show the same pictures; a newer one may have changed them. What is in the sheets is not looked at.
    bool isOutdatedBy(const SceneFrames& shown, int version) const;

    NameSet mergedPlists;     // the atlases' sheets
    NameSet unmergedPlists;   // the sheets that the pending merge adds; only kept up for the stored form
    bool isPending = false;   // a merge was asked for and hasn't ended; the files may be of any age
    int appVersion = 0;       // when the frames were last looked at
    float mergeScale = 1;
    SceneFrames zyreamFrames;   // of the last merge that was asked for
};

}   // namespace tp
