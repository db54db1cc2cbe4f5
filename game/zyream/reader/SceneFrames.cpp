#include "game/zyream/reader/SceneFrames.h"

#include "engine/app/EngineConfig.h"
#include "engine/textures/Textures.h"

namespace zyream {

namespace {

engine::SpriteFrame* frameOfImage(const std::string& file) {
    engine::SpriteFrame* frame = engine::SpriteFrame::whole(file.empty() ? nullptr : engine::textures().addImage(file));
    if (frame) frame->setImageName(file);
    return frame;
}

}   // namespace

engine::SpriteFrame* findSceneFrame(const std::string& frame, const std::string& sheet, const std::string& rootPath,
                                    const engine::SpriteFrames::Sheets& plists, bool useDefault,
                                    std::set<std::string>* asked) {
    engine::SpriteFrames& frames = engine::spriteFrames();
    engine::SpriteFrame* found = frames.find(frame, plists);
    if (!found) {
        if (sheet.empty() || engine::EngineConfig::getIgnoreScenePath()) {
            found = frameOfImage(rootPath + frame);
        } else {
            const std::string file = rootPath + sheet;
            if (!asked || asked->insert(file).second) frames.addSheet(file);
            found = frames.find(frame, {file});
        }
    }
    return found || !useDefault ? found : frameOfImage(engine::EngineConfig::getDefaultEmptyPic());
}

}   // namespace zyream
