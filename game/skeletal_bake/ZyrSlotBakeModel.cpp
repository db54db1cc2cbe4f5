/*
 * Records what a slot shows frame by frame as lists of distinct values plus a byte of change bits,
 * and plays it back from them. While recording, each value is compared with the last entry of its
 * list, and a new one is added and marked in the current frame's byte. initBakeFrameInfos then
 * adds up those bits into list positions for each frame, which the playing methods reach through
 * info. Until it has run, no frame is found, so it must follow the last change to the lists.
 */
#include "game/skeletal_bake/ZyrSlotBakeModel.h"

#include "game/skeletal_bake/Numbers.h"

#include <algorithm>

using namespace engine;

namespace {

template <class T> bool sameSamples(const std::vector<T>& a, const std::vector<T>& b) {
    // The size check comes first so that the samples exist in both lists. Lists of up to three
    // entries are compared in full; of 8 entries, those at 0, 4 and 7 count.
    if (a.size() != b.size()) return false;
    return a.empty() || (a.front() == b.front() && a.back() == b.back() && a[a.size() / 2] == b[b.size() / 2]);
}

template <class T> bool hasSome(const std::vector<std::vector<T>>& lists, int index) {
    return size_t(index) < lists.size() && !lists[size_t(index)].empty();
}

// Lists that may be missing altogether.
template <class T> bool mayUse(const std::vector<T>& list, int index) {
    return list.empty() || size_t(index) < list.size();
}

}   // namespace

// --- Frames ---

int ZyrSlotBakeModel::initBakeFrameInfos() {
    // isWhole reads these highest indices, so they must be ready before the loop over the frames.
    _highestIndices.clear();
    for (const IndexList& indices : _indicesArray)
        _highestIndices.push_back(indices.empty() ? 0 : *std::max_element(indices.begin(), indices.end()));
    _mostVertices = 0;
    for (const PosList& positions : _posArray) _mostVertices = std::max(_mostVertices, int(positions.size()));

    _frameInfos.clear();
    // Every position starts at 0, the first entry, and carries over from frame to frame. If the
    // bytes are 0, kPos, 0 and kPos | kUv, posIndex runs 0, 1, 1, 2 and uvIndex 0, 0, 0, 1.
    BAKE_FRAME_INFO now;
    for (const uint8_t changes : _frameChangeArr) {
        now.textureIndex += (changes & kTexture) != 0;
        now.blendFuncIndex += (changes & kBlendFunc) != 0;
        now.colorIndex += (changes & kColor) != 0;
        now.alphaIndex += (changes & kAlpha) != 0;
        now.uvIndex += (changes & kUv) != 0;
        now.indicesIndex += (changes & kIndices) != 0;
        now.posIndex += (changes & kPos) != 0;
        now.isWhole = isWhole(now);
        _frameInfos.push_back(now);
    }
    return int(_posArray.size());
}

bool ZyrSlotBakeModel::isWhole(const BAKE_FRAME_INFO& info) const {
    // Positions, uvs and triangles must be there, while the other lists may be empty. The last
    // test relies on the ones before it for valid positions, and keeps triangles within the
    // vertices: with 4 vertices, a highest index of 3 passes and 4 fails.
    return hasSome(_posArray, info.posIndex) && hasSome(_uvArray, info.uvIndex) &&
           hasSome(_indicesArray, info.indicesIndex) && mayUse(_colorArray, info.colorIndex) &&
           mayUse(_alphaArray, info.alphaIndex) && mayUse(_blendFuncArray, info.blendFuncIndex) &&
           mayUse(_textureArray, info.textureIndex) &&
           _highestIndices[size_t(info.indicesIndex)] < int(_posArray[size_t(info.posIndex)].size());
}

const BAKE_FRAME_INFO* ZyrSlotBakeModel::info(int frame) const {
    // Frame 1 lies at place 0. The skip bit isn't looked at here, so a skipped frame can still
    // have vertices; getFrameSkip tells whether to show them.
    if (frame < 1 || size_t(frame) > _frameInfos.size()) return nullptr;
    const BAKE_FRAME_INFO& info = _frameInfos[size_t(frame) - 1];
    return info.isWhole ? &info : nullptr;
}

bool ZyrSlotBakeModel::getFrameSkip(int frame) const {
    return !info(frame) || _frameChangeArr[size_t(frame) - 1] & kSkipped;
}

Texture* ZyrSlotBakeModel::getTexture(int frame) const {
    const BAKE_FRAME_INFO* now = info(frame);
    return now && !_textureArray.empty() ? _textureArray[size_t(now->textureIndex)].get() : nullptr;
}

BlendFunc ZyrSlotBakeModel::getBlendFunc(int frame) const {
    const BAKE_FRAME_INFO* now = info(frame);
    return now && !_blendFuncArray.empty() ? _blendFuncArray[size_t(now->blendFuncIndex)] : BlendFunc();
}

bool ZyrSlotBakeModel::isUVChange(int frame) const {
    // Frame 1 has none before it, so the answer there is false.
    const BAKE_FRAME_INFO *before = info(frame - 1), *now = info(frame);
    return before && now && before->uvIndex != now->uvIndex;
}

// --- Playing ---

void ZyrSlotBakeModel::initBKAE_FRAME_PLAY(BKAE_FRAME_PLAY& play) const {
    // This also clears `initialized` and the record's vertices, so the next getTriangles writes
    // everything.
    play = {};
    play.slotName = _slotName;
    if (!_colorArray.empty()) play.color = Color4(_colorArray.front());
    if (!_alphaArray.empty()) play.color.a = _alphaArray.front();
    if (!_uvArray.empty()) play.uvs = &_uvArray.front();
    if (!_indicesArray.empty()) {
        play.indices = _indicesArray.front().data();
        play.indexCount = int(_indicesArray.front().size());
    }
}

void ZyrSlotBakeModel::getTriangles(int frame, BKAE_FRAME_PLAY& play, Vec2 offset, float fraction, Vertex* out,
                                    bool blend) const {
    const BAKE_FRAME_INFO* now = info(frame);
    if (!now) {
        play.vertCount = play.indexCount = 0;
        // Makes the next frame that can be shown write uvs, triangles and colour again.
        play.initialized = false;
        return;
    }
    const PosList& to = _posArray[size_t(now->posIndex)];
    const size_t count = to.size();
    const BAKE_FRAME_INFO* before = blend && fraction != 0 ? info(frame - 1) : nullptr;
    const PosList& from = before ? _posArray[size_t(before->posIndex)] : to;
    // Without a usable frame before, or with another number of vertices, there is nothing to
    // blend, so the positions jump to this frame.
    if (&from == &to || from.size() != count) {
        for (size_t i = 0; i < count; ++i) {
            out[i].position.x = offset.x + to[i].x;
            out[i].position.y = offset.y + to[i].y;
        }
    } else {
        for (size_t i = 0; i < count; ++i) {
            // The difference is taken as int, so it can't overflow 16 bits. From 10 to 20 with
            // fraction 0.25 and offset 100 gives 112.5.
            out[i].position.x = offset.x + from[i].x + float(to[i].x - from[i].x) * fraction;
            out[i].position.y = offset.y + from[i].y + float(to[i].y - from[i].y) * fraction;
        }
    }

    // Must be worked out before vertCount is overwritten. Lists with a single entry can't change,
    // so they are written just when this is true; that is why `out` must keep its content between
    // calls.
    const bool fresh = !play.initialized || play.vertCount != int(count);
    play.vertCount = int(count);
    play.initialized = true;
    if (fresh || _uvArray.size() > 1) {
        const UvList& uvs = _uvArray[size_t(now->uvIndex)];
        play.uvs = &uvs;
        // isWhole doesn't compare the number of uvs with that of the vertices, hence the smaller
        // of the two.
        for (size_t i = 0; i < std::min(count, uvs.size()); ++i) out[i].uv = uvs[i];
    }
    if (fresh || _indicesArray.size() > 1) {
        const IndexList& indices = _indicesArray[size_t(now->indicesIndex)];
        play.indices = indices.data();
        play.indexCount = int(indices.size());
    }
    if (fresh || _alphaArray.size() > 1 || _colorArray.size() > 1) {
        // Keeps the alpha the record has, which stays in force if there is no alpha list.
        if (!_colorArray.empty()) play.color = Color4(_colorArray[size_t(now->colorIndex)], play.color.a);
        if (!_alphaArray.empty()) play.color.a = _alphaArray[size_t(now->alphaIndex)];
        for (size_t i = 0; i < count; ++i) out[i].color = play.color;
    }
}

void ZyrSlotBakeModel::getTriangles(int frame, BKAE_FRAME_PLAY& play) const {
    // Room for the largest frame means the array needn't grow from frame to frame. New vertices
    // have lost their uvs and colours, so they must be written again.
    if (play.verts.size() != size_t(_mostVertices)) {
        play.verts.assign(size_t(_mostVertices), {});
        play.initialized = false;
    }
    getTriangles(frame, play, {}, 0, play.verts.data(), false);
}

// --- Recording ---

void ZyrSlotBakeModel::mark(FrameChange change) {
    if (!_frameChangeArr.empty()) _frameChangeArr.back() |= change;
}

// The first entry of a list is no change.
template <class T> void ZyrSlotBakeModel::record(std::vector<T>& list, T value, FrameChange change, bool same) {
    if (same) return;
    // Positions start at 0, which already means the first entry; a bit for it would lead one entry
    // too far.
    if (!list.empty()) mark(change);
    list.push_back(std::move(value));
}

void ZyrSlotBakeModel::bakeFrameInfo(const std::string& attachmentName, Texture* texture, BlendFunc blend,
                                     const Triangles& triangles) {
    // _setTriangles takes the colour from vertex 0, so there must be one.
    if (triangles.vertexCount <= 0) return bakeFrameSkip();
    // An unchanged name is taken to mean the same texture, uvs and triangles, which then aren't
    // looked at. The empty list forces them in on the first shown frame, whatever its name.
    _attachmentChanged = _posArray.empty() || attachmentName != _lastAttachmentName;
    if (_attachmentChanged) {
        _lastAttachmentName = attachmentName;
        _setTexture(texture);
    }
    _setBlendFunc(blend);
    _setTriangles(triangles);
}

void ZyrSlotBakeModel::_setTexture(Texture* texture) {
    record(_textureArray, RefPtr<Texture>(texture), kTexture,
           !_textureArray.empty() && _textureArray.back().get() == texture);
}

void ZyrSlotBakeModel::_setBlendFunc(BlendFunc blend) {
    record(_blendFuncArray, blend, kBlendFunc, !_blendFuncArray.empty() && _blendFuncArray.back() == blend);
}

void ZyrSlotBakeModel::_setTriangles(const Triangles& triangles) {
    PosList positions;
    UvList uvs;
    for (int i = 0; i < triangles.vertexCount; ++i) {
        const Vertex& vertex = triangles.vertices[i];
        const int x = bake::wholePart(vertex.position.x), y = bake::wholePart(vertex.position.y);
        _maxXPos = std::max(_maxXPos, x);
        _maxYPos = std::max(_maxYPos, y);
        _minXPos = std::min(_minXPos, x);
        _minYPos = std::min(_minYPos, y);
        // Stored in 16 bits, so positions must lie within -32768 to 32767.
        positions.push_back({int16_t(x), int16_t(y)});
        uvs.push_back(vertex.uv);
    }
    // The first vertex speaks for all: playback gives its colour to the whole slot.
    const Color4 color = triangles.vertices[0].color;
    record(_posArray, positions, kPos, !_posArray.empty() && _posArray.back() == positions);
    record(_colorArray, color.rgb(), kColor, !_colorArray.empty() && _colorArray.back() == color.rgb());
    record(_alphaArray, color.a, kAlpha, !_alphaArray.empty() && _alphaArray.back() == color.a);
    // Positions and colour can change under the same attachment, so they are recorded before this.
    if (!_attachmentChanged) return;
    record(_uvArray, uvs, kUv, !_uvArray.empty() && _uvVectIsEqual(_uvArray.back(), uvs));
    const IndexList indices(triangles.indices, triangles.indices + triangles.indexCount);
    record(_indicesArray, indices, kIndices,
           !_indicesArray.empty() && _indicesVectIsEqual(_indicesArray.back(), indices));
}

bool ZyrSlotBakeModel::_uvVectIsEqual(const UvList& a, const UvList& b) {
    return sameSamples(a, b);
}

bool ZyrSlotBakeModel::_indicesVectIsEqual(const IndexList& a, const IndexList& b) {
    return sameSamples(a, b);
}

void ZyrSlotBakeModel::finishBake() {
    _bakeFinish = true;
    // The first shown frame adds an entry even for a null texture, so an empty list means that no
    // frame had vertices.
    if (_textureArray.empty()) _drawSlot = false;
    initBakeFrameInfos();
}
