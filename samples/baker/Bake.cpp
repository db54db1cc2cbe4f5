#include "samples/baker/Bake.h"

#include "engine/skeleton/SkeletonNode.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace engine;

namespace samples {

namespace {

constexpr float kFrameRate = 30;

class Recording {
public:
    Recording(SkeletonNode* skeleton, const std::string& fileName, const SkeletonData::Animation& animation) :
        _skeleton(skeleton), _data(skeleton->getData()), _animation(animation),
        _model(RefPtr<ZyrAnimationBakeModel>::adopt(new ZyrAnimationBakeModel(fileName, animation.name))) {
        _model->setCurrentFrameRate(int(kFrameRate));
        for (size_t i = 0; i < _data->getSlots().size(); ++i) {
            const auto slot = RefPtr<ZyrSlotBakeModel>::adopt(new ZyrSlotBakeModel(_data->getSlots()[i].name, int(i)));
            _model->addSlotByName(slot);
        }
    }

    void run() {
        Track* track = _skeleton->play(0, _animation.name, false);
        // The last frame shows the end, or what comes after it for a part of a frame.
        const float length = _animation.seconds * kFrameRate;
        const int frames = int(std::ceil(length - 0.01f)) + 1;
        for (int frame = 1; frame <= frames; ++frame) {
            track->setTime(float(frame - 1) / kFrameRate);
            _skeleton->update(0);
            recordFrame(frame);
        }
        _model->setBakeFinish(std::clamp(length - float(frames - 2), 0.f, 1.f));
    }

private:
    void recordFrame(int frame) {
        _model->drawOneFrame();
        _model->updateDrawOrder(_skeleton->getDrawOrder());
        for (const auto& [index, slot] : _model->getSlotArr()) recordSlot(*slot);
        for (const SkeletonData::Bone& bone : _data->getBones()) {
            const Vec2 place = _skeleton->boneInNode(bone.name);
            if (frame == 1) {
                _model->addboneAttachNames(bone.name);
                _model->bakeAModePointBeginPos(bone.name, place);
            }
            _model->bakeAModePoint(bone.name, place);
        }
        for (const SkeletonData::Event& event : _animation.events)
            if (std::max(int(std::lround(event.time * kFrameRate)), 1) == frame) _model->addEventData(event.name);
    }

    void recordSlot(ZyrSlotBakeModel& slot) {
        const auto picture = _skeleton->slotPicture(slot.getSlotIndex());
        if (picture.attachment)
            slot.bakeFrameInfo(*picture.attachment, picture.texture, picture.blend, picture.triangles);
        else if (isMark(slot.getSlotIndex()))
            recordMark(slot);
        else
            slot.bakeFrameSkip();
    }

    bool isMark(int slot) const {
        return std::ranges::none_of(_data->getSkins(), [slot](const SkeletonData::Skin& skin) {
            return std::ranges::any_of(skin.attachments, [slot](const auto& part) { return part.slot == slot; });
        });
    }

    void recordMark(ZyrSlotBakeModel& slot) {
        static constexpr uint16_t kIndices[] = {0, 1, 2};
        const auto& bone = _data->getBones()[size_t(_data->getSlots()[size_t(slot.getSlotIndex())].bone)];
        std::array<Vertex, 3> point;
        point.fill({Vec3(_skeleton->boneInNode(bone.name)), Color4(0, 0, 0, 0), {}});
        slot.bakeFrameInfo("", anyTexture(), {}, {point.data(), kIndices, 3, 3});
    }

    Texture* anyTexture() const {
        for (size_t i = 0; i < _data->getSlots().size(); ++i)
            if (Texture* texture = _skeleton->slotPicture(int(i)).texture) return texture;
        return nullptr;
    }

    SkeletonNode* _skeleton;
    SkeletonData* _data;
    const SkeletonData::Animation& _animation;
    RefPtr<ZyrAnimationBakeModel> _model;
};

}   // namespace

void bake(SkeletonNode* skeleton, const std::string& fileName) {
    ZyrSpineBakeManage::getInstance()->startBake(fileName);
    for (const auto& animation : skeleton->getData()->getAnimations()) Recording(skeleton, fileName, animation).run();
}

}   // namespace samples
