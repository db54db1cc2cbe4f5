#include "host/robot/Sight.h"

#include "engine/app/Stage.h"
#include "engine/controls/Control.h"
#include "engine/controls/EditBox.h"
#include "engine/controls/ScrollView.h"
#include "engine/text/Label.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"
#include "game/zyream/reader/NamePort.h"

#include <algorithm>
#include <functional>
#include <map>
#include <optional>

namespace robot {
namespace {

std::optional<engine::Rect> common(const engine::Rect& a, const engine::Rect& b) {
    const engine::Vec2 low(std::max(a.left(), b.left()), std::max(a.bottom(), b.bottom()));
    const engine::Vec2 high(std::min(a.right(), b.right()), std::min(a.top(), b.top()));
    if (low.x > high.x || low.y > high.y) return std::nullopt;
    return engine::Rect(low, engine::Size(high - low));
}

struct Named {
    engine::WeakPtr<engine::Node> node;
    std::vector<std::string> names;
};

// The names that nodes have in scene files, by their serials.
std::map<uint32_t, Named>& sceneNames() {
    static std::map<uint32_t, Named> names;
    return names;
}

// By which names a script may call a node. Whatever else gives names to nodes belongs here.
std::vector<std::string> keysOf(const engine::Node* node) {
    std::vector<std::string> keys;
    if (const auto found = sceneNames().find(node->getSerial()); found != sceneNames().end())
        keys = found->second.names;
    if (!node->getName().empty()) keys.push_back(node->getName());
    return keys;
}

std::string textOf(const engine::Node* node) {
    if (auto* label = dynamic_cast<const engine::Label*>(node)) return label->getString();
    if (auto* box = dynamic_cast<const engine::EditBox*>(node)) return box->getText();
    return {};
}

// Gets a node that isn't hidden, and the part of it that can be seen, if any.
using Visit = std::function<void(engine::Node*, std::optional<engine::Rect>)>;

// Visits a node and its children in drawing order. `window` is the part of the screen that its ancestors leave open.
void walk(engine::Node* node, engine::Rect window, const Visit& visit) {
    if (!node->isVisible()) return;
    const auto* scroll = dynamic_cast<engine::ScrollView*>(node);
    if (scroll && scroll->isClipping()) {
        const auto rest = common(window, scroll->viewRectInWorld());
        if (!rest) return;
        window = *rest;
    }

    const auto add = [&] {
        visit(node, node->getDisplayedOpacity() > 0 ? common(window, node->boxInWorld()) : std::nullopt);
    };
    bool added = false;
    for (engine::Node* child : node->getChildren()) {
        if (child->getLocalZ() >= 0 && !added) {
            add();
            added = true;
        }
        walk(child, window, visit);
    }
    if (!added) add();
}

void walkScreen(const Visit& visit) {
    const engine::Rect window = engine::stage().getVisibleRect();
    if (engine::Node* scene = engine::stage().scene()) walk(scene, window, visit);
    walk(engine::stage().overlay(), window, visit);
}

}   // namespace

bool Thing::hasKey(std::string_view key) const {
    return std::ranges::find(keys, key) != keys.end();
}

void learnNames() {
    sceneNames().clear();
    zyream::NamePort::plug().named = [](engine::Node* node, const std::string& key, const std::string& member) {
        for (const std::string& name : {key, member}) {
            if (name.empty()) continue;
            Named& named = sceneNames()[node->getSerial()];
            named.node = node;
            named.names.push_back(name);
        }
    };
}

void forgetEndedNodes() {
    std::erase_if(sceneNames(), [](const auto& entry) { return !entry.second.node; });
}

std::vector<Thing> look() {
    std::vector<Thing> things;
    walkScreen([&](engine::Node* node, std::optional<engine::Rect> seen) {
        if (dynamic_cast<zyream::QxBlockTouchLayer*>(node))
            for (Thing& behind : things) behind.isCovered = true;
        if (!seen) return;
        Thing thing{keysOf(node), textOf(node), *seen, dynamic_cast<engine::Control*>(node) != nullptr};
        if (thing.isButton || !thing.keys.empty() || !thing.text.empty()) things.push_back(std::move(thing));
    });
    std::reverse(things.begin(), things.end());
    return things;
}

std::vector<engine::Node*> nodesInSight() {
    std::vector<engine::Node*> nodes;
    walkScreen([&](engine::Node* node, std::optional<engine::Rect> seen) {
        if (seen) nodes.push_back(node);
    });
    return nodes;
}

bool means(const std::string& word, const Thing& thing) {
    return thing.hasKey(word) || thing.text.find(word) != std::string::npos;
}

}   // namespace robot
