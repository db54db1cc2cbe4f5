#pragma once

#include "engine/skeleton/SkeletonNode.h"
#include "game/zyr_utils/Tarnix/ExitReport.h"
#include "game/zyream/loaders/NodeLoader.h"

#include <functional>
#include <string>
#include <vector>

namespace zyrutils {

// A jointed figure of the game: plays one animation at a time and tells when it is over.
//
// Events of an animation that name a sound are heard, the others go to the event callback. Each new play, except
// backwards, forgets all callbacks of the one before. An animation that doesn't exist is over in the next frame, and
// the figure goes on moving as it did.
class TarnixSpine : public engine::SkeletonNode, public ExitReport<TarnixSpine> {
public:
    using Done = std::function<void()>;

    // Autoreleased; null when a file is missing or broken. Files are parsed once, however many figures show them.
    static TarnixSpine* createWithBinaryFile(const std::string& skeletonFile, const std::string& atlasFile,
                                             float scale = 1);
    static TarnixSpine* createWithBinaryFile(const std::string& skeletonFile, engine::SkeletonSheet* atlas,
                                             float scale = 1);
    static TarnixSpine* createWithData(engine::SkeletonData* data);
    // Skeleton files are of one form, whatever they are called.
    static TarnixSpine* createWithJsonFile(const std::string& skeletonFile, const std::string& atlasFile,
                                           float scale = 1) {
        return createWithBinaryFile(skeletonFile, atlasFile, scale);
    }
    static TarnixSpine* createWithJsonFile(const std::string& skeletonFile, engine::SkeletonSheet* atlas,
                                           float scale = 1) {
        return createWithBinaryFile(skeletonFile, atlas, scale);
    }
    // Here the scale is the node's own.
    static TarnixSpine* createWithBinaryFileAndCache(const std::string& skeletonFile, const std::string& atlasFile,
                                                     float scale = 1);
    static engine::SkeletonSheet* getAtlasByName(const std::string& atlasFile) {
        return engine::SkeletonSheet::load(atlasFile);
    }
    static engine::SkeletonData* getSkeletonDataByName(const std::string& skeletonFile, engine::SkeletonSheet* atlas) {
        return engine::SkeletonData::load(skeletonFile, atlas);
    }

    TarnixSpine();

    engine::SkeletonData* getSkeletonData() const { return getData(); }
    virtual float getAnimTime(const std::string& name) const;   // 0: unknown
    std::string getRunningSequenceName() const;                 // "" when nothing plays

    // `cb` runs at each end, with `once` only at the first. `removeSelf` takes the node away at the first end. With a
    // delay the old animation goes on until then.
    virtual void playAnim(const std::string& name, const Done& cb = {}, bool removeSelf = false, bool loop = false,
                          float delay = 0, bool once = false);
    virtual void playAnimN(const std::string& name, const std::function<void(engine::Node*)>& cb,
                           bool removeSelf = false, bool loop = false);
    // The node runs backwards from then on.
    virtual void playBackAnim(const char* name, const Done& cb = {}, bool removeSelf = false, bool loop = false);

    // One after the other without end, drawn by weight.
    virtual void playAnimInRangeWithArray(const std::vector<std::string>& names, const std::vector<int>& weights);
    virtual void playAnimInRange(const char* prefix);   // all whose names begin so, equally often
    virtual void playRandomAnim();

    using Happened = std::function<void(engine::Track* track, const char* event)>;
    void setEventCallBack(const Happened& f) { _eventCallback = f; }
    void resetVar();   // stops, and forgets all callbacks

    // Becomes another figure in place. Nothing changes when a file is missing.
    void changeSkeleton(const std::string& skeletonFile, const std::string& atlasFile, float scale = 1);
    void setDataName(const std::string& fileName);   // without what follows the first dot

    void onExit() override;

private:
    void start(const std::string& name, const Done& cb, bool removeSelf, bool loop, bool once);
    bool hasAnim(const std::string& name) const;
    void makeWayFor(const std::string& name);
    void forgetCallbacks();
    engine::Track* playThen(const std::string& name, bool loop, Done end, bool removeSelf);   // null: no such animation
    void hear(engine::Track* track, const std::string& event, const std::string& audioPath);

    std::string _dataName;
    Done _completeCallback;   // at each end of any animation
    Done _playCallback;
    std::function<void(engine::Node*)> _playNCallback;
    Happened _eventCallback;
    std::vector<std::string> _randomNames;
    std::vector<int> _randomWeights;
};

// Figures in scene files: "jsonName", "atlasName", "spineScale", and "curAnimName" with "loop".
class TarnixSpineLoader : public zyream::LoaderFor<TarnixSpine, zyream::NodeLoader> {
public:
    void parseProperties(engine::Node* node, engine::Node* parent, zyream::ZYRReader* reader,
                         const ZyreamInfo::Node& message, const std::string& vorbelName,
                         const std::string& nodeKey) override;

protected:
    void onHandlePropTypeFloatScale(const zyream::Property& property, float value) override;
};

}   // namespace zyrutils
