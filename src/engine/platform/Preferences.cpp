/*
 * Preferences live in a map in memory, which the first question or change fills from the file and
 * `Save` writes back as a whole. Whoever needs the values goes through `LockLoaded`, which returns
 * the held mutex once they are loaded, and keeps that lock while using them. Changes only set a
 * mark, and without it `Save` returns at once, so that calling it in every frame costs little.
 */
#include "engine/platform/Preferences.h"

#include "base/Console.h"
#include "base/Time.h"
#include "engine/platform/Files.h"

#include <charconv>
#include <map>
#include <mutex>
#include <variant>

namespace Engine::Preferences {

namespace {

using Value = std::variant<std::string, int32_t, float>;
// A value's index in the variant picks its letter, so both orders must change together. The
// int32_t 5 under the key "lives" is written as "ilives", a tab and "5".
constexpr std::string_view kinds = "tif"; // how the file names them, in the variant's order

using Values = std::map<std::string, Value, std::less<>>;

struct State {
    Values values;
    bool isRead = false;
    bool hasChanged = false;
    int64_t nextAttempt = 0; // the frame in which a failed writing is tried again
};
std::mutex mutex;
State state;

// A line is the kind, the key and the value, with a tab between key and value.
std::string Escape(std::string_view text)
{
    std::string line;
    for (char c : text) {
        // The backslash is doubled so that a real one before an "n" doesn't come back as a line
        // break.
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
        // A single backslash at the very end has nothing to escape and is kept.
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
    // The whole text must be a number that fits the type: "12x", an empty text and an int32_t of
    // 3000000000 are all refused.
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

void ReadLine(std::string_view line, Values& values)
{
    // The first tab is the separator, since `Escape` leaves none in a key. An empty line has no
    // tab, so its missing first character is never looked at.
    size_t tab = line.find('\t');
    auto value = tab == line.npos ? std::nullopt : ParseValue(line[0], line.substr(tab + 1));
    if (value)
        values[Unescape(line.substr(1, tab - 1))] = *std::move(value);
    else
        Console::Warn("a preference could not be read and is left out");
}

std::string FilePath()
{
    return Files::EnginePath() + "/preferences";
}

std::string FileText()
{
    // Starting empty doesn't cost the player the old file: after this error `ReadSaved` lets
    // nothing in the folder be written.
    try {
        return Files::ReadSaved(FilePath()).value_or("");
    } catch (const FileError&) {
        Console::CaughtException("the game starts without its preferences");
        return "";
    }
}

Values ReadFile()
{
    Values values;
    std::string text = FileText();
    for (std::string_view rest = text; !rest.empty();) {
        // The last line may lack its line break; both minimums then stop at the end of the text.
        size_t end = std::min(rest.find('\n'), rest.size());
        ReadLine(rest.substr(0, end), values);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return values;
}

// Nothing is logged under the lock: who listens to the log may ask for a preference.
std::unique_lock<std::mutex> LockLoaded()
{
    std::unique_lock lock(mutex);
    if (state.isRead)
        return lock;
    lock.unlock();
    Values values = ReadFile();
    lock.lock();
    // Two threads may both have read the file. Only the first stores its values; the second drops
    // its own, which would otherwise undo changes made in between.
    if (!std::exchange(state.isRead, true))
        state.values = std::move(values);
    return lock;
}

void SetValue(std::string_view key, Value value)
{
    auto lock = LockLoaded();
    auto found = state.values.find(key);
    // An equal value of the same kind sets no mark and so causes no writing. The int32_t 1 and the
    // float 1 count as different.
    if (found != state.values.end() && found->second == value)
        return;
    state.values.insert_or_assign(std::string(key), std::move(value));
    state.hasChanged = true;
}

}

template <class T> std::optional<T> Find(std::string_view key)
{
    auto lock = LockLoaded();
    auto found = state.values.find(key);
    const T* value = found == state.values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? std::optional(*value) : std::nullopt;
}

// The template's body is visible only here, so each type that callers use has to be instantiated
// here.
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
    auto lock = LockLoaded();
    return state.values.contains(key);
}

void Remove(std::string_view key)
{
    auto lock = LockLoaded();
    if (auto found = state.values.find(key); found != state.values.end()) {
        state.values.erase(found);
        state.hasChanged = true;
    }
}

void Save()
{
    // `LockLoaded` isn't needed: where nothing has been loaded, nothing can have changed.
    std::unique_lock lock(mutex);
    bool isTooEarly = Time::Frame() > 0 && Time::Frame() < state.nextAttempt; // never at the program's end
    if (!state.hasChanged || isTooEarly)
        return;

    std::string text;
    for (const auto& [key, value] : state.values) {
        std::string written = std::visit([](const auto& v) { return Escape(fmt::format("{}", v)); }, value);
        text += fmt::format("{}{}\t{}\n", kinds[value.index()], Escape(key), written);
    }
    try {
        Files::Write(FilePath(), text);
        // Cleared only after the writing has succeeded, so a failure leaves the mark for the next
        // attempt. The lock is held throughout, and no change can slip in between and lose its
        // mark.
        state.hasChanged = false;
    } catch (const FileError&) {
        // After a failure in frame 1000 the calls up to frame 1599 return early, instead of
        // failing and logging in every frame.
        state.nextAttempt = Time::Frame() + 600;
        lock.unlock();
        Console::CaughtException("preferences are kept in memory and written later");
    }
}

void Reset()
{
    std::lock_guard lock(mutex);
    // Changes that were not saved are lost.
    state = {};
}

}
