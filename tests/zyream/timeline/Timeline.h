/*
 * Builds timelines in code and plays them step by step without graphics. Moments are turned into
 * keyframes by trackOf(), and animate() hands the resulting tracks to the manager of the current
 * root. A test first chooses the root with use(), then adds sequences and tracks, starts one and
 * calls steps(). The order matters because use() also makes a new, empty manager. Log lines are
 * collected, so a test can check them too.
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <gmock/gmock.h>
#include <string>
#include <vector>

// A keyframe as tests write it.
struct Moment {
    float seconds;
    engine::Value value;
    int easing = 1;   // linear
    std::array<float, 4> options{};
    // Not owned: whoever fills it in keeps the object alive until the track is made.
    engine::Ref* object = nullptr;
    std::vector<engine::Vec2> equalPoints{};
};

inline engine::RefPtr<zyream::ZYRSequenceProperty> trackOf(const std::string& name, const std::vector<Moment>& keys) {
    auto track = engine::RefPtr<zyream::ZYRSequenceProperty>::adopt(new zyream::ZYRSequenceProperty);
    track->setName(name);
    for (const Moment& key : keys) {
        const auto keyframe = engine::RefPtr<zyream::ZYRKeyframe>::adopt(new zyream::ZYRKeyframe);
        keyframe->setTime(key.seconds);
        keyframe->setValue(key.value);
        keyframe->setEasingType(key.easing);
        keyframe->setEasingOpt(key.options);
        keyframe->setObject(key.object);
        keyframe->setEqualPoints(key.equalPoints);
        track->getKeyframes().push(keyframe);
    }
    return track;
}

// A scene file's timelines made by hand, its root on stage, and time in tenths of a second.
class TimelineTest : public testing::Test {
protected:
    TimelineTest() {
        // Captures the fixture, so the destructor has to take the sink away again.
        engine::setLogSink([this](const std::string& line) { logged.push_back(line); });
        engine::stage().run(engine::Scene::create());
        engine::stage().scene()->setContentSize({200, 100});
        use(engine::Node::create());
    }
    ~TimelineTest() override { engine::setLogSink({}); }

    // Replaces the file's root.
    void use(engine::Node* node) {
        if (root) root->leave();
        root = node;
        manager = engine::RefPtr<zyream::ZYRAnimationManager>::adopt(new zyream::ZYRAnimationManager);
        manager->setRootNode(root);
        root->setUserObject(manager);
        engine::stage().scene()->add(root);
    }

    // With -1 no sequence follows. The returned pointer relies on the manager's list to keep the
    // sequence alive.
    zyream::ZYRSequence* addSequence(int id, const std::string& name, float seconds, int next = -1) {
        const auto sequence = engine::RefPtr<zyream::ZYRSequence>::adopt(new zyream::ZYRSequence);
        sequence->setSequenceId(id);
        sequence->setName(name);
        sequence->setDuration(seconds);
        sequence->setChainedSequenceId(next);
        manager->getSequences().push(sequence);
        return sequence;
    }

    // Tracks of one node in one sequence.
    void animate(engine::Node* node, int sequence, const std::string& property, const std::vector<Moment>& keys) {
        // Works on a copy and hands it back whole, so tracks added earlier for this node stay.
        zyream::NodeSequences sequences = manager->getNodeSequences(node);
        sequences[sequence].set(property, trackOf(property, keys));
        manager->addNode(node, std::move(sequences));
    }

    // The first step after a start is time 0.
    void steps(int count) {
        for (int i = 0; i < count; ++i) runner.step(0.1f);
    }

    std::vector<std::string> logged;
    // Declared before root and manager, so those are released while the runner still exists.
    engine::Runner runner{{.graphics = false}};
    engine::RefPtr<engine::Node> root;
    engine::RefPtr<zyream::ZYRAnimationManager> manager;
};
