#include "game/building/panels/PopSelectLayer.h"

#include "engine/textures/Textures.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/building/BuildingNames.h"

#include <charconv>
#include <utility>

namespace building {

namespace {

constexpr size_t kCells = std::size(kSelectLabels);

}   // namespace

PopSelectLayer* PopSelectLayer::create(const std::string& windowName, const PopSelectData& data,
                                       const std::function<void()>& closeCallback) {
    static constexpr zyrutils::Answer<PopSelectLayer> kAnswers[] = {
        {looks::notify::kLookTapped, &PopSelectLayer::_selectStyle},
        {looks::notify::kConfirmTapped, &PopSelectLayer::_confirm},
        {looks::notify::kCancelTapped, &PopSelectLayer::_cancle},
    };
    auto* panel = engine::createRef<PopSelectLayer>();
    panel->_popSelectData = data;
    if (data.cellDatas.size() > kCells) panel->_popSelectData.cellDatas.resize(kCells);
    const auto closed = [panel, closeCallback] {
        panel->onClosed();
        if (closeCallback) closeCallback();
    };
    panel->setUp(windowName, looks::kFile, closed, zyrutils::answering(panel, kAnswers));
    return panel;
}

void PopSelectLayer::runOpening() {
    _selectIndex = _popSelectData.currentIndex;
    getVorbelLayer()->runBehaviacWhitFunName(looks::kRefresh, {{looks::kWithGuide, false}},
                                             {{looks::kChosenIndex, std::to_string(_selectIndex)}});
    std::map<std::string, std::string> icons;
    for (size_t i = 0; i < kCells; ++i) {
        const auto cell = i < _popSelectData.cellDatas.size() ? _popSelectData.cellDatas[i] : PopSelectCellData();
        const std::string key = looks::kIcon + std::to_string(i + 1);
        icons[key] = cell.icon;
        icons[key + "plist"] = cell.iconPlist;
    }
    getVorbelLayer()->runBehaviacWhitFunName(looks::kSetIcons, {}, icons);
}

void PopSelectLayer::_selectStyle(const zyrutils::VorbelNotifyData& data) {
    size_t index = kCells;
    std::from_chars(data.notifyParam.data(), data.notifyParam.data() + data.notifyParam.size(), index);
    if (_isDecided || index >= _popSelectData.cellDatas.size()) return;
    _selectIndex = int(index);
    tellTree(interrupt::kSelect, kSelectLabels[index]);
}

void PopSelectLayer::_confirm() {
    if (std::exchange(_isDecided, true)) return;
    _close();
    tellTree(interrupt::kConfirm,
             _selectIndex == _popSelectData.savedIndex ? kStyleUnchangedEvent : kStyleChangedEvent);
}

void PopSelectLayer::_cancle() {
    if (std::exchange(_isDecided, true)) return;
    _close();
    tellTree(interrupt::kCancel);
}

void PopSelectLayer::onClosed() {
    for (const PopSelectCellData& cell : _popSelectData.cellDatas) engine::textures().remove(cell.icon);
    if (!std::exchange(_isDecided, true)) tellTree(interrupt::kCancel);
}

void PopSelectLayer::tellTree(const char* what, const char* machineEvent) const {
    bworld::BaseWorldSys* world = bworld::BaseWorldSys::getInstance();
    if (machineEvent) world->setAgentData(_popSelectData.objectName, {{interrupt::kMachineEventKey, machineEvent}});
    world->fireEvent(_popSelectData.objectName, interrupt::kEvent, what);
}

}   // namespace building
