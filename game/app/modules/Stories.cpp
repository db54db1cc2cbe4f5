#include "game/app/delegates/BaseStoryDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"

namespace {

void startStories() {
    base_story::BaseStorySystem::getInstance()->setBaseStoryDelegate(BaseStoryDelegateImpl::getInstance());
}

void readTexts(engine::Node*) {
    MultiLanguageManager::getInstance()->initContentMap();
}

}   // namespace

Module modules::stories() {
    return {
        .start = startStories,
        .sheets = {"对话.webp"},
        .steps = {{LoadStep::storyTexts, readTexts}},
        .unloadList = "story_res_unload.conf",
    };
}
