#pragma once

#include "game/base_story/Classes/Module/BaseStoryDelegate.h"

namespace base_story {

// The one entry to the stories that are told in dialogues, bubbles and moves of the camera.
class BaseStorySystem {
public:
    static BaseStorySystem* getInstance();

    void setBaseStoryDelegate(BaseStoryDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BaseStoryDelegate* getBaseStoryDelegate() const { return _delegate; }

private:
    BaseStoryDelegate* _delegate = nullptr;
};

}   // namespace base_story
