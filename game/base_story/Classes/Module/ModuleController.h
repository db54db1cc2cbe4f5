#pragma once

#include "engine/base/Single.h"
#include "game/base_story/Classes/Module/animations/CGManager.h"
#include "game/base_story/Classes/Module/animations/VorbelDelegates.h"
#include "game/base_story/Classes/Module/bubbles/SpeechBubblePlayer.h"
#include "game/base_story/Classes/Module/camera/CameraManager.h"
#include "game/base_story/Classes/Module/dialogue/DialogueManager.h"
#include "game/base_story/Classes/Module/world/CharacterManager.h"
#include "game/base_story/Classes/Module/world/StorySpeed.h"

namespace base_story {

// The crew that carries plots out. It outlasts the stories: a bubble or a move of the camera may go on after the end.
struct ModuleController : engine::Singleton<ModuleController> {
    CameraManager cameraManager;
    CGManager cgManager;
    CharacterManager characterManager;
    SpeechBubblePlayer speechBubblePlayer;
    DialogueManager dialogueManager;
    StorySpeed storySpeed;
    VorbelDelegates vorbelDelegates;
};

}   // namespace base_story
