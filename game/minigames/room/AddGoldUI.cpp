#include "game/minigames/room/AddGoldUI.h"

#include "engine/actions/act.h"
#include "game/zyr_utils/tools/Chance.h"

#include <utility>

using namespace engine;
using zyrutils::TarnixLayer;

namespace ministory2 {

namespace {

constexpr char kAppear[] = "1";
constexpr float kPointsPerSecond = 1000;
constexpr float kFadeSeconds = 0.2f, kRestDelay = 0.3f;

void tellOnce(std::function<void()>& callback) {
    if (const auto f = std::exchange(callback, {})) f();
}

// A tag from 1 on says that the coin has three ways to fly.
void playFlight(const Node* coin) {
    const Node* look = coin->getChildren().empty() ? nullptr : coin->getChildren().front();
    if (auto* timelines = look ? zyream::ZYRAnimationManager::fromNode(look) : nullptr)
        timelines->runAnimationsForSequenceNamed(
            look->getTag() >= 1 ? "fly_" + std::to_string(zyrutils::randomInt(1, 3)) : "fly");
}

}   // namespace

void AddGoldUI::show(int count, const std::string& coinSceneName, Vec2 from, Vec2 to, Node* parent,
                     Callbacks callbacks) {
    auto* gain = createRef<AddGoldUI>();
    gain->_callbacks = std::move(callbacks);
    gain->_fromPos = from;
    gain->_toPos = to;
    gain->_restNum = count;
    parent->add(gain);
    gain->addGold(coinSceneName);
}

void AddGoldUI::addGold(const std::string& coinSceneName) {
    _coinLayer = TarnixLayer::Layer(coinSceneName);
    if (!_coinLayer || _coinLayer->getChildren().empty()) return finish();

    add(_coinLayer);
    _coinLayer->setPosition(toLocal(_fromPos));
    for (Node* coin : _coinLayer->getChildren()) _waitingCoins.emplace_back(coin);
    _perCoinNum = _restNum / int(_waitingCoins.size());
    _restNum %= int(_waitingCoins.size());
    _coinLayer->setTimelineCallback("onCallFunc", [this] { tellOnce(_callbacks.onCallFunc); });
    _coinLayer->playAnim(kAppear, [this](float) { tellOnce(_callbacks.onAppearEnd); });
    updateEachFrame();
}

void AddGoldUI::update(float) {
    for (auto coin = _waitingCoins.begin(); coin != _waitingCoins.end();) {
        if (!(*coin)->isVisible()) {
            ++coin;
            continue;
        }
        launch(*coin, _waitingCoins.size() == 1);
        coin = _waitingCoins.erase(coin);
    }
}

void AddGoldUI::launch(Node* coin, bool isLast) {
    const Vec2 from = _coinLayer->toLocal(_fromPos), to = _coinLayer->toLocal(_toPos);
    FiniteAction* flight =
        act::sequence(act::delay(_coinLayer->getAnimTime(kAppear)),
                      act::ease(Ease::backIn, act::moveTo((to - from).length() / kPointsPerSecond, to)), act::hide(),
                      act::call([this] { report(_perCoinNum); }));
    if (isLast) flight = act::sequence(flight, act::delay(kRestDelay), act::call([this] { finish(); }));

    coin->setScale(0);
    coin->setOpacity(0);
    playFlight(coin);
    coin->run(act::spawn(flight, act::scaleTo(kFadeSeconds, 1), act::fadeIn(kFadeSeconds)));
}

void AddGoldUI::report(int value) const {
    if (_callbacks.onCoinArrive) _callbacks.onCoinArrive(value);
}

void AddGoldUI::finish() {
    const RefPtr<Node> held(this);
    report(_restNum);
    tellOnce(_callbacks.onAppearEnd);
    tellOnce(_callbacks.onCallFunc);
    tellOnce(_callbacks.onAllArrived);
    leave();
}

}   // namespace ministory2
