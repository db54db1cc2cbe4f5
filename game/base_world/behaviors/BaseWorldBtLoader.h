#pragma once

namespace behaviac {

// What tree files may call and read when they drive the blocks and gestures of the home world.
class BaseWorldBtLoader {
public:
    static void addMetaToZyrLader();   // before any of their trees is read

    static void createMeta();
    static void registerMeta();
    static void unRegisterMeta();
};

}   // namespace behaviac
