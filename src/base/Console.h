#pragma once

#include "base/Namespaces.h"

#include <atomic>
#include <typeinfo>

namespace Base {

template <class... Args> class SharedEvent;

enum class LineKind { Error, Assert, Warning, Log, Exception };

// Where every log line of the program ends up, from any thread. The game's channel log stands on top of it.
namespace Console {

// Whether lines of the kind `Log` are printed too. They tell more than a player wants to know.
inline std::atomic<bool> printsEverything = false;

void Write(LineKind kind, std::string_view text, std::string_view context = {});

inline void Log(std::string_view text, std::string_view context = {})
{
    Write(LineKind::Log, text, context);
}
inline void Warn(std::string_view text, std::string_view context = {})
{
    Write(LineKind::Warning, text, context);
}
inline void Error(std::string_view text, std::string_view context = {})
{
    Write(LineKind::Error, text, context);
}

// An error that was caught and survived; `context` says whose call it was.
void Exception(const std::exception_ptr& error, std::string_view context = {});
inline void CaughtException(std::string_view context = {})
{
    Exception(std::current_exception(), context);
}
// The same for an error of an event handler. `handler` is the class of the object that it belongs to.
void CaughtException(const std::type_info& handler);

// (text, stack, kind), raised on the writing thread. Lines written by a listener are printed, not raised
// again.
SharedEvent<std::string_view, std::string_view, LineKind>& Lines();

}

// The text of any caught error.
std::string DescribeError(const std::exception_ptr& error);

}
