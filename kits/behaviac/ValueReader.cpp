/*
 * Turns the texts of a tree file into members and conditions that are evaluated later, against a
 * frame. value() takes a constant or, after "var ", hands the name to reference(), which finds a
 * variable or a method and then walks along its fields and items. Parameters and indexes lead back
 * into the same methods, so names can nest. A null result means that the shared list already has a
 * mistake for it. Set locals and inHandler before reading, as names are looked up at once.
 */
#include "kits/behaviac/ValueReader.h"

namespace behaviac {

namespace {

constexpr std::string_view kLookUp = "var ";

// A name can hold others, which are read by recursion: a damaged file must not nest them without end.
constexpr size_t kLongestName = 2000;

std::string quoted(const std::string& text) {
    return "\"" + text + "\"";
}

// The bracket that closes the one at `open`.
size_t closingBracket(const std::string& text, size_t open) {
    // In "A[B[1]]" from position 1 the depth goes 1, 2, 1, 0, so the answer is 6 and not the inner
    // bracket at 5.
    int depth = 0;
    for (size_t i = open; i < text.size(); ++i) {
        if (text[i] == '[') ++depth;
        if (text[i] == ']' && --depth == 0) return i;
    }
    return std::string::npos;
}

}   // namespace

// Entry i belongs to kParameters[i]. The entries are pointers and copy no text, so the element's
// texts must outlive them.
GivenParameters findParameters(const XmlElement& element) {
    GivenParameters given;
    std::ranges::transform(kParameters, given.begin(), [&](const char* name) { return element.find(name); });
    return given;
}

Member ValueReader::value(const std::string& text, const ValueType& wanted, const GivenParameters& beside) {
    if (text.starts_with(kLookUp)) {
        const std::string name = text.substr(kLookUp.size());
        return convert(reference(name, beside), name, wanted);
    }
    // A constant takes no parameters, so one beside it is a mistake and isn't just ignored.
    if (!refuse(beside, 0, quoted(text))) return nullptr;
    const Member constant = wanted.constant(text);
    return constant ? constant : mistake(quoted(text) + " is no " + wanted.name());
}

// NAME, NAME PARAMETER, NAME.FIELD or NAME[INDEX]; fields and items can follow each other.
Member ValueReader::reference(const std::string& text, const GivenParameters& beside) {
    if (text.size() > kLongestName) return mistake("a name is too long");
    // With "Target.Items[2]", end is 6 at first; the loop below reads the field up to 12, then the
    // item up to its bracket at 14, and stops at 15, the size.
    size_t end = std::min(text.find_first_of(" .["), text.size());
    const std::string name = text.substr(0, end);
    if (end < text.size() && text[end] == ' ') {
        // All that follows the space is the text of p0, dots and brackets included, so no field or
        // item can follow such a call. given[0] points at this local string, which lives until
        // call() has returned.
        const std::string parameter = text.substr(end + 1);
        GivenParameters given = beside;
        if (std::exchange(given[0], &parameter)) return mistake(name + " has p0 twice");
        return call(name, given);
    }

    Member member = variable(name);
    // A variable hides a method of the same name, and only a method may have parameters beside it.
    if (member && !refuse(beside, 0, name)) return nullptr;
    if (!member) member = call(name, beside);
    while (member && end < text.size()) {
        const std::string owner = text.substr(0, end);
        const size_t start = end + 1;
        if (text[end] == '.') {
            end = std::min(text.find_first_of(".[", start), text.size());
            member = field(member, owner, text.substr(start, end - start));
        } else {
            // Behind an item only a dot or another bracket may follow: "A[0]x" is refused here,
            // and so is a bracket that never closes.
            const size_t close = text[end] == '[' ? closingBracket(text, end) : std::string::npos;
            if (close == std::string::npos) return mistake(quoted(text) + " is no name");
            member = item(member, owner, text.substr(start, close - start));
            end = close + 1;
        }
    }
    return member;
}

Member ValueReader::variable(const std::string& name) const {
    // In a handler "$0" is the event's first parameter, as a string. These names come before
    // locals, and locals before properties.
    for (size_t i = 0; inHandler && i < std::tuple_size_v<Run::Parameters>; ++i) {
        const std::string number = std::to_string(i);
        if (name != "$" + number && name != "_$local_task_param_$_" + number) continue;
        return std::make_shared<CInstanceProperty<std::string>>([i](Frame& frame) { return &frame.event[i]; });
    }
    if (const auto local = locals.find(name); local != locals.end()) return local->second;
    const auto property = _meta.properties().find(name);
    return property == _meta.properties().end() ? nullptr : property->second(nullptr);
}

const CMethod* ValueReader::findMethod(const std::string& name) {
    const auto found = _meta.methods().find(name);
    return found != _meta.methods().end() ? &found->second : mistake(_meta.type() + " has no " + quoted(name));
}

Member ValueReader::call(const std::string& name, const GivenParameters& given) {
    const CMethod* method = findMethod(name);
    if (!method) return nullptr;

    std::vector<Member> parameters;
    // The loop goes on after a mistake, so that one reading lists the mistakes of all parameters.
    bool isSound = refuse(given, method->parameters.size(), name);
    for (size_t i = 0; i < method->parameters.size(); ++i) {
        const std::string* text = i < given.size() ? given[i] : nullptr;
        const ValueType* type = method->parameters[i];
        // A null type stands for a list at p0, and for an item of that list further on: when p0 is
        // a vector<int>, p1 is read as int. If p0 failed, the type stays null and a given p1 adds
        // no mistake of its own.
        if (!type && i > 0 && parameters[0]) type = parameters[0]->type()->item;
        Member parameter;
        if (text) {
            if (type) parameter = value(*text, *type);
            if (!type && i == 0) parameter = list(*text);
        } else if (type == &valueType<std::string>()) {
            parameter = type->nothing();
        } else {
            mistake(name + " needs p" + std::to_string(i));
        }
        isSound = isSound && parameter;
        parameters.push_back(std::move(parameter));
    }
    return isSound ? method->bind(parameters) : nullptr;
}

Member ValueReader::list(const std::string& text) {
    if (!text.starts_with(kLookUp)) return mistake(quoted(text) + " is no list");
    const Member member = reference(text.substr(kLookUp.size()));
    // A null member has its mistake already. isVariable() is asked before type() is followed, as
    // type() can be null.
    const bool isNone = member && !(member->isVariable() && member->type()->item);
    return isNone ? mistake(quoted(text) + " is no list") : member;
}

Member ValueReader::field(const Member& owner, const std::string& ownerName, const std::string& name) {
    const std::type_info* record = owner->type() ? owner->type()->record : nullptr;
    const AgentMeta* meta = record ? AgentMeta::findClass(*record) : nullptr;
    if (!meta || meta->fits) return mistake(ownerName + " has no " + quoted(name));   // trees know no other agents
    const auto found = meta->properties().find(name);
    return found != meta->properties().end() ? found->second(owner) : mistake(meta->type() + " has no " + quoted(name));
}

Member ValueReader::item(const Member& list, const std::string& listName, const std::string& index) {
    if (!list->isVariable() || !list->type()->item) return mistake(listName + " is no list");
    const ValueType& wanted = valueType<int>();
    // An index is a number or a bare name, without "var ": in "Items[Next]" the constant fails
    // silently, then Next is looked up and cast to int if it is another kind of number.
    Member position = wanted.constant(index);
    if (!position) position = convert(reference(index), index, wanted);
    return position ? list->type()->itemOf(list, position) : nullptr;
}

Member ValueReader::convert(Member member, const std::string& name, const ValueType& wanted) {
    if (!member || member->type() == &wanted) return member;
    if (member->type() && member->type()->number && wanted.number) return wanted.cast(member);
    const std::string given = member->type() ? member->type()->name() : "nothing";
    return mistake(name + " gives " + given + ", " + wanted.name() + " wanted");
}

Action ValueReader::condition(const XmlElement& element, const char* subject) {
    const std::string& name = *element.find(subject);
    const auto comparison = findOperator(element, kComparisons, _mistakes);
    const Member left = reference(name, findParameters(element));
    if (!left) return nullptr;

    // The right side is read as the left's type, so beside a float "3" is a float too. Without a
    // comparison, or when the left gives nothing, the wanted type is bool.
    const ValueType& type = comparison && left->type() ? *left->type() : valueType<bool>();
    const Member right = comparison ? value(*comparison->text, type) : type.constant("true");
    if (!right || !convert(left, name, type)) return nullptr;
    return type.condition(left, comparison ? comparison->type : EOperatorType::Equal, right);
}

// True when there are no parameters from this one on.
bool ValueReader::refuse(const GivenParameters& given, size_t from, const std::string& name) {
    // The list may hold earlier mistakes, so its length is compared with what it was.
    const size_t known = _mistakes.lines.size();
    for (size_t i = from; i < given.size(); ++i) {
        if (given[i]) mistake(name + " takes no " + kParameters[i]);
    }
    return _mistakes.lines.size() == known;
}

std::nullptr_t ValueReader::mistake(const std::string& what) {
    _mistakes.add(what);
    return nullptr;
}

}   // namespace behaviac
