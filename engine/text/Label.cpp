/*
 * Shows a text as textured quads and redoes as little as a change asks for. Setters store what is
 * wanted in the state; those that touch the text, the font or the dimensions lay it out anew
 * through arrange(), which ends in fit(), where the content size is set and new quads are asked
 * for. draw() then makes up for what is due: first the quads, then their colours, then one command
 * for each texture. That order matters, since new quads come without colours.
 */
#include "engine/text/Label.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Stage.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float kDefaultSize = 20;
constexpr float kBiggestSize = 2000;

// Glyphs that share a texture, and so a command.
struct Batch {
    Texture* texture;   // kept by the font or the atlas
    std::vector<Quad> quads;
    // Kept beside its quads, since the renderer is handed its address and not a copy.
    DrawQuads command;
};

// Puts the translation alone into a fresh matrix and compares. The comparison is exact, so even a
// scale of 1.001 counts as more than a move.
bool isOnlyMoved(const Mat4& transform) {
    Mat4 moved;
    std::copy(transform.m + 12, transform.m + 15, moved.m + 12);
    return moved == transform;
}

}   // namespace

struct Label::State {
    std::string text, fontName, bitmapFile;
    float fontSize = kDefaultSize;
    Vec2 imageOffset;
    HAlign horizontal = HAlign::left;
    VAlign vertical = VAlign::top;
    Size limits;
    Overflow overflow = Overflow::free;
    float lineHeight = 0;   // as asked for
    BlendFunc blend = BlendFunc::premultiplied();

    RefPtr<Font> font;   // null until there is a text
    float size = 0;      // in points, within bounds
    TextLayout layout;

    // What is drawn; made by the first drawing after a change.
    bool quadsWanted = true, colorsWanted = true;
    // The density that the quads were made for; another one makes draw() place the glyphs again.
    float pixelsPerPoint = 0;
    // Held because the batches keep bare pointers to textures, which may belong to it.
    RefPtr<GlyphAtlas> atlas;
    std::vector<Batch> batches;
    Rect ink;   // round all glyphs
    Mat4 lastTransform;

    // Settles font and size together. A size that is not finite counts as 0, and 0 or less means
    // the bitmap font's own: a getSize() of 32 at a content scale of 2 makes 16 points. If the
    // bitmap font can't be had, a missing size becomes the default and the search goes on by name.
    void findFont() {
        size = std::isfinite(fontSize) ? std::clamp(fontSize, 0.f, kBiggestSize) : 0;
        if (!bitmapFile.empty()) {
            if (BitmapFont* bitmap = fonts().findBitmap(bitmapFile, imageOffset)) {
                const float scale = EngineConfig::isIgnoreScaleFactor4Label() ? 1 : stage().getContentScaleFactor();
                if (size <= 0) size = bitmap->getSize() / scale;
                font = bitmap;
                return;
            }
            if (size <= 0) size = kDefaultSize;
        }
        font = fonts().find(fontName);
    }

    // A line height that was asked for puts half of the difference above the text: ascent 16 and
    // height 20 become 21 and 30 when 30 is wanted.
    Font::Line line() const {
        Font::Line line = font ? font->line(size) : Font::Line{0, 0};
        if (lineHeight > 0) {
            line.ascent += (lineHeight - line.height) / 2;
            line.height = lineHeight;
        }
        return line;
    }

    // A width limit is the width of the box even where a line is wider; a height limit counts only
    // while overflow is free. The layout of an empty text still has one line, hence the check that
    // makes its height 0.
    Size contentSize() const {
        const float textHeight = text.empty() ? 0 : line().height * float(layout.lines.size());
        const bool fixedHeight = limits.height > 0 && overflow == Overflow::free;
        return {limits.width > 0 ? limits.width : layout.width, fixedHeight ? limits.height : textHeight};
    }

    // Lines that are read from the right begin there.
    float leftOfLine(const TextLayout::Line& row, Size box) const {
        // Negative when the line is wider than the box: a centred line then sticks out on both
        // sides, a right-aligned one on the left.
        const float spare = box.width - row.width;
        if (horizontal == HAlign::center) return spare / 2;
        return horizontal == HAlign::right || row.rightToLeft ? spare : 0;
    }

    Rect textBox(Size box) const {
        const float height = line().height * float(layout.lines.size()), spare = box.height - height;
        // Y grows upwards: with a box 100 high and 40 of text, the bottom is at 60 for top, 30 for
        // center and 0 for bottom.
        const float bottom = vertical == VAlign::bottom ? 0 : vertical == VAlign::top ? spare : spare / 2;
        float left = box.width, right = 0;
        for (const TextLayout::Line& row : layout.lines) {
            left = std::min(left, leftOfLine(row, box));
            right = std::max(right, leftOfLine(row, box) + row.width);
        }
        return {Vec2(left, bottom), Size(right - left, height)};
    }

    void placeGlyphs(Size box);
    void add(const GlyphPicture& picture, Vec2 pen);
    void paint(Color3 color, uint8_t opacity);
    Mat4 restingTransform(const Mat4& transform);
};

// Pens stand on whole pixels, so that a text at rest is as sharp as its glyphs were painted.
void Label::State::placeGlyphs(Size box) {
    for (Batch& batch : batches) batch.quads.clear();
    const Font::Line line = this->line();
    float y = textBox(box).top() - line.ascent;

    const auto onPixel = [&](float v) { return std::round(v * pixelsPerPoint) / pixelsPerPoint; };
    for (const TextLayout::Line& row : layout.lines) {
        const float x = leftOfLine(row, box);
        for (size_t i = row.from; i < row.to; ++i) {
            const auto& [font, id, place] = layout.glyphs[i];
            const GlyphPicture picture = font->picture(id, size, pixelsPerPoint, *atlas);
            if (picture.texture) add(picture, Vec2(onPixel(x + place.x), onPixel(y + place.y)));
        }
        y -= line.height;
    }
    // A batch left empty may name a texture of an atlas that has gone, and paint() and draw()
    // would read it.
    std::erase_if(batches, [](const Batch& batch) { return batch.quads.empty(); });
    // Begins with the whole box and grows where glyphs reach beyond it, so that draw() doesn't
    // leave out a text whose edge still shows.
    ink = Rect(Vec2(), box);
    for (const Batch& batch : batches)
        for (const Quad& quad : batch.quads) {
            const Vec2 low = quad.bottomLeft.position.xy(), high = quad.topRight.position.xy();
            ink = ink.united(Rect(low, Size(high - low)));
        }
}

// Looks for the batch of the picture's texture and opens one if there is none. The texture's v
// runs downwards, so the upper corners take the v of uvTopLeft. Colours stay empty until paint().
void Label::State::add(const GlyphPicture& picture, Vec2 pen) {
    auto batch =
        std::find_if(batches.begin(), batches.end(), [&](const Batch& b) { return b.texture == picture.texture; });
    if (batch == batches.end()) batch = batches.insert(batch, Batch{picture.texture, {}, {}});
    const Rect box(pen + picture.box.origin, picture.box.size);
    const Vec2 low = picture.uvTopLeft, high = picture.uvBottomRight;
    batch->quads.push_back({{Vec3(box.left(), box.top(), 0), {}, low},
                            {Vec3(box.left(), box.bottom(), 0), {}, Vec2(low.x, high.y)},
                            {Vec3(box.right(), box.top(), 0), {}, Vec2(high.x, low.y)},
                            {Vec3(box.right(), box.bottom(), 0), {}, high}});
}

void Label::State::paint(Color3 color, uint8_t opacity) {
    for (Batch& batch : batches) {
        Color4 shade(color, opacity);
        // Such a texture has its colours already multiplied by alpha, and the shade must match, or
        // a faded text would shine too brightly.
        if (batch.texture->isPremultiplied()) shade = premultiplied(shade);
        for (Quad& quad : batch.quads)
            quad.topLeft.color = quad.bottomLeft.color = quad.topRight.color = quad.bottomRight.color = shade;
    }
}

// A moving text glides; one at rest moves to the next pixel, where it is sharp.
Mat4 Label::State::restingTransform(const Mat4& transform) {
    // The first drawing after a move stays unrounded, the second one snaps. With 2 pixels per
    // point and an origin of 0, x = 10.3 gives 20.6 pixels, rounded to 21, so 10.5 points.
    const bool rests = transform == lastTransform;
    lastTransform = transform;
    if (!rests || !isOnlyMoved(transform)) return transform;
    const Vec2 origin = stage().getVisibleOrigin();
    Mat4 placed = transform;
    placed.m[12] = origin.x + std::round((transform.m[12] - origin.x) * pixelsPerPoint) / pixelsPerPoint;
    placed.m[13] = origin.y + std::round((transform.m[13] - origin.y) * pixelsPerPoint) / pixelsPerPoint;
    return placed;
}

Label* Label::create() {
    return createRef<Label>();
}

Label* Label::create(const std::string& text, const std::string& fontName, float size) {
    Label* label = create();
    if (!label) return nullptr;
    label->setFont(fontName, size);
    label->setString(text);
    return label;
}

Label* Label::fromBitmapFont(const std::string& fontFile, const std::string& text, Vec2 imageOffset, float size) {
    Label* label = create();
    if (!label) return nullptr;
    label->setBitmapFont(fontFile, imageOffset, size);
    label->setString(text);
    return label;
}

Label::Label() : _state(std::make_unique<State>()) {
    setAnchorPoint({0.5f, 0.5f});
}

Label::~Label() = default;

bool Label::init() {
    return Node::init();
}

void Label::setString(const std::string& text) {
    if (_state->text == text) return;
    _state->text = text;
    arrange();
}

const std::string& Label::getString() const {
    return _state->text;
}

void Label::setFont(const std::string& nameOrFile, float size) {
    _state->fontName = nameOrFile;
    _state->fontSize = size;
    _state->bitmapFile.clear();
    // Makes arrange() look the font up again; while the text is empty, that waits for setString().
    _state->font = nullptr;
    arrange();
}

const std::string& Label::getFontName() const {
    return _state->fontName;
}

float Label::getFontSize() const {
    return _state->fontSize;
}

void Label::setBitmapFont(const std::string& fontFile, Vec2 imageOffset, float size) {
    _state->bitmapFile = fontFile;
    _state->imageOffset = imageOffset;
    _state->fontSize = size;
    _state->font = nullptr;
    arrange();
}

const std::string& Label::getBitmapFontFile() const {
    return _state->bitmapFile;
}

void Label::setHorizontalAlignment(HAlign align) {
    _state->horizontal = align;
    // Neither line breaks nor content size depend on the alignment, so new quads are enough.
    _state->quadsWanted = true;
}

HAlign Label::getHorizontalAlignment() const {
    return _state->horizontal;
}

void Label::setVerticalAlignment(VAlign align) {
    _state->vertical = align;
    _state->quadsWanted = true;
}

VAlign Label::getVerticalAlignment() const {
    return _state->vertical;
}

void Label::setDimensions(float width, float height) {
    const Size limits(width, height);
    if (_state->limits == limits) return;
    _state->limits = limits;
    arrange();
}

Size Label::getDimensions() const {
    return _state->limits;
}

void Label::setOverflow(Overflow overflow) {
    _state->overflow = overflow;
    // The line breaks stay as they are; only the content height may change.
    fit();
}

Label::Overflow Label::getOverflow() const {
    return _state->overflow;
}

void Label::setLineHeight(float height) {
    _state->lineHeight = height;
    fit();
}

int Label::countLines() const {
    return _state->text.empty() ? 0 : int(_state->layout.lines.size());
}

bool Label::cutsAWord() const {
    return _state->layout.cutsAWord;
}

Rect Label::getTextBox() const {
    return _state->textBox(getContentSize());
}

BlendFunc Label::getBlendFunc() const {
    return _state->blend;
}

void Label::setBlendFunc(BlendFunc blend) {
    _state->blend = blend;
}

void Label::arrange() {
    State& s = *_state;
    // Comes before the layout because it also sets the size that the text is measured with. A
    // label without text looks for no font.
    if (!s.text.empty() && !s.font) s.findFont();
    s.layout.arrange(s.text, s.font, fonts().fallbacks(), s.size, s.limits.width);
    fit();
}

void Label::fit() {
    _state->quadsWanted = true;
    setContentSize(_state->contentSize());
}

void Label::onLookChanged() {
    _state->colorsWanted = true;
}

void Label::draw(Renderer& renderer, const Mat4& transform, uint32_t) {
    State& s = *_state;
    if (s.layout.glyphs.empty()) return;
    // Kept above 0, since placing the glyphs divides by it.
    const float pixelsPerPoint = std::max(stage().getPixelsPerPoint().y, 0.01f);
    if (s.quadsWanted || s.pixelsPerPoint != pixelsPerPoint) {
        s.pixelsPerPoint = pixelsPerPoint;
        s.atlas = fonts().atlas();
        s.placeGlyphs(getContentSize());
        s.quadsWanted = false;
        s.colorsWanted = true;
    }
    if (std::exchange(s.colorsWanted, false)) s.paint(getDisplayedColor(), getDisplayedOpacity());

    // Stands after the quads, as ink is made with them. While the text is out of sight, its last
    // transform is not noted.
    if (!renderer.canSee(transform, s.ink)) return;

    const Mat4 placed = s.restingTransform(transform);
    for (Batch& batch : s.batches) {
        // Colours are premultiplied exactly when the texture is, so that both ways of blending look alike.
        BlendFunc blend = s.blend;
        // Only these two source factors are fitted to the texture; others pass as set. The label's
        // own blend stays untouched, since the next batch may need the other one.
        if (blend.src == 1 || blend.src == 770) blend.src = batch.texture->isPremultiplied() ? 1 : 770;
        batch.command.set(getGlobalZ(), batch.texture, getProgramState(), blend, batch.quads.data(),
                          int(batch.quads.size()), placed, 0);
        renderer.add(&batch.command);
    }
}

}   // namespace engine
