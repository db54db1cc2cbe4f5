// The timelines: sequences with their channels, and the tracks of each node. And the pictures that atlases merge.

#include "game/proto/SceneProperties.h"
#include "game/proto/ZyrFile.pb.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

template <class T> RefPtr<T> make() {
    return RefPtr<T>::adopt(new T);
}

// Null without keyframes.
template <class Messages, class Read> RefPtr<ZYRSequenceProperty> readChannel(const Messages& messages, Read valueOf) {
    if (messages.empty()) return nullptr;
    auto channel = make<ZYRSequenceProperty>();
    for (const auto& message : messages) {
        const auto keyframe = make<ZYRKeyframe>();
        keyframe->setTime(message.time());
        keyframe->setValue(valueOf(message));
        channel->getKeyframes().push(keyframe);
    }
    return channel;
}

std::array<float, 4> optionsOf(const ZyreamInfo::Easing& easing) {
    if (easing.type() >= 2 && easing.type() <= 7) return {easing.opt().easing1fopt().value()};
    if (easing.type() != 35) return {};
    const ZyreamInfo::Easing4fOpt& curve = easing.opt().easing4fopt();
    return {curve.x1(), curve.y1(), curve.x2(), curve.y2()};
}

Value pairOf(const ZyreamInfo::Vec2& pair) {
    return ValueList{pair.x(), pair.y()};
}

}   // namespace

void ZYRReader::readSequences() {
    for (const ZyreamInfo::Sequences& message : _file->sequences()) {
        const auto sequence = make<ZYRSequence>();
        sequence->setDuration(message.duration());
        sequence->setName(readCachedString(message.name()));
        sequence->setSequenceId(message.sequenceid());
        sequence->setChainedSequenceId(message.chainedsequenceid());

        sequence->setCallbackChannel(
            readChannel(message.callbackkeyframes(), [&](const ZyreamInfo::CallbackKeyframe& call) {
                return ValueList{readCachedString(call.name()), call.callbacktype()};
            }));
        sequence->setSoundChannel(readChannel(message.soundkeyframes(), [&](const ZyreamInfo::SoundKeyframe& sound) {
            return ValueList{readCachedString(sound.name()), sound.value1(), sound.value2(), sound.value3()};
        }));
        sequence->setWiseChannel(readChannel(message.wisekeyframes(), [&](const ZyreamInfo::WiseKeyframe& event) {
            ValueList parameters;
            for (const ZyreamInfo::WiseKeyframeParam& parameter : event.params())
                parameters.push_back(ValueList{parameter.key(), parameter.value()});
            return ValueList{event.bnk_file_name(), event.event_name(), event.forcepostevent(), std::move(parameters)};
        }));
        _animationManager->getSequences().push(sequence);
    }
    _animationManager->setAutoPlaySequenceId(_file->autoplaysequenceid());
}

void ZYRReader::readFrameNames() {
    const ZyreamInfo::BatchZyr& batch = _file->batchzyr();
    _frameNames.clear();
    for (const auto& [name, list] : batch.frames())
        _frameNames[name] = {list.texturename().begin(), list.texturename().end()};
    for (const std::string& name : batch.textures().texturename()) _frameNames[name] = {name};
}

void ZYRReader::readAnimatedProperties(Node* node, const ZyreamInfo::Node& message) {
    _animatedProperties.clear();
    NodeSequences sequences;
    for (const ZyreamInfo::SequencePropertyMap& sequence : message.animatedproperties()) {
        NodeTracks& tracks = sequences[sequence.sequenceid()];
        tracks.clear();   // the last of the same sequence counts
        for (const ZyreamInfo::SequenceProperty& property : sequence.properties()) {
            const auto track = make<ZYRSequenceProperty>();
            track->setName(readCachedString(property.name()));
            track->setType(property.type());
            track->getKeyframes().reserve(property.keyframes_size());
            for (const ZyreamInfo::Keyframe& keyframe : property.keyframes())
                track->getKeyframes().push(readKeyframe(property.type(), keyframe));
            _animatedProperties.insert(track->getName());
            tracks.set(track->getName(), track);
        }
    }
    if (!sequences.empty()) _animationManager->addNode(node, std::move(sequences));
}

RefPtr<ZYRKeyframe> ZYRReader::readKeyframe(int type, const ZyreamInfo::Keyframe& message) {
    auto keyframe = make<ZYRKeyframe>();
    keyframe->setTime(message.time());
    keyframe->setEasingType(message.easing().type());
    keyframe->setEasingOpt(optionsOf(message.easing()));
    if (!message.equalpoints().empty()) {
        std::vector<Vec2> points;
        for (const ZyreamInfo::Vec2& point : message.equalpoints()) points.emplace_back(point.x(), point.y());
        keyframe->setEqualPoints(std::move(points));
    }

    const ZyreamInfo::Value& value = message.value();
    switch (PropertyKind(type)) {
    case PropertyKind::Position:
    case PropertyKind::Point:
    case PropertyKind::ScaleLock:
    case PropertyKind::FloatVar:
    case PropertyKind::FloatXY: keyframe->setValue(pairOf(value.vec2())); break;
    case PropertyKind::Degrees: keyframe->setValue(value.floatvalue()); break;
    case PropertyKind::Check: keyframe->setValue(value.boolvalue()); break;
    case PropertyKind::Byte:
    case PropertyKind::Animation: keyframe->setValue(value.intvalue()); break;
    case PropertyKind::Text: keyframe->setValue(readCachedString(value.intvalue())); break;
    case PropertyKind::Color3: {
        const ZyreamInfo::Color3& color = value.color3();
        keyframe->setValue(Dict{{"r", uint8_t(color.r())}, {"g", uint8_t(color.g())}, {"b", uint8_t(color.b())}});
        break;
    }
    case PropertyKind::SpriteFrame: {
        const std::string& sheet = readCachedString(value.spriteframe().spritesheet());
        const std::string& frame = readCachedString(value.spriteframe().framename());
        keyframe->setValue(ValueList{sheet, frame});
        keyframe->setObject(getSpriteFrameByName(frame, sheet, true));
        // Merged atlases bring new frames of these names.
        if (batchMode) _animationManager->addDisplayFrameKeykframe(keyframe);
        break;
    }
    case PropertyKind::SkelFrame: {
        const ZyreamInfo::SkelFrame& frame = value.skelframe();
        keyframe->setValue(Dict{
            {"animation", readCachedString(frame.animation())},
            {"progress", frame.progress()},
            {"loop", frame.loop()},
        });
        break;
    }
    case PropertyKind::BakeAnimation: {
        const ZyreamInfo::BakeAnimation& frame = value.bakeanimation();
        keyframe->setValue(ValueList{frame.animationname(), frame.starttime(), frame.loop()});
        break;
    }
    default: break;   // tracks of other kinds have no values
    }
    return keyframe;
}

}   // namespace zyream
