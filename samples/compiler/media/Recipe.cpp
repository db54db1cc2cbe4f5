#include "samples/compiler/media/Recipe.h"

#include "samples/compiler/media/Palette.h"

#include <algorithm>
#include <cmath>

namespace samples {

namespace {

constexpr int kShadowDrop = 6, kShadowBlur = 6;
constexpr int kLargestSide = 2044;   // with its border it still fits a sheet

constexpr std::string_view kFields[] = {"emoji", "shape", "size", "fill",   "tint",
                                        "plate", "grey",  "dark", "shadow", "over"};
constexpr std::string_view kLayerFields[] = {"at", "scale", "opacity"};

template <typename Names> bool contains(const Names& names, std::string_view name) {
    return std::find(std::begin(names), std::end(names), name) != std::end(names);
}

std::optional<Color> readOptionalColor(const Value& source, std::string_view name) {
    const Value* value = source.find(name);
    return value ? std::optional(readColor(*value)) : std::nullopt;
}

Recipe readLayered(const Value& source, const Workshop& workshop, const Recipe* below);

Recipe::Layer readLayer(const Value& source, const Workshop& workshop, const Recipe& below) {
    Recipe::Layer layer{readLayered(source, workshop, &below)};
    layer.x = below.width / 2.0;
    layer.y = below.height / 2.0;
    if (const Value* at = source.find("at")) {
        if (at->items().size() != 2) at->fail("\"at\" is [x, y]");
        layer.x = at->items()[0].asNumber();
        layer.y = at->items()[1].asNumber();
    }
    layer.scale = source.numberOr("scale", 1);
    layer.opacity = source.numberOr("opacity", 1);
    if (layer.scale <= 0 || layer.scale > 8) source.fail("\"scale\" lies above 0 and up to 8");
    if (layer.opacity < 0 || layer.opacity > 1) source.fail("\"opacity\" lies between 0 and 1");
    return layer;
}

void readSize(const Value& source, Recipe& recipe) {
    const auto& sides = source.items();
    if (sides.size() != 2) source.fail("\"size\" is [width, height]");
    recipe.width = sides[0].asInt();
    recipe.height = sides[1].asInt();
    if (std::min(recipe.width, recipe.height) < 1 || std::max(recipe.width, recipe.height) > kLargestSide)
        source.fail("a side has 1 to " + std::to_string(kLargestSide) + " pixels");
}

Recipe readLayered(const Value& source, const Workshop& workshop, const Recipe* below) {
    for (const auto& member : source.members())
        if (!contains(kFields, member.name) && !(below && contains(kLayerFields, member.name)))
            member.value.fail("a recipe knows no \"" + member.name + "\"");

    Recipe recipe;
    recipe.place = source.place();
    if (below) {
        recipe.width = below->width;
        recipe.height = below->height;
    }
    if (const Value* size = source.find("size"))
        readSize(*size, recipe);
    else if (!below)
        source.fail("\"size\" is missing");

    const Value *emoji = source.find("emoji"), *shape = source.find("shape");
    if (emoji && shape) source.fail("a recipe has either an \"emoji\" or a \"shape\"");
    if (!emoji && !shape && !source.find("over")) source.fail("the recipe shows nothing");
    if (emoji) recipe.emoji = readEmoji(*emoji, workshop);
    if (shape) {
        recipe.shape = shape->asText();
        if (!workshop.shapes.has(recipe.shape)) shape->fail("there is no shape \"" + recipe.shape + "\"");
    }
    recipe.fill = readOptionalColor(source, "fill").value_or(*findColor("cream"));
    recipe.tint = readOptionalColor(source, "tint");
    recipe.plate = readOptionalColor(source, "plate");
    recipe.grey = source.boolOr("grey", false);
    recipe.dark = source.boolOr("dark", false);
    recipe.shadow = source.boolOr("shadow", false);
    if (const Value* over = source.find("over"))
        for (const Value& layer : over->items()) recipe.over.push_back(readLayer(layer, workshop, recipe));
    return recipe;
}

// Keeps the proportions and fills as much of the area as they allow.
void layInto(Picture& canvas, const Picture& thing, const Area& area) {
    double scale = std::min(double(area.width) / thing.width(), double(area.height) / thing.height());
    int width = std::max(1, int(std::lround(thing.width() * scale)));
    int height = std::max(1, int(std::lround(thing.height() * scale)));
    canvas.lay(thing.scaled(width, height), area.x + (area.width - width) / 2, area.y + (area.height - height) / 2);
}

void drawThing(Picture& canvas, Area area, const Recipe& recipe, const Workshop& workshop) {
    if (recipe.plate) {
        canvas.lay(workshop.shapes.draw("plate", area.width, area.height, *recipe.plate), area.x, area.y);
        int side = std::min(area.width, area.height) * 64 / 100;
        area = {area.x + (area.width - side) / 2, area.y + (area.height - side) / 2 - 2, side, side};
    }
    if (!recipe.emoji && recipe.shape.empty()) return;
    if (!recipe.emoji) {
        canvas.lay(workshop.shapes.draw(recipe.shape, area.width, area.height, recipe.fill), area.x, area.y);
        return;
    }
    layInto(canvas, workshop.emoji.draw(recipe.emoji), area);
}

void layOver(Picture& canvas, const Recipe::Layer& layer, const Workshop& workshop) {
    Picture picture = drawRecipe(layer.recipe, workshop);
    int width = std::max(1, int(std::lround(picture.width() * layer.scale)));
    int height = std::max(1, int(std::lround(picture.height() * layer.scale)));
    picture = picture.scaled(width, height);
    if (layer.opacity < 1) picture.fade(layer.opacity);
    canvas.lay(picture, int(std::lround(layer.x - width / 2.0)),
               int(std::lround(canvas.height() - layer.y - height / 2.0)));
}

void addQuestion(Picture& thing, const Workshop& workshop) {
    constexpr int kSide = 88;
    const Area seen = thing.visible();
    thing.lay(workshop.shapes.draw("question", kSide, kSide, *findColor("lilac")), seen.x + (seen.width - kSide) / 2,
              seen.y + (seen.height - kSide) / 2, true);
}

}   // namespace

Recipe readRecipe(const Value& source, const Workshop& workshop) {
    return readLayered(source, workshop, nullptr);
}

char32_t readEmoji(const Value& source, const Workshop& workshop) {
    auto characters = emojiIn(source.asText());
    if (characters.size() != 1) source.fail("one emoji is wanted here");
    if (workshop.emoji.draw(characters[0]).visible().empty())
        source.fail("the emoji font has no picture of \"" + source.asText() + "\"");
    return characters[0];
}

Picture drawRecipe(const Recipe& recipe, const Workshop& workshop) {
    Picture thing(recipe.width, recipe.height);
    Area area{0, 0, recipe.width, recipe.height};
    if (recipe.shadow)
        area = {kShadowBlur, kShadowBlur, recipe.width - 2 * kShadowBlur,
                recipe.height - 2 * kShadowBlur - kShadowDrop};
    if (area.empty()) throw SourceError(recipe.place, "the picture is too small for a shadow");

    drawThing(thing, area, recipe, workshop);
    for (const auto& layer : recipe.over) layOver(thing, layer, workshop);
    if (recipe.tint) thing.multiply(*recipe.tint);
    if (recipe.grey) {
        thing.removeColor();
        thing.flatten({0xB5, 0xA8, 0x9A}, 0.72);
    }
    if (recipe.asks) addQuestion(thing, workshop);
    if (recipe.dark) thing.flatten({0x8E, 0x6A, 0x62}, 0.6);
    if (!recipe.shadow) return thing;

    Picture picture(recipe.width, recipe.height);
    Color ink = *findColor("ink");
    ink.a = 51;   // one fifth
    picture.lay(thing.shadow(ink, kShadowBlur), 0, kShadowDrop);
    picture.lay(thing, 0, 0);
    return picture;
}

}   // namespace samples
