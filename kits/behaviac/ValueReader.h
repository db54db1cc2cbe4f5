#pragma once

#include "kits/behaviac/AgentMeta.h"
#include "kits/behaviac/TreeFormat.h"

#include <unordered_map>

namespace behaviac {

// The texts of a call's parameters, from p0; null where one is left out.
using GivenParameters = std::array<const std::string*, kParameters.size()>;
GivenParameters findParameters(const XmlElement& element);

// Finds out what the texts in a tree file stand for: a value written down, or after "var " the name of a
// local, a field or a method. Each result is null after a mistake, which is then on the list.
class ValueReader {
public:
    ValueReader(Mistakes& mistakes, const AgentMeta& meta) : _mistakes(mistakes), _meta(meta) {}

    std::unordered_map<std::string, Member> locals;
    bool inHandler = false;   // the parameters of the event are known too

    // Parameters beside a text are those of the method that it names.
    Member value(const std::string& text, const ValueType& wanted, const GivenParameters& beside = {});
    Member reference(const std::string& text, const GivenParameters& beside = {});
    Member call(const std::string& method, const GivenParameters& given);
    const CMethod* findMethod(const std::string& name);

    // The element's condition on what its attribute `subject` names.
    Action condition(const XmlElement& element, const char* subject);

private:
    Member variable(const std::string& name) const;
    Member field(const Member& owner, const std::string& ownerName, const std::string& name);
    Member item(const Member& list, const std::string& listName, const std::string& index);
    Member list(const std::string& text);
    Member convert(Member member, const std::string& name, const ValueType& wanted);
    bool refuse(const GivenParameters& given, size_t from, const std::string& name);
    std::nullptr_t mistake(const std::string& what);

    Mistakes& _mistakes;
    const AgentMeta& _meta;
};

}   // namespace behaviac
