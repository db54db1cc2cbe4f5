#include "engine/app/Application.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/events/Events.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "game/app/GameApplication.h"
#include "game/app/debug/DebugFeatureUIController.h"
#include "game/app/debug/Shortcuts.h"
#include "game/start/Start.h"
#include "host/Machine.h"
#include "host/Options.h"
#include "host/Phone.h"
#include "host/SavesFolder.h"
#include "host/gallery/Gallery.h"
#include "host/match3/Match3Host.h"
#include "host/match3/Swapper.h"
#include "host/roaming/Roaming.h"
#include "host/robot/FrameCosts.h"
#include "host/robot/Proofreader.h"
#include "host/robot/Robot.h"
#include "host/robot/Stock.h"
#include "host/sorting/Sorter.h"
#include "host/sorting/SortingHost.h"
#include "host/testscene/TestApplication.h"
#include "host/testscene/TestScene.h"
#include "kits/java/JavaSide.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace {

constexpr int kWrongOptions = 2;   // as an exit status

// Who plays by script or unseen plays a new game: it neither finds nor touches what the player has reached.
class FreshFolder {
public:
    FreshFolder() {
        std::string path = std::filesystem::temp_directory_path() / "plumvale-XXXXXX";
        if (mkdtemp(path.data())) _path = path;
    }
    ~FreshFolder() {
        std::error_code error;
        if (!_path.empty()) std::filesystem::remove_all(_path, error);
    }
    FreshFolder(const FreshFolder&) = delete;
    FreshFolder& operator=(const FreshFolder&) = delete;

    const std::string& path() const { return _path; }

private:
    std::string _path;
};

// What the options ask for and this computer doesn't have, or "".
std::string findMissing(const host::Options& options) {
    if (!options.headless && !host::machine::hasScreen()) return "display to open a window on.";
    if (!engine::disk::isFolder(options.assets)) return "folder " + options.assets;
    if (!options.replay.empty() && !engine::disk::isFile(options.replay)) return "record " + options.replay;
    if (options.scene.empty()) return "";
    const bool hasEnding = options.scene.find('.') != std::string::npos;
    const std::string scene = hasEnding ? options.scene : options.scene + ".zyream";
    return engine::Files(options.assets, "").exists(scene) ? "" : "scene " + options.scene;
}

engine::StartOptions startOptions(const host::Options& options) {
    engine::StartOptions start;
    start.window = !options.headless;
    // A script in a window runs on exact frames too, so that it sees the same as without one.
    start.virtualClock = options.headless || !options.robot.empty();
    start.sound = !start.virtualClock;
    start.paintWhenAsked = true;   // without a window nobody looks but the robot, now and then
    start.seed = options.seed;
    start.assets = options.assets;
    start.saves = options.saves;
    start.language = options.language.empty() ? host::machine::language() : options.language;
    if (options.width) {
        start.width = options.width;
        start.height = options.height;
    } else if (start.window) {
        const auto [width, height] = host::machine::windowSize();
        start.width = width;
        start.height = height;
    }
    return start;
}

std::unique_ptr<engine::Application> application(const host::Options& options) {
    const auto open = [](std::function<engine::Scene*()> scene) {
        return std::make_unique<testscene::TestApplication>(std::move(scene));
    };
    // A level's scene is nothing without its shelves.
    if (options.scene == "总控" || !options.replay.empty())
        return open([record = options.replay] { return sorting::SortingHost::create(record); });
    if (!options.scene.empty()) return open([name = options.scene] { return gallery::Gallery::create(name); });
    if (options.match3) return open([level = *options.match3] { return match3host::Match3Host::create(level); });
    if (options.testScene) return open(testscene::TestScene::create);
    return std::make_unique<GameApplication>();
}

void takeShortcuts(const host::Options& options) {
    using Items = host::Options::Items;
    if (options.skipStories || options.atHome) shortcuts::skipEntryStories();
    if (options.skipStories) shortcuts::skipFirstChapter();
    if (options.level) shortcuts::jumpToLevel(*options.level);
    if (options.items != Items::none) shortcuts::joinGroupWithItems(options.items == Items::withWand);
}

void showDebugPanel() {
    start::scenes();
    DebugFeatureUIController::getInstance()->showDebugFeatureBtn();
}

void jumpToTask(robot::Robot&, const robot::Robot::Words& words) {
    if (words.size() != 1) throw robot::Robot::Failure{"which task?"};
    shortcuts::jumpToTask(words[0]);
}

constexpr int kEndings[] = {SIGINT, SIGTERM, SIGHUP};
volatile std::sig_atomic_t stopWanted = 0;

// Without a window, and while a script plays, nothing but a signal can close the game; everything is saved then too.
void endAtSignals() {
    for (const int signal : kEndings) std::signal(signal, [](int) { stopWanted = 1; });
    engine::events().listen(engine::kAfterDraw, [] {
        if (stopWanted) engine::stage().end();
    });
}

void runWithoutWindow(engine::Runner& runner) {
    while (!stopWanted && !engine::stage().isEnding()) runner.step();
}

// The window takes most signals for its closing, but not that of a terminal which closes.
void runInWindow(engine::Runner& runner) {
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    runner.loop();
}

void proofread() {
    engine::Node* scene = engine::stage().scene();
    const auto* gallery = dynamic_cast<gallery::Gallery*>(scene);   // its own words are for makers
    robot::proofread(gallery ? gallery->getScreen() : scene);
}

void teach(robot::Robot& robot, host::Phone& phone, const host::Options& options) {
    phone.teach(robot);
    robot::teachStock(robot);
    if (options.proofread) robot.setInspection(proofread);
    if (options.timeShots) robot::timeShots(robot);
    robot.learn("task", jumpToTask);
    sorting::teach(robot);
    match3host::teach(robot);
    roaming::teach(robot, options.match3 ? roaming::match3Game()
                                         : roaming::wholeGame(options.level.value_or(1), options.skipStories));
}

// From the start of the game to its end. Played by the script, if there is one.
int run(const host::Options& options, const robot::Script* script) {
    if (const std::string missing = findMissing(options); !missing.empty()) {
        std::fprintf(stderr, "There is no %s\n", missing.c_str());
        return EXIT_FAILURE;
    }
    const host::SavesFolder folder(options.saves);
    if (!folder.problem().empty()) {
        std::fprintf(stderr, "%s, where progress is kept: %s\n", options.saves.c_str(), folder.problem().c_str());
        return EXIT_FAILURE;
    }

    javaside::JavaSide java(options.saves + "/java.settings", host::Phone::device(options));
    engine::Runner runner(startOptions(options));
    if (options.headless || script) endAtSignals();
    host::Phone phone(java, options);
    if (!phone.startAds()) return EXIT_FAILURE;
    takeShortcuts(options);
    std::optional<robot::Robot> robot;
    if (script) {
        robot.emplace(runner, options.shots);
        teach(*robot, phone, options);
    }
    if (!runner.launch(application(options))) return EXIT_FAILURE;
    if (options.debugPanel) showDebugPanel();

    if (robot) return robot->play(*script) ? EXIT_SUCCESS : EXIT_FAILURE;
    if (options.headless)
        runWithoutWindow(runner);
    else
        runInWindow(runner);
    return EXIT_SUCCESS;
}

volatile std::sig_atomic_t gameApart = 0;   // its process

// Who is told to end passes it on, and ends after the game: then nobody plays on, and no folder is left.
int waitForGame(pid_t game) {
    int status = 0;
    gameApart = game;
    for (const int signal : kEndings) std::signal(signal, [](int signal) { kill(gameApart, signal); });
    waitpid(game, &status, 0);
    for (const int signal : kEndings) std::signal(signal, SIG_DFL);
    return status;
}

// In a process of its own, so that nothing but the saves is left of the launch before.
int runApart(host::Options options, const robot::Launch& launch) {
    if (host::parseOptions(launch.options, options) != host::Parsed::ok) return kWrongOptions;
    const pid_t game = fork();
    if (game == 0) std::exit(run(options, &launch.script));
    if (game < 0) return EXIT_FAILURE;
    const int status = waitForGame(game);
    if (WIFEXITED(status)) return WEXITSTATUS(status);
    std::fprintf(stderr, "The game was ended: %s\n", strsignal(WTERMSIG(status)));
    return EXIT_FAILURE;
}

int runScript(const host::Options& options) {
    const std::optional<robot::Script> script = robot::readScript(options.robot);
    if (!script) return EXIT_FAILURE;
    const std::vector<robot::Launch> launches = robot::launchesOf(*script);
    if (launches.size() == 1) return run(options, &*script);
    for (const robot::Launch& launch : launches)
        if (const int status = runApart(options, launch); status != EXIT_SUCCESS) return status;
    return EXIT_SUCCESS;
}

}   // namespace

int main(int count, char** words) {
    host::machine::giveBigBlocksBack();
    host::Options options;
    switch (host::parseOptions({words + 1, words + count}, options)) {
    case host::Parsed::ok: break;
    case host::Parsed::helpWanted: host::printHelp(words[0]); return EXIT_SUCCESS;
    case host::Parsed::wrong: return kWrongOptions;
    }

    if (options.assets.empty()) options.assets = host::machine::assetsFolder();
    std::optional<FreshFolder> fresh;
    if (options.saves.empty()) {
        const bool isPlayer = !options.headless && options.robot.empty();
        options.saves = isPlayer ? host::machine::savesFolder() : fresh.emplace().path();
        if (options.saves.empty()) {
            std::fprintf(stderr, "There is no room for a new game's saves\n");
            return EXIT_FAILURE;
        }
    }
    return options.robot.empty() ? run(options, nullptr) : runScript(options);
}
