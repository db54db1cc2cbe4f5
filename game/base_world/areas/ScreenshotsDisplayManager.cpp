/*
 * Lays a flat picture over an area of the map and takes it away again. The sprite goes onto the
 * map hidden while its texture is read in the background, and is shown when the read ends, with or
 * without a picture. The table of placeholders remembers a hint asked for in the meantime. Once
 * hideScreenshots has taken the sprite off the map, a read that ends late changes nothing.
 */
#include "game/base_world/areas/ScreenshotsDisplayManager.h"

#include "engine/textures/Textures.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/tables/ObjectMap.h"

#include <utility>

using namespace engine;

namespace bworld {

namespace {

constexpr const char* kHintName = "下载提示";

void _appendDownloadingUI(const std::string& area, Sprite* sprite) {
    BaseWorldDelegate* app = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    Node* hint = app ? app->getAreaResDownloadTipsUI(area) : nullptr;
    if (!hint) return;
    hint->setPosition(sprite->getContentSize().width / 2, sprite->getContentSize().height / 2);
    sprite->add(hint, 0, kHintName);
}

}   // namespace

void ScreenshotsDisplayManager::showScreenshots(const std::string& area, bool withHint) {
    // An entry whose sprite is gone doesn't count as shown, and is replaced below.
    if (const auto shown = _placeholders.find(area); shown != _placeholders.end() && shown->second.sprite) {
        Placeholder& placeholder = shown->second;
        // The exchange lets the hint in once. While the sprite is still hidden only the wish is
        // noted, and onPictureRead adds the hint.
        if (withHint && !std::exchange(placeholder.wantsHint, true) && placeholder.sprite->isVisible())
            _appendDownloadingUI(area, placeholder.sprite);
        return;
    }
    const ObjectMap::Areas& areas = ObjectMap::getInstance()->getObjectAreas();
    const auto found = areas.find(area);
    BlockLayer* map = BlockLayer::getInstance();
    if (!map || found == areas.end() || found->second.screenshotFile.empty()) return;

    const ObjectMap::ObjectArea& info = found->second;
    Sprite* sprite = Sprite::create();
    sprite->setVisible(false);
    // A picture with a scale of 0.5 is drawn at 1 / 0.5 = 2; a scale of 0 or less counts as 1.
    sprite->setScale(info.screenshotScale > 0 ? 1 / info.screenshotScale : 1);
    sprite->setPosition(info.screenshotPosition);
    map->add(sprite, info.zorder);
    _placeholders[area] = {sprite, info.screenshotFile, withHint};
    textures().addImageAsync(info.screenshotFile, [area, weak = WeakPtr(sprite)](Texture* texture) {
        if (weak && weak->getParent()) getInstance()->onPictureRead(area, weak, texture);
    });
}

// Without its picture the hint stands by itself.
void ScreenshotsDisplayManager::onPictureRead(const std::string& area, Sprite* sprite, Texture* texture) {
    if (texture) sprite->setTexture(texture);
    sprite->setVisible(true);
    if (_placeholders[area].wantsHint) _appendDownloadingUI(area, sprite);
}

void ScreenshotsDisplayManager::hideScreenshots(const std::string& area) {
    const auto shown = _placeholders.extract(area);
    if (!shown) return;
    if (shown.mapped().sprite) shown.mapped().sprite->leave();
    textures().remove(shown.mapped().file);
}

}   // namespace bworld
