#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/events/Events.h"
#include "engine/render/Renderer.h"

#include <deque>

// Draw commands for baked figures, which need hundreds in each frame: made beforehand, and free again as soon as the
// frame is drawn.
class CommandBuff : public engine::Singleton<CommandBuff> {
public:
    CommandBuff();
    ~CommandBuff();
    CommandBuff(const CommandBuff&) = delete;
    CommandBuff& operator=(const CommandBuff&) = delete;

    // Answers the command, good until the frame is drawn.
    engine::DrawTriangles* addCommand(engine::Renderer& renderer, float globalZ, engine::Texture* texture,
                                      engine::ProgramState* state, engine::BlendFunc blend,
                                      const engine::Triangles& triangles, const engine::Mat4& transform,
                                      uint32_t flags);
    engine::DrawTriangles* nextFreeCommand();   // there is always one more
    void reset() { _nextCommand = 0; }
    size_t size() const { return _commands.size(); }

private:
    std::deque<engine::DrawTriangles> _commands;
    size_t _nextCommand = 0;
    engine::RefPtr<engine::Listener> _afterDraw;
};
