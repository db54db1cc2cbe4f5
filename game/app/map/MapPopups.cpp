#include "game/app/map/MapPopups.h"

#include "engine/app/Stage.h"
#include "engine/base/Json.h"
#include "engine/controls/EditBox.h"
#include "engine/files/Files.h"
#include "engine/text/Utf8.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapNames.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/Addresses.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"
#include "game/zyr_utils/tools/Chance.h"

#include <memory>
#include <string>
#include <utility>

using namespace engine;
using zyrutils::answering;
using zyrutils::VorbelNotifyData;

namespace mappopups {

namespace {

constexpr char kEarnStars[] = "pass levels to earn stars！";

bool open(const MapWindow& window, zyrutils::Notified notified, const std::function<void()>& closed = {}) {
    return mappopups::open(zyrutils::VorbelPopupLayer::create(window.name, window.file, closed, std::move(notified)));
}

void fill(const VorbelNotifyData& data, const char* name, const char* textKey) {
    data.vorbelManager->setCoderDataVar(name, MultiLanguageManager::getInstance()->getContent(textKey));
}

// For words that are their own key, and stay where they have no translation.
std::string translated(const std::string& words) {
    const std::string text = MultiLanguageManager::getInstance()->getContent(words);
    return text.empty() ? words : text;
}

std::string withoutBlanksAround(const std::string& name) {
    constexpr std::u32string_view kBlanks = U" \u3000";   // the wide one is from Chinese and Japanese keyboards
    const std::u32string letters = utf8::decode(name);
    const size_t first = letters.find_first_not_of(kBlanks);
    if (first == std::u32string::npos) return "";
    return utf8::encode(letters.substr(first, letters.find_last_not_of(kBlanks) + 1 - first));
}

// The player's own, if there is one; the dice then bring others.
void suggestName(const VorbelNotifyData& data) {
    auto* box = dynamic_cast<EditBox*>(data.node);
    if (!box) return;
    const std::string& own = UserDataManager::getInstance()->getPlayerName();
    if (box->getText().empty() && !own.empty()) return box->setText(own);
    const Json names = Json::parse(files().text("randomNames.json"));
    if (names.size() == 0) return;
    box->setText(translated(names[zyrutils::randomInt(0, int(names.size()) - 1)].toText()));
}

}   // namespace

bool open(zyrutils::BasePopup* window) {
    Node* parent = MapUIController::getInstance()->getTopNode();
    if (!parent || !window) return false;
    parent->add(window);
    window->popup();
    return true;
}

void startLevel() {
    if (Levels::getInstance()->openHomeLevel() == Levels::Opening::broken) AudioPlayer::getInstance()->resumeMapBGM();
}

void notEnoughStars() {
    const auto describe = [](const VorbelNotifyData& data) {
        data.vorbelManager->setCoderDataVar(variable::kDescription, translated(kEarnStars));
    };
    open(kNotEnoughStars,
         answering({{notify::kSetVariables, describe}, {notify::kStartLevelTapped, [](auto&) { startLevel(); }}}));
}

void starGuide() {
    const auto describe = [](const VorbelNotifyData& data) {
        fill(data, variable::kAboutLevels, "intro_stars1");
        fill(data, variable::kAboutTasks, "intro_stars3");
        fill(data, variable::kAboutStars, "intro_stars2");
        fill(data, variable::kGoOn, "intro_continue");
    };
    open(kStarGuide, answering({{notify::kSetVariables, describe}}));
}

void exitGame() {
    const auto describe = [](const VorbelNotifyData& data) { fill(data, variable::kTitle, "exitgame_tip2"); };
    open(kExitGame,
         answering({{notify::kSetVariables, describe}, {notify::kConfirmTapped, [](auto&) { stage().end(); }}}));
}

void rate() {
    const auto like = [](auto&) { CorvanePlatform::getInstance()->showSelfMarket(); };
    const auto dislike = [](auto&) {
        CorvanePlatform::getInstance()->sendMail(addresses::feedbackMail(), "feedback", "");
    };
    open(kRate, answering({{notify::kLikeTapped, like}, {notify::kDislikeTapped, dislike}}));
}

// A story waits for it, so it goes on without a name rather than never.
void playerName(const std::function<void()>& onDone) {
    const auto end = [waiting = std::make_shared<std::function<void()>>(onDone)] {
        if (const auto done = std::exchange(*waiting, {})) done();
    };
    const auto store = [end](const VorbelNotifyData& data) {
        auto* box = dynamic_cast<EditBox*>(data.node);
        if (!box) return;
        box->setText(withoutBlanksAround(box->getText()));
        if (box->getText().empty()) return;
        UserDataManager::getInstance()->setPlayerName(box->getText());
        data.vorbelManager->runBehaviacWhitFunName(kClose);
        end();
    };
    if (!open(kPlayerName, answering({{notify::kSuggestName, suggestName}, {notify::kNameEntered, store}}), end)) end();
}

}   // namespace mappopups
