#include "base/Console.h"

#include "base/SharedEvent.h"
#include "base/Text.h"
#include "base/TypeName.h"

#include <cstdio>

namespace Base {

static constexpr std::array<const char*, 5> kindNames{"error", "assert", "warning", "log", "exception"};

SharedEvent<std::string_view, std::string_view, LineKind>& Console::Lines()
{
    static auto& lines = *new SharedEvent<std::string_view, std::string_view, LineKind>;
    return lines;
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
    Lines().Invoke(line, {}, kind);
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
