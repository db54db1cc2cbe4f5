#include "host/Machine.h"

#include "game/app/GameApplication.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <netinet/in.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

namespace host::machine {
namespace {

constexpr Pixels kDrawnFor{int(GameApplication::kDrawnFor.width), int(GameApplication::kDrawnFor.height)};

std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

bool reachesOthers(const ifaddrs& entry) {
    if (!entry.ifa_addr || (entry.ifa_flags & IFF_LOOPBACK) || !(entry.ifa_flags & IFF_RUNNING)) return false;
    if (entry.ifa_addr->sa_family != AF_INET6) return entry.ifa_addr->sa_family == AF_INET;
    return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(entry.ifa_addr)->sin6_addr);
}

}   // namespace

std::string assetsFolder() {
    std::error_code error;
    const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    return program.parent_path().parent_path() / "assets";
}

std::string savesFolder() {
    // The XDG rules: only an absolute path counts.
    std::filesystem::path folder = environment("XDG_DATA_HOME");
    if (!folder.is_absolute()) folder = std::filesystem::path(environment("HOME")) / ".local/share";
    return folder / "plumvale";
}

std::string language() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        std::string code = environment(name);   // such as "pt_BR.UTF-8"
        if (code.empty()) continue;
        code.resize(std::min(code.find_first_of(".@"), code.size()));
        std::replace(code.begin(), code.end(), '_', '-');
        if (code != "C" && code != "POSIX") return code;
        break;
    }
    return "en-US";
}

std::string country() {
    const std::string code = language();
    const size_t dash = code.find('-');
    return dash != code.npos && code.size() == dash + 3 ? code.substr(dash + 1) : "US";
}

int memory() {
    return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
}

bool isOnline() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;   // let the game try
    bool isAny = false;
    for (const ifaddrs* entry = all; entry && !isAny; entry = entry->ifa_next) isAny = reachesOthers(*entry);
    freeifaddrs(all);
    return isAny;
}

void giveBigBlocksBack() {
    constexpr int kBig = 500'000;
    mallopt(M_MMAP_THRESHOLD, kBig);
    mallopt(M_TRIM_THRESHOLD, 2 * kBig);
}

bool hasScreen() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    // SDL falls back to these unasked.
    return driver == environment("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

Pixels windowSize() {
    SDL_Rect room{};
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return kDrawnFor;
    const bool known = SDL_GetDisplayUsableBounds(0, &room) == 0;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (!known) return kDrawnFor;

    constexpr float kForTitleBar = 0.94f;
    const float scale = std::min({1.f, float(room.w) / kDrawnFor.width, kForTitleBar * room.h / kDrawnFor.height});
    return {int(kDrawnFor.width * scale), int(kDrawnFor.height * scale)};
}

}   // namespace host::machine
