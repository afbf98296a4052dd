#pragma once

#include "base/Namespaces.h"

namespace Shared {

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

// The first entry whose member has that value: FindBy(chests, &ChestDto::Key, "gold")
template <class Entries, class Member, class Value>
auto FindBy(Entries& entries, Member member, const Value& value)
{
    return FindFirst(entries, [&](const auto& entry) { return std::invoke(member, entry) == value; });
}

}
