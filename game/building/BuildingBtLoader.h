#pragma once

namespace behaviac {

// What tree files may call and read when they drive furniture.
class BuildingBtLoader {
public:
    // Once, before any tree is read.
    static void addMetaToZyrLader();

    static void createMeta();
    static void registerMeta();
    static void unRegisterMeta();
};

}   // namespace behaviac
