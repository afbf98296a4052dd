#include "base/ByteText.h"
#include "base/Poly.h"
#include "base/Utf8.h"
#include "base/ValueAccess.h"

#include <charconv>
#include <cmath>

namespace Base {

namespace {

bool IsPlain(char character)
{
    return character >= ' ' && character != '"' && character != '\\';
}

bool IsZero(const void* value, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Bool:
        return !As<bool>(value);
    case ValueKind::Float:
        return As<float>(value) == 0;
    case ValueKind::Double:
        return As<double>(value) == 0;
    default:
        return type.kind <= ValueKind::Enum && LoadInteger(value, type) == 0;
    }
}

bool IsLeftOut(const Field& field, const void* value)
{
    if (field.leftOut == LeftOut::Never || field.leftOut == LeftOut::Always)
        return field.leftOut == LeftOut::Always;
    return IsNull(value, *field.type) || (field.leftOut == LeftOut::WhenZero && IsZero(value, *field.type));
}

// Appends to one text. In the indented layout every member and item stands on a line of its own.
class JsonWriter {
public:
    explicit JsonWriter(JsonLayout layout) : _layout(layout) {}

    void Write(const void* value, const ValueType& type);

    std::string text;

private:
    template <class Number> void WriteNumber(Number number);
    template <class Number> void WriteFloat(Number number);
    void WriteText(std::string_view characters);
    void WriteSpecial(char32_t character);
    void WriteList(const void* list, const ListDetails& details);
    void WriteMap(const void* map, const MapDetails& details);
    void WriteMapKey(const void* key, const ValueType& type);
    void WriteRecord(const void* record, const RecordType& type, bool isNamed);
    void WritePoly(const void* poly, const PolyDetails& details);

    void Open(char bracket)
    {
        text += bracket;
        ++_depth;
        _isFirst = true;
    }

    // Called before each member or item.
    void Next()
    {
        if (!_isFirst)
            text += ',';
        _isFirst = false;
        NewLine();
    }

    void Colon() { text += _layout == JsonLayout::Indented ? ": " : ":"; }

    void Close(char bracket)
    {
        --_depth;
        if (!_isFirst)
            NewLine();
        _isFirst = false;
        text += bracket;
    }

    void NewLine()
    {
        if (_layout == JsonLayout::Indented)
            text.append(1, '\n').append(2 * _depth, ' ');
    }

    JsonLayout _layout;
    size_t _depth = 0;
    bool _isFirst = true;
};

void JsonWriter::Write(const void* value, const ValueType& type)
{
    if (IsNull(value, type)) {
        text += "null";
        return;
    }
    switch (type.kind) {
    case ValueKind::Bool:
        text += As<bool>(value) ? "true" : "false";
        break;
    case ValueKind::Float:
        WriteFloat(As<float>(value));
        break;
    case ValueKind::Double:
        WriteFloat(As<double>(value));
        break;
    case ValueKind::Date:
        WriteText(As<DateTime>(value).ToString());
        break;
    case ValueKind::Span:
        WriteText(As<TimeSpan>(value).ToString());
        break;
    case ValueKind::Text:
        WriteText(As<String>(value));
        break;
    case ValueKind::Secret:
        WriteText(_layout == JsonLayout::ForLog ? "***" : As<String>(value));
        break;
    case ValueKind::Bytes:
        WriteText(ToBase64(As<Bytes>(value)));
        break;
    case ValueKind::Raw:
        text += As<Json>(value).Text();
        break;
    case ValueKind::Written:
        WriteText(Details<WrittenDetails>(type).write(value));
        break;
    case ValueKind::List:
        WriteList(value, Details<ListDetails>(type));
        break;
    case ValueKind::Map:
        WriteMap(value, Details<MapDetails>(type));
        break;
    case ValueKind::Record:
        WriteRecord(value, Details<RecordType>(type), false);
        break;
    case ValueKind::Poly:
        WritePoly(value, Details<PolyDetails>(type));
        break;
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        bool isAsRead =
            holder.keepsText && _layout != JsonLayout::ForLog && !As<KeptText>(value).text.IsNull();
        if (isAsRead)
            text += As<KeptText>(value).text.Text();
        else
            Write(holder.get(value), *holder.content);
        break;
    }
    case ValueKind::UInt64:
        WriteNumber(As<uint64_t>(value));
        break;
    default:
        WriteNumber(LoadInteger(value, type));
        break;
    }
}

template <class Number> void JsonWriter::WriteNumber(Number number)
{
    std::array<char, 32> digits;
    auto end = std::to_chars(digits.data(), digits.data() + digits.size(), number).ptr;
    text.append(digits.data(), end);
}

// The shortest digits that read back equal, never looking like an integer.
template <class Number> void JsonWriter::WriteFloat(Number number)
{
    if (!std::isfinite(number))
        return WriteText(std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity");

    size_t start = text.size();
    WriteNumber(number);
    if (text.find_first_of(".e", start) == std::string::npos)
        text += ".0";
}

void JsonWriter::WriteText(std::string_view characters)
{
    text += '"';
    for (size_t i = 0; i < characters.size();) {
        size_t start = i;
        while (i < characters.size() && IsPlain(characters[i]))
            ++i;
        text.append(characters, start, i - start);
        if (i < characters.size())
            WriteSpecial(ReadForward(characters, i));
    }
    text += '"';
}

void JsonWriter::WriteSpecial(char32_t character)
{
    switch (character) {
    case '"':
        text += "\\\"";
        break;
    case '\\':
        text += "\\\\";
        break;
    case '\n':
        text += "\\n";
        break;
    case '\r':
        text += "\\r";
        break;
    case '\t':
        text += "\\t";
        break;
    default:
        if (character < ' ')
            text += fmt::format("\\u{:04x}", static_cast<uint32_t>(character));
        else
            Append(text, character);
    }
}

void JsonWriter::WriteList(const void* list, const ListDetails& details)
{
    Open('[');
    ListItems items = details.items(list);
    for (size_t i = 0; i < items.count; ++i) {
        Next();
        Write(items[i], *details.item);
    }
    Close(']');
}

void JsonWriter::WriteMap(const void* map, const MapDetails& details)
{
    Open('{');
    for (size_t i = 0, size = details.size(map); i < size; ++i) {
        auto [key, value] = details.at(map, i);
        Next();
        WriteMapKey(key, *details.key);
        Colon();
        Write(value, *details.value);
    }
    Close('}');
}

void JsonWriter::WriteMapKey(const void* key, const ValueType& type)
{
    if (type.kind == ValueKind::Text)
        return WriteText(As<String>(key));

    int64_t number = LoadInteger(key, type);
    auto info = type.kind == ValueKind::Enum ? Details<EnumDetails>(type).info : nullptr;
    WriteText(info ? info().NameOf(number) : fmt::to_string(number));
}

void JsonWriter::WriteRecord(const void* record, const RecordType& type, bool isNamed)
{
    Open('{');
    if (isNamed) {
        Next();
        WriteText("$type");
        Colon();
        WriteText(type.name);
    }
    for (const Field& field : type.fields) {
        const void* value = static_cast<const char*>(record) + field.offset;
        if (IsLeftOut(field, value))
            continue;
        Next();
        size_t key = text.size() + 1;
        text.append(1, '"').append(field.key).append(1, '"');
        if (_layout == JsonLayout::CamelCase)
            text[key] = char(ToLower(char32_t(text[key])));
        Colon();
        Write(value, *field.type);
    }
    Close('}');
}

void JsonWriter::WritePoly(const void* poly, const PolyDetails& details)
{
    const auto& record = As<SharedRecord>(poly);
    WriteRecord(record.Get(), *record.Type(), record.Type() != details.family);
}

}

std::string WriteJson(const void* value, const ValueType& type, JsonLayout layout)
{
    JsonWriter writer(layout);
    writer.Write(value, type);
    return std::move(writer.text);
}

}
