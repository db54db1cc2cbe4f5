#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <map>
#include <string>

class merge6Board;

// What the board, its shelves, goods and items want of the level that they lie in: a clock to write on, a place for
// effects, scripts, videos, and somebody who hears how the level ends.
//
// merge6Main is the real one; a test of the board brings its own.
class merge6LevelRoot {
public:
    using BoolTexts = std::map<std::string, bool>;
    using Texts = std::map<std::string, std::string>;

    virtual ~merge6LevelRoot() = default;

    // The scene root itself. The board takes its scale; effects that reach beyond the board are its children.
    virtual engine::Node* getLevelNode() = 0;
    virtual engine::Node* getRootOutNode() = 0;   // the node that the board hangs on; may be null
    virtual int getLevelID() const = 0;
    virtual merge6Board* getM6Board() const = 0;   // may be null

    virtual void setLevelTimeLabelString(std::string text) = 0;

    // The end of the level, each at most once for an end: for good, or with a way back. Reasons:
    // merge6Board::EndReason.
    virtual void gameOver(bool win, int reason, bool boardCleared) = 0;
    virtual void gameRelive(bool win, int reason) = 0;

    // A function of the level's scene file.
    virtual void runLevelScript(const std::string& function, const Texts& texts = {}) = 0;
    // One of the file that asked last for an item. False when there is none of that name.
    virtual bool runItemScript(const std::string& function, const BoolTexts& bools = {}, const Texts& texts = {}) = 0;

    // A video for a reward. The level's clock stands still meanwhile. One of the functions runs, once, also when the
    // level has gone by then; but none while another video plays.
    void watchVideo(const std::string& placement, const std::function<void()>& rewarded,
                    const std::function<void()>& failed);
    bool isWatchingVideo() const { return _isWatchingVideo; }
    bool isBehindAd() const;   // such a video, or a house ad: the clock rests

    // The SDK's videos, unless a test plays them.
    virtual bool isHaveVideo(const std::string& placement);
    virtual void showVideo(const std::string& placement, const std::function<void()>& rewarded,
                           const std::function<void()>& failed);

private:
    bool _isWatchingVideo = false;
};

// The level that runs now, or null. The node is known, not kept: one that ends is forgotten by itself.
engine::Node* getMainLayerPointer();
void setMainLayerPointer(engine::Node* node);   // a node that is no level root counts as null
merge6LevelRoot* getMainLevel();                // the same, as what it is
