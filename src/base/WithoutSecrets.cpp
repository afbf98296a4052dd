/*
 * Scans text for colons, reads the quoted name before them and puts "***" in place of a secret
 * name's value. Nothing is parsed, so broken or cut-off JSON takes the same path, and JSON that
 * stands as a string inside other JSON is searched, too. ToString copies the stretches between
 * masked values and jumps over the masked ones.
 */
#include "base/WithoutSecrets.h"

#include <bit>

namespace Base {

static constexpr std::string_view secretKeys[] = {"signature", "offerjwt", "jwt", "token", "access_token",
    "current_token", "session_token", "previous_token", "tk", "ctk", "ltk", "rtk", "tkn", "fb", "fbt", "idt",
    "tid", "pid", "password", "code", "email"};

static bool IsSecret(std::string_view key)
{
    auto toLower = [](char letter) { return letter | 0x20; }; // enough for names, and a long text has many
    return std::ranges::any_of(secretKeys,
        [&](std::string_view secret) { return std::ranges::equal(key, secret, {}, toLower, toLower); });
}

static std::string_view KeyBefore(std::string_view json, size_t colon)
{
    size_t end = json.find_last_not_of(" \t\r\n", colon - 1);
    if (colon == 0 || end == json.npos || json[end] != '"')
        return {};
    std::string_view key = json.substr(0, end);
    // In a nested text the closing quote has backslashes before it, which would otherwise stay on
    // the key and keep it from matching.
    key = key.substr(0, key.find_last_not_of('\\') + 1);
    return key.substr(key.rfind('"') + 1);
}

// In how many other texts this quote stands: a text inside another one has its quotes behind one backslash,
// one inside that behind three, and so on.
static int DepthOf(std::string_view json, size_t quote)
{
    size_t backslashes = quote - (json.substr(0, quote).find_last_not_of('\\') + 1);
    // Counts the lowest set bits, so an escaped backslash before a quote doesn't count: 1 gives
    // depth 1, 3 gives 2, but 2 (binary 10) gives 0.
    return std::countr_one(backslashes);
}

static size_t EndOfText(std::string_view json, size_t start)
{
    int depth = DepthOf(json, start);
    size_t end = json.find('"', start + 1);
    // Deeper quotes belong to the text. A shallower one ends it as well, because the text around
    // it stops there.
    while (end != json.npos && DepthOf(json, end) > depth)
        end = json.find('"', end + 1);
    return std::min(end, json.size());
}

// Where the next value or a closing bracket follows.
static size_t EndOfValue(std::string_view json, size_t start)
{
    int open = 0;
    for (size_t i = start; i < json.size(); ++i) {
        char sign = json[i];
        bool isClosing = sign == '}' || sign == ']';
        if (open == 0 && (isClosing || sign == ','))
            return i;
        if (sign == '"')
            i = EndOfText(json, i);
        else if (sign == '{' || sign == '[')
            ++open;
        else if (isClosing)
            --open;
    }
    return json.size();
}

std::string WithoutSecrets::ToString() const
{
    std::string masked;
    masked.reserve(_json.size());
    size_t done = 0;
    size_t value = 0;
    // Without another colon, npos + 1 is 0 and ends the loop.
    while ((value = _json.find(':', value) + 1)) {
        if (!IsSecret(KeyBefore(_json, value - 1)) || _json.substr(value, 4) == "null")
            continue;
        masked.append(_json.substr(done, value - done)).append("\"***\"");
        // In {"code":123,"a":1} the value starts at 8 and ends at 11, so copying goes on with the
        // comma.
        value = done = EndOfValue(_json, value);
    }
    masked += _json.substr(done);
    return masked;
}

}
