/*
 * Registers a sprite frame for each region of a skeleton's sheet.
 */
#include "game/skeletal_bake/SkeletonFrames.h"

#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonSheet.h"
#include "engine/textures/SpriteFrames.h"

using namespace engine;

void createSpriteFrame(const SkeletonSheet* atlas) {
    for (const SkeletonSheet::Region& region : atlas->getRegions()) {
        const std::string& page = atlas->getPages()[size_t(region.page)];
        const std::string path = files().beside(atlas->getFile(), page);
        // When no path is found beside the sheet, the bare page name is used. The rectangle takes
        // the upright size; the turn goes along separately.
        spriteFrames().put(region.name + ".png",
                           SpriteFrame::create(path.empty() ? page : path, {region.rect.origin, region.uprightSize()},
                                               region.turned, region.offset, region.untrimmed));
    }
}
