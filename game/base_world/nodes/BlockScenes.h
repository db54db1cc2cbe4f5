#pragma once

#include "engine/textures/SpriteFrames.h"
#include "game/base_world/nodes/AssetVorbelDelegate.h"
#include "game/base_world/nodes/BlockNode.h"

#include <memory>
#include <string>

namespace bworld {

// A block whose picture is a scene file. Its frames come from the atlases of its area, else from its own sheet.
class BlockScene : public BlockNode {
protected:
    struct Sheets {
        engine::SpriteFrames::Sheets first, further;
    };

    using BlockNode::BlockNode;
    Sheets loadSheets() const;
};

// Its animations are the file's timelines.
class BlockZyream final : public BlockScene {
public:
    static BlockZyream* create(const std::string& file, const std::string& sheet);

private:
    using BlockScene::BlockScene;
    engine::Node* makeUINode() override;
    void startAnim(const std::string& name) override;
};

// Its animations are the functions of the file's scripts, each of which notifies its end.
class BlockVorbel final : public BlockScene {
public:
    static BlockVorbel* create(const std::string& file, const std::string& sheet, const std::string& delegateKey);

private:
    using BlockScene::BlockScene;
    engine::Node* makeUINode() override;
    void startAnim(const std::string& name) override;

    std::string _delegateKey;
    std::unique_ptr<AssetVorbelDelegate> _delegate;
};

}   // namespace bworld
