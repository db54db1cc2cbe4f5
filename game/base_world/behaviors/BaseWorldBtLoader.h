#pragma once

namespace behaviac {

// What tree files may call and read when they drive objects of the home world.
class BaseWorldBtLoader {
public:
    static void addMetaToZyrLader();   // once, before any tree is read
};

}   // namespace behaviac
