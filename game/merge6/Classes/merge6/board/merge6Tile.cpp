#include "game/merge6/Classes/merge6/board/merge6Tile.h"

#include "engine/actions/act.h"
#include "engine/textures/SpriteFrames.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/GoodsSheets.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"
#include "game/merge6/Classes/merge6/config/GoodsTables.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"

using namespace engine;
using namespace board;
namespace scene = merge6::scene;

namespace {

constexpr const char* kKeyMark = "containerkey";

// Goods that a goal level collects sparkle.
constexpr int kFirstGoalType = 2007, kLastGoalType = 2019;

// The name of a picture that is then ready to be shown.
std::string pictureOf(int tileType, const char* variant = "") {
    std::string name = "tile" + std::to_string(tileType) + variant + ".png";
    if (!spriteFrames().find(name)) goodssheets::loadFor(tileType);
    return name;
}

}   // namespace

merge6Tile* merge6Tile::create() {
    return createRef<merge6Tile>();
}

void merge6Tile::initType(int tileId, int groupId, int tileType, int feature) {
    _tileId = tileId;
    _groupId = groupId;
    _tileType = tileType;
    _feature = feature;
    initTileRes();
}

void merge6Tile::initTypeShadow(int tileId, int groupId, int tileType, int feature) {
    _isShadow = true;
    initType(tileId, groupId, tileType, feature);
}

void merge6Tile::initTileRes() {
    _pictureName = pictureOf(_tileType, _feature == merge6::kTileFeatureUnknownGoods ? "_gray" : "");
    _mainSprite = picture(_pictureName);
    _mainSprite->setAnchorPoint({0, 0});
    stretch(_mainSprite, goodsSize());
    add(_mainSprite);

    if (_isShadow) {
        _shadowSprite = picture(pictureOf(_tileType, "_s"));
        _shadowSprite->setAnchorPoint({0, 0});
        _mainSprite->add(_shadowSprite, 2);
    }
    _isContainerKey = _feature == merge6::kTileFeatureContainerKey;
    _isLocked = _feature == merge6::kTileFeatureLockedGoods;
    if (_isContainerKey) addMark("containerKeyTile.png")->setName(kKeyMark);
    if (_isLocked) addMark("lockedMove.png");

    if (!_isShadow && _tileType >= kFirstGoalType && _tileType <= kLastGoalType) {
        if (TarnixLoader* sparkle = loadLayer(scene::kFocus)) {
            sparkle->setAnchorPoint({0.5f, 0.5f});
            sparkle->setPosition(0.65f * goodsSize().width, 0.8f * goodsSize().height);
            _mainSprite->add(sparkle);
        }
    }
}

Sprite* merge6Tile::addMark(const std::string& name) {
    Sprite* mark = picture(name);
    mark->setAnchorPoint({0, 0});
    mark->setPosition(0, 15);
    _mainSprite->add(mark, 9);
    return mark;
}

bool merge6Tile::isPosInThisTile(const Touch* touch, Vec2 origin, Size extra) const {
    return !_isLocked && Rect(origin, goodsSize() + extra).contains(toLocal(touch));
}

void merge6Tile::setIsDrag(bool isDrag, const Touch* touch) {
    _isDrag = isDrag;
    setVisible(true);
    if (isDrag && touch && getParent()) setPosition(getParent()->toLocal(touch) - Vec2(goodsSize().width / 2, 0));
}

Vec2 merge6Tile::getCenterPointByType() const {
    return {goodsSize().width * 0.5f, goodsSize().height * merge6::goodsCentreY(_tileType)};
}

void merge6Tile::gotoFrontAndLightup() {
    if (!_isShadow) return;
    setLocalZ(46);
    _shadowSprite->run(act::fadeOut(0.18f));
    run(act::sequence(act::moveBy(0.2f, {0, -10}), act::removeSelf()));
}

void merge6Tile::showTileAnim(bool fade) {
    if (fade) {
        _mainSprite->setOpacity(0);
        _mainSprite->run(act::fadeIn(0.2f));
        return;
    }
    setVisible(false);
    once("merge6Tile::showTileAnim-show", 0.2f, [this](float) { setVisible(true); });
}

void merge6Tile::playRemoveSelfAnim() {
    leaveWith(scene::kClear, scene::kClearTimeline);
}

void merge6Tile::playRemoveSelfAnimItem() {
    leaveWith(scene::kHammer, scene::kHammerTimeline, {{"sptile", _pictureName}});
}

void merge6Tile::leaveWith(std::string_view file, std::string_view timeline, const Pictures& pictures) {
    constexpr float kFade = 0.1f;
    _mainSprite->run(act::sequence(act::fadeOut(kFade), act::removeSelf()));
    const float seconds =
        playOnce(getMainLayerPointer(), 0, toWorld(goodsSize().toVec() / 2), file, timeline, pictures);
    run(act::sequence(act::delay(std::max(seconds, kFade)), act::removeSelf()));
}

void merge6Tile::playExchangeTypeAnimItem(int newType) {
    Node* shelf = getParent();
    const float seconds =
        playOnce(shelf ? shelf->getParent() : nullptr, 9999, toWorld(goodsSize().toVec() / 2), scene::kWand,
                 scene::kWandTimeline, {{"sptile1", pictureOf(_tileType)}, {"sptile2", pictureOf(newType)}});
    if (seconds <= 0) return;
    setVisible(false);
    once("merge6Tile::playExchangeTypeAnimItem_" + std::to_string(newType), seconds,
         [this](float) { setVisible(true); });
}

void merge6Tile::refreshTypeInfo(int tileType) {
    _tileType = tileType;
    _pictureName = pictureOf(tileType);
    showPicture(_mainSprite, _pictureName);
    stretch(_mainSprite, goodsSize());
    showPicture(_shadowSprite, pictureOf(tileType, "_s"));
}

void merge6Tile::removeContainerKey() {
    _isContainerKey = false;
    if (Node* mark = _mainSprite->childNamed(kKeyMark)) mark->leave();
}

void merge6Tile::removeWorkfeature() {
    _mainSprite->clear();
    _shadowSprite = nullptr;
    _isContainerKey = _isLocked = false;
    _feature = merge6::kTileFeatureNone;
}
