#pragma once

#include "base/Namespaces.h"

namespace Base {

// A text that the wire may leave out. A missing one behaves as empty; only the JSON writer and `IsNull` tell
// the two apart.
class String : public std::string {
public:
    String() = default;
    String(std::nullptr_t) {}
    String(const char* text) : std::string(text ? text : ""), _isPresent(text) {}
    String(std::string_view text) : std::string(text), _isPresent(true) {}
    String(const std::string& text) : std::string(text), _isPresent(true) {}
    String(std::string&& text) : std::string(std::move(text)), _isPresent(true) {}

    bool IsNull() const { return !_isPresent && empty(); }

private:
    bool _isPresent = false;
};

// A text whose content never reaches a log line or an error.
class Secret : public String {
public:
    using String::String;
};

}

template <> struct std::hash<Base::String> : std::hash<std::string_view> {};
