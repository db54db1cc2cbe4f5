/*
 * Holds events in a first-in, first-out queue and mirrors it in three settings texts for index,
 * value and name, which belong together by position. The constructor restores the queue, and the
 * two setters append in memory only. Sending hands the front entry to the platform and writes the
 * remaining ones back. An appended event therefore outlasts the run only once saveChanges() or a
 * send has followed.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/FacebookQueue.h"

#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <utility>

using engine::replaceAll;
using engine::settings;

namespace ad::event {

namespace {

// Three lists side by side.
constexpr std::string_view kIndices = "eventIndexVectorSaveKey_list", kValues = "eventSendWorthFloatSaveKey_list",
                           kNames = "eventCustomEventName_list";
constexpr char kSeparator = '*';

// Marks an entry that goes out by its name; with another index the name is not used.
constexpr int kCustom = 999;
constexpr int kOnlyOneWithAValue = 8;   // in the lists of older versions

// "%" has to be replaced first, or the percent signs of the other two replacements would be
// escaped again. "a*b" becomes "a%2Ab", so no name contains the separator. A space within a name
// becomes "%20", so a bare space stands only for an empty name.
std::string escaped(const std::string& name) {
    if (name.empty()) return " ";
    return replaceAll(replaceAll(replaceAll(name, "%", "%25"), " ", "%20"), "*", "%2A");
}

// Runs in the opposite order, with "%" last: a name "%2A" is stored as "%252A" and comes back as
// "%2A", whereas restoring "%" first would turn it into "*".
std::string unescaped(const std::string& name) {
    return replaceAll(replaceAll(replaceAll(name, "%2A", "*"), "%20", " "), "%25", "%");
}

}   // namespace

FacebookQueue::FacebookQueue() {
    const auto indices = string2Vector<int>(settings().getText(kIndices), kSeparator);
    const auto values = string2Vector<float>(settings().getText(kValues), kSeparator);
    auto names = string2Vector<std::string>(settings().getText(kNames), kSeparator);
    // Lists of unequal length count as a change, so that the end of the constructor rewrites all
    // three in step.
    _isChanged = values.size() != indices.size() || names.size() != indices.size();
    names.resize(indices.size());

    // When there are fewer or more values than indices, only entries with index 8 draw one, in
    // turn: indices 3, 8, 5 with the single value 0.5 give 0, 0.5 and 0.
    auto value = values.begin();
    for (size_t i = 0; i < indices.size(); ++i) {
        const bool hasValue = values.size() == indices.size() || indices[i] == kOnlyOneWithAValue;
        _entries.push_back({indices[i], hasValue && value != values.end() ? *value++ : 0, unescaped(names[i])});
    }
    saveChanges();
}

void FacebookQueue::setFacebookEventIdxAndValue(int index, float value) {
    _entries.push_back({index, value});
    _isChanged = true;
}

void FacebookQueue::setFacebookCustomEventIdxAndValue(const std::string& name, float value) {
    _entries.push_back({kCustom, value, name});
    _isChanged = true;
}

void FacebookQueue::_sendFackBookEvent() {
    if (_entries.empty()) return;
    const Entry& oldest = _entries.front();
    if (oldest.index == kCustom)
        CorvanePlatform::getInstance()->UserLogCustomerEvent(oldest.name, oldest.value, {});
    else
        CorvanePlatform::getInstance()->UserAdWorthEventAllIn1(oldest.index, oldest.value);
    // `oldest` refers into the queue and is invalid from here on. Saving at once keeps the next
    // run from sending the entry again.
    _entries.pop_front();
    _isChanged = true;
    saveChanges();
}

void FacebookQueue::saveChanges() {
    // Reads and clears the flag in one step, so a call without a change writes nothing.
    if (!std::exchange(_isChanged, false)) return;
    std::vector<int> indices;
    std::vector<float> values;
    std::vector<std::string> names;
    for (const Entry& entry : _entries) {
        indices.push_back(entry.index);
        values.push_back(entry.value);
        names.push_back(escaped(entry.name));
    }
    settings().setText(kIndices, vector2StringNoParen(indices, kSeparator));
    settings().setText(kValues, vector2StringNoParen(values, kSeparator));
    settings().setText(kNames, vector2StringNoParen(names, kSeparator));
}

}   // namespace ad::event
