/*
 * Declares the loaders that turn pressable nodes of a scene file into menu items and buttons.
 * Besides createNode, a loader overrides just the handlers for those kinds of value in which it
 * knows names of its own; the other kinds go straight to its base class.
 */
#pragma once

#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/ZYRNodeButton.h"

namespace zyream {

// Derives from NodeLoader and not from ControlLoader, whose handlers cast the node to Control. Its
// names differ too: "isEnabled" and "block" stand where controls have "enabled" and "qxControl".
class MenuItemImageLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlock(const Property& property, const BlockData* block) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
};

// The base of the loaders of everything that can be pressed.
class ControlLoader : public NodeLoader {
protected:
    // Pure again, because NodeLoader's version makes a plain Node, while the handlers below cast
    // to Control.
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override = 0;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeBlockControl(const Property& property, const BlockControlData* block) override;
};

// Names end in the state that they are for: "|1" normal, "|2" pressed, "|3" disabled.
class ControlButtonLoader : public ControlLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeString(const Property& property, const std::string& text) override;
    void onHandlePropTypeFontTTF(const Property& property, const std::string& font) override;
    void onHandlePropTypeFloatScale(const Property& property, float value) override;
    void onHandlePropTypePoint(const Property& property, engine::Vec2 point) override;
    void onHandlePropTypeSize(const Property& property, engine::Size size) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
    void onHandlePropTypeColor3(const Property& property, engine::Color3 color) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeLocalization(const Property& property, const engine::LocalizationModel& model) override;
};

// Shares the names "zoomOnTouchDown", "preferedSize" and "scaleRatio" with ControlButtonLoader,
// but casts to ZYRNodeButton and has no titles or backgrounds for the states.
class ZYRNodeButtonLoader : public ControlLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeSize(const Property& property, engine::Size size) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
};

}   // namespace zyream
