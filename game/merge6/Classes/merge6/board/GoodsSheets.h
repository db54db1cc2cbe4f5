#pragma once

// The pictures of all goods together would take 34 MB, and a level shows few of them. Those that weren't preloaded come
// in sheets of two types ("goods-21.plist"), which are loaded when a level needs them and go with that level.
namespace board::goodssheets {

void loadFor(int tileType);   // nothing where there is no such sheet
void unload();                // all that `loadFor` brought

}   // namespace board::goodssheets
