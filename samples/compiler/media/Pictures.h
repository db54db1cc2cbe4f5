#pragma once

#include "samples/compiler/media/Recipe.h"

#include <string>
#include <vector>

namespace samples {

struct NamedRecipe {
    std::string name;
    Recipe recipe;
};

// The pictures that go into one sheet.
struct SheetSource {
    std::string name;
    std::vector<NamedRecipe> pictures;
    std::string member = name;   // of pictures.json, that it comes from
};

// The member of pictures.json whose pictures become files of their own.
inline constexpr std::string_view kSinglePictures = "single";

// Reads pictures.json. A sheet lists its pictures, or makes them from a table:
//
//   "goods": {"use": "goodsTable", "size": [120, 220]}
//
// gives "tileT.png", "tileT_gray.png" and "tileT_s.png" for each type T of goods. The table tells what the
// types look like, {"1": "🍎🪣", "2002": "🗝"} being types 1, 2 and 2002, and what they stand in:
//
//   "crate": {"places": [[60, 50, 114, 116]], "goods": {"wood": "🍎", "coral": "🥦🥒"}}
//
// is the pair of shapes "goods_crate_back" and "goods_crate" in two colours. Between them lie the goods, once in
// each place: [middle, foot, width, height], from the lower left corner. One of the shapes may be missing.
//
// Goods that no emoji shows are "drawn": {"2001": recipe}.
//
// A level needs few of the types, mostly of the first twenty: those make the sheet "goods-1". The others come in
// sheets of two, named after the first type that they have room for: "goods-21", "goods-23", "goods-2001".
//
// An empty sheet gets a dot, for the game wants to load it.
std::vector<SheetSource> readPictures(const Value& source, const Workshop& workshop);

}   // namespace samples
