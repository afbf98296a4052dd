/*
 * Reads the binary form back into values in one pass from front to back. Read takes the type byte
 * of a value and picks how to read its content: numbers go through TakeNumber to Store, which
 * checks them against the target's type, while lists, maps and records call Read again for what
 * they hold. All of it shares `_rest`, the bytes not yet read, so a value without a target must
 * still be taken to its end, else the next one would start at a wrong byte. Data that doesn't fit
 * throws BinaryError.
 */
#include "base/Find.h"
#include "base/Record.h"
#include "base/Utf8.h"
#include "base/ValueAccess.h"
#include "framework/preferences/BinaryCode.h"

#include <cmath>
#include <cstring>

namespace ZandorraSDK {

namespace {

using Code = BinaryCode;

// Carries a number from TakeNumber to Store, whatever its code was. Fractions have `isWhole` false
// and `whole` 0, so `whole` counts only when `isWhole` is set.
struct Number {
    int64_t whole = 0; // an unsigned one of 64 bits as its signed twin
    double value = static_cast<double>(whole);
    bool isWhole = true;
    bool isBeyondSigned = false;
};

// Without a target, a value is only passed over.
class BinaryReader {
public:
    explicit BinaryReader(ByteView bytes) : _rest(bytes) {}

    void Read(void* target, const ValueType* type);

private:
    ByteView Take(size_t size)
    {
        // Checked before the view is cut, so that `_rest` never goes past the end of the data.
        if (size > _rest.size())
            throw BinaryError("the data ends too early");
        ByteView taken = _rest.first(size);
        _rest = _rest.subspan(size);
        return taken;
    }

    template <class T> T Take()
    {
        T value;
        // A number may start at any address, so its bytes are copied instead of being read through
        // a cast pointer. They must lie in the machine's own order; the writer puts the lowest
        // first.
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }

    // Reads how many things follow. Each takes at least so many bytes, so a damaged count is noticed.
    size_t TakeCount(size_t leastSize)
    {
        auto count = Take<int32_t>();
        // Dividing the rest avoids a product that could overflow. With 12 bytes left and at least
        // 5 for each thing, a count of 3 is refused, since 12 / 5 is 2.
        if (count < 0 || size_t(count) > _rest.size() / leastSize)
            throw BinaryError("a count is larger than the data");
        return count;
    }

    std::string_view TakeText() { return Take(TakeCount(1)).Text(); }
    Number TakeNumber(Code code);
    Number TakeDecimal();
    char32_t TakeCharacter();

    void ReadList(void* target, const ValueType* type);
    void ReadMap(void* target, const ValueType* type);
    void ReadRecord(void* target, const ValueType* type);

    ByteView _rest;
    int _depth = 0;
};

void Expect(bool isFitting)
{
    if (!isFitting)
        throw BinaryError("the data holds a value of another type");
}

void Store(const Number& number, void* target, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Float:
        As<float>(target) = static_cast<float>(number.value);
        break;
    case ValueKind::Double:
        As<double>(target) = number.value;
        break;
    case ValueKind::Bool:
        As<bool>(target) = number.value != 0;
        break;
    case ValueKind::UInt64:
        // A negative `whole` is right only if it came from a UInt64 code: -1 read from an Int32 is
        // refused, while 2^64 - 1, which has the same bits, is kept.
        Expect(number.isWhole && (number.whole >= 0 || number.isBeyondSigned));
        As<int64_t>(target) = number.whole;
        break;
    case ValueKind::Date: {
        auto date = DateTime::FromBinary(number.whole);
        Expect(number.isWhole && date);
        As<DateTime>(target) = *date;
        break;
    }
    case ValueKind::Span:
        Expect(number.isWhole);
        As<TimeSpan>(target) = TimeSpan(number.whole);
        break;
    default:
        // The conditions are tried from left to right, so StoreInteger is reached only for a whole
        // number and a kind up to Enum. Its result then decides whether the value is accepted.
        Expect(type.kind <= ValueKind::Enum && number.isWhole && !number.isBeyondSigned &&
               StoreInteger(number.whole, target, type));
        break;
    }
}

void BinaryReader::Read(void* target, const ValueType* type)
{
    BinaryLevel level(_depth);
    auto code = Take<Code>();
    // A holder has no code of its own in the data, so it is filled here and its content becomes
    // the target, through several holders if they are nested. With Null the holder itself stays
    // the target and goes to SetNull.
    while (type && type->kind == ValueKind::Holder && code != Code::Null) {
        const auto& holder = Details<HolderDetails>(*type);
        target = holder.emplace(target, *holder.content);
        type = holder.content;
    }

    switch (code) {
    case Code::Null:
        Expect(!type || SetNull(target, *type));
        break;
    case Code::String: {
        std::string_view text = TakeText();
        bool isWritten = type && type->kind == ValueKind::Written;
        Expect(!type || isWritten || type->kind == ValueKind::Text || type->kind == ValueKind::Secret);
        if (isWritten)
            Details<WrittenDetails>(*type).read(target, text);
        else if (type)
            As<String>(target) = text;
        break;
    }
    case Code::Object:
        ReadRecord(target, type);
        break;
    case Code::Array:
        ReadList(target, type);
        break;
    case Code::Dictionary:
        ReadMap(target, type);
        break;
    case Code::Enum:
        // The number follows with a code of its own, so it is read as one more value into the same
        // target.
        Read(target, type);
        break;
    default: {
        Number number = TakeNumber(code);
        if (type)
            Store(number, target, *type);
        break;
    }
    }
}

Number BinaryReader::TakeNumber(Code code)
{
    switch (code) {
    case Code::Boolean:
    case Code::Byte:
        return {Take<uint8_t>()};
    case Code::SByte:
        return {Take<int8_t>()};
    case Code::Int16:
        return {Take<int16_t>()};
    case Code::UInt16:
        return {Take<uint16_t>()};
    case Code::Int32:
        return {Take<int32_t>()};
    case Code::UInt32:
        return {Take<uint32_t>()};
    case Code::Int64:
        return {Take<int64_t>()};
    case Code::UInt64: {
        auto number = Take<uint64_t>();
        // 2^64 - 1 gives a `whole` of -1, while `value` keeps about 1.8e19 and the last flag tells
        // it from a real -1.
        return {int64_t(number), static_cast<double>(number), true, int64_t(number) < 0};
    }
    case Code::Float:
        return {0, Take<float>(), false};
    case Code::Double:
        return {0, Take<double>(), false};
    case Code::Decimal:
        return TakeDecimal();
    case Code::Char:
        return {TakeCharacter()};
    default:
        throw BinaryError("the data holds an unknown type");
    }
}

// A whole number of 96 bits, lowest word first, then how many of its digits are decimals, and the sign.
Number BinaryReader::TakeDecimal()
{
    auto words = Take<std::array<uint32_t, 4>>();
    double magnitude = (words[2] * 0x1p32 + words[1]) * 0x1p32 + words[0];
    // The words 12345, 0, 0, 0x20000 give 12345 / 10^2 = 123.45. Decimals with more digits than a
    // double can hold are rounded.
    double value = magnitude / std::pow(10.0, words[3] >> 16 & 0xFF);
    return {0, words[3] >> 31 ? -value : value, false};
}

char32_t BinaryReader::TakeCharacter()
{
    size_t size = 0;
    char32_t character = ReadForward(_rest.Text(), size);
    // At least one byte is taken, so that Take throws at the end of the data.
    Take(std::max<size_t>(size, 1));
    return character;
}

void BinaryReader::ReadList(void* target, const ValueType* type)
{
    size_t count = TakeCount(1);
    if (!type) {
        for (; count > 0; --count)
            Read(nullptr, nullptr);
    } else if (type->kind == ValueKind::Bytes) {
        auto& bytes = As<Bytes>(target) = Bytes::OfSize(count);
        // Each byte has a code of its own in the data, so they can't be copied as one block.
        for (uint8_t& byte : bytes)
            Read(&byte, &valueType<uint8_t>);
    } else {
        Expect(type->kind == ValueKind::List);
        const auto& list = Details<ListDetails>(*type);
        list.reset(target, true);
        for (; count > 0; --count)
            Read(list.append(target), list.item);
    }
}

void BinaryReader::ReadMap(void* target, const ValueType* type)
{
    // A key and a value take at least one byte each. The code of the keys comes once, after the
    // count, even for an empty map.
    size_t count = TakeCount(2);
    auto keyCode = Take<Code>();
    Expect(!type || type->kind == ValueKind::Map);
    const auto* map = type ? &Details<MapDetails>(*type) : nullptr;
    if (map)
        map->reset(target, true);

    for (size_t i = 0; i < count; ++i) {
        std::string_view text;
        Number number;
        if (keyCode == Code::String)
            text = TakeText();
        else
            number = TakeNumber(keyCode);
        if (!map) {
            Read(nullptr, nullptr);
            continue;
        }

        // Checked for each entry, so an empty map fits whatever the code of its keys.
        Expect((map->key->kind == ValueKind::Text) == (keyCode == Code::String));
        int64_t checked;
        // Store serves only as a check here: it throws if the number doesn't fit the type of the
        // key. What it writes isn't used, as `insert` gets the number itself.
        if (keyCode != Code::String)
            Store(number, &checked, *map->key);
        void* value = map->insert(target, text, number.whole);
        // After entry i there must be i + 1 keys. If the third insertion leaves only two, its key
        // was there already.
        if (map->size(target) != i + 1)
            throw BinaryError("a map holds a key twice");
        Read(value, map->value);
    }
}

void BinaryReader::ReadRecord(void* target, const ValueType* type)
{
    Expect(!type || type->kind == ValueKind::Record);
    auto fields = type ? Details<RecordType>(*type).fields : std::span<const Field>();
    // The smallest field is an empty name, whose length takes 4 bytes, and a Null of 1 byte. Names
    // that the type doesn't know are passed over, and fields that the data lacks keep what the
    // target held.
    for (size_t count = TakeCount(5); count > 0; --count) {
        if (auto* field = FindBy(fields, &Field::key, TakeText()))
            Read(static_cast<char*>(target) + field->offset, field->type);
        else
            Read(nullptr, nullptr);
    }
}

}

// An exception can come after a part of the value was stored, so `value` may then be half filled.
void BinaryJSON::Read(ByteView bytes, void* value, const ValueType& type)
{
    BinaryReader(bytes).Read(value, &type);
}

}
