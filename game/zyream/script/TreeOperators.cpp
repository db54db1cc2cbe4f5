// What scripts compute with numbers and texts.

#include "engine/time/Random.h"
#include "game/zyream/script/ScriptNumbers.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace zyr {

namespace {

using Function = float (*)(float);
// By their numbers in tree files.
constexpr Function kFunctions[] = {
    [](float v) { return std::abs(v); },  [](float v) { return std::floor(v); },
    [](float v) { return std::ceil(v); }, [](float v) { return std::sqrt(v); },
    [](float v) { return std::sin(v); },  [](float v) { return std::cos(v); },
    [](float v) { return std::tan(v); },  [](float v) { return std::asin(v); },
    [](float v) { return std::acos(v); }, [](float v) { return std::atan(v); },
    [](float v) { return std::log(v); },  [](float v) { return std::log10(v); },
    [](float v) { return std::exp(v); },  [](float v) { return float(std::pow(10.0, double(v))); },
};

constexpr int kMostDecimals = 100;   // a float has no more that say anything

}   // namespace

std::string ZyrBehaviacTree::floatToString(float value) {
    return zyream::numberText(value);
}

// Cuts and never rounds: 2.9 without decimals is "2".
std::string ZyrBehaviacTree::floatFormat(float value, int decimals) {
    // A negative count is treated as 0, and the upper limit keeps a script from asking for a huge
    // string.
    const size_t wanted = size_t(std::clamp(decimals, 0, kMostDecimals));
    // The cut works on this text, whose six decimals are already rounded.
    std::string text = zyream::numberText(value);
    const size_t point = text.find('.');
    // Without a point, as in "inf", find gives npos and substr returns the whole text.
    if (!wanted) return text.substr(0, point);
    if (point == text.npos) return text + "." + std::string(wanted, '0');
    // resize cuts or fills as needed: 1.5 is "1.500000", so 2 decimals give "1.50" and 8 give
    // "1.50000000".
    text.resize(point + 1 + wanted, '0');
    return text;
}

float ZyrBehaviacTree::stringToFloat(Text text) {
    return zyream::readNumber(text);
}

float ZyrBehaviacTree::numberOperator(Text numberVar, int function) {
    const float value = getLocalTreeFloat(numberVar);
    // The table has 14 entries, so 0 to 13 are valid; 1 turns 2.7 into 2. The order of the entries
    // must stay, since tree files hold the numbers.
    if (function >= 0 && size_t(function) < std::size(kFunctions)) return kFunctions[function](value);
    // The block is empty because a function is called with a variable and a number and knows no
    // block name. The script goes on with 0.
    processError("", {1, "数学处理类型[" + std::to_string(function) + "]，我不认识"});
    return 0;
}

float ZyrBehaviacTree::numModOperator(Text dividendVar, Text divisorVar) {
    // The divisor is read first, as fmod by 0 would give NaN; if it is 0, the dividend isn't read
    // at all. The result takes the dividend's sign: -7 and 3 give -1.
    const float divisor = getLocalTreeFloat(divisorVar);
    if (divisor != 0) return std::fmod(getLocalTreeFloat(dividendVar), divisor);
    processError("", {1, "被除数不能是0，亲"});
    return 0;
}

std::string ZyrBehaviacTree::numRandOperator(Text numberVar) {
    // Nothing here is random: half is added and the rest cut off, so 2.4 gives "2" and 2.5 gives
    // "3". The sum is made in double, because in float the number just below 0.5 would be rounded
    // up to 1.
    return std::to_string(zyream::toWhole(double(getLocalTreeFloat(numberVar)) + 0.5));
}

float ZyrBehaviacTree::randOperator(Text firstVar, Text secondVar) {
    const float first = getLocalTreeFloat(firstVar), second = getLocalTreeFloat(secondVar);
    // The bounds may come in either order: 5 and 2 give a low of 2 and a way of 3. Equal bounds
    // give that number itself.
    const float low = std::min(first, second), way = std::max(first, second) - low;
    // Worked out in double, since a float can't hold every 31-bit number exactly.
    return float(double(low) + engine::rand31() / 2147483647.0 * double(way));
}

bool ZyrBehaviacTree::stringEqual(Text firstVar, Text secondVar) {
    // A statement of its own fixes which variable is read first; the operands of == have no set
    // order.
    const std::string first = getLocalTreeString(firstVar);
    return first == getLocalTreeString(secondVar);
}

bool ZyrBehaviacTree::findSubString(Text textVar, Text partVar) {
    const std::string text = getLocalTreeString(textVar);
    // An empty part is found in every text, so the answer is then true.
    return text.find(getLocalTreeString(partVar)) != text.npos;
}

float ZyrBehaviacTree::stringLen(Text textVar) {
    // Counts bytes, not characters: a common Chinese character takes three in UTF-8.
    return float(getLocalTreeString(textVar).size());
}

std::string ZyrBehaviacTree::stringLink(Text firstVar, Text secondVar) {
    const std::string first = getLocalTreeString(firstVar);
    return first + getLocalTreeString(secondVar);
}

std::string ZyrBehaviacTree::stringLinkMoreOperator(Text aVar, Text bVar, Text cVar, Text dVar, Text eVar) {
    std::string all;
    // The list is walked from a to e, which fixes both the order of reading and that of the
    // result.
    for (const std::string* name : {&aVar, &bVar, &cVar, &dVar, &eVar}) all += getLocalTreeString(*name);
    return all;
}

}   // namespace zyr
