#include "game/base_story/Classes/Module/animations/VorbelDelegates.h"

#include "game/base_story/Classes/Module/animations/TemplateAnim.h"
#include "game/base_story/Classes/Module/data/StoryTexts.h"
#include "game/zyream/script/VorbelZyrManager.h"

namespace base_story {

namespace {

constexpr std::string_view kFinished = "动画播放完成";
constexpr std::string_view kAsksForText = "获取文本内容";
constexpr const char* kTextVariable = "P-文本内容";

void answerBasic(TemplateAnim& anim, const zyrutils::VorbelNotifyData& notification) {
    if (notification.notifyName == kFinished) anim.execAnimFinishCallback();
}

// Darkness between two scenes, with words in it.
void answerBlackScene(TemplateAnim& anim, const zyrutils::VorbelNotifyData& notification) {
    if (notification.notifyName == kAsksForText && notification.vorbelManager)
        notification.vorbelManager->setCoderDataVar(kTextVariable, getContent(notification.notifyParam));
    answerBasic(anim, notification);
}

constexpr struct {
    std::string_view name;
    VorbelDelegate delegate;
} kDelegates[] = {
    {"基础代理", answerBasic},
    {"黑屏转场代理", answerBlackScene},
};

}   // namespace

VorbelDelegate getVorbelDelegate(std::string_view name) {
    for (const auto& entry : kDelegates)
        if (entry.name == name) return entry.delegate;
    return answerBasic;
}

}   // namespace base_story
