#include "game/start/Start.h"

#include "engine/app/EngineConfig.h"
#include "game/particles/plist/QPLCCParticleSystemQuad.h"
#include "game/skeletal_bake/ZyrBakeNode.h"
#include "game/zparticle/ZParticleSystem.h"
#include "game/zyream/script/BTManger.h"

namespace start {

namespace {

void setSwitches() {
    using engine::EngineConfig;
    EngineConfig::setSceneParticleUseEmitrate(true);
    EngineConfig::setParticleVisibleReset(true);
    EngineConfig::setOpacitySceneEnable(true);
    EngineConfig::setAndroidMp3ReplaceOgg(true);
    EngineConfig::setColorSceneEnable(true);
    EngineConfig::setIgnoreScaleFactor4Label(true);
    EngineConfig::setAutoAddSingleImage2Cache(true);
    EngineConfig::setAddImageAsyncWith2Threads(true);
    EngineConfig::setDefaultEmptyPic("bg_empty.png");
}

}   // namespace

void scenes() {
    setSwitches();
    BTManger::getInstance()->startGame();
    QPLCCParticleSystemQuad::addToSceneFiles();
    ZyrBakeNode::addToSceneFiles();
    ZRP::ZParticleSystem::addToSceneFiles();
}

}   // namespace start
