#include "kits/behaviac/TreeReader.h"

#include "kits/behaviac/AgentMeta.h"
#include "kits/behaviac/TreeFormat.h"
#include "kits/behaviac/ValueReader.h"
#include "kits/behaviac/Workspace.h"

namespace behaviac {

namespace {

// Turns the elements of one file into steps. After a mistake it goes on, to find the others too.
class TreeReader {
public:
    explicit TreeReader(Mistakes& mistakes, const AgentMeta& meta, Tree& tree) :
        _mistakes(mistakes), _tree(tree), _values(mistakes, meta) {}

    void readRoot(const XmlElement& root) {
        // Locals, then handlers, then steps.
        size_t stage = 0;
        for (const XmlElement& element : root.children) {
            const size_t itsStage = element.name == "local" ? 0 : element.name == "on" ? 1 : 2;
            if (itsStage < stage) {
                misplaced(element);
                continue;
            }
            stage = itsStage;
            if (stage == 0) {
                readLocal(element);
            } else if (stage == 1) {
                readHandler(element);
            } else {
                readStep(element, _tree.steps);
            }
        }
    }

private:
    void misplaced(const XmlElement& element) {
        const std::string tag = "<" + element.name + ">";
        _mistakes.add(element,
                      findShape(element.name) ? tag + " is in the wrong place" : "no element is called " + tag);
    }

    // Whether an element without steps of its own is complete.
    bool isSound(const XmlElement& element) {
        for (const XmlElement& child : element.children) misplaced(child);
        return checkShape(element, _mistakes);
    }

    // A local gets its first value by a step of its own, so each run begins with fresh ones.
    void readLocal(const XmlElement& element) {
        if (!isSound(element)) return;
        const std::string& typeName = *element.find("type");
        const ValueType* type = AgentMeta::findType(typeName);
        if (!type) return _mistakes.add(element, "no type is called \"" + typeName + "\"");

        const std::string* text = element.find("value");
        const Member value = text ? _values.value(element, *text, *type) : type->nothing();
        const Member local = type->local(_tree.locals.size());
        _tree.locals.push_back(type);
        _values.addLocal(*element.find("name"), local);
        if (value) _tree.steps.push_back({type->assignment(local, value, Add, nullptr)});
    }

    void readHandler(const XmlElement& element) {
        if (checkShape(element, _mistakes)) _values.requireMethod(element, *element.find("event"));
        const std::string* event = element.find("event");
        Steps& steps = _tree.handlers[event ? *event : ""];
        _values.setInHandler(true);
        for (const XmlElement& child : element.children) readStep(child, steps);
        _values.setInHandler(false);
    }

    void readStep(const XmlElement& element, Steps& steps) {
        if (element.name == "if") return readIf(element, steps);
        Action action;
        if (element.name == "call") {
            if (isSound(element)) action = readCall(element);
        } else if (element.name == "set") {
            if (isSound(element)) action = readSet(element);
        } else if (element.name == "test") {
            if (isSound(element)) action = _values.condition(element, "var");
        } else if (element.name == "wait") {
            if (isSound(element)) action = readWait(element);
        } else {
            misplaced(element);
        }
        steps.push_back({std::move(action)});
    }

    void readIf(const XmlElement& element, Steps& steps) {
        const size_t condition = steps.size();
        steps.push_back({checkShape(element, _mistakes) ? _values.condition(element, "var") : nullptr});

        const bool hasElse = !element.children.empty() && element.children.back().name == "else";
        const size_t count = element.children.size() - hasElse;
        for (size_t i = 0; i < count; ++i) readStep(element.children[i], steps);
        if (!hasElse) {
            steps[condition].otherwise = steps.size();
            return;
        }

        const XmlElement& otherwise = element.children.back();
        checkShape(otherwise, _mistakes);
        const size_t jump = steps.size();
        steps.push_back({});
        steps[condition].otherwise = steps.size();
        for (const XmlElement& child : otherwise.children) readStep(child, steps);
        steps[jump].otherwise = steps.size();
    }

    Action readCall(const XmlElement& element) {
        const Member method = _values.method(element, *element.find("name"), GivenParameters(element));
        if (!method) return nullptr;
        if (_values.isInHandler() && method->type() == &valueType<EBTStatus>()) cantWait(element);
        return [method](Frame& frame) { return method->call(frame); };
    }

    Action readSet(const XmlElement& element) {
        const Member target = _values.reference(element, *element.find("var"), {});
        if (!target) return nullptr;
        if (!target->isVariable()) {
            _mistakes.add(element, *element.find("var") + " can't be set");
            return nullptr;
        }
        const ValueType& type = *target->type();
        const Member value = _values.value(element, *element.find("to"), type, GivenParameters(element));
        const auto computation = findOperator(element, kComputations, _mistakes);
        const Member operand = computation ? _values.value(element, *computation->text, type) : nullptr;
        if (!value || (computation && !operand)) return nullptr;
        return type.assignment(target, value, computation ? computation->type : Add, operand);
    }

    Action readWait(const XmlElement& element) {
        if (_values.isInHandler()) cantWait(element);
        checkWait(element);
        const std::string* seconds = element.find("seconds");
        const std::string* frames = element.find("frames");
        const Member forSeconds = seconds ? _values.value(element, *seconds, valueType<float>()) : nullptr;
        const Member forFrames = frames ? _values.value(element, *frames, valueType<int>()) : nullptr;
        const Action until = element.find("until") ? _values.condition(element, "until") : nullptr;
        if (!until && !forSeconds && !forFrames) return nullptr;

        return [=](Frame& frame) {
            const Workspace& clock = Workspace::get();
            auto& since = frame.run.waitingSince;
            if (!since) since = {clock.frame(), clock.seconds()};
            // As floats, like the limit: else 0.7 - 0.6 wouldn't reach 0.1.
            const bool over = (forSeconds && static_cast<float>(clock.seconds() - since->seconds) >=
                                                 static_cast<float>(forSeconds->number(frame))) ||
                              (forFrames && clock.frame() - since->frame >= forFrames->number(frame)) ||
                              (until && until(frame) == BT_SUCCESS);
            if (!over) return BT_RUNNING;
            since.reset();
            return BT_SUCCESS;
        };
    }

    void checkWait(const XmlElement& element) {
        const bool hasTime = element.find("seconds") || element.find("frames");
        if (element.find("until") || (hasTime && !findOperator(element, kComparisons, _mistakes))) return;
        _mistakes.add(element,
                      hasTime ? "<wait> needs \"until\"" : "<wait> needs \"seconds\", \"frames\" or \"until\"");
    }

    void cantWait(const XmlElement& element) { _mistakes.add(element, "an event handler can't wait"); }

    Mistakes& _mistakes;
    Tree& _tree;
    ValueReader _values;
};

}   // namespace

std::string describeStranger(const std::string& treeType, const Agent* loader) {
    if (!loader) return "for " + treeType + ", which isn't registered";
    const AgentMeta* meta = AgentMeta::findClass(typeid(*loader));
    return "for " + treeType + ", loaded by " + (meta ? meta->type() : loader->GetHierarchyInfo().name);
}

TreeReading readTree(const std::string& file, const std::string& text, const Agent* loader) {
    TryStart();
    Mistakes mistakes(file);
    auto tree = std::make_shared<Tree>();
    const XmlText xml = parseXml(text);
    for (const XmlElement& root : xml.roots) {
        if (root.name != "tree") mistakes.add(root, "<tree> wanted, not <" + root.name + ">");
        if (root.name != "tree" || !checkShape(root, mistakes)) continue;

        tree->agentType = *root.find("agent");
        tree->line = root.line;
        const auto known = AgentMeta::GetAgentMetas().find(tree->agentType);
        const bool isKnown = known != AgentMeta::GetAgentMetas().end() && known->second.fits;
        if (!isKnown || (loader && !known->second.fits(*loader))) {
            mistakes.add(root, describeStranger(tree->agentType, loader));
        }
        if (!isKnown) continue;
        tree->fits = known->second.fits;
        TreeReader(mistakes, known->second, *tree).readRoot(root);
    }
    if (!xml.error.empty()) mistakes.add(xml.errorLine, xml.error);
    if (!mistakes.lines.empty()) return {nullptr, std::move(mistakes.lines)};
    return {std::move(tree), {}};
}

}   // namespace behaviac
