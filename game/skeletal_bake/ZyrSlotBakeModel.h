#pragma once

#include "engine/base/RefPtr.h"
#include "engine/render/Vertex.h"
#include "engine/textures/Texture.h"

#include <cstdint>
#include <string>
#include <vector>

// A vertex in whole points of the figure.
struct BAKE_POS_INT {
    int16_t x = 0, y = 0;
    bool operator==(const BAKE_POS_INT&) const = default;
};

// Which entry of each of a slot's lists shows in a frame.
struct BAKE_FRAME_INFO {
    int textureIndex = 0, blendFuncIndex = 0, colorIndex = 0, alphaIndex = 0;
    int uvIndex = 0, indicesIndex = 0, posIndex = 0;
    bool isWhole = false;   // all these entries exist and fit each other
};

// How far one player has come with a slot. It points into the slot's lists and must not outlive them.
struct BKAE_FRAME_PLAY {
    int vertBufferIndex = -1;        // where the player keeps the slot's vertices; -1: nowhere
    bool attachBeforeSlot = false;   // another figure is drawn just before this slot
    bool initialized = false;        // what never changes is written already
    std::string slotName;
    engine::Color4 color;
    const std::vector<engine::Vec2>* uvs = nullptr;
    std::vector<engine::Vertex> verts;   // only for those who give no array of their own
    const uint16_t* indices = nullptr;
    int vertCount = 0, indexCount = 0;
};

// What one slot of a figure shows in each frame of an animation.
//
// Each property has a list that grows only when something changes, and a byte for each frame tells which lists go on to
// their next entry. Frames count from 1. A frame that doesn't exist, or whose entries don't, shows nothing: a damaged
// file costs a part of a figure, no more.
class ZyrSlotBakeModel : public engine::Ref {
public:
    using PosList = std::vector<BAKE_POS_INT>;
    using UvList = std::vector<engine::Vec2>;
    using IndexList = std::vector<uint16_t>;   // three for each triangle

    enum FrameChange : uint8_t {
        kSkipped = 0x01,
        kTexture = 0x02,
        kBlendFunc = 0x04,
        kColor = 0x08,
        kAlpha = 0x10,
        kUv = 0x20,
        kIndices = 0x40,
        kPos = 0x80,
    };

    ZyrSlotBakeModel(std::string slotName, int slotIndex) : _slotName(std::move(slotName)), _slotIndex(slotIndex) {}

    const std::string& getSlotName() const { return _slotName; }
    void setSlotName(std::string name) { _slotName = std::move(name); }
    int getSlotIndex() const { return _slotIndex; }   // in the skeleton
    void setSlotIndex(int index) { _slotIndex = index; }

    // --- The lists, and who fills them by hand; `initBakeFrameInfos` comes last ---
    void addPosArray(PosList positions) { _posArray.push_back(std::move(positions)); }
    void addBlendFuncToArray(engine::BlendFunc blend) { _blendFuncArray.push_back(blend); }
    void addColorToArray(engine::Color3 color) { _colorArray.push_back(color); }
    void addAlphaToArray(uint8_t alpha) { _alphaArray.push_back(alpha); }
    void addUvArray(UvList uvs) { _uvArray.push_back(std::move(uvs)); }
    void addIndicesArray(IndexList indices) { _indicesArray.push_back(std::move(indices)); }
    void addFrameChangeToArr(uint8_t changes) { _frameChangeArr.push_back(changes); }
    void addTextureToArray(engine::Texture* texture) { _textureArray.emplace_back(texture); }

    const std::vector<PosList>& getPosArray() const { return _posArray; }
    const std::vector<engine::BlendFunc>& getBlendFuncArray() const { return _blendFuncArray; }
    const std::vector<engine::Color3>& getColorArray() const { return _colorArray; }
    const std::vector<uint8_t>& getAlphaArray() const { return _alphaArray; }
    const std::vector<UvList>& getUvArray() const { return _uvArray; }
    const std::vector<IndexList>& getIndicesArray() const { return _indicesArray; }
    const std::vector<uint8_t>& getFrameChangeArr() const { return _frameChangeArr; }
    const std::vector<engine::RefPtr<engine::Texture>>& getTextureArray() const { return _textureArray; }

    // The box of all positions, always with the origin.
    int getMaxXPos() const { return _maxXPos; }
    int getMaxYPos() const { return _maxYPos; }
    int getMinXPos() const { return _minXPos; }
    int getMinYPos() const { return _minYPos; }
    void setMaxXPos(int x) { _maxXPos = x; }
    void setMaxYPos(int y) { _maxYPos = y; }
    void setMinXPos(int x) { _minXPos = x; }
    void setMinYPos(int y) { _minYPos = y; }

    // Works out which entries each frame shows. Answers the number of position lists.
    int initBakeFrameInfos();

    // --- Playing ---
    bool slotShoudBeDrawSlot() const { return _drawSlot; }   // false: it never showed anything
    bool getFrameSkip(int frame) const;
    engine::Texture* getTexture(int frame) const;   // null for slots that were read from a file
    engine::BlendFunc getBlendFunc(int frame) const;
    bool isUVChange(int frame) const;
    int getVertCount() const { return _mostVertices; }   // as many as any frame needs

    void initBKAE_FRAME_PLAY(BKAE_FRAME_PLAY& play) const;

    // Writes the frame into `out`, which has `getVertCount` vertices and is always the same for one record. With
    // `blend`, the vertices are only the share `fraction` of the way there from the frame before.
    void getTriangles(int frame, BKAE_FRAME_PLAY& play, engine::Vec2 offset, float fraction, engine::Vertex* out,
                      bool blend) const;
    // Writes the frame into the record's own vertices.
    void getTriangles(int frame, BKAE_FRAME_PLAY& play) const;

    // --- Recording: in each frame first `startBakeOneFrame`, then one of the two others ---
    void startBakeOneFrame() { _frameChangeArr.push_back(0); }
    void bakeFrameInfo(const std::string& attachmentName, engine::Texture* texture, engine::BlendFunc blend,
                       const engine::Triangles& triangles);
    void bakeFrameSkip() { mark(kSkipped); }   // nothing is shown
    void finishBake();
    bool isBakeFinish() const { return _bakeFinish; }

private:
    const BAKE_FRAME_INFO* info(int frame) const;   // null when it shows nothing
    bool isWhole(const BAKE_FRAME_INFO& info) const;
    void mark(FrameChange change);
    template <class T> void record(std::vector<T>& list, T value, FrameChange change, bool same);

    void _setTexture(engine::Texture* texture);
    void _setBlendFunc(engine::BlendFunc blend);
    void _setTriangles(const engine::Triangles& triangles);
    // They look at the first, the middle and the last entry only.
    static bool _uvVectIsEqual(const UvList& a, const UvList& b);
    static bool _indicesVectIsEqual(const IndexList& a, const IndexList& b);

    std::string _slotName;
    int _slotIndex;
    std::vector<PosList> _posArray;
    std::vector<engine::BlendFunc> _blendFuncArray;
    std::vector<engine::Color3> _colorArray;
    std::vector<uint8_t> _alphaArray;
    std::vector<UvList> _uvArray;
    std::vector<IndexList> _indicesArray;
    std::vector<uint8_t> _frameChangeArr;
    std::vector<engine::RefPtr<engine::Texture>> _textureArray;
    int _maxXPos = 0, _maxYPos = 0, _minXPos = 0, _minYPos = 0;

    std::vector<BAKE_FRAME_INFO> _frameInfos;
    std::vector<int> _highestIndices;   // of each list of triangles
    int _mostVertices = 0;
    bool _drawSlot = true;

    bool _bakeFinish = false;
    bool _attachmentChanged = true;
    std::string _lastAttachmentName;
};
