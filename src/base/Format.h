#pragma once

#include "base/DateTime.h"
#include "base/Enum.h"
#include "base/NumberFormat.h"

namespace Base {

// One value of any kind for `Format`.
class FormatArgument {
public:
    FormatArgument() = default; // absent: prints nothing
    FormatArgument(std::nullptr_t) {}
    FormatArgument(std::string_view text) : _text(text) {}
    FormatArgument(const std::string& text) : _text(text) {}
    FormatArgument(const char* text) : _text(text ? text : "") {}
    FormatArgument(char letter) : _text(1, letter) {}
    FormatArgument(bool value) : _text(value ? "True" : "False") {}
    FormatArgument(DateTime date) : _kind(Kind::Date), _date(date) {}

    template <class Number>
        requires std::is_arithmetic_v<Number>
    FormatArgument(Number number) : _kind(Kind::Number)
    {
        if constexpr (std::is_integral_v<Number>)
            _text = std::to_string(number);
        else
            _text = NumberText(number);
    }

    template <class E>
        requires std::is_enum_v<E>
    FormatArgument(E value)
    {
        if constexpr (ListedEnum<E>)
            _text = NameOf(value);
        else
            *this = std::underlying_type_t<E>(value);
    }

    // Time spans, decimals and whatever else can write itself.
    template <class Value>
        requires requires(const Value& value) { std::string(value.ToString()); }
    FormatArgument(const Value& value) : _kind(Kind::Number),
                                         _text(value.ToString())
    {}

    template <class Value> FormatArgument(const std::optional<Value>& value)
    {
        if (value)
            *this = FormatArgument(*value);
    }

    std::string ToString(std::string_view pattern) const;

private:
    enum class Kind : uint8_t { Text, Number, Date };

    Kind _kind = Kind::Text;
    std::string _text;
    DateTime _date;
};

// Fills {0} and {1:yyyy-MM-dd} of a text that is only known at run time, such as a translated one. Patterns
// are those of `FormatDecimal` and `DateTime::ToString`. {{ and }} stand for single braces. What cannot be
// filled stays as it is; nothing here ever fails.
std::string FormatWith(std::string_view text, std::span<const FormatArgument> arguments);

template <class... Arguments> std::string Format(std::string_view text, const Arguments&... arguments)
{
    const std::array<FormatArgument, sizeof...(arguments)> list{FormatArgument(arguments)...};
    return FormatWith(text, list);
}

}
