#include "game/building/panels/PlayerNameLayer.h"

#include "game/building/BuildingNames.h"

using namespace engine;

namespace building {

namespace {

constexpr const char* kFieldPicture = "btn_empty.png";
constexpr float kFontSize = 30;
constexpr int kMostCharacters = 10;
constexpr Color4 kInk{204, 125, 95, 255};

}   // namespace

PlayerNameLayer* PlayerNameLayer::create(const std::string& windowName, const std::string& playerName,
                                         const std::function<void()>& closeCallback) {
    static constexpr zyrutils::Answer<PlayerNameLayer> kAnswers[] = {
        {naming::notify::kPlaceField, &PlayerNameLayer::_createEditBox},
    };
    auto* panel = createRef<PlayerNameLayer>();
    panel->_playerName = playerName;
    panel->setUp(windowName, naming::kFile, closeCallback, zyrutils::answering(panel, kAnswers));
    return panel;
}

void PlayerNameLayer::_createEditBox(const zyrutils::VorbelNotifyData& data) {
    const Node* place = data.node;
    if (!place || !place->getParent()) return;
    EditBox* box = EditBox::create(place->getContentSize(), NineSlice::fromFile(kFieldPicture));
    box->setFont("", kFontSize);
    box->setFontColor(kInk);
    box->setMaxLength(kMostCharacters);
    box->setHorizontalAlignment(HAlign::center);
    box->setInputMode(EditBox::singleLine);
    box->setAnchorPoint({0, 0});
    box->setPosition(place->getPosition());
    box->setDelegate(this);
    box->setText(_playerName);
    place->getParent()->add(box);
}

void PlayerNameLayer::editBoxReturn(EditBox* box) {
    _playerName = box->getText();
    getVorbelLayer()->setCoderDataVar(naming::kName, _playerName);
}

}   // namespace building
