/*
 * Shows the player's new tasks on one panel, which is used again as long as it hangs in the scene.
 * Each call sets the layout, then the texts, then the icons; the panel's notifications for icons
 * are answered by _setTaskIcon.
 */
#include "game/building/panels/NewTaskLayer.h"

#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/building/BuildingNames.h"

using namespace engine;

namespace building {

namespace {

// "frame,sheet"
void _setTaskIcon(const zyrutils::VorbelNotifyData& data) {
    auto* sprite = dynamic_cast<Sprite*>(data.node);
    if (!sprite || data.notifyParam.empty()) return;
    const size_t comma = data.notifyParam.find(',');
    // Without a comma the whole text is taken as the frame's name, and below as the sheet's too.
    const std::string frame = data.notifyParam.substr(0, comma);
    // The sheet is loaded only when the frame isn't known yet.
    if (!spriteFrames().find(frame))
        spriteFrames().addSheet(comma == std::string::npos ? frame : data.notifyParam.substr(comma + 1));
    sprite->setSpriteFrame(spriteFrames().find(frame));
}

}   // namespace

void NewTaskLayer::show(Node* parent, const std::vector<NewTaskTipData>& tips) {
    if (tips.empty()) return;
    // A panel that has been taken off its parent isn't put back; a new one replaces it.
    if (!_newTaskPanel || !_newTaskPanel->getParent()) {
        _newTaskPanel = zyrutils::ZUVorbelLayer::createVorbelLayer(newtasks::kFile);
        _newTaskPanel->registerOnNotify(zyrutils::answering({{newtasks::notify::kSetIcon, _setTaskIcon}}));
        parent->add(_newTaskPanel);
    }
    std::map<std::string, bool> layout;
    if (tips.size() > 1) layout[newtasks::kWithSecond] = true;
    std::map<std::string, std::string> descriptions, icons;
    // Tips beyond the number of icon places are left out.
    for (size_t i = 0; i < std::min(tips.size(), std::size(newtasks::kIcons)); ++i) {
        descriptions[newtasks::kDescriptions[i]] = tips[i].desc;
        // Joined in the form that _setTaskIcon takes apart: "hat" and "hats.plist" give
        // "hat,hats.plist".
        icons[newtasks::kIcons[i]] = tips[i].iconName + "," + tips[i].iconPlist;
    }
    // Holds the panel through the three calls, even if one of them takes it out of the scene.
    const RefPtr<zyrutils::ZUVorbelLayer> panel = _newTaskPanel.get();
    panel->runBehaviacWhitFunName(newtasks::kLayOut, layout);
    panel->runBehaviacWhitFunName(newtasks::kSetDescriptions, {}, descriptions);
    panel->runBehaviacWhitFunName(newtasks::kSetIcons, {}, icons);
}

}   // namespace building
