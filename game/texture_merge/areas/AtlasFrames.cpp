/*
 * Exchanges an area's sprite frames for those of new sheets, a part at a time. replaceBy() queues
 * the parts to add and then those to remove, a timer applies them in that order, and finishNow()
 * applies the rest at once. A call during a replacement queues its parts behind those still
 * waiting, so the order holds across calls.
 */
#include "game/texture_merge/areas/AtlasFrames.h"

#include "engine/schedule/Scheduler.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/threads/Tasks.h"

#include <utility>

using namespace engine;

namespace tp {

namespace {

constexpr size_t kFramesInPart = 64;

const Dict& memberOf(const Dict& sheet, std::string_view key) {
    static const Dict none;
    const auto found = sheet.find(key);
    return found == sheet.end() ? none : found->second.toDict();
}

}   // namespace

AtlasFrames::~AtlasFrames() {
    scheduler().cancelAll(this);
}

void AtlasFrames::replaceBy(const Sheets& sheets, std::function<void()> done) {
    auto old = std::exchange(_held, {});
    for (const auto& [name, sheet] : sheets) {
        queueParts(name, sheet);
        _held[name] = sheet.data;
    }
    for (const auto& [name, data] : old) {
        // A sheet whose name is used again loses just the frames that its successor lacks; the
        // others have been replaced by then.
        const auto successor = _held.find(name);
        successor == _held.end() ? queueParts(name, {data})
                                 : queueParts(name, {data}, memberOf(successor->second, "frames"));
    }
    // Thousands of small blocks to free.
    tasks().add(Queue::other, [old = std::move(old)]() mutable { old.clear(); });

    _done = std::move(done);
    scheduler().every(this, "replace", 0, [this](float) {
        if (_parts.empty())
            finishNow();
        else
            applyNextPart();
    });
}

void AtlasFrames::finishNow() {
    scheduler().cancelAll(this);
    while (!_parts.empty()) applyNextPart();
    // _done is emptied before it runs, so isReplacing() is false inside it and it may start a new
    // replacement.
    if (const auto done = std::exchange(_done, {})) done();
}

void AtlasFrames::queueParts(const std::string& name, const Sheet& sheet, const Dict& except) {
    Dict metadata = memberOf(sheet.data, "metadata");
    metadata["plist"] = name;
    size_t count = 0;
    for (const auto& frame : memberOf(sheet.data, "frames")) {
        if (except.contains(frame.first)) continue;
        // 130 frames make parts of 64, 64 and 2. Each has a copy of the metadata, so it can be
        // applied as a small sheet of its own.
        if (count++ % kFramesInPart == 0) _parts.push_back({{{"metadata", metadata}}, sheet.texture});
        _parts.back().data["frames"].dict().insert(frame);
    }
}

void AtlasFrames::applyNextPart() {
    const auto& [data, texture] = _parts.front();
    if (texture)
        spriteFrames().addFrames(data, texture);
    else
        spriteFrames().removeFrames(data);
    _parts.pop_front();
}

}   // namespace tp
