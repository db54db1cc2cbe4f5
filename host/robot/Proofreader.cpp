/*
 * Checks whether the labels of a screen and of the overlay fit their places, both with the text
 * they show and with its translations. proofread collects the labels, and Proofreader::read takes
 * them one by one: it makes the label visible, measures what lies around it, then sets one
 * translation after another and judges each against that same measure. The findings gather in a
 * set and are thrown together as one Failure. All this happens on the live nodes, so text and
 * visibility must be back in place before the next label is read.
 */
#include "host/robot/Proofreader.h"

#include "engine/app/Stage.h"
#include "engine/base/Text.h"
#include "engine/controls/Control.h"
#include "engine/controls/EditBox.h"
#include "engine/files/Files.h"
#include "engine/nodes/Layer.h"
#include "engine/sprites/NineSlice.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "host/robot/Robot.h"
#include "host/robot/Sight.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <numeric>
#include <optional>
#include <set>

using namespace engine;

namespace robot {
namespace {

constexpr char kTable[] = "ZyrLocalization.plist";
constexpr std::string_view kPlayerName = "@name@", kWidestName = "WWWWWWWWWW";
constexpr float kMargin = 8;       // between words and the side of their picture
constexpr float kLeading = 0.3f;   // of the font's size: what a line leaves empty above and below its letters

// Numbers, times and signs are the same in all languages.
bool hasWords(const std::string& text) {
    // Counts bytes, not letters: "x5" has one and is left out, while a lone "é" has two in UTF-8
    // and passes. The uint8_t matters, as isalpha is undefined for negative values.
    return std::ranges::count_if(text, [](uint8_t c) { return std::isalpha(c) || c >= 0x80; }) > 1;
}

// Whether it is that text, with whatever name in it.
bool reads(const std::string& shown, const std::string& text) {
    const size_t name = text.find(kPlayerName);
    if (name == text.npos) return shown == text;
    // Only what stands around the name is compared: "Hi Bob!" reads "Hi @name@!", since it starts
    // with "Hi " and ends with "!".
    return shown.starts_with(text.substr(0, name)) && shown.ends_with(text.substr(name + kPlayerName.size()));
}

Rect inset(const Rect& box, float x, float y) {
    // The margin goes off both sides: a box 100 wide with x = 8 starts 8 further in and is 84
    // wide.
    return {box.origin + Vec2(x, y), box.size - Size(2 * x, 2 * y)};
}

bool holds(const Rect& outer, const Rect& inner) {
    // Two opposite corners are enough, as the sides run along the axes.
    return outer.contains(inner.origin) && outer.contains({inner.right(), inner.top()});
}

// Of a label only its letters count.
Rect placeOf(const Node* node) {
    const auto* label = dynamic_cast<const Label*>(node);
    if (!label) return node->boxInWorld();
    // With a font of size 20, 6 are taken off above and 6 below. Otherwise lines set closely would
    // seem to touch though their letters don't.
    return label->boxInWorld(inset(label->getTextBox(), 0, kLeading * label->getFontSize()));
}

template <class... Classes> bool isOneOf(const Node* node) {
    return (dynamic_cast<const Classes*>(node) || ...);
}

bool takesRoom(const Node* node) {
    const auto* label = dynamic_cast<const Label*>(node);
    return label ? !label->getString().empty() : isOneOf<Control>(node);
}

// Also true for the ancestor itself. A walk past the root ends at null, which means no.
bool isWithin(const Node* node, const Node* ancestor) {
    while (node && node != ancestor) node = node->getParent();
    return node;
}

void collectLabels(Node* node, std::vector<Label*>& labels) {
    // An edit box is left out with all its children, as its text is typed and not taken from the
    // table. A null screen or overlay adds nothing.
    if (!node || isOneOf<EditBox>(node)) return;
    if (auto* label = dynamic_cast<Label*>(node); label && hasWords(label->getString())) labels.push_back(label);
    for (Node* child : node->getChildren()) collectLabels(child, labels);
}

// Shows a node while it lives, with the panel that it is hidden in.
class Unveiled {
public:
    explicit Unveiled(Node* node) {
        for (; node; node = node->getParent())
            if (!node->isVisible()) _hidden.push_back(node);
        // Only what was hidden is remembered, so the destructor hides just these again, on
        // whichever way read is left.
        for (Node* hidden : _hidden) hidden->setVisible(true);
    }
    ~Unveiled() {
        for (Node* hidden : _hidden) hidden->setVisible(false);
    }

    // True if the node itself was hidden while everything above it was visible.
    bool isOnly(const Node* node) const { return _hidden.size() == 1 && _hidden[0] == node; }

private:
    std::vector<Node*> _hidden;
};

class Proofreader {
public:
    std::set<std::string> findings;

    void read(Label& label) {
        const Unveiled unveiled(&label);
        if (unveiled.isOnly(&label)) return;   // something else has its place now
        // Must come after the unveiling, or a label in a hidden panel would be missing. It is
        // taken anew each time, because every label unveils something else.
        _nodes = nodesInSight();
        if (std::ranges::count(_nodes, &label) == 0 || placeOf(&label).size.width < 1) return;

        // Measured once, before the text changes: each translation has to fit among the neighbours
        // as they stand now.
        const Surroundings around = surroundingsOf(label);
        judge(label, around);
        const std::string shown = label.getString();
        const Translations translations = translationsOf(shown);
        if (translations.empty())
            note(label, "is no text of the game's table");
        else if (const std::string missing = missingIn(translations); !missing.empty())
            note(label, "lacks" + missing);
        // Such a label's frame was made to measure for this one text.
        if (label.getOverflow() == Label::Overflow::resizeHeight) return;
        for (const auto& [language, text] : translations) {
            // note quotes the label's current string, so a finding from here shows the translation
            // that doesn't fit, not the text on the screen.
            label.setString(text);
            judge(label, around);
        }
        // The screen goes on using this label, and it may be a neighbour of labels that are read
        // later.
        label.setString(shown);
    }

private:
    struct Surroundings {
        std::optional<Rect> picture;
        std::vector<Rect> neighbours;
    };

    using Translations = std::multimap<std::string, std::string>;   // by language

    Translations translationsOf(const std::string& shown) const {
        Translations translations;
        for (const auto& [key, texts] : _table) {
            // The shown text is the only clue to the key. If two keys read the same, both match
            // and the translations of both are tried, so a language can occur twice.
            if (!reads(shown, zyream::LocalizationMgr::getInstance()->getString(key, kTable))) continue;
            for (const auto& [language, text] : texts.toDict())
                translations.emplace(language, replaceAll(text.toText(), kPlayerName, kWidestName));
        }
        return translations;
    }

    // The languages that other texts have.
    std::string missingIn(const Translations& translations) const {
        std::set<std::string> missing;
        for (const auto& [key, texts] : _table) {
            // If other texts have "de" and "fr" but this one only "de", the result is " fr". The
            // space lets it follow "lacks" directly.
            for (const auto& [language, text] : texts.toDict())
                if (!translations.contains(language)) missing.insert(' ' + language);
        }
        return std::accumulate(missing.begin(), missing.end(), std::string());
    }

    void judge(const Label& label, const Surroundings& around) {
        const Rect place = placeOf(&label);
        const auto isTouched = [&](const Rect& neighbour) { return neighbour.intersects(place); };
        if (label.cutsAWord()) note(label, "breaks inside a word");
        if (!holds(stage().getVisibleRect(), place)) note(label, "leaves the window");
        // The margin counts only at the left and right. Above and below, the letters may reach the
        // picture's edge.
        if (around.picture && !holds(inset(*around.picture, kMargin, 0), place)) note(label, "leaves its picture");
        if (std::ranges::any_of(around.neighbours, isTouched)) note(label, "runs into a neighbour");
    }

    Surroundings surroundingsOf(const Label& label) const {
        const Node* picture = pictureUnder(&label);
        // Without a picture there are no neighbours either, and judge is left with the word breaks
        // and the window.
        if (!picture) return {};
        Surroundings around{picture->boxInWorld(), {}};
        for (const Node* node : _nodes) {
            // Leaves out the label itself, the controls it is part of, and whatever lies on
            // another picture.
            if (!takesRoom(node) || isWithin(&label, node) || pictureUnder(node) != picture) continue;
            // What lies under the label's middle is a button for it, or words that take turns with it.
            if (!placeOf(node).contains(placeOf(&label).center())) around.neighbours.push_back(placeOf(node));
        }
        return around;
    }

    // The last one that is drawn behind the node's middle.
    const Node* pictureUnder(const Node* node) const {
        const Vec2 middle = placeOf(node).center();
        const Node* picture = nullptr;
        for (const Node* behind : _nodes) {
            // What follows is drawn over the node. Up to here each match replaces the one before,
            // so the nearest picture behind it remains.
            if (behind == node) break;
            // A node's own children may be drawn before it, but they are no background for it.
            if (isOneOf<Sprite, NineSlice, ColorLayer>(behind) && !isWithin(behind, node) &&
                behind->boxInWorld().contains(middle))
                picture = behind;
        }
        return picture;
    }

    void note(const Label& label, const std::string& finding) {
        // Line breaks are written out, so that each finding stays on one line of the list.
        findings.insert("\"" + replaceAll(label.getString(), "\n", "\\n") + "\" " + finding);
    }

    const Dict _table = plist::read(kTable);
    std::vector<Node*> _nodes;   // in the order of drawing
};

}   // namespace

void proofread(Node* screen) {
    std::vector<Label*> labels;
    collectLabels(screen, labels);
    collectLabels(stage().overlay(), labels);
    Proofreader proofreader;
    for (Label* label : labels) proofreader.read(*label);

    std::string reason;
    // All labels have been read by now, so one failure lists everything, sorted and without
    // repeats.
    for (const std::string& finding : proofreader.findings) reason += (reason.empty() ? "" : "\n  ") + finding;
    if (!reason.empty()) throw Robot::Failure{reason};
}

}   // namespace robot
