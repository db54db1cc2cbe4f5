/*
 * Opens a house ad when the mediation asks for one, and passes showing, tapping and closing on to
 * the adapter that asked. The layer, the adapter and the ad are held from opening to closing, and
 * a layer that still lives blocks a second ad. Closing undoes what opening changed: the flag for
 * the game's return and the hidden banner.
 */
#include "game/zyr_utils/CorvaneAd/ZyrAdLayerController.h"

#include "engine/app/Stage.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAd.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/CorvaneAd/HouseAdNames.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

using engine::RefPtr;
using zyrutils::ZUVorbelLayer;

void ZyrAdLayerController::offerToAds() {
    ad::AdAdapterCorvane::setOpener([](CorvaneAd* placement, int index, ad::AdAdapterCorvane* adapter) {
        getInstance()->openInterstitialAdLayer(CORVANE_AD_INTERSTITIAL, placement, index, adapter);
    });
}

void ZyrAdLayerController::openInterstitialAdLayer(CorvaneAdType, CorvaneAd* ad, int index,
                                                   ad::AdAdapterCorvane* adapter) {
    const engine::Json data = ad ? ad->getAdResData(index) : engine::Json();
    // Without a placement the data is null too, so `ad` can be used below. A refused adapter still
    // hears that its ad is closed, while the one on screen stays untouched.
    if (_layer || data.isNull()) {
        if (adapter) adapter->sdkCallbackOnAdClosed();
        return;
    }
    _ad = HouseAd(ad->getAdId(), data);
    _adapter = adapter;
    ad::AdConditionGameResume::shared()->nativeAdShowing = true;

    ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(houseads::kScreenFile);
    _layer = layer;
    layer->setCoderDataVar(houseads::kNameVariable, _ad.getName());
    static constexpr zyrutils::Answer<ZyrAdLayerController> kAnswers[] = {
        {houseads::notify::kTapped, &ZyrAdLayerController::tap},
        {houseads::notify::kClosed, &ZyrAdLayerController::close},
    };
    layer->registerOnNotify(zyrutils::answering(this, kAnswers));
    layer->registerOnExit([] { ad::AdUtils::shared()->setAdShowing(false); });
    engine::stage().overlay()->add(layer);
    if (adapter) adapter->sdkCallbackOnAdShow();
    ad::AdUtils::shared()->adUtilsBanner->_setHide();
    // Comes after the adapter was told of the show and the banner was hidden, so that close()
    // answers both.
    if (!layer->getVorbelZyrManager()) return close();   // an empty layer has no button to close it
    _ad.reportShow();
    layer->runBehaviacWhitFunName(houseads::kOpen);
}

// The ad stays open after a tap; only closing ends it.
void ZyrAdLayerController::tap() {
    if (_adapter) _adapter->sdkCallbackOnAdClicked();
    _ad.openStorePage();
}

void ZyrAdLayerController::close() {
    if (!_layer) return;
    // Keeps the layer alive to the end of this method, which can run inside the layer's own
    // notification.
    const RefPtr<ZUVorbelLayer> layer(_layer.get());
    // The members are emptied before the layer leaves and the adapter hears of it, so a second
    // close() returns at once.
    const RefPtr<ad::AdAdapterCorvane> adapter = std::exchange(_adapter, {});
    _layer = {};
    layer->leave();
    ad::AdConditionGameResume::shared()->nativeAdShowing = false;
    CorvanePlatform::getInstance()->setCanShowAdXall();
    if (adapter) adapter->sdkCallbackOnAdClosed();
    ad::AdUtils::shared()->adUtilsBanner->_setShow();
}
