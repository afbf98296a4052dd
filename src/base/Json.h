#pragma once

#include "base/String.h"

namespace Base {

struct ValueType;

template <class T> extern const ValueType& TypeAsData();

enum class JsonLayout {
    Compact,
    Indented, // by two blanks
    ForLog,   // compact, secrets masked
    CamelCase // compact, members begin with a small letter; for services that insist on it. Ours don't
};

// The error says what could not be read, and where: "Items[3].Amount: a number is expected". It never holds
// the text's content.
class JsonError : public std::runtime_error {
public:
    JsonError(std::string path, std::string_view reason);

    const std::string& Path() const { return _path; }
    const std::string& Reason() const { return _reason; }

private:
    std::string _path;
    std::string _reason;
};

std::string WriteJson(const void* value, const ValueType& type, JsonLayout layout);
void ReadJson(std::string_view text, void* value, const ValueType& type);

template <class T> std::string ToJson(const T& value, JsonLayout layout = JsonLayout::Compact)
{
    return WriteJson(&value, TypeAsData<T>(), layout);
}

// Reads the first complete value of the text. Throws JsonError.
template <class T> T FromJson(std::string_view text)
{
    T value{};
    ReadJson(text, &value, TypeAsData<T>());
    return value;
}

// Any JSON value, kept as it was read: key order, number text and all. Look into it by turning it into a
// type:
//   json.As<Map<String, Json>>(), json.As<List<int32_t>>(), json["Settings"].As<BoardSettings>()
class Json {
public:
    Json() = default; // null

    static Json Parse(std::string_view text) { return FromJson<Json>(text); }

    template <class T> static Json Of(const T& value) { return Json(ToJson(value)); }

    template <class T> T As() const { return FromJson<T>(Text()); }

    bool IsNull() const { return _text.empty(); }
    std::string_view Text() const { return _text.empty() ? std::string_view("null") : _text; }

    // The member of an object; null where this is no object or lacks it.
    Json operator[](std::string_view key) const;

    bool operator==(const Json&) const = default;

private:
    friend struct JsonReading;
    explicit Json(std::string text) : _text(std::move(text)) {}

    std::string _text;
};

}
