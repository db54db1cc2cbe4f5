#pragma once

#include "engine/sprites/Sprite.h"

#include <vector>

namespace engine {

// Shows a part of a sprite: a clock's hand sweeps it, or a bar fills. The sprite fades and tints with the node.
//
// Bar, on each axis with midpoint m, change rate r and progress p: visible from m(1−q) to m+(1−m)q, q = 1 − r + r·p.
class ProgressNode : public Node {
public:
    enum Type { radial = 0, bar = 1 };   // radial: clockwise from the top round the midpoint

    static ProgressNode* create(Sprite* sprite);
    ProgressNode();
    bool init(Sprite* sprite);

    void setType(int type);
    int getType() const { return _type; }
    void setPercentage(float percentage);   // 0 to 100
    float getPercentage() const { return _percentage; }
    void setMidpoint(Vec2 midpoint);
    Vec2 getMidpoint() const { return _midpoint; }
    void setBarChangeRate(Vec2 rate);
    Vec2 getBarChangeRate() const { return _barChangeRate; }
    void setReverse(bool reverse);
    bool isReverse() const { return _reverse; }

    void setSprite(Sprite* sprite);
    Sprite* getSprite() const { return _sprite; }
    virtual void setSpriteFrame(SpriteFrame* frame);
    void resetBySpriteFrame();   // takes size and picture of the sprite's frame anew

    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void onLookChanged() override;

private:
    void updateSpriteLook();
    void updateShape();

    RefPtr<Sprite> _sprite;
    int _type = radial;
    float _percentage = 0;
    Vec2 _midpoint{0.5f, 0.5f}, _barChangeRate{1, 1};
    bool _reverse = false, _dirty = true;
    std::vector<Vertex> _vertices;
    std::vector<uint16_t> _indices;
};

}   // namespace engine
