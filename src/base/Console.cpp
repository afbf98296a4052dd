#include "base/Console.h"

#include "base/SharedEvent.h"
#include "base/Text.h"
#include "base/TypeName.h"

#include <cstdio>
#include <cstdlib>

#include <execinfo.h>

namespace Base {

static constexpr std::array<const char*, 5> kindNames{"error", "assert", "warning", "log", "exception"};

SharedEvent<std::string_view, std::string_view, LineKind>& Console::Lines()
{
    static auto& lines = *new SharedEvent<std::string_view, std::string_view, LineKind>;
    return lines;
}

// The calls that have led to a line, the innermost first, such as "game(+0x1b2c40)": for the game's makers,
// whose `addr2line -Cfpe game 0x1b2c40` names the function. The player's own folders are left out.
static std::string CallStack()
{
    std::array<void*, 24> calls;
    int count = backtrace(calls.data(), int(calls.size()));
    std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(calls.data(), count), std::free);
    std::string stack;
    for (int i = 1; names && i < count; ++i) { // without this one
        std::string_view call = names.get()[i];
        call = call.substr(0, call.rfind(" [")); // what follows is another address in each run
        stack += stack.empty() ? "" : "\n";
        stack += call.substr(call.rfind('/') + 1);
    }
    return stack;
}

void Console::Write(LineKind kind, std::string_view text, std::string_view context)
{
    std::string line = context.empty() ? std::string(text) : fmt::format("{}: {}", context, text);
    if (kind != LineKind::Log || printsEverything) {
        std::string printed = fmt::format("[{}] {}\n", kindNames[static_cast<size_t>(kind)], line);
        for (const char* mark : {"<b>", "</b>"}) // they are meant for the log on the screen
            printed = Replace(printed, mark, "");
        std::fwrite(printed.data(), 1, printed.size(), stderr);
    }

    thread_local bool isListening = false;
    if (isListening)
        return;
    isListening = true;
    Lines().Invoke(line, kind == LineKind::Log ? "" : CallStack(), kind);
    isListening = false;
}

void Console::Exception(const std::exception_ptr& error, std::string_view context)
{
    Write(LineKind::Exception, DescribeError(error), context);
}

void Console::CaughtException(const std::type_info& handler)
{
    CaughtException(fmt::format("event handler of {}", ShortTypeName(handler)));
}

std::string DescribeError(const std::exception_ptr& error)
{
    if (!error)
        return "no error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        auto outer = dynamic_cast<const std::nested_exception*>(&exception);
        std::string cause =
            outer && outer->nested_ptr() ? " after " + DescribeError(outer->nested_ptr()) : "";
        return fmt::format("{} ({}){}", exception.what(), ShortTypeNameOf(exception), cause);
    } catch (...) {
        return "an error of unknown type";
    }
}

}
