/*
 * Answers the Java side's ad calls from what the AdNetwork describes and reports back with tell().
 * "init" gives a key its format; "preload" and "bidQueryPrice" answer later through the scheduler;
 * "show" uses up what a preload left in the key's slot. Cards and the strip go onto the stage's
 * overlay and are held here by weak pointers. A slot is made at the first use of its key,
 * whichever call that is.
 */
#include "kits/java/ads/AdLayer.h"

#include "engine/app/Stage.h"
#include "kits/java/ads/AdCard.h"
#include "kits/java/ads/AdStrip.h"

using namespace engine;

namespace javaside {

namespace {

using namespace adnative;
using Consent = AdNetwork::Consent;
using Format = AdNetwork::Format;

// Over the game's own overlays.
constexpr int kStripZ = 1000, kCardZ = 1001;

// What only a real network would care about. One that asks for a text gets none.
constexpr std::pair<std::string_view, std::string_view> kNotices[] = {
    {"initPlatformAdpters", "(IS)V"},
    {"initPlatformAdpters", "(ISS)V"},
    {"preInit_vungle", "(SS)V"},
    {"showWithAlpha", "(SF)V"},
    {"nativeAdShow", "(S)V"},
    {"nativeAdClicked", "(S)V"},
    {"nativeAdClosed", "(S)V"},
    {"nativeAdChoiceClicked", "(S)V"},
    {"getNativeAdContent", "(S)S"},
    {"getFacebookAdCacheDir", "()S"},
    {"bidNotifyWin", "(SF)V"},
    {"bidNotifyLoss", "(SF)V"},
    {"notifyAddRequestTiming", "(II)V"},
    {"notifyStartAdmobBidRequest", "(S)V"},
    {"notifyVideoNeedCheckBidIsExist", "(I)V"},
};

}   // namespace

AdLayer::AdLayer(JavaSide& side, AdNetwork described) : network(std::move(described)), _side(side) {
    for (const auto& [name, signature] : kNotices) provide(name, signature, [](const Arguments&) {});
    // Declaring a key again replaces its whole slot, so an ad loaded under it before no longer
    // counts as loaded.
    provide("init", "(SSI)V", [this](const Arguments& a) { _slots[a[1].toText()] = {network.formatOf(a[2].toInt())}; });
    provide("preload", "(S)V", [this](const Arguments& a) { preload(a[0].toText()); });
    provide("bidQueryPrice", "(S)V", [this](const Arguments& a) { queryPrice(a[0].toText()); });
    // later() schedules under the ad key, so the key alone is enough to cancel an open answer.
    provide("destructCallback", "(S)V", [this](const Arguments& a) { scheduler().cancel(this, a[0].toText()); });
    provide("show", "(S)V", [this](const Arguments& a) { show(a[0].toText()); });
    provide("showBanner", "(S)V", [this](const Arguments& a) { showBanner(a[0].toText()); });
    provide("hideBanner", "(S)V", [this](const Arguments& a) { hideBanner(a[0].toText()); });
    provide(kRequestConsent, "()V", [this](const Arguments&) { requestConsent(); });
    // This call has to return a value, so it can't go through the shorter provide(), which hands
    // back an empty Result.
    _side.provide(kAdLayer, kHasConsent, "()Z", _life.guard([this](const Arguments&) {
        return java::Result{true, _hasAgreed || network.consent() == Consent::given, {}};
    }));
}

AdLayer::~AdLayer() {
    // The waiting answers hold a plain pointer to this object and must not outlive it.
    scheduler().cancelAll(this);
    if (_card) _card->leave();
    if (_strip) _strip->leave();
}

void AdLayer::provide(std::string_view name, std::string_view signature, std::function<void(const Arguments&)> body) {
    _side.provide(kAdLayer, name, signature, _life.guard([body = std::move(body)](const Arguments& arguments) {
        body(arguments);
        return java::Result();
    }));
}

void AdLayer::tell(Native native, Arguments arguments) {
    _side.callNative(kClass, native.name, native.signature, std::move(arguments));
}

// A unit has one question open at a time: a new one takes the place of the last.
void AdLayer::later(const std::string& adKey, std::function<void(const AdNetwork::Unit&)> answer) {
    scheduler().cancel(this, adKey);
    // The unit is read when the question is put, but preload() and queryPrice() look at isOnline()
    // when the answer is due. A network lost during the delay therefore still makes a load fail.
    // With `answers` false the earlier question is cancelled all the same.
    const AdNetwork::Unit unit = unitOf(adKey);
    if (unit.answers) scheduler().once(this, adKey, unit.delay, [unit, answer](float) { answer(unit); });
}

AdNetwork::Unit AdLayer::unitOf(const std::string& adKey) {
    // A key that was never declared gets a slot of unknown format here, and for that format unit()
    // never has a fill.
    return network.unit(adKey, _slots[adKey].format);
}

void AdLayer::requestConsent() {
    const Consent consent = network.consent();
    const bool isAnswered = _side.isOnline() && consent != Consent::unreachable;
    // Without an answer the last decision stays. "asked" while online tells {true, true} and is
    // remembered for kHasConsent; "given" while offline tells {false, true}.
    if (isAnswered) _hasAgreed = consent != Consent::refused;
    tell(kConsent, {isAnswered, _hasAgreed || consent == Consent::given});
}

void AdLayer::preload(const std::string& adKey) {
    tell(kStartLoading, {adKey});
    later(adKey, [this, adKey](const AdNetwork::Unit& unit) {
        const bool isOnline = _side.isOnline();
        _slots[adKey].isLoaded = isOnline && unit.fill;
        if (_slots[adKey].isLoaded) return tell(kLoaded, {adKey});
        tell(kLoadError, {adKey, isOnline, isOnline ? "no fill" : "no network"});
    });
}

void AdLayer::queryPrice(const std::string& adKey) {
    later(adKey, [this, adKey](const AdNetwork::Unit& unit) {
        // A price or a key is enough for a bid: price 8 without a key sends kPriceReady alone.
        // With both, the key goes first.
        const bool bids = _side.isOnline() && unit.fill && (unit.price != 0 || !unit.priceKey.empty());
        if (!bids) return tell(kPriceError, {adKey, "no bid"});
        if (!unit.priceKey.empty()) tell(kEncryptedPrice, {adKey, unit.priceKey});
        if (unit.price != 0) tell(kPriceReady, {adKey, unit.price});
    });
}

void AdLayer::show(const std::string& adKey) {
    Slot& slot = _slots[adKey];
    const bool isBanner = slot.format == Format::banner;
    // The exchange comes first, so a show spends the load even when it is lost to a card that is
    // already open. A banner may appear beside a card.
    if (!std::exchange(slot.isLoaded, false) || (_card && !isBanner)) return tell(kLost, {adKey});
    if (!unitOf(adKey).opens) return;
    if (isBanner)
        showBanner(adKey);
    else
        openCard(adKey, slot.format == Format::video);
    tell(kShown, {adKey});
}

void AdLayer::openCard(const std::string& adKey, bool isVideo) {
    AdCard* card = createRef<AdCard>(network.seconds(), isVideo, words);
    card->onClicked = [this, adKey] { tell(kClicked, {adKey}); };
    card->onClosed = [this, adKey, isVideo](bool wasWatched) {
        // Forgotten before anything is told, so that a show made in reply doesn't find the old
        // card in its way. The reward goes ahead of the closing, and a video left early brings
        // none.
        _card = nullptr;
        if (isVideo && wasWatched) tell(kRewarded, {adKey});
        tell(kClosed, {adKey});
    };
    stage().overlay()->add(card, kCardZ);
    _card = card;
}

void AdLayer::showBanner(const std::string& adKey) {
    if (!_strip) {
        _strip = createRef<AdStrip>(words.banner);
        stage().overlay()->add(_strip, kStripZ);
    }
    // The one strip serves all banner keys and remembers the last. After "b1" and then "b2" were
    // shown, hiding "b1" changes nothing.
    _bannerKey = adKey;
    _strip->setVisible(true);
}

void AdLayer::hideBanner(const std::string& adKey) {
    if (_strip && adKey == _bannerKey) _strip->setVisible(false);
}

}   // namespace javaside
