/*
 * Builds the test banner from two colour layers and a text, measured once against the stage's
 * visible area.
 */
#include "kits/java/ads/AdStrip.h"

#include "engine/app/Stage.h"
#include "engine/nodes/Layer.h"
#include "kits/java/ads/AdLook.h"

using namespace engine;

namespace javaside {

bool AdStrip::init(const std::string& words) {
    using namespace adlook;
    if (!Node::init()) return false;
    const Size size(stage().getVisibleSize().width, kHeight);
    setName("adStrip");
    setContentSize(size);
    setPosition(stage().getVisibleOrigin());
    add(ColorLayer::create(Color4(kSand), size));
    // Drawn over the sand and 3 points lower than it, 37 of 40, which leaves a sand line along the
    // top.
    add(ColorLayer::create(Color4(kCream), {size.width, kHeight - 3}));
    addText(this, words, 22, {size.width / 2, kHeight / 2 - 1});
    return true;
}

}   // namespace javaside
