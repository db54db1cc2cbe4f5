#pragma once

#include "game/skeletal_bake/ZyrAnimationBakeModel.h"

// The way from the pose that a figure shows now to the first frame of its next animation.
//
// Its frames count from 0, in the next animation's rate. It has no name.
class ZyrMixAnimationBakeModel : public ZyrAnimationBakeModel {
public:
    // `framePlays` hold the pose now, each slot's in its own vertices. The offset fades out on the way. False when the
    // two animations don't show the same parts and bones, or there is no time to mix.
    bool setMixInfo(int currentFrame, float mixTime, std::map<int, BKAE_FRAME_PLAY> framePlays,
                    const std::string& nextName, const std::string& currentName, const std::string& fileName,
                    engine::Vec2 offset);

    int getSlotCount() const override { return _nextAnimation ? _nextAnimation->getSlotCount() : 0; }
    bool isMixAnimation() const override { return true; }
    using ZyrAnimationBakeModel::getABakeModePoint;
    engine::Vec2 getABakeModePoint(const std::string& boneName, int frame) const override;

    ZyrAnimationBakeModel* getNextAnimation() const { return _nextAnimation; }
    const std::vector<int>& getMixBakeFrameArrAllKey() const { return _keys; }   // those behind first

    // For those keys only.
    engine::Texture* getTexture(int key) const { return _mixSlots.at(key).texture; }
    engine::BlendFunc getBlendFunc(int key) const { return _mixSlots.at(key).blendFunc; }
    const std::string& getSlotName(int key) const { return _mixSlots.at(key).to.slotName; }
    // The slot's vertices at the clock, for the caller to move and fade as it likes.
    std::vector<engine::Vertex>& getVertices(int key, float clock);
    engine::Triangles getTriangles(int key) const;

    // Whether two animations of a file show the same parts and bones.
    static bool animationCanbeMix(const std::string& first, const std::string& second, const std::string& fileName);
    static bool stringVectorEquals(const std::vector<std::string>& a, const std::vector<std::string>& b) {
        return a == b;
    }

private:
    struct MixSlot {
        engine::RefPtr<engine::Texture> texture;
        engine::BlendFunc blendFunc;
        BKAE_FRAME_PLAY from, to;
        std::vector<engine::Vertex> out;   // none for what neither pose shows
    };

    engine::RefPtr<ZyrAnimationBakeModel> _nextAnimation;
    std::map<int, MixSlot> _mixSlots;
    std::vector<int> _keys;
    std::map<std::string, std::pair<engine::Vec2, engine::Vec2>> _mixBonePoints;   // next, now
    engine::Vec2 _mixOffset;
};
