/*
 * Looks up an enumeration's members by scanning its table from the front, so where two members
 * share a value, the first declared gives the name.
 */
#include "base/Enum.h"

#include "base/Text.h"

namespace Base {

std::vector<EnumMember> EnumInfo::MembersByUnsignedValue() const
{
    std::vector<EnumMember> members(_members.begin(), _members.end());
    // As an unsigned number -1 becomes the largest of 64 bits, so it sorts after 1 and 2.
    std::ranges::sort(members, {}, [](const EnumMember& member) { return uint64_t(member.value); });
    return members;
}

std::string EnumInfo::NameOf(int64_t value) const
{
    auto member = std::ranges::find(_members, value, &EnumMember::value);
    return member == _members.end() ? std::to_string(value) : member->name;
}

bool EnumInfo::Has(int64_t value) const
{
    return std::ranges::find(_members, value, &EnumMember::value) != _members.end();
}

std::optional<int64_t> EnumInfo::Find(std::string_view text) const
{
    auto member = std::ranges::find(_members, text, &EnumMember::name);
    return member == _members.end() ? ParseNumber<int64_t>(text) : member->value;
}

std::optional<int64_t> EnumInfo::FindIgnoringCase(std::string_view text) const
{
    for (const EnumMember& member : _members) {
        if (EqualsIgnoringCase(member.name, text))
            return member.value;
    }
    // Reached only when no name matched, so a name wins over a number.
    return ParseNumber<int64_t>(text);
}

}
