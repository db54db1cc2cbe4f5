/*
 * Answers the notifications of a scene's scripts with delegates found by name. The basic one
 * passes the end on to the `TemplateAnim`; the one for black scenes first supplies a text, then
 * hands over to the basic one, so that its end is told as well.
 */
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
    // The notification's parameter is the key for `getContent`; the text goes back through a
    // script variable.
    if (notification.notifyName == kAsksForText && notification.vorbelManager)
        notification.vorbelManager->setCoderDataVar(kTextVariable, getContent(notification.notifyParam));
    answerBasic(anim, notification);
}

constexpr const char *kBasic = "基础代理", *kBlackScene = "黑屏转场代理";

}   // namespace

VorbelDelegates::VorbelDelegates() : _delegates{{kBasic, answerBasic}, {kBlackScene, answerBlackScene}} {}

const VorbelDelegate& VorbelDelegates::get(const std::string& name) const {
    const auto found = _delegates.find(name);
    // An unknown name gets the basic delegate, which the constructor has put in.
    return found == _delegates.end() ? _delegates.at(kBasic) : found->second;
}

}   // namespace base_story
