#pragma once

#include "base/Enum.h"

namespace Base {

// The first entry that meets the condition, or none.
template <class Entries, class Condition>
auto FindFirst(Entries& entries, Condition condition) -> decltype(&*entries.begin())
{
    for (auto& entry : entries) {
        if (std::invoke(condition, entry))
            return &entry;
    }
    return nullptr;
}

// The row of a table that was written for this key. Without one an error names the key.
template <class Rows, class Key, class Member> const auto& RowOf(const Rows& rows, Key key, Member member)
{
    for (const auto& row : rows) {
        if (std::invoke(member, row) == key)
            return row;
    }
    throw std::out_of_range(fmt::format("no row was written for {}", NameOf(key)));
}

// The first entry whose member has that value: FindBy(chests, &ChestDto::Key, "gold")
template <class Entries, class Member, class Value>
auto FindBy(Entries& entries, Member member, const Value& value)
{
    return FindFirst(entries, [&](const auto& entry) { return std::invoke(member, entry) == value; });
}

// Keeps the entries whose keys are in the list, in their own order.
template <class Entries, class Keys> Entries WithKeys(Entries entries, const Keys& keys)
{
    entries.RemoveWhere([&](const auto& entry) { return !keys.Contains(entry.Key); });
    return entries;
}

}
