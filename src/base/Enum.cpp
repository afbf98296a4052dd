#include "base/Enum.h"

#include <charconv>

namespace Base {

static char ToLower(char letter)
{
    return letter >= 'A' && letter <= 'Z' ? char(letter + ('a' - 'A')) : letter;
}

static std::optional<int64_t> ParseNumber(std::string_view text)
{
    int64_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::vector<EnumMember> EnumInfo::MembersByUnsignedValue() const
{
    std::vector<EnumMember> members(_members.begin(), _members.end());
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
    return member == _members.end() ? ParseNumber(text) : member->value;
}

std::optional<int64_t> EnumInfo::FindIgnoringCase(std::string_view text) const
{
    for (const EnumMember& member : _members) {
        if (std::ranges::equal(std::string_view(member.name), text, {}, ToLower, ToLower))
            return member.value;
    }
    return ParseNumber(text);
}

}
