/*
 * Turns values into the binary form by appending to `bytes`. Write puts a type byte and then the
 * content, and calls itself for what lists, maps, records and holders contain. Integers get the
 * code that CodeFor finds for their number and type, but the keys of a map share one code of fixed
 * size. Numbers go lowest byte first and texts follow their length, as BinaryReader takes them. A
 * value without such a form throws BinaryError, and the bytes made so far are lost with the
 * writer.
 */
#include "base/Record.h"
#include "base/Utf8.h"
#include "base/ValueAccess.h"
#include "framework/preferences/BinaryCode.h"

#include <bit>
#include <set>

namespace ZandorraSDK {

namespace {

using Code = BinaryCode;

Code CodeOf(ValueKind integer)
{
    static constexpr std::array codes{Code::SByte, Code::Int16, Code::Int32, Code::Int64, Code::Byte,
        Code::UInt16, Code::UInt32, Code::UInt64}; // in the order of the kinds
    // The distance from Int8 picks the code: UInt8 is four kinds further and gives Byte. A kind
    // other than these eight would reach outside the array.
    return codes[size_t(integer) - size_t(ValueKind::Int8)];
}

size_t SizeOf(Code integer)
{
    // Rests on the order of BinaryCode, where the integers go by size. It holds for integer codes
    // only.
    return integer <= Code::SByte ? 1 : integer <= Code::UInt16 ? 2 : integer <= Code::UInt32 ? 4 : 8;
}

// The smallest code that older readers expect for a number of this type.
Code CodeFor(int64_t number, ValueKind kind)
{
    bool isUnsigned = kind >= ValueKind::UInt8 && kind <= ValueKind::UInt64;
    // An Int8 keeps its code even when it is positive, and a UInt64 beyond the signed range
    // arrives as a negative number, so both are settled before the ranges are tried.
    if (kind == ValueKind::Int8 || (kind == ValueKind::UInt64 && number < 0))
        return CodeOf(kind);
    // The order of these checks decides the code. In an Int32, 200 becomes a Byte, -5 an SByte,
    // 300 an Int16 and 40000 a UInt16; in a UInt32, 300 becomes a UInt16.
    if (std::in_range<uint8_t>(number))
        return Code::Byte;
    if (std::in_range<int8_t>(number))
        return Code::SByte;
    if (std::in_range<int16_t>(number) && !isUnsigned)
        return Code::Int16;
    if (std::in_range<uint16_t>(number))
        return Code::UInt16;
    if (std::in_range<int32_t>(number) && kind != ValueKind::UInt32)
        return Code::Int32;
    // 3000000000 gets this code if its type is unsigned, but stays an Int64 if it comes from one.
    // Only UINT32_MAX itself is shortened for both.
    if (number == UINT32_MAX || (std::in_range<uint32_t>(number) && isUnsigned))
        return Code::UInt32;
    return CodeOf(kind);
}

class BinaryWriter {
public:
    void Write(const void* value, const ValueType& type);

    std::vector<uint8_t> bytes;

private:
    void Put(Code code) { bytes.push_back(uint8_t(code)); }
    void Put(uint64_t number, size_t size)
    {
        // 300 in two bytes gives 44 and 1. Negative numbers arrive in two's complement, of which
        // the lowest bytes are kept: -2 in one byte is 254.
        for (; size > 0; --size, number >>= 8)
            bytes.push_back(uint8_t(number));
    }
    void PutCount(size_t count)
    {
        // The reader takes a count as a signed number of 32 bits.
        if (!std::in_range<int32_t>(count))
            throw BinaryError("a value is too large");
        Put(count, 4);
    }
    void PutText(std::string_view text)
    {
        PutCount(text.size());
        bytes.insert(bytes.end(), text.begin(), text.end());
    }
    void PutInteger(int64_t number, ValueKind kind)
    {
        Code code = CodeFor(number, kind);
        Put(code);
        Put(number, SizeOf(code));
    }

    void WriteMap(const void* map, const MapDetails& details);
    void WriteRecord(const void* record, const RecordType& type);

    int _depth = 0;
};

void BinaryWriter::Write(const void* value, const ValueType& type)
{
    BinaryLevel level(_depth);
    // Null is settled before the switch, so the cases below deal only with values that have a
    // content.
    if (IsNull(value, type))
        return Put(Code::Null);

    switch (type.kind) {
    case ValueKind::Bool:
        Put(Code::Boolean);
        Put(As<bool>(value), 1);
        break;
    case ValueKind::Float:
        Put(Code::Float);
        Put(std::bit_cast<uint32_t>(As<float>(value)), 4);
        break;
    case ValueKind::Double:
        Put(Code::Double);
        Put(std::bit_cast<uint64_t>(As<double>(value)), 8);
        break;
    case ValueKind::Date:
        PutInteger(As<DateTime>(value).ToBinary(), ValueKind::Int64);
        break;
    case ValueKind::Span:
        PutInteger(As<TimeSpan>(value).Ticks(), ValueKind::Int64);
        break;
    case ValueKind::Text:
    case ValueKind::Secret:
        Put(Code::String);
        PutText(As<String>(value));
        break;
    case ValueKind::Written:
        Put(Code::String);
        PutText(Details<WrittenDetails>(type).write(value));
        break;
    case ValueKind::Bytes:
        Put(Code::Array);
        PutCount(As<Bytes>(value).size());
        // Each byte is a value with its own code, so the bytes 7 and 9 take 1 + 4 + 2 * 2 = 9
        // bytes.
        for (uint8_t byte : As<Bytes>(value))
            PutInteger(byte, ValueKind::UInt8);
        break;
    case ValueKind::List: {
        const auto& list = Details<ListDetails>(type);
        Put(Code::Array);
        ListItems items = list.items(value);
        PutCount(items.count);
        for (size_t i = 0; i < items.count; ++i)
            Write(items[i], *list.item);
        break;
    }
    case ValueKind::Map:
        WriteMap(value, Details<MapDetails>(type));
        break;
    case ValueKind::Record:
        WriteRecord(value, Details<RecordType>(type));
        break;
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        // Nothing is put for the holder itself; the reader knows from the type that there is one.
        Write(holder.get(value), *holder.content);
        break;
    }
    case ValueKind::Raw:
    case ValueKind::Poly:
        throw BinaryError("a value whose type is not fixed has no binary form");
    case ValueKind::Enum:
        // An enum is this code and then a complete integer value, which has a second code.
        Put(Code::Enum);
        [[fallthrough]];
    default:
        PutInteger(LoadInteger(value, type), StorageOf(type));
        break;
    }
}

// Keys are ASCII; all other characters become question marks.
std::string KeyText(std::string_view text)
{
    std::string key;
    for (size_t at = 0; at < text.size();) {
        char32_t character = ReadForward(text, at);
        // One question mark stands for a character, not for a byte of it, so "é" gives a single
        // one.
        key += character < 128 ? static_cast<char>(character) : '?';
    }
    return key;
}

void BinaryWriter::WriteMap(const void* map, const MapDetails& details)
{
    bool hasTexts = details.key->kind == ValueKind::Text;
    // The code is put once for all keys, so it must suit the whole range of their type: among
    // Int32 keys, 1 takes four bytes just as 70000 does.
    Code keyCode = hasTexts ? Code::String : CodeOf(StorageOf(*details.key));
    Put(Code::Dictionary);
    PutCount(details.size(map));
    Put(keyCode);

    std::set<std::string> texts;
    for (size_t i = 0, size = details.size(map); i < size; ++i) {
        auto [key, value] = details.at(map, i);
        if (hasTexts) {
            // "é" and "ü" both become "?". The reader refuses a map that holds a key twice, so
            // such a map must fail here, before it is saved.
            auto [text, isNew] = texts.insert(KeyText(As<String>(key)));
            if (!isNew)
                throw BinaryError("two keys of a map would be the same in ASCII");
            PutText(*text);
        } else {
            Put(LoadInteger(key, *details.key), SizeOf(keyCode));
        }
        Write(value, *details.value);
    }
}

void BinaryWriter::WriteRecord(const void* record, const RecordType& type)
{
    Put(Code::Object);
    // Null fields are put too. The reader finds fields by name, so their order in the type may
    // change.
    PutCount(type.fields.size());
    for (const Field& field : type.fields) {
        PutText(field.key);
        Write(static_cast<const char*>(record) + field.offset, *field.type);
    }
}

}

std::vector<uint8_t> BinaryJSON::Write(const void* value, const ValueType& type)
{
    BinaryWriter writer;
    writer.Write(value, type);
    // A plain return would copy the bytes, because they are a member of a local object and not the
    // object itself.
    return std::move(writer.bytes);
}

}
