/*
 * Blends the pose a figure shows now into the first frame of its next animation, in straight lines
 * between stored pairs of vertices and bone points. setMixInfo gathers both ends and refuses pairs
 * that don't match. Then getVertices works out one slot for a clock time and getTriangles hands
 * out what it left, so they are called in that order.
 */
#include "game/skeletal_bake/ZyrMixAnimationBakeModel.h"

#include "game/skeletal_bake/Numbers.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

bool sameBones(const ZyrAnimationBakeModel& a, const ZyrAnimationBakeModel& b) {
    // Order counts: the same names listed in another order don't match.
    return ZyrMixAnimationBakeModel::stringVectorEquals(a.getAllgetBoneAttachs(), b.getAllgetBoneAttachs());
}

}   // namespace

bool ZyrMixAnimationBakeModel::setMixInfo(int currentFrame, float mixTime, std::map<int, BKAE_FRAME_PLAY> framePlays,
                                          const std::string& nextName, const std::string& currentName,
                                          const std::string& fileName, Vec2 offset) {
    ZyrSpineBakeManage* manage = ZyrSpineBakeManage::getInstance();
    const RefPtr<ZyrAnimationBakeModel> next = manage->getAnimateByName(fileName, nextName);
    const RefPtr<ZyrAnimationBakeModel> current = manage->getAnimateByName(fileName, currentName);
    if (!next || !current || int(framePlays.size()) != next->getSlotCount() || !sameBones(*next, *current))
        return false;
    // Rounding up keeps a started frame: a mixTime of 0.25 at a rate of 30 gives 7.5, so 8.
    // getVertices divides by this number, so it must not be 0.
    const int frames = bake::wholePart(std::ceil(mixTime * float(next->getCurrentFrameRate())));
    if (frames < 1) return false;

    setCurrentFrameRate(next->getCurrentFrameRate());
    setTotalBakeFrame(frames);
    _nextAnimation = next;
    _mixOffset = offset;
    // Bone points are asked for with frames from 0, slots with frames from 1, hence the `- 1` here
    // but not below.
    for (const std::string& bone : next->getAllgetBoneAttachs())
        _mixBonePoints[bone] = {next->getABakeModePoint(bone, 0), current->getABakeModePoint(bone, currentFrame - 1)};

    for (const int key : next->getAllSlotKey()) {
        const ZyrSlotBakeModel *slot = next->getSlotFromKey(key), *before = current->getSlotFromKey(key);
        if (!slot) continue;
        const auto play = framePlays.find(slot->getSlotIndex());
        if (play == framePlays.end() || play->second.slotName != slot->getSlotName()) return false;
        MixSlot mix;
        mix.from = std::move(play->second);
        slot->initBKAE_FRAME_PLAY(mix.to);
        slot->getTriangles(1, mix.to);
        // Vertices are paired by their place in the list, so both ends need equally many.
        if (mix.to.vertCount != mix.from.vertCount) return false;
        mix.texture = slot->getTexture(1);
        mix.blendFunc = slot->getBlendFunc(1);
        const bool isShown = !slot->getFrameSkip(1) || (before && !before->getFrameSkip(currentFrame));
        // The copy also brings the uvs, which getVertices doesn't write.
        if (isShown) mix.out.assign(mix.to.verts.begin(), mix.to.verts.begin() + mix.to.vertCount);
        _mixSlots.emplace(key, std::move(mix));
        _keys.push_back(key);
    }
    setLeftBottomSubSizePos(next->getLeftBottomSubSizePos());
    setRightTopSubSizePos(next->getRightTopSubSizePos());
    return true;
}

std::vector<Vertex>& ZyrMixAnimationBakeModel::getVertices(int key, float clock) {
    MixSlot& slot = _mixSlots.at(key);
    const float share = std::clamp(clock / float(getTotalBakeFrame()), 0.f, 1.f);
    // Both ends stay untouched, so a caller's changes to the last result don't add up. With 8
    // frames and clock 2, x from 10 to 50 gives 20.
    for (size_t i = 0; i < slot.out.size(); ++i) {
        const Vertex &from = slot.from.verts[i], &to = slot.to.verts[i];
        slot.out[i].position = from.position + (to.position - from.position) * share;
        slot.out[i].color = bake::between(from.color, to.color, share);
    }
    return slot.out;
}

Triangles ZyrMixAnimationBakeModel::getTriangles(int key) const {
    const MixSlot& slot = _mixSlots.at(key);
    return {slot.out.data(), slot.to.indices, int(slot.out.size()), slot.to.indexCount};
}

Vec2 ZyrMixAnimationBakeModel::getABakeModePoint(const std::string& boneName, int frame) const {
    const auto points = _mixBonePoints.find(boneName);
    if (points == _mixBonePoints.end()) return {};
    const auto [next, now] = points->second;
    const float share = float(frame) / float(std::max(getTotalBakeFrame(), 1));
    // With 4 frames, frame 1, x from 10 to 30 and an offset of 8, this is 10 + 5 + 6 = 21.
    return now + (next - now) * share + _mixOffset * (1 - share);
}

bool ZyrMixAnimationBakeModel::animationCanbeMix(const std::string& first, const std::string& second,
                                                 const std::string& fileName) {
    ZyrSpineBakeManage* manage = ZyrSpineBakeManage::getInstance();
    const auto* a = manage->getAnimateByName(fileName, first);
    const auto* b = manage->getAnimateByName(fileName, second);
    // True doesn't promise that setMixInfo succeeds, which also compares vertex counts.
    if (!a || !b || a->getSlotCount() != b->getSlotCount() || !sameBones(*a, *b)) return false;
    return std::ranges::all_of(b->getSlotArr(), [a](const auto& entry) {
        const ZyrSlotBakeModel* slot = a->getSlotFromKey(entry.first);
        return slot && slot->getSlotName() == entry.second->getSlotName();
    });
}
