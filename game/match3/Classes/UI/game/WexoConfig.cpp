#include "game/match3/Classes/UI/game/WexoConfig.h"

#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <cstdlib>

namespace {

// By SHAKE_TYPE. In the text a name comes before the longer ones that begin with it.
constexpr std::string_view kNames[] = {"candy2", "candy2_3_3_2", "candy3",   "candy4_4", "candy4_2_3", "candy4_5",
                                       "candy5", "candy5_5",     "candy5_2", "candy5_3", "candy6_6"};

float numberAt(std::string_view text, size_t start) {
    return std::strtof(std::string(text.substr(start, 16)).c_str(), nullptr);
}

WexoConfig::Shake parseSteps(std::string_view text) {
    WexoConfig::Shake steps;
    for (;;) {
        const size_t open = text.find('('), comma = text.find(',', open), close = text.find(')', comma);
        if (close == text.npos) return steps;
        const size_t count = text.find('[');
        steps.push_back(
            {count < open ? int(numberAt(text, count + 1)) : 1, {numberAt(text, open + 1), numberAt(text, comma + 1)}});
        text.remove_prefix(close + 1);
    }
}

}   // namespace

// clang-format off
std::string WexoConfig::_shake =
    "candy2______[1]|(2,-2)|[1]|(-2,2)|[1]|(-1.5,-1.5)|[1]|(1.5,-1.5)|[1]|(-0.5,0.5)|[1]|(0.5,-0.5)|[1]|(0,0)|\n\n"
    "candy2_3_3_2[20]|(0,0)|[1]|(20,-20)|[1]|(0,-0)|[1]|(-20,-20)|[1]|(0,0)|[1]|(-10,-10)|[1]|(0,-0)|[1]|(10,10)|"
                "[1]|(0,0)|[1]|(5,-5)|[1]|(0,0)|\n\n"
    "candy3______[1]|(0,2)|[1]|(0,-2)|[1]|(0,1.5)|[1]|(0,-1.5)|[1]|(0,0.5)|[1]|(0,-0.5)|[1]|(0,0)|\n\n"
    "candy4_4____[20]|(0,0)|[1]|(10,-10)|[2]|(-10,-10)|[2]|(-10,-10)|[2]|(10,10)|[2]|(5,-5)|[1]|(0,0)|\n\n"
    "candy4_2_3__[20]|(0,0)|[1]|(10,-10)|[2]|(-10,-10)|[2]|(-10,-10)|[2]|(10,10)|[2]|(5,-5)|[1]|(0,0)|\n\n"
    "candy4_5____[20]|(0,-0)|[1]|(10,-10)|[2]|(-10,-10)|[2]|(-10,-10)|[2]|(10,10)|[2]|(5,-5)|[1]|(0,0)|\n\n"
    "candy5______[1]|(8,-8)|[2]|(-8,-8)|[2]|(-5,-5)|[2]|(5,5)|[2]|(2,-2)|[1]|(0,0)|\n\n"
    "candy5_5____[1]|(10,-10)|[2]|(-10,-10)|[2]|(-5,-5)|[2]|(5,5)|[2]|(2,-2)|[1]|(0,0)|\n\n"
    "candy5_2__[20]|(0,0)|[1]|(5,-5)|[2]|(0,0)|[10]|(0,0)|[1]|(20,0)|[2]|(-20,0)|[2]|(10,0)|[2]|(-10,0)|[2]|(5,0)|"
              "[1]|(0,0)|\n\n"
    "candy5_3__[20]|(0,0)|[1]|(5,-5)|[2]|(0,0)|[10]|(0,0)|[1]|(0,-20)|[2]|(0,20)|[2]|(0,-10)|[2]|(0,10)|[2]|(0,-5)|"
              "[1]|(0,0)|\n\n"
    "candy6_6____";
// clang-format on

WexoConfig* WexoConfig::Layer() {
    return zyrutils::readScreen<WexoConfig>("wexoConfig.zyream", {zyrutils::screenClass<WexoConfig>("WexoConfig")});
}

std::vector<WexoConfig::Shake> WexoConfig::parseShakes(std::string_view text) {
    std::vector<Shake> shakes;
    for (const std::string_view name : kNames) {
        const size_t start = text.find(name);
        if (start == text.npos)
            shakes.emplace_back();
        else
            shakes.push_back(parseSteps(text.substr(start, text.find("candy", start + 1) - start)));
    }
    return shakes;
}
