/*
 * Fills the numbered fields of a text in one pass from left to right. FormatWith finds the braces,
 * FillField picks argument and pattern, and the argument writes itself by its kind. Filled-in text
 * is not scanned again.
 */
#include "base/Format.h"

#include "base/Text.h"

namespace Base {

// The text of a field such as "1:yyyy-MM-dd", none when it names no argument.
static std::optional<std::string> FillField(std::string_view field, std::span<const FormatArgument> arguments)
{
    size_t colon = std::min(field.find(':'), field.size());
    auto index = ParseNumber<uint32_t>(field.substr(0, colon));
    if (!index || *index >= arguments.size())
        return std::nullopt;
    // Clamped because substr throws beyond the end: for "0" the colon counts as 1, and 2 becomes
    // 1, an empty pattern.
    return arguments[*index].ToString(field.substr(std::min(colon + 1, field.size())));
}

std::string FormatArgument::ToString(std::string_view pattern) const
{
    switch (_kind) {
    case Kind::Number:
        return FormatDecimal(_text, pattern);
    case Kind::Date:
        return pattern.empty() ? _date.ToString() : _date.ToString(pattern);
    default:
        return _text;
    }
}

std::string FormatWith(std::string_view text, std::span<const FormatArgument> arguments)
{
    std::string filled;
    for (size_t at = 0; at < text.size();) {
        std::string_view rest = text.substr(at);
        if (rest.starts_with("{{") || rest.starts_with("}}")) {
            filled += rest[0];
            at += 2;
            continue;
        }
        size_t end = rest[0] == '{' ? rest.find('}') : rest.npos;
        auto value = end == rest.npos ? std::nullopt : FillField(rest.substr(1, end - 1), arguments);
        filled += value ? *value : rest.substr(0, 1);
        // After a failure only the brace is passed over, so in "{x{0}" the inner {0} is still
        // filled.
        at += value ? end + 1 : 1;
    }
    return filled;
}

}
