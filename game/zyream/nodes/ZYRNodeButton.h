#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/PressZoom.h"

namespace zyream {

// A button whose look is what the scene puts on it. While pressed, all of it grows a little.
class ZYRNodeButton : public engine::Control {
public:
    static ZYRNodeButton* create();
    bool init() override;

    virtual void setPreferredSize(engine::Size size);   // where it takes touches
    virtual engine::Size getPreferredSize() const { return _preferredSize; }
    virtual void setZoomOnTouchDown(bool zoom) { _zoom = zoom; }
    virtual bool getZoomOnTouchDown() const { return _zoom; }
    virtual void setScaleRatio(float scale) { _scaleRatio = scale; }   // while pressed
    virtual float getScaleRatio() const { return _scaleRatio; }

    void setHighlighted(bool highlighted) override;
    void visit(engine::Renderer& renderer, const engine::Mat4& parentTransform, uint32_t flags) override;
    void onExit() override;

private:
    engine::Size _preferredSize;
    bool _zoom = true;
    float _scaleRatio = 1.1f;
    engine::PressZoom _pressZoom{*this};
};

}   // namespace zyream
