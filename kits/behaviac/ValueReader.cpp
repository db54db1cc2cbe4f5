#include "kits/behaviac/ValueReader.h"

namespace behaviac {

namespace {

constexpr std::string_view kLookUp = "var ";

std::string quoted(const std::string& text) {
    return "\"" + text + "\"";
}

// The bracket that closes the one at `open`.
size_t closingBracket(const std::string& text, size_t open) {
    int depth = 0;
    for (size_t i = open; i < text.size(); ++i) {
        if (text[i] == '[') ++depth;
        if (text[i] == ']' && --depth == 0) return i;
    }
    return std::string::npos;
}

}   // namespace

GivenParameters::GivenParameters(const XmlElement& element) {
    for (size_t i = 0; i < texts.size(); ++i) texts[i] = element.find(kParameters[i]);
}

Member ValueReader::value(const XmlElement& at, const std::string& text, const ValueType& wanted,
                          const GivenParameters& beside) {
    if (text.starts_with(kLookUp)) {
        const std::string name = text.substr(kLookUp.size());
        return convert(at, reference(at, name, beside), name, wanted);
    }
    if (!refuse(at, quoted(text), beside, 0)) return nullptr;
    const Member constant = wanted.constant(text);
    return constant ? constant : mistake(at, quoted(text) + " is no " + wanted.name());
}

// NAME, NAME PARAMETER, NAME.FIELD or NAME[INDEX]; fields and items can follow each other.
Member ValueReader::reference(const XmlElement& at, const std::string& text, const GivenParameters& beside) {
    size_t end = std::min(text.find_first_of(" .["), text.size());
    const std::string name = text.substr(0, end);
    if (end < text.size() && text[end] == ' ') {
        const std::string parameter = text.substr(end + 1);
        GivenParameters given = beside;
        if (given.texts[0]) return mistake(at, name + " has p0 twice");
        given.texts[0] = &parameter;
        return method(at, name, given);
    }

    Member member = variable(name);
    if (!member) {
        member = method(at, name, beside);
    } else if (!refuse(at, name, beside, 0)) {
        return nullptr;
    }
    while (member && end < text.size()) {
        const std::string owner = text.substr(0, end);
        const size_t start = end + 1;
        if (text[end] == '.') {
            end = std::min(text.find_first_of(".[", start), text.size());
            member = field(at, member, owner, text.substr(start, end - start));
        } else {
            const size_t close = text[end] == '[' ? closingBracket(text, end) : std::string::npos;
            if (close == std::string::npos) return mistake(at, quoted(text) + " is no name");
            member = item(at, member, owner, text.substr(start, close - start));
            end = close + 1;
        }
    }
    return member;
}

Member ValueReader::variable(const std::string& name) const {
    if (_inHandler) {
        for (size_t i = 0; i < std::tuple_size_v<Run::Parameters>; ++i) {
            const std::string number = std::to_string(i);
            if (name != "$" + number && name != "_$local_task_param_$_" + number) continue;
            return std::make_shared<CInstanceProperty<std::string>>([i](Frame& frame) { return &frame.event[i]; });
        }
    }
    if (const auto local = _locals.find(name); local != _locals.end()) return local->second;
    const auto property = _meta.properties().find(name);
    return property == _meta.properties().end() ? nullptr : property->second.bind(nullptr);
}

const CMethod* ValueReader::findMethod(const XmlElement& at, const std::string& name) {
    const auto found = _meta.methods().find(name);
    if (found != _meta.methods().end()) return &found->second;
    mistake(at, _meta.type() + " has no " + quoted(name));
    return nullptr;
}

void ValueReader::requireMethod(const XmlElement& at, const std::string& name) {
    findMethod(at, name);
}

Member ValueReader::method(const XmlElement& at, const std::string& name, const GivenParameters& given) {
    const CMethod* method = findMethod(at, name);
    if (!method) return nullptr;

    std::vector<Member> parameters;
    bool isSound = refuse(at, name, given, method->parameters.size());
    for (size_t i = 0; i < method->parameters.size(); ++i) {
        const std::string* text = i < given.texts.size() ? given.texts[i] : nullptr;
        const ValueType* type = method->parameters[i];
        if (!type && i > 0 && parameters[0]) type = parameters[0]->type()->item;
        Member parameter;
        if (text) {
            if (type) parameter = value(at, *text, *type);
            if (!type && i == 0) parameter = list(at, *text);
        } else if (type == &valueType<std::string>()) {
            parameter = type->nothing();
        } else {
            mistake(at, name + " needs p" + std::to_string(i));
        }
        isSound = isSound && parameter;
        parameters.push_back(std::move(parameter));
    }
    return isSound ? method->bind(parameters) : nullptr;
}

Member ValueReader::list(const XmlElement& at, const std::string& text) {
    if (text.starts_with(kLookUp)) {
        const Member member = reference(at, text.substr(kLookUp.size()), {});
        if (!member || (member->isVariable() && member->type()->item)) return member;
    }
    return mistake(at, quoted(text) + " is no list");
}

Member ValueReader::field(const XmlElement& at, const Member& owner, const std::string& ownerName,
                          const std::string& name) {
    const std::type_info* object = owner->type() ? owner->type()->object : nullptr;
    const AgentMeta* meta = object ? AgentMeta::findClass(*object) : nullptr;
    if (!meta) return mistake(at, ownerName + " has no " + quoted(name));
    const auto found = meta->properties().find(name);
    if (found == meta->properties().end()) return mistake(at, meta->type() + " has no " + quoted(name));
    return found->second.bind(owner);
}

Member ValueReader::item(const XmlElement& at, const Member& list, const std::string& listName,
                         const std::string& index) {
    if (!list->type() || !list->type()->item) return mistake(at, listName + " is no list");
    const ValueType& wanted = valueType<int>();
    Member position = wanted.constant(index);
    if (!position) position = convert(at, reference(at, index, {}), index, wanted);
    return position ? list->type()->itemOf(list, position) : nullptr;
}

Member ValueReader::convert(const XmlElement& at, Member member, const std::string& name, const ValueType& wanted) {
    if (!member || member->type() == &wanted) return member;
    if (member->type() && member->type()->number && wanted.number) return wanted.cast(member);
    const std::string given = member->type() ? member->type()->name() : "nothing";
    return mistake(at, name + " gives " + given + ", " + wanted.name() + " wanted");
}

Action ValueReader::condition(const XmlElement& element, const char* subject) {
    const std::string& name = *element.find(subject);
    const Member left = reference(element, name, GivenParameters(element));
    const auto comparison = findOperator(element, kComparisons, _mistakes);
    if (!left) return nullptr;
    if (!comparison) {
        const ValueType& truth = valueType<bool>();
        return convert(element, left, name, truth) ? truth.condition(left, Equal, truth.constant("true")) : nullptr;
    }
    if (!left->type()) {
        mistake(element, name + " gives nothing to compare");
        return nullptr;
    }
    const Member right = value(element, *comparison->text, *left->type());
    return right ? left->type()->condition(left, comparison->type, right) : nullptr;
}

// True when there are no parameters from this one on.
bool ValueReader::refuse(const XmlElement& at, const std::string& name, const GivenParameters& given, size_t from) {
    bool isSound = true;
    for (size_t i = from; i < given.texts.size(); ++i) {
        if (!given.texts[i]) continue;
        mistake(at, name + " takes no " + kParameters[i]);
        isSound = false;
    }
    return isSound;
}

Member ValueReader::mistake(const XmlElement& at, const std::string& what) {
    _mistakes.add(at, what);
    return nullptr;
}

}   // namespace behaviac
