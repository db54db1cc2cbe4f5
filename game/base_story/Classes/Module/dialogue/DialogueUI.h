#pragma once

#include "engine/nodes/Node.h"
#include "game/zyr_utils/Tarnix/Answers.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <functional>
#include <string>
#include <string_view>

namespace base_story {

// The scene of a dialogue: box, name tag, buttons and six places for people, all drawn and moved by the scripts of its
// file. This class turns their functions and answers into plain calls.
class DialogueUI : public engine::Node {
public:
    using Finished = std::function<void()>;
    using Notified = zyrutils::Notified;

    // `onNotify` hears all that is no answer to the calls below. Null when the file has no scripts.
    static DialogueUI* create(Notified onNotify);
    bool init(Notified onNotify);
    using Node::init;

    // Over when the scene has told so for each moving character and for itself. A scene that doesn't tell is given up
    // on after some seconds, for meanwhile the player can do nothing.
    void playInAnim(int characterAnimNum, Finished onFinish);
    void playOutAnim(int characterAnimNum, Finished onFinish);

    // Null when the scene doesn't hand the node over at once.
    engine::Node* catchCharacterTopZyream(size_t slot);
    engine::Node* catchCharacterUpParentNode(size_t slot);
    engine::Node* catchCharacterDownParentNode(size_t slot);
    engine::Node* catchCGParentNode();

    // Nothing more is heard of it, though a script that is under way goes on up to its next wait.
    void silence();

private:
    using Parameters = zyream::VorbelZyrManager::TextParameters;

    struct Animation {
        std::string_view endNotification;
        int missingEnds = 0;
        Finished onFinish;
    };
    struct NodeRequest {
        std::string_view answer;
        engine::Node* node = nullptr;
    };

    void playAnim(const char* function, Animation animation);
    void finishAnim();
    engine::Node* catchNode(const char* function, std::string_view answer, const Parameters& parameters);
    void dealVorbelNotify(const zyrutils::VorbelNotifyData& notification);

    zyrutils::ZUVorbelLayer* _vorbelLayer = nullptr;   // a child
    Notified _onNotify;
    Animation _animation;
    NodeRequest _request;
};

}   // namespace base_story
