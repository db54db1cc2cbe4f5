/*
 * Turns the text of a tree file into a Tree that runs can share, or into a list of mistakes.
 * readTree() parses the XML, looks up the agent's class by name and lets a TreeReader walk the
 * root element. Nested elements become one flat list of steps, in which branches are jumps by
 * index. The readers of single elements share one ValueReader, which carries the locals and
 * whether a handler is being read, so the order of reading matters.
 */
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
    TreeReader(Mistakes& mistakes, const AgentMeta& meta, Tree& tree) :
        _mistakes(mistakes), _tree(tree), _values(mistakes, meta) {}

    // Locals come first, then handlers, then steps.
    void readRoot(const XmlElement& root) {
        auto next = root.children.begin();
        const auto end = root.children.end();
        for (; next != end && next->name == "local"; ++next) readLocal(*next);
        for (; next != end && next->name == "on"; ++next) readHandler(*next);
        // A <local> or <on> that comes too late ends up here, and readStep() refuses it as
        // misplaced.
        for (; next != end; ++next) readStep(*next, _tree.steps);
    }

private:
    // Whether an element without steps of its own is complete.
    bool isSound(const XmlElement& element) {
        for (const XmlElement& child : element.children) refuseElement(child, _mistakes);
        // Comes after the children because it sets the line back to this element, where the
        // mistakes found next belong.
        return checkAttributes(element, _mistakes);
    }

    // A local gets its first value by a step of its own, so each run begins with fresh ones.
    void readLocal(const XmlElement& element) {
        if (!isSound(element)) return;
        const std::string& typeName = *element.find("type");
        const ValueType* type = AgentMeta::findType(typeName);
        if (!type) return _mistakes.add("no type is called \"" + typeName + "\"");

        const std::string* text = element.find("value");
        const Member value = text ? _values.value(*text, *type) : type->nothing();
        // The size before push_back() is the index that this local gets, 0 for the first. Run
        // creates its locals in the same order, so the index fits there too.
        const Member local = type->local(_tree.locals.size());
        _tree.locals.push_back(type);
        // Entered only now, so a local isn't among the known ones while its own value is read.
        _values.locals[*element.find("name")] = local;
        if (value) _tree.steps.push_back({type->assignment(local, value)});
    }

    void readHandler(const XmlElement& element) {
        const std::string event = checkAttributes(element, _mistakes) ? *element.find("event") : "";
        if (!event.empty()) _values.findMethod(event);
        _values.inHandler = true;
        // Two handlers for one event share a list: the steps of the second follow those of the
        // first.
        for (const XmlElement& child : element.children) readStep(child, _tree.handlers[event]);
        _values.inHandler = false;
    }

    void readStep(const XmlElement& element, Steps& steps) {
        if (element.name == "if") return readIf(element, steps);
        const auto kind = std::ranges::find(kKinds, element.name, &Kind::element);
        if (kind == std::end(kKinds)) return refuseElement(element, _mistakes);
        if (isSound(element)) steps.push_back({(this->*kind->read)(element)});
    }

    // Lays out the condition, the steps for success, a jump, and the steps of <else>. With two
    // steps inside and one in <else>, starting at 0: the condition is 0, the steps 1 and 2, the
    // jump 3, the other step 4. The condition then fails to 4, and the jump goes to 5, past the
    // end of <else>. Steps are kept by index, as push_back() may move them.
    void readIf(const XmlElement& element, Steps& steps) {
        const size_t condition = steps.size();
        steps.push_back({checkAttributes(element, _mistakes) ? _values.condition(element, "var") : nullptr});
        // Only a last child counts as the <else> of this <if>; elsewhere readStep() refuses it.
        const bool hasElse = !element.children.empty() && element.children.back().name == "else";
        const auto end = element.children.end() - hasElse;
        for (auto child = element.children.begin(); child != end; ++child) readStep(*child, steps);

        const size_t jump = steps.size();
        steps.push_back({});
        steps[condition].otherwise = steps.size();
        if (hasElse && checkAttributes(*end, _mistakes)) {
            for (const XmlElement& child : end->children) readStep(child, steps);
        }
        steps[jump].otherwise = steps.size();
    }

    Action readCall(const XmlElement& element) {
        const Member method = _values.call(*element.find("name"), findParameters(element));
        // A method that returns a status may answer BT_RUNNING, which amounts to waiting.
        if (method && method->type() == &valueType<EBTStatus>()) refuseWaiting();
        return [method](Frame& frame) { return method->call(frame); };
    }

    Action readSet(const XmlElement& element) {
        const std::string& name = *element.find("var");
        const Member target = _values.reference(name);
        if (target && !target->isVariable()) _mistakes.add(name + " can't be set");
        if (!target || !target->isVariable()) return nullptr;

        // The variable's type decides how both the value and the operand are read.
        const ValueType& type = *target->type();
        const Member value = _values.value(*element.find("to"), type, findParameters(element));
        const auto computation = findOperator(element, kComputations, _mistakes);
        if (!computation) return type.assignment(target, value);
        return type.assignment(target, value, computation->type, _values.value(*computation->text, type));
    }

    Action readTest(const XmlElement& element) { return _values.condition(element, "var"); }

    Action readWait(const XmlElement& element) {
        refuseWaiting();
        const std::string* secondsText = element.find("seconds");
        const std::string* framesText = element.find("frames");
        const bool hasTime = secondsText || framesText;
        const bool hasCondition = element.find("until");
        // A time limit alone is enough, but a comparison has nothing to compare without "until".
        if (!hasCondition && (!hasTime || findOperator(element, kComparisons, _mistakes))) {
            _mistakes.add(hasTime ? "<wait> needs \"until\"" : "<wait> needs \"seconds\", \"frames\" or \"until\"");
        }
        const Member seconds = secondsText ? _values.value(*secondsText, valueType<float>()) : nullptr;
        const Member frames = framesText ? _values.value(*framesText, valueType<int>()) : nullptr;
        const Action until = hasCondition ? _values.condition(element, "until") : nullptr;

        return [seconds, frames, until](Frame& frame) {
            const Workspace& clock = Workspace::get();
            auto& since = frame.run.waitingSince;
            // Set when the wait is first reached and kept over the ticks, so both limits count
            // from there.
            if (!since) since = {clock.frame(), clock.seconds()};
            // As a float, like the limit: else 0.7 - 0.6 wouldn't reach 0.1.
            const auto passed = static_cast<float>(clock.seconds() - since->seconds);
            // Whichever comes first ends the wait. Reached in frame 10 with frames="3", it is over
            // in frame 13. The limits are asked for anew at each tick, so they may change
            // meanwhile, and "until" is tested only while neither has passed.
            const bool isOver = (seconds && passed >= seconds->number(frame)) ||
                                (frames && clock.frame() - since->frame >= frames->number(frame)) ||
                                (until && until(frame) == BT_SUCCESS);
            if (!isOver) return BT_RUNNING;
            // Without this the next <wait> of the run would count from the start of this one.
            since.reset();
            return BT_SUCCESS;
        };
    }

    // Run::handle() forgets its position when it returns, so steps after one that is still running
    // would never be done.
    void refuseWaiting() {
        if (_values.inHandler) _mistakes.add("an event handler can't wait");
    }

    struct Kind {
        std::string_view element;
        Action (TreeReader::*read)(const XmlElement&);
    };
    // An element added here needs an entry in kShapes as well, or checkAttributes() has no shape
    // to check it against.
    static constexpr Kind kKinds[] = {{"call", &TreeReader::readCall},
                                      {"set", &TreeReader::readSet},
                                      {"test", &TreeReader::readTest},
                                      {"wait", &TreeReader::readWait}};

    Mistakes& _mistakes;
    Tree& _tree;
    ValueReader _values;
};

}   // namespace

std::string describeStranger(const std::string& treeType, const Agent* loader) {
    // Without a loader, readTree() comes here only when the type itself is unknown.
    if (!loader) return "for " + treeType + ", which isn't registered";
    const AgentMeta* meta = AgentMeta::findClass(typeid(*loader));
    return "for " + treeType + ", loaded by " + (meta ? meta->type() : loader->GetHierarchyInfo().name);
}

TreeReading readTree(const std::string& file, const std::string& text, const Agent* loader) {
    TryStart();
    Mistakes mistakes{file};
    auto tree = std::make_shared<Tree>();
    const XmlText xml = parseXml(text);
    for (const XmlElement& root : xml.roots) {
        if (root.name != "tree") {
            refuseElement(root, mistakes);
            continue;
        }
        if (!checkAttributes(root, mistakes)) continue;
        tree->agentType = *root.find("agent");
        tree->line = root.line;
        const auto known = AgentMeta::GetAgentMetas().find(tree->agentType);
        if (known != AgentMeta::GetAgentMetas().end()) tree->fits = known->second.fits;
        if (!tree->fits || (loader && !tree->fits(*loader))) mistakes.add(describeStranger(tree->agentType, loader));
        // A tree that doesn't fit its loader is still read if its type is known, so that its other
        // mistakes are told as well.
        if (tree->fits) TreeReader(mistakes, known->second, *tree).readRoot(root);
    }
    if (!xml.error.empty()) {
        mistakes.line = xml.errorLine;
        mistakes.add(xml.error);
    }
    // One mistake is enough to give up the tree. That is why the readers may leave steps without
    // an action after a mistake: no run gets to see them.
    if (!mistakes.lines.empty()) tree = nullptr;
    return {std::move(tree), std::move(mistakes.lines)};
}

}   // namespace behaviac
