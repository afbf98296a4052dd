#include "engine/platform/Preferences.h"

#include "base/Console.h"
#include "engine/platform/Files.h"

#include <charconv>
#include <map>
#include <mutex>
#include <variant>

namespace Engine::Preferences {

namespace {

using Value = std::variant<std::string, int32_t, float>;
constexpr std::string_view kinds = "tif"; // how the file names them, in the variant's order

struct State {
    std::map<std::string, Value, std::less<>> values;
    bool isRead = false;
    bool hasChanged = false;
};
std::mutex mutex;
State state;

// A line is the kind, the key and the value, with a tab between key and value.
std::string Escape(std::string_view text)
{
    std::string line;
    for (char c : text) {
        if (c == '\\')
            line += "\\\\";
        else if (c == '\n')
            line += "\\n";
        else if (c == '\t')
            line += "\\t";
        else
            line += c;
    }
    return line;
}

std::string Unescape(std::string_view line)
{
    std::string text;
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] != '\\' || i + 1 == line.size())
            text += line[i];
        else if (char c = line[++i]; c == 'n' || c == 't')
            text += c == 'n' ? '\n' : '\t';
        else
            text += c;
    }
    return text;
}

template <class T> std::optional<Value> ParseNumber(std::string_view text)
{
    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}

std::optional<Value> ParseValue(char kind, std::string_view text)
{
    switch (kind) {
    case 't':
        return Unescape(text);
    case 'i':
        return ParseNumber<int32_t>(text);
    case 'f':
        return ParseNumber<float>(text);
    default:
        return std::nullopt;
    }
}

void ReadLine(std::string_view line)
{
    size_t tab = line.find('\t');
    auto value = tab == line.npos ? std::nullopt : ParseValue(line[0], line.substr(tab + 1));
    if (value)
        state.values[Unescape(line.substr(1, tab - 1))] = *std::move(value);
    else
        Console::Warn("a preference could not be read and is left out");
}

std::string FilePath()
{
    return Files::EnginePath() + "/preferences";
}

std::string FileText()
{
    try {
        std::string path = FilePath();
        return Files::Exists(path) ? Files::Read(path) : "";
    } catch (const FileError&) {
        Console::CaughtException("the game starts without its preferences");
        return "";
    }
}

void ReadFile()
{
    std::string text = FileText();
    for (std::string_view rest = text; !rest.empty();) {
        size_t end = std::min(rest.find('\n'), rest.size());
        ReadLine(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
}

// The state, read from its file at the first question. The caller holds the mutex.
State& Loaded()
{
    if (!state.isRead) {
        state.isRead = true;
        ReadFile();
    }
    return state;
}

void SetValue(std::string_view key, Value value)
{
    std::lock_guard lock(mutex);
    auto& values = Loaded().values;
    auto found = values.find(key);
    if (found != values.end() && found->second == value)
        return;
    values.insert_or_assign(std::string(key), std::move(value));
    state.hasChanged = true;
}

}

template <class T> std::optional<T> Find(std::string_view key)
{
    std::lock_guard lock(mutex);
    auto& values = Loaded().values;
    auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? std::optional(*value) : std::nullopt;
}

template std::optional<std::string> Find(std::string_view);
template std::optional<int32_t> Find(std::string_view);
template std::optional<float> Find(std::string_view);

std::string GetText(std::string_view key, std::string_view otherwise)
{
    return Find<std::string>(key).value_or(std::string(otherwise));
}

int32_t GetInt(std::string_view key, int32_t otherwise)
{
    return Find<int32_t>(key).value_or(otherwise);
}

float GetFloat(std::string_view key, float otherwise)
{
    return Find<float>(key).value_or(otherwise);
}

void Set(std::string_view key, std::string_view text)
{
    SetValue(key, std::string(text));
}

void Set(std::string_view key, int32_t number)
{
    SetValue(key, number);
}

void Set(std::string_view key, float number)
{
    SetValue(key, number);
}

bool Has(std::string_view key)
{
    std::lock_guard lock(mutex);
    return Loaded().values.contains(key);
}

void Remove(std::string_view key)
{
    std::lock_guard lock(mutex);
    auto& values = Loaded().values;
    if (auto found = values.find(key); found != values.end()) {
        values.erase(found);
        state.hasChanged = true;
    }
}

void Save()
{
    std::lock_guard lock(mutex);
    if (!state.hasChanged)
        return;

    std::string text;
    for (const auto& [key, value] : state.values) {
        std::string written = std::visit([](const auto& v) { return Escape(fmt::format("{}", v)); }, value);
        text += fmt::format("{}{}\t{}\n", kinds[value.index()], Escape(key), written);
    }
    state.hasChanged = false;
    try {
        Files::Write(FilePath(), text);
    } catch (const FileError&) {
        Console::CaughtException("preferences are kept in memory until the next change");
    }
}

void Reset()
{
    std::lock_guard lock(mutex);
    state = {};
}

}
