#pragma once

#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <string_view>

namespace base_story {

class TemplateAnim;

// Answers the scripts of a template animation.
using VorbelDelegate = void (*)(TemplateAnim& anim, const zyrutils::VorbelNotifyData& notification);

// By the name that the table gives. An unknown name gets the basic one, which only hears that the animation is over.
VorbelDelegate getVorbelDelegate(std::string_view name);

}   // namespace base_story
