/*
 * Declares a control that keeps one look per state and shows the present one through a single
 * label and the backgrounds added as children. Setters of looks, preferred size and label anchor
 * bring about a new layout themselves. Those for zoom, scale ratio and localization model only
 * store their value.
 */
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/PressZoom.h"
#include "engine/sprites/NineSlice.h"
#include "engine/text/Label.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

// A button with a title and a background for each state; disabled and highlighted fall back to normal.
class Button : public Control {
public:
    static Button* create();
    static Button* create(NineSlice* background);
    static Button* create(const std::string& title, const std::string& font, float size);
    bool init() override;

    void setTitle(const std::string& title, int state = normal);
    std::string getTitle(int state = normal) const;
    void setTitleFont(const std::string& font, int state = normal);
    void setTitleSize(float size, int state = normal);
    void setTitleColor(Color3 color, int state = normal);
    Color3 getTitleColor(int state = normal) const;
    void setBackground(NineSlice* background, int state = normal);
    void setBackgroundFrame(SpriteFrame* frame, int state = normal);
    NineSlice* getBackground(int state = normal) const;
    // Its string, colour, anchor and position are set anew at each layout, so changes made
    // directly to the label don't last.
    Label* getTitleLabel() const { return _title; }   // shows the present state's title

    void setPreferredSize(Size size);   // of the background; (0,0): as big as title and background want
    Size getPreferredSize() const { return _preferred; }
    void setLabelAnchorPoint(Vec2 anchor);
    Vec2 getLabelAnchorPoint() const { return _labelAnchor; }
    // Read by zoom(), so it takes effect at the next change of state.
    void setZoomOnTouchDown(bool zoom) { _zoom = zoom; }
    bool isZoomOnTouchDown() const { return _zoom; }
    void setScaleRatio(float scale) { _scaleRatio = scale; }   // while pressed
    float getScaleRatio() const { return _scaleRatio; }
    void setLocalizationModel(LocalizationModel model) { _localizationModel = std::move(model); }
    const LocalizationModel& getLocalizationModel() const { return _localizationModel; }

    void setEnabled(bool enabled) override;
    void setSelected(bool selected) override;
    void setHighlighted(bool highlighted) override;
    // A size of (0,0) therefore means automatic here too.
    void setContentSize(Size size) override { setPreferredSize(size); }
    void requestLayout() override;
    void visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) override;
    void onExit() override;

private:
    // What a state says for itself; the rest is the normal state's.
    struct Look {
        // Unset falls back; an empty title that was set counts, and hides the normal one.
        std::optional<std::string> title, font;
        std::optional<float> titleSize;
        std::optional<Color3> titleColor;
        // Null falls back to the normal background, so a state can't ask for none.
        RefPtr<NineSlice> background;
        Size backgroundSize;   // as it came
    };
    // Defined in Button.cpp and usable only there.
    template <class T> T pick(int state, std::optional<T> Look::*member, T otherwise) const;
    void zoom();

    // Keyed by state; a look comes into being with its first setter.
    std::map<int, Look> _looks;
    // Null until init() has made it, which requestLayout() checks.
    RefPtr<Label> _title;
    Size _preferred;
    Vec2 _labelAnchor{0.5f, 0.5f};
    bool _zoom = true;
    PressZoom _pressZoom{*this};
    float _scaleRatio = 1.1f;
    LocalizationModel _localizationModel;
};

}   // namespace engine
