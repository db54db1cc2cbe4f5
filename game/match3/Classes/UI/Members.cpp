#include "game/match3/Classes/UI/Members.h"

#include "engine/base/Log.h"
#include "engine/text/Label.h"
#include "game/zyr_utils/Tarnix/TarnixBtn.h"

using zyrutils::TarnixBtn;
using zyrutils::TarnixLayer;

namespace m3::member {

namespace {

template <class T> T* find(const TarnixLayer& screen, const std::string& name) {
    T* found = screen.getMember<T>(name);
    if (!found) engine::logMember("match3/Classes/UI", "onAssignZYRMemberVariable", __LINE__, name.c_str());
    return found;
}

}   // namespace

void showNumber(const TarnixLayer& screen, const std::string& label, int number) {
    if (auto* found = find<engine::Label>(screen, label)) found->setString(std::to_string(number));
}

void setVisible(const TarnixLayer& screen, const std::string& node, bool visible) {
    if (auto* found = find<engine::Node>(screen, node)) found->setVisible(visible);
}

void play(const TarnixLayer& screen, const std::string& layer, const std::string& timeline) {
    if (auto* found = find<TarnixLayer>(screen, layer)) found->playAnim(timeline);
}

void onClick(const TarnixLayer& screen, const std::string& button, std::function<void()> f, Clicks clicks) {
    auto* found = find<TarnixBtn>(screen, button);
    if (!found) return;
    found->_cbClick = [f = std::move(f), clicks](TarnixBtn* clicked, int) {
        if (clicks == Clicks::repeat) clicked->ResetButton();
        f();
    };
}

engine::Node* findOrAdd(TarnixLayer& screen, const std::string& node) {
    if (engine::Node* found = screen.getByName(node)) return found;
    engine::Node* made = engine::Layer::create();
    screen.add(made);
    return made;
}

}   // namespace m3::member
