#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <memory>
#include <string>

namespace bworld {

class Block;
class BlockLayer;

// Where a block's picture hangs on the map. It begins empty and off stage, so that thousands cost nothing. The picture
// is made in the frame after it first comes into view, or at once when an event makes its object move.
//
// A play's callback runs once, in the frame after the animation's end and never inside a call. A later play drops it.
// A picture that can't be made is tried once; its plays end at once.
class BlockNode : public engine::Node {
public:
    using Done = std::function<void()>;

    ~BlockNode() override;

    void setBlockHolder(Block* block);
    Block* getBlockHolder() const;   // null when it has none, or none any more
    void setMap(BlockLayer* map);    // by the map that keeps it

    // It comes into view, or leaves it. It stays unseen while the files of its area are missing.
    void show();
    void hide();
    void setHeldBack(bool held);   // unseen meanwhile, also in view
    void screenCaptureShow();      // seen, with its picture, at once
    void removeSelf() { leave(); }

    // Without a picture nobody is kept waiting: the play ends at once, and is seen when the picture comes.
    void playAnim(const std::string& name, Done done);
    // Without a picture the play waits for it.
    void playAnimUntilLoadRes(const std::string& name, Done done);
    // Makes the picture.
    void forcePlayAnim(const std::string& name, Done done);
    void stopAnimFinishCallback() { _finishCallback = nullptr; }

    bool _isCreatedUINode() const { return _uiNode != nullptr; }
    void allowAnotherTry() { _hasFailed = false; }
    void makePictureNow();   // if it waits for its turn, and for nothing to load

    // The picture of a sheet: its name up to the first dot, and ".webp".
    static std::string textureNameOf(const std::string& sheet);

protected:
    BlockNode(std::string file, std::string sheet);

    // Autoreleased; null when it can't be made.
    virtual engine::Node* makeUINode() = 0;
    // Asked frame by frame before a picture is made in no hurry. It may begin to load what that needs.
    virtual bool prepareUINode() { return true; }
    // Plays on the picture, which is there, and calls `_execAnimFinishCb` at the end. Of scripts, the first one that
    // tells an end is taken for this play's.
    virtual void startAnim(const std::string& name) = 0;

    void _execAnimFinishCb();
    engine::Node* getUINode() const { return _uiNode; }
    const std::string& getFile() const { return _file; }
    const std::string& getSheet() const { return _sheet; }
    std::string _getTextureName() const { return textureNameOf(_sheet); }

private:
    bool isStateChanged() const;
    bool isAreaReady() const;
    void joinMap();
    void _createUINode();
    void _createUINodeAsync();
    void showPicture();
    void _playAnimRightNow();

    std::string _file, _sheet;
    Block* _block = nullptr;
    std::weak_ptr<char> _blockLife;
    engine::WeakPtr<BlockLayer> _map;
    engine::RefPtr<engine::Node> _uiNode;
    std::string _currentAnim;
    Done _finishCallback;
    bool _isInView = false, _isHeldBack = false, _hasFailed = false;
};

}   // namespace bworld
