#pragma once

#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <functional>
#include <map>
#include <string>

namespace base_story {

class TemplateAnim;

// Answers the scripts of a template animation.
using VorbelDelegate = std::function<void(TemplateAnim& anim, const zyrutils::VorbelNotifyData& notification)>;

// Those who answer, by the names that the table gives. The first one of a name stays.
class VorbelDelegates {
public:
    VorbelDelegates();

    void add(const std::string& name, VorbelDelegate delegate) { _delegates.try_emplace(name, std::move(delegate)); }
    // For an unknown name the basic one, which only hears that the animation is over.
    const VorbelDelegate& get(const std::string& name) const;

private:
    std::map<std::string, VorbelDelegate> _delegates;
};

}   // namespace base_story
