#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "engine/threads/Worker.h"
#include "game/skeletal_bake/ZyrAnimationBakeModel.h"

#include <map>
#include <string>
#include <vector>

// Keeps the baked animations of the game's figures.
//
// A file is known by its name without folder and ".rb", such as "男模版". Only its index is read at once; an animation
// becomes a model when somebody first asks for it, and stays until a newer version of the file is loaded. Read
// `piecewise`, the file itself isn't kept either, unless the engine's switch for characters says so. Its end waits for
// a file that is being read.
class ZyrSpineBakeManage : public engine::Singleton<ZyrSpineBakeManage> {
public:
    void _release();   // ends the loading thread; the next request starts it again

    // The folder ends with "/"; without one, the file is looked for like any other. A missing file is none, and may
    // come later.
    void loadAnimationFile(const std::string& fileName, const std::string& folder, bool piecewise);
    // The same on a thread of its own. Read piecewise and not kept, it leaves nothing behind but a warm disk.
    void loadAnimationFileAsync(const std::string& fileName, const std::string& folder, bool piecewise);

    // Null when the file isn't loaded, lacks the animation, or is damaged there.
    ZyrAnimationBakeModel* getAnimateByName(const std::string& fileName, const std::string& animationName);
    void fetchAnimations(const std::string& fileName, std::vector<std::string>& names) const;   // appends them
    // Lets the file's models go; figures that play one keep it. The file can be loaded again.
    void releaseAimationFile(const std::string& fileName);

    // --- Baking: finished animations gather under the file name given last ---
    void startBake(const std::string& fileName) { _bakeFileName = fileName; }
    void setCurrentAnimationBakeModel(const std::string& animationName, ZyrAnimationBakeModel* model);
    // Writes each file that got an animation from baking. False when one couldn't be written.
    bool endBakeSaveToFile(const std::string& folder);

private:
    struct Place {
        int64_t offset = 0, size = 0;
    };
    using Index = std::map<std::string, Place>;
    struct Contents {
        int version = engine::filesVersion;   // when the reading began
        Index index;
        engine::Bytes bytes;   // the whole file; empty when it isn't to be kept
    };
    struct File {
        bool isOpen = false;   // its animations may be asked for
        bool isBaked = false;
        bool hasIndex = false;
        Contents contents;
        std::map<std::string, engine::RefPtr<ZyrAnimationBakeModel>> models;
    };

    static std::string pathOf(const std::string& fileName, const std::string& folder);   // "" when it is missing
    static Contents _parseProtoData(const std::string& path, const std::string& packagedName, bool piecewise);
    static Index parseIndex(engine::ByteSpan bytes, int64_t end);
    bool reopen(const std::string& fileName, bool piecewise);
    void take(const std::string& fileName, Contents contents);

    std::map<std::string, File> _files;
    std::string _bakeFileName;
    engine::Worker _worker;   // the last: it ends first
};
