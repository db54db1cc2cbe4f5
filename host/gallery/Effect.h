#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>

namespace gallery {

// An effect that shows all it can: its timelines in the file's order. One that repeats itself goes on until the
// effect's button is tapped.
class Effect : public zyrutils::TarnixLayer {
public:
    void play(std::function<void()> ended);

    engine::ControlMember onResolveZYRQxControlSelector(engine::Ref* target, const std::string& name) override;

private:
    void playNext();
    void tapped(engine::Ref* sender, uint32_t event);

    std::function<void()> _ended;
    int _next = 0;
};

}   // namespace gallery
