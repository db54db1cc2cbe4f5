#pragma once

namespace behaviac {

// What tree files may call and read when they drive furniture.
class BuildingBtLoader {
public:
    static void addMetaToZyrLader();   // once, before any tree is read
};

}   // namespace behaviac
