#pragma once

#include "kits/behaviac/AgentMeta.h"
#include "kits/behaviac/TreeFormat.h"

#include <unordered_map>

namespace behaviac {

// The texts of a call's parameters, from p0; null where one is left out.
struct GivenParameters {
    GivenParameters() = default;
    explicit GivenParameters(const XmlElement& element);

    std::array<const std::string*, kParameters.size()> texts{};
};

// Finds out what the texts in a tree file stand for: a value written down, or after "var " the name of a
// local, a field or a method. Each result is null after a mistake, which is then on the list.
class ValueReader {
public:
    ValueReader(Mistakes& mistakes, const AgentMeta& meta) : _mistakes(mistakes), _meta(meta) {}

    void addLocal(const std::string& name, Member local) { _locals[name] = std::move(local); }

    // In an event's handler its parameters are known too.
    void setInHandler(bool inHandler) { _inHandler = inHandler; }
    bool isInHandler() const { return _inHandler; }

    // Parameters beside a text are those of the method that it names.
    Member value(const XmlElement& at, const std::string& text, const ValueType& wanted,
                 const GivenParameters& beside = {});
    Member reference(const XmlElement& at, const std::string& text, const GivenParameters& beside);
    Member method(const XmlElement& at, const std::string& name, const GivenParameters& given);
    void requireMethod(const XmlElement& at, const std::string& name);

    // The element's condition on what its attribute `subject` names.
    Action condition(const XmlElement& element, const char* subject);

private:
    const CMethod* findMethod(const XmlElement& at, const std::string& name);
    Member variable(const std::string& name) const;
    Member field(const XmlElement& at, const Member& owner, const std::string& ownerName, const std::string& name);
    Member item(const XmlElement& at, const Member& list, const std::string& listName, const std::string& index);
    Member list(const XmlElement& at, const std::string& text);
    Member convert(const XmlElement& at, Member member, const std::string& name, const ValueType& wanted);
    bool refuse(const XmlElement& at, const std::string& name, const GivenParameters& given, size_t from);
    Member mistake(const XmlElement& at, const std::string& what);

    Mistakes& _mistakes;
    const AgentMeta& _meta;
    std::unordered_map<std::string, Member> _locals;
    bool _inHandler = false;
};

}   // namespace behaviac
