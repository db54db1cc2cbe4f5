#pragma once

#include "engine/base/Json.h"
#include "engine/textures/SpriteFrame.h"
#include "game/particles/json/ParticleSystemModule.h"

// Cuts one picture into tiles, through which the particles run.
class TextureSheetAnimationModule : public ParticleSystemModule {
public:
    static constexpr int kMostFrames = 1024;

    TextureSheetAnimationModule(const engine::Json& file, engine::Texture* texture);

    void onEnable(bool on) override;
    // The tile so many after the first one; null without a texture or tiles. Autoreleased.
    engine::SpriteFrame* generateSpriteFrame(int offset) const;

    engine::Size getTileSize() const;   // points
    bool hasRandomStartFrame() const { return _randomStartFrame; }

private:
    engine::RefPtr<engine::Texture> _texture;
    int _columns, _rows, _startFrame, _frameCount;
    bool _fromTop;   // how rows are counted
    bool _randomStartFrame;
};
