// Filberts are brought down to the sea, which rises when their level begins and murmurs while it runs.

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

using namespace engine;

namespace {

constexpr const char *kRises = AUDIO_CANDY_11_LIST[2], *kMurmurs = AUDIO_CANDY_11_LIST[3],
                     *kSinks = AUDIO_CANDY_11_LIST[4];
constexpr float kRiseSound = 38 / 15.f, kMurmurSound = 20 / 3.f;   // seconds
constexpr char kFirstMurmur[] = "LyGame_Play_Candy11_One", kLoop[] = "LyGame_playLoopAudio";

}   // namespace

void LyGame::waterInit() {
    Node* bed = getByName("lyWater");
    if (_water || !bed) return;
    _water = zyrutils::TarnixSpine::createWithBinaryFile("s_sea.skel", "s_sea.atlas");
    if (!_water) return;

    const float window = stage().getVisibleSize().width, width = _water->getData()->getWidth();
    if (width > 0) _water->setScaleX(window / width / M3GVar::_tileMapScale);
    _waterBasePos = bed->toLocal(Vec2(window / 2, -55));
    _water->setPosition(_waterBasePos);
    _water->play(0, "low", true);
    bed->add(_water, 1);
    m3::member::setVisible(*this, "imgBg", false);
    if (Node* coast = getByName("imgBgSea")) coast->setVisible(true);
}

void LyGame::waterPlayAniUp() {
    if (!_water || !_water->getParent()) return;
    const Vec2 risen = _waterBasePos + Vec2(0, 165);
    _waterY = M3GVar::_IG_TileMap->toLocal(_water->getParent()->toWorld(risen)).y;
    _water->run(act::ease(Ease::backOut, act::moveTo(1.5f, risen)));
    CtlAudioMgr::getInstance()->playEffect(kRises);
    once(kFirstMurmur, kRiseSound, [this](float) { playLoopAudio(kMurmurs, kMurmurSound); });
}

void LyGame::waterPlayAniDown() {
    if (!_water) return;
    stopLoopAudio();
    _water->run(act::sequence(act::moveTo(2, _waterBasePos - Vec2(0, 170)), act::removeSelf()));
    CtlAudioMgr::getInstance()->playEffect(kSinks);
}

bool LyGame::isFilbertLevel() const {
    return _water;
}

void LyGame::playLoopAudio(const std::string& event, float interval) {
    if (!event.empty()) _loopAudioName = event;
    if (interval != 0) _loopAudioInterval = interval;
    if (!_water) return;
    const auto play = [this](float) { _loopAudioHandle = CtlAudioMgr::getInstance()->playEffect(_loopAudioName); };
    if (_loopAudioCount++ == 0) play(0);
    cancel(kLoop);
    every(kLoop, _loopAudioInterval, play);
}

void LyGame::stopLoopAudio() {
    cancel(kFirstMurmur);
    cancel(kLoop);
    if (std::exchange(_loopAudioCount, 0) > 0) CtlAudioMgr::getInstance()->stopEffect(_loopAudioHandle);
}
