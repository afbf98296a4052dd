#include "base/ValueAccess.h"

namespace Base {

int64_t LoadInteger(const void* value, const ValueType& type)
{
    switch (StorageOf(type)) {
    case ValueKind::Int8:
        return As<int8_t>(value);
    case ValueKind::Int16:
        return As<int16_t>(value);
    case ValueKind::Int32:
        return As<int32_t>(value);
    case ValueKind::UInt8:
        return As<uint8_t>(value);
    case ValueKind::UInt16:
        return As<uint16_t>(value);
    case ValueKind::UInt32:
        return As<uint32_t>(value);
    default:
        return As<int64_t>(value);
    }
}

template <class Number> static bool StoreAs(int64_t number, void* target)
{
    As<Number>(target) = static_cast<Number>(number);
    return std::in_range<Number>(number);
}

bool StoreInteger(int64_t number, void* target, const ValueType& type)
{
    switch (StorageOf(type)) {
    case ValueKind::Int8:
        return StoreAs<int8_t>(number, target);
    case ValueKind::Int16:
        return StoreAs<int16_t>(number, target);
    case ValueKind::Int32:
        return StoreAs<int32_t>(number, target);
    case ValueKind::UInt8:
        return StoreAs<uint8_t>(number, target);
    case ValueKind::UInt16:
        return StoreAs<uint16_t>(number, target);
    case ValueKind::UInt32:
        return StoreAs<uint32_t>(number, target);
    default:
        return StoreAs<int64_t>(number, target);
    }
}

bool IsNull(const void* value, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Text:
    case ValueKind::Secret:
        return As<String>(value).IsNull();
    case ValueKind::Bytes:
        return As<Bytes>(value).IsNull();
    case ValueKind::Raw:
        return As<Json>(value).IsNull();
    case ValueKind::List:
        return Details<ListDetails>(type).isNull(value);
    case ValueKind::Map:
        return Details<MapDetails>(type).isNull(value);
    case ValueKind::Holder:
        return !Details<HolderDetails>(type).get(value);
    case ValueKind::Poly:
        return !Details<PolyDetails>(type).get(value).first;
    default:
        return false;
    }
}

bool SetNull(void* target, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Text:
    case ValueKind::Secret:
        As<String>(target) = nullptr;
        return true;
    case ValueKind::Bytes:
        As<Bytes>(target) = {};
        return true;
    case ValueKind::Raw:
        As<Json>(target) = {};
        return true;
    case ValueKind::List:
        Details<ListDetails>(type).reset(target, false);
        return true;
    case ValueKind::Map:
        Details<MapDetails>(type).reset(target, false);
        return true;
    case ValueKind::Record:
        Details<RecordType>(type).reset(target);
        return true;
    case ValueKind::Holder:
        Details<HolderDetails>(type).reset(target);
        return true;
    case ValueKind::Poly:
        Details<PolyDetails>(type).reset(target);
        return true;
    default:
        return false;
    }
}

static bool AreRecordsEqual(const void* a, const void* b, const RecordType& type)
{
    return std::all_of(type.fields.begin(), type.fields.end(), [&](const Field& field) {
        return AreEqual(static_cast<const char*>(a) + field.offset,
            static_cast<const char*>(b) + field.offset, *field.type);
    });
}

static bool AreListsEqual(const void* a, const void* b, const ListDetails& list)
{
    size_t size = list.size(a);
    if (size != list.size(b))
        return false;
    for (size_t i = 0; i < size; ++i) {
        if (!AreEqual(list.at(a, i), list.at(b, i), *list.item))
            return false;
    }
    return true;
}

static bool ArePolysEqual(const void* a, const void* b, const PolyDetails& poly)
{
    auto [recordA, typeA] = poly.get(a);
    auto [recordB, typeB] = poly.get(b);
    return typeA == typeB && (recordA == recordB || AreRecordsEqual(recordA, recordB, *typeA));
}

bool AreEqual(const void* a, const void* b, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Bool:
        return As<bool>(a) == As<bool>(b);
    case ValueKind::Float:
        return As<float>(a) == As<float>(b);
    case ValueKind::Double:
        return As<double>(a) == As<double>(b);
    case ValueKind::Date:
        return As<DateTime>(a) == As<DateTime>(b);
    case ValueKind::Span:
        return As<TimeSpan>(a) == As<TimeSpan>(b);
    case ValueKind::Text:
    case ValueKind::Secret:
        return As<String>(a) == As<String>(b);
    case ValueKind::Bytes:
        return As<Bytes>(a) == As<Bytes>(b);
    case ValueKind::Raw:
        return As<Json>(a) == As<Json>(b);
    case ValueKind::List:
        return AreListsEqual(a, b, Details<ListDetails>(type));
    case ValueKind::Map:
        return Details<MapDetails>(type).equal(a, b);
    case ValueKind::Record:
        return AreRecordsEqual(a, b, Details<RecordType>(type));
    case ValueKind::Poly:
        return ArePolysEqual(a, b, Details<PolyDetails>(type));
    case ValueKind::Holder:
        return Details<HolderDetails>(type).equal(a, b);
    default:
        return LoadInteger(a, type) == LoadInteger(b, type);
    }
}

}
