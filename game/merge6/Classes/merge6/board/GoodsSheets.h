#pragma once

// The pictures of all goods together would take 34 MB, and a level shows few of them. Those that weren't preloaded come
// in sheets of two types ("goods-21.plist"), which are loaded when a level needs them and go with that level.
namespace board::goodssheets {

// Both do nothing where there is no such sheet.
void prepareFor(int tileType);   // in the background, so that no layer that comes forward waits for its pictures
void loadFor(int tileType);      // now
void unload();                   // all that these two brought

}   // namespace board::goodssheets
