#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

#include <algorithm>

namespace zyream {

void NotifyDevelopmentWaiter::run(VorbelErrorInfo&) {
    VorbelZyrManager* manager = getFatherTree()->getManager();
    if (NotifyDevelopmentDelegate* delegate = manager->getNotifyDelegate())
        delegate->onNotifyDevelopment(manager, this, _name, _param, _isWait, _node);
}

}   // namespace zyream

namespace zyrutils {

std::function<void()> VorbelNotifyData::keepAnswer() const {
    if (!waiter || !isWait) return [] {};
    waiter->keep();
    return [waiter = waiter] { waiter->notifyDevelopmentEnd(); };
}

std::vector<std::string> VorbelNotifyData::words() const {
    constexpr std::string_view kWideComma = "，";
    std::vector<std::string> words;
    for (std::string_view rest = notifyParam; !rest.empty();) {
        const size_t end = std::min({rest.find(','), rest.find(kWideComma), rest.size()});
        if (end > 0) words.emplace_back(rest.substr(0, end));
        rest.remove_prefix(end);
        if (!rest.empty()) rest.remove_prefix(rest.front() == ',' ? 1 : kWideComma.size());
    }
    return words;
}

}   // namespace zyrutils
