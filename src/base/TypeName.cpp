/*
 * Makes readable names of C++ types. TypeName works a name out at the first request and keeps it;
 * ShortTypeName cuts its answer out of that stored text without copying.
 */
#include "base/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace Base {

static std::string Demangle(const std::type_info& type)
{
    int status = 0;
    // The demangler allocates with malloc, hence free. If it fails, the raw name serves.
    std::unique_ptr<char, decltype(&std::free)> text(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    std::string name = text ? text.get() : type.name();

    for (std::string_view noise : {"(anonymous namespace)::", "std::__cxx11::"}) {
        for (size_t at; (at = name.find(noise)) != std::string::npos;)
            name.erase(at, noise.size());
    }
    for (size_t at; (at = name.find("::")) != std::string::npos;)
        name.replace(at, 2, ".");
    return name;
}

const std::string& TypeName(const std::type_info& type)
{
    static std::mutex mutex;
    // Never deleted, and the map's entries stay in place as it grows, so the references handed out
    // remain valid after unlocking.
    static auto& names = *new std::unordered_map<std::type_index, std::string>;

    std::lock_guard lock(mutex);
    auto [entry, isNew] = names.try_emplace(type);
    if (isNew)
        entry->second = Demangle(type);
    return entry->second;
}

std::string_view ShortTypeName(const std::type_info& type)
{
    std::string_view name = TypeName(type);
    auto arguments = name.find('<');
    // Looks for the dot before the template arguments: "Base.Task<Base.Life>" becomes
    // "Task<Base.Life>".
    auto dot = name.rfind('.', arguments);
    return dot == std::string_view::npos ? name : name.substr(dot + 1);
}

}
