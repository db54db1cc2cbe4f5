#include "game/minigames/MiniGame2System.h"

#include "engine/base/Single.h"

namespace ministory2 {

MiniGame2System* MiniGame2System::getInstance() {
    return engine::Single<MiniGame2System>::get();
}
bool MiniGame2System::isMiniStoryAllFinished() {
    return true;   // there is none to play
}
void MiniGame2System::startEntryMiniStory(engine::Scene*) {}
void MiniGame2System::finishStory4Round1(int) {}
void MiniGame2System::finishLevel4Round2(int) {}

}   // namespace ministory2
