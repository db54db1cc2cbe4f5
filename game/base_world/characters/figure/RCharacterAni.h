#pragma once

#include "game/base_world/characters/figure/Figure.h"

namespace bworld {

// A person's picture: legs and upper body, which move apart from each other, or one whole body in their place.
//
// The upper body follows a bone of the legs and draws them between its own parts. Events of the legs and of the whole
// body are sounds, such as steps.
class RCharacterAni : public engine::Node, public Figure {
public:
    static RCharacterAni* create(const std::string& bakeFile);   // one that is loaded
    using Node::init;
    bool init(const std::string& bakeFile);

    void setListener(Listener listener) override { _listener = std::move(listener); }
    bool hasAnimation(const std::string& name) const override;
    void PlayAnimation(const RCharAniConfig& config, bool wholeBody) override;
    bool stopCurrentAnimation(RCharacterAni_Part part) override;

    // True when all three parts did.
    bool pauseCurrentAnimation();
    bool resumeCurrentAnimation();
    bool currentAnimationIsPaused() const;   // of any part

    void setFlipX(bool flip);
    bool isFlipX() const { return _flipX; }
    void setTexture(engine::Texture* texture);
    engine::Vec2 getSpeechPos() const;

private:
    struct Part {
        engine::RefPtr<ZyrBakeNode> node;
        std::string animation;   // its last one

        bool play(const std::string& name, bool loop);   // true when it starts anew
    };

    Part addPart(const char* spineId, RCharacterAni_Part part);
    void playHalves();
    void _bakeNodeCallBack(RCharacterAni_Part part, ZBN_STATE state);

    std::string _bakeFile;
    RCharAniConfig _config;
    Listener _listener;
    Part _lower, _upper, _whole;
    bool _flipX = false;
    bool _stopping = false;   // the parts' reports come of our own doing
};

}   // namespace bworld
