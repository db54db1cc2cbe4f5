/*
 * Lends draw commands from a pool that starts with 10000 and counts from its beginning again after
 * the draw event.
 */
#include "game/skeletal_bake/CommandBuff.h"

using namespace engine;

static constexpr size_t kCommands = 10000;

CommandBuff::CommandBuff() : _commands(kCommands), _afterDraw(events().listen(kAfterDraw, [this] { reset(); })) {}

CommandBuff::~CommandBuff() {
    events().remove(_afterDraw);
}

DrawTriangles* CommandBuff::addCommand(Renderer& renderer, float globalZ, Texture* texture, ProgramState* state,
                                       BlendFunc blend, const Triangles& triangles, const Mat4& transform,
                                       uint32_t flags) {
    DrawTriangles* command = nextFreeCommand();
    command->set(globalZ, texture, state, blend, triangles, transform, flags);
    renderer.add(command);
    return command;
}

DrawTriangles* CommandBuff::nextFreeCommand() {
    // Growing a deque at its end leaves the elements where they are, so pointers already given to
    // the renderer stay good.
    if (_nextCommand >= _commands.size()) _commands.resize(_commands.size() * 2 + 1);
    return &_commands[_nextCommand++];
}
