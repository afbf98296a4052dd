#include "base/ByteText.h"
#include "base/Console.h"
#include "base/Poly.h"
#include "base/Text.h"
#include "base/ValueAccess.h"

#include <charconv>
#include <limits>
#define SIMDJSON_EXCEPTIONS 0 // no silent conversion of a failed result
#include <simdjson.h>

namespace Base {

using namespace simdjson;
using JsonValue = ondemand::value;

// Gives the reader access to the inside of Json.
struct JsonReading {
    static void Keep(Json& json, std::string_view text) { json._text = text == "null" ? "" : text; }
};

namespace {

constexpr int deepestLevel = 64;

constexpr bool IsDigit(char character)
{
    return character >= '0' && character <= '9';
}

[[noreturn]] void Fail(std::string_view reason)
{
    throw JsonError("", reason);
}

// Puts where we are before the path of an error that comes from further in.
[[noreturn]] void FailWithin(const std::string& place, const JsonError& error)
{
    bool joins = error.Path().empty() || error.Path().starts_with('[');
    throw JsonError(place + (joins ? "" : ".") + error.Path(), error.Reason());
}

[[noreturn]] void FailToRead(error_code error, std::string_view expected)
{
    Fail(fmt::format("{}{} is expected", error == INCORRECT_TYPE ? "" : "the text is damaged, ", expected));
}

template <class T> T Check(simdjson_result<T> result, std::string_view expected)
{
    if (result.error()) [[unlikely]]
        FailToRead(result.error(), expected);
    return std::move(result).value_unsafe();
}

std::string_view TokenOf(JsonValue& value)
{
    return Trim(value.raw_json_token());
}

// The UTF-16 unit of an escape like "\\ud83d" at that place, else 0.
uint32_t EscapedUnit(std::string_view text, size_t at)
{
    uint32_t unit = 0;
    if (text.substr(at, 2) == "\\u")
        std::from_chars(text.data() + at + 2, text.data() + std::min(at + 6, text.size()), unit, 16);
    return unit;
}

// The parser refuses half a surrogate pair, which other players' names do hold.
std::string ReplaceHalfPairs(std::string_view token)
{
    std::string repaired;
    for (size_t i = 0; i < token.size();) {
        uint32_t unit = EscapedUnit(token, i);
        bool isPair = unit >> 10 == 0xD800 >> 10 && EscapedUnit(token, i + 6) >> 10 == 0xDC00 >> 10;
        bool isHalf = unit >> 11 == 0xD800 >> 11 && !isPair;
        size_t length = isPair ? 12 : unit ? 6 : token[i] == '\\' ? 2 : 1;
        repaired += isHalf ? "\\ufffd" : token.substr(i, length);
        i += length;
    }
    return repaired;
}

String ReadText(JsonValue& value)
{
    std::string_view text;
    error_code error = value.get_string().get(text);
    if (error == STRING_ERROR) {
        std::string repaired = ReplaceHalfPairs(TokenOf(value));
        if (repaired != TokenOf(value))
            return FromJson<String>(repaired);
    }
    if (error)
        Fail("a text is expected");
    return text;
}

void Store(int64_t number, void* target, const ValueType& type)
{
    if (!StoreInteger(number, target, type))
        Fail("the number is out of range");
}

int64_t ReadInteger(JsonValue& value)
{
    return Check(value.get_int64(), "a whole number of the right size");
}

template <class Number> Number ReadFloat(JsonValue& value)
{
    std::string_view token = TokenOf(value);
    for (auto [name, special] : {std::pair("\"NaN\"", std::numeric_limits<Number>::quiet_NaN()),
             std::pair("\"Infinity\"", std::numeric_limits<Number>::infinity()),
             std::pair("\"-Infinity\"", -std::numeric_limits<Number>::infinity())}) {
        if (token == name)
            return special;
    }

    Number number = 0;
    auto [end, error] = std::from_chars(token.data(), token.data() + token.size(), number);
    if (error == std::errc::result_out_of_range)
        return static_cast<Number>(Check(value.get_double(), "a number"));
    bool isNumber = !token.empty() && (token[0] == '-' || IsDigit(token[0])) && IsDigit(token.back());
    if (error != std::errc() || end != token.data() + token.size() || !isNumber)
        Fail("a number is expected");
    return number;
}

template <class T> T ReadParsed(JsonValue& value, std::string_view expected)
{
    if (auto parsed = T::Parse(ReadText(value)))
        return *parsed;
    Fail(fmt::format("{} is expected", expected));
}

std::optional<int64_t> FindMember(std::string_view name, const EnumDetails& details)
{
    return details.info ? details.info().FindIgnoringCase(name) : std::nullopt;
}

int64_t ParseEnum(std::string_view name, const EnumDetails& details)
{
    if (auto number = FindMember(name, details))
        return *number;
    Fail("a member of an enumeration is expected");
}

std::string_view KeyOf(ondemand::field& field)
{
    const char* start = field.key().raw();
    const char* end = start;
    while (*end != '"' && *end != '\\')
        ++end;
    if (*end == '"')
        return {start, end};
    return Check(field.unescaped_key(), "a key");
}

// The field of that exact name, else one that differs in case only. Keys mostly come in the order of the
// fields.
const Field* FindField(std::span<const Field> fields, std::string_view key, const Field* expected)
{
    if (expected != fields.data() + fields.size() && expected->key == key)
        return expected;
    for (bool ignoresCase : {false, true}) {
        for (const Field& field : fields) {
            if (ignoresCase ? EqualsIgnoringCase(field.key, key) : field.key == key)
                return &field;
        }
    }
    return nullptr;
}

class JsonReader {
public:
    explicit JsonReader(ondemand::document& document) : _document(document) {}

    // False for what later versions have added: another kind, or a record about one. Lists leave it out.
    bool Read(JsonValue value, void* target, const ValueType& type);

private:
    void ReadList(JsonValue& value, void* list, const ListDetails& details);
    void ReadMap(JsonValue& value, void* map, const MapDetails& details);
    void* InsertKey(std::string_view key, void* map, const MapDetails& details);
    bool ReadRecord(ondemand::object object, void* record, const RecordType& type);
    bool ReadPoly(JsonValue& value, void* poly, const PolyDetails& details);
    void ReadRaw(JsonValue& value, Json& json);
    void CheckRaw(JsonValue value);

    struct Level {
        explicit Level(int& level) : level(level)
        {
            if (++level > deepestLevel) {
                --level;
                Fail("the text is nested too deeply");
            }
        }
        ~Level() { --level; }
        int& level;
    };

    ondemand::document& _document;
    int _level = 0;
};

bool JsonReader::Read(JsonValue value, void* target, const ValueType& type)
{
    if (Check(value.is_null(), "a value")) {
        if (!SetNull(target, type))
            Fail("null is not allowed here");
        return true;
    }

    switch (type.kind) {
    case ValueKind::Bool:
        As<bool>(target) = Check(value.get_bool(), "true or false");
        break;
    case ValueKind::Float:
        As<float>(target) = ReadFloat<float>(value);
        break;
    case ValueKind::Double:
        As<double>(target) = ReadFloat<double>(value);
        break;
    case ValueKind::UInt64:
        As<uint64_t>(target) = Check(value.get_uint64(), "a whole number from 0");
        break;
    case ValueKind::Date:
        As<DateTime>(target) = ReadParsed<DateTime>(value, "a date");
        break;
    case ValueKind::Span:
        As<TimeSpan>(target) = ReadParsed<TimeSpan>(value, "a time span");
        break;
    case ValueKind::Text:
    case ValueKind::Secret:
        As<String>(target) = ReadText(value);
        break;
    case ValueKind::Raw:
        ReadRaw(value, As<Json>(target));
        break;
    case ValueKind::Written:
        Details<WrittenDetails>(type).read(target, ReadText(value));
        break;
    case ValueKind::List:
        ReadList(value, target, Details<ListDetails>(type));
        break;
    case ValueKind::Map:
        ReadMap(value, target, Details<MapDetails>(type));
        break;
    case ValueKind::Poly:
        return ReadPoly(value, target, Details<PolyDetails>(type));
    case ValueKind::Record:
        return ReadRecord(Check(value.get_object(), "an object"), target, Details<RecordType>(type));
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        void* content = holder.emplace(target, *holder.content);
        if (holder.keepsText) {
            Json& kept = As<KeptText>(target).text;
            ReadRaw(value, kept);
            ReadJson(kept.Text(), content, *holder.content);
        } else {
            Read(value, content, *holder.content);
        }
        break;
    }
    case ValueKind::Enum: {
        const auto& details = Details<EnumDetails>(type);
        bool isName = TokenOf(value).starts_with('"');
        Store(isName ? ParseEnum(ReadText(value), details) : ReadInteger(value), target, type);
        break;
    }
    case ValueKind::Bytes: {
        auto bytes = FromBase64(ReadText(value));
        if (!bytes)
            Fail("base64 is expected");
        As<Bytes>(target) = std::move(*bytes);
        break;
    }
    default:
        Store(ReadInteger(value), target, type);
        break;
    }
    return true;
}

void JsonReader::ReadList(JsonValue& value, void* list, const ListDetails& details)
{
    Level level(_level);
    details.reset(list, true);
    size_t index = 0;
    try {
        for (auto item : Check(value.get_array(), "a list")) {
            if (!Read(Check(std::move(item), "a value"), details.append(list), *details.item))
                details.removeLast(list);
            ++index;
        }
    } catch (const JsonError& error) {
        FailWithin(fmt::format("[{}]", index), error);
    }
}

void JsonReader::ReadMap(JsonValue& value, void* map, const MapDetails& details)
{
    Level level(_level);
    details.reset(map, true);
    std::string key;
    try {
        for (auto item : Check(value.get_object(), "an object")) {
            auto field = Check(std::move(item), "a key");
            key = KeyOf(field);
            if (void* target = InsertKey(key, map, details))
                Read(field.value(), target, *details.value);
        }
    } catch (const JsonError& error) {
        FailWithin(key, error);
    }
}

void* JsonReader::InsertKey(std::string_view key, void* map, const MapDetails& details)
{
    const ValueType& type = *details.key;
    if (type.kind == ValueKind::Text)
        return details.insert(map, key, 0);

    bool isEnum = type.kind == ValueKind::Enum;
    auto number = isEnum ? FindMember(key, Details<EnumDetails>(type)) : ParseNumber<int64_t>(key);
    if (!number && isEnum) { // a later version may know it
        Console::Warn(fmt::format("A value is left out: its key {} is unknown", key));
        return nullptr;
    }
    if (!number)
        Fail("a whole number is expected as key");

    int64_t checked;
    Store(*number, &checked, type);
    return details.insert(map, {}, *number);
}

bool JsonReader::ReadRecord(ondemand::object object, void* record, const RecordType& type)
{
    Level level(_level);
    const Field* expected = type.fields.data();
    const Field* unread = expected; // no field from here on has been read
    bool isKnown = true;
    std::string_view key;
    try {
        for (auto item : object) {
            auto read = Check(std::move(item), "a key");
            key = KeyOf(read);
            const Field* field = FindField(type.fields, key, expected);
            if (!field)
                continue;

            key = field->key;
            void* target = static_cast<char*>(record) + field->offset;
            // If a key comes twice, the last value wins, and nothing is left of the others.
            if (field < unread && field->type->kind == ValueKind::Record)
                Details<RecordType>(*field->type).Reset(target);
            bool isRead = Read(read.value(), target, *field->type);
            isKnown &= isRead || field->type->kind != ValueKind::Poly;
            expected = field + 1;
            unread = std::max(unread, expected);
        }
    } catch (const JsonError& error) {
        FailWithin(std::string(key), error);
    }
    return isKnown;
}

bool JsonReader::ReadPoly(JsonValue& value, void* poly, const PolyDetails& details)
{
    auto object = Check(value.get_object(), "an object");
    std::string_view name;
    bool isNamed = object.find_field_unordered("$type").get_string().get(name) == SUCCESS;
    auto found = std::find_if(details.kinds.begin(), details.kinds.end(), [&](const RecordType* kind) {
        return isNamed ? kind->name == name && kind->Is(*details.family) : kind == details.family;
    });
    if (found == details.kinds.end() && isNamed) {
        Console::Warn(fmt::format("A {} of the unknown kind {} is left out", details.family->name, name));
        As<SharedRecord>(poly) = {};
        return false;
    }
    if (found == details.kinds.end())
        Fail("\"$type\" is missing");

    const RecordType& kind = **found;
    auto& record = As<SharedRecord>(poly) = SharedRecord(kind);
    if (object.reset().error())
        Fail("the text is damaged");
    return ReadRecord(object, record.Get(), kind);
}

void JsonReader::ReadRaw(JsonValue& value, Json& json)
{
    const char* start = TokenOf(value).data();
    std::string_view scalar = TokenOf(value);
    bool isScalar = *start != '{' && *start != '[';
    CheckRaw(value);
    const char* end = isScalar ? start + scalar.size() : Check(_document.current_location(), "more text");
    JsonReading::Keep(json, Trim({start, end}));
}

// A raw value is written out again as it is, so all of it must be sound.
void JsonReader::CheckRaw(JsonValue value)
{
    switch (Check(value.type(), "a value")) {
    case ondemand::json_type::object: {
        Level level(_level);
        for (auto item : Check(value.get_object(), "an object"))
            CheckRaw(Check(std::move(item), "a key").value());
        break;
    }
    case ondemand::json_type::array: {
        Level level(_level);
        for (auto item : Check(value.get_array(), "a list"))
            CheckRaw(Check(std::move(item), "a value"));
        break;
    }
    case ondemand::json_type::string:
        ReadText(value);
        break;
    case ondemand::json_type::number:
        Check(value.get_double(), "a number");
        break;
    case ondemand::json_type::boolean:
        Check(value.get_bool(), "true or false");
        break;
    case ondemand::json_type::null:
        if (TokenOf(value) != "null")
            Fail("a value is expected");
        break;
    }
}

}

JsonError::JsonError(std::string path, std::string_view reason)
    : std::runtime_error(fmt::format("{}{}{}", path, path.empty() ? "" : ": ", reason)),
      _path(std::move(path)),
      _reason(reason)
{}

// The text up to the end of its first complete value, found by brackets and quotes alone.
static std::string_view FirstValue(std::string_view text)
{
    int depth = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '"') {
            while (++i < text.size() && text[i] != '"')
                i += text[i] == '\\';
        } else if (text[i] == '{' || text[i] == '[') {
            ++depth;
        } else if (text[i] == '}' || text[i] == ']') {
            --depth;
        } else {
            continue;
        }
        if (depth <= 0)
            return text.substr(0, i + 1);
    }
    return text;
}

// Stands in a list of its own, so that a bare number or text is a value like any other, and what follows it
// is never looked at.
static error_code ReadFirst(
    ondemand::parser& parser, std::string_view text, void* value, const ValueType& type)
{
    std::string wrapped;
    wrapped.reserve(text.size() + 2 + SIMDJSON_PADDING);
    wrapped.append(1, '[').append(text).append(1, ']');

    ondemand::document document;
    if (error_code error = parser.iterate(padded_string_view(wrapped, wrapped.capacity())).get(document))
        return error;
    for (auto item : Check(document.get_array(), "a value")) {
        JsonReader(document).Read(Check(std::move(item), "a value"), value, type);
        const char* next = nullptr;
        // A value that swallowed the list's own bracket lacks its end.
        if (document.current_location().get(next) || next >= wrapped.data() + wrapped.size())
            Fail("the text ends too early");
        return SUCCESS;
    }
    Fail("the text is empty");
}

void ReadJson(std::string_view text, void* value, const ValueType& type)
{
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);

    // The parser's memory is kept for the next text. A value may be read while another one is.
    thread_local std::unique_ptr<ondemand::parser> spare;
    auto parser = spare ? std::move(spare) : std::make_unique<ondemand::parser>();
    error_code error = ReadFirst(*parser, text, value, type);
    if (error)
        error = ReadFirst(*parser, FirstValue(text), value, type);
    if (error)
        Fail("the text is damaged");
    if (parser->capacity() <= 4 << 20)
        spare = std::move(parser);
}

Json Json::operator[](std::string_view key) const
{
    if (!_text.starts_with('{'))
        return {};
    const auto members = As<Map<String, Json>>();
    const Json* member = members.Find(key);
    return member ? *member : Json();
}

}
