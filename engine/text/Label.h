#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/text/LocalizationModel.h"
#include "engine/textures/Holders.h"

#include <memory>
#include <string>

namespace engine {

enum class HAlign { left, center, right };
enum class VAlign { top, center, bottom };

// Text, whatever the font: a system font by name, a font file, or a bitmap font. Its content size is right as soon as a
// setter returns. Characters that the font lacks come from the first fallback font that has them; Arabic runs go from
// right to left.
class Label : public Node, public BlendHolder {
public:
    static Label* create();
    static Label* create(const std::string& text, const std::string& fontName, float size);   // name or file
    static Label* fromBitmapFont(const std::string& fontFile, const std::string& text = "", Vec2 imageOffset = {},
                                 float size = 0);   // 0: the file's own size
    Label();
    ~Label() override;
    bool init() override;

    void setString(const std::string& text);
    const std::string& getString() const;

    // A font file ("Quicksand-Bold.ttf") or the name of a system font.
    void setFont(const std::string& nameOrFile, float size);
    const std::string& getFontName() const;
    float getFontSize() const;
    void setFontName(const std::string& nameOrFile) { setFont(nameOrFile, getFontSize()); }
    void setFontSize(float size) { setFont(getFontName(), size); }
    void setBitmapFont(const std::string& fontFile, Vec2 imageOffset = {}, float size = 0);
    const std::string& getBitmapFontFile() const;   // "" for other fonts

    // On the left, lines that are read from the right still begin one below the other.
    void setHorizontalAlignment(HAlign align);
    HAlign getHorizontalAlignment() const;
    void setVerticalAlignment(VAlign align);
    VAlign getVerticalAlignment() const;

    // Size limits; 0 = none. A width wraps the text.
    void setDimensions(float width, float height);
    Size getDimensions() const;
    enum class Overflow { free, resizeHeight };   // resizeHeight: the height follows the text
    void setOverflow(Overflow overflow);
    Overflow getOverflow() const;
    void setLineHeight(float height);   // 0: the font's
    int countLines() const;
    bool cutsAWord() const;    // one that is wider than a line
    Rect getTextBox() const;   // round the lines, in the label's own space; it may reach beyond the content size

    // Only kept for its reader.
    void setLocalizationModel(LocalizationModel model) { _localizationModel = std::move(model); }
    const LocalizationModel& getLocalizationModel() const { return _localizationModel; }

    BlendFunc getBlendFunc() const override;
    void setBlendFunc(BlendFunc blend) override;
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void onLookChanged() override;

private:
    void arrange();   // after text, font or width changed
    void fit();       // the content size to the text

    struct State;
    std::unique_ptr<State> _state;
    LocalizationModel _localizationModel;
};

}   // namespace engine
