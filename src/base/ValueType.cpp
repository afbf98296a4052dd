/*
 * Loads, stores, clears and compares values known only by a pointer and a ValueType. The public
 * functions switch on the kind, then either cast the pointer to the matching class or call the
 * functions in the type's details; AreEqual calls itself again for items and fields. The casts are
 * unchecked, so pointer and type must belong together. NestedAsData does the same for a record
 * behind an owning pointer, whose memory it allocates and frees itself.
 */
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
        // UInt64 lands here too: 2^64 - 1 loads as -1, and StoreInteger turns -1 back into the
        // same bits.
        return As<int64_t>(value);
    }
}

template <class Number> static bool StoreAs(int64_t number, void* target)
{
    // Writes before it checks, so after a false the target has already changed: 300 stored as
    // uint8_t leaves 44.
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
        return Details<ListDetails>(type).items(value).isNull;
    case ValueKind::Map:
        return Details<MapDetails>(type).isNull(value);
    case ValueKind::Holder:
        return !Details<HolderDetails>(type).get(value);
    case ValueKind::Poly:
        return !As<SharedRecord>(value).Get();
    default:
        // Numbers, dates, written classes and plain records have no missing state of their own.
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
    case ValueKind::Written:
        Details<WrittenDetails>(type).read(target, "");
        return true;
    case ValueKind::List:
        // False asks for a missing list rather than one that is present but empty.
        Details<ListDetails>(type).reset(target, false);
        return true;
    case ValueKind::Map:
        Details<MapDetails>(type).reset(target, false);
        return true;
    case ValueKind::Record:
        Details<RecordType>(type).Reset(target);
        return true;
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        // The content type goes along because NestedAsData::Reset serves all records and learns
        // only from it how to destroy this one.
        holder.reset(target, *holder.content);
        return true;
    }
    case ValueKind::Poly:
        As<SharedRecord>(target) = {};
        return true;
    default:
        return false;
    }
}

const void* NestedAsData::Get(const void* nested)
{
    // Reads the Nested as a bare pointer, so its pointer to the record must stand at its very
    // start.
    return As<void*>(nested);
}

void NestedAsData::Reset(void* nested, const ValueType& record)
{
    // A reference, so that the null written below reaches the Nested itself and a second Reset
    // finds nothing to free.
    void*& value = As<void*>(nested);
    if (!value)
        return;
    // Destroying and freeing are separate steps, the reverse of Emplace, which takes raw memory
    // and constructs the record in it.
    Details<RecordType>(record).destroy(value);
    operator delete(value);
    value = nullptr;
}

void* NestedAsData::Emplace(void* nested, const ValueType& record)
{
    Reset(nested, record);
    void* memory = operator new(Details<RecordType>(record).size);
    Details<RecordType>(record).construct(memory);
    // Set only once the record is constructed; until then the Nested stays empty, as Reset left
    // it.
    return As<void*>(nested) = memory;
}

// A missing record equals an empty one.
bool NestedAsData::AreEqual(const void* a, const void* b, const ValueType& record)
{
    const void* valueA = Get(a);
    const void* valueB = Get(b);
    if (!valueA && !valueB)
        return true;
    SharedRecord empty;
    // Built only if exactly one side is missing, and kept until the comparison below is done. The
    // present side must then match the constructed value in every field.
    if (!valueA || !valueB)
        empty = SharedRecord(Details<RecordType>(record));
    // `Base::` is needed: the bare name would find this very member, which has the same
    // parameters, and the records would be taken for Nested pointers.
    return Base::AreEqual(valueA ? valueA : empty.Get(), valueB ? valueB : empty.Get(), record);
}

static bool AreRecordsEqual(const void* a, const void* b, const RecordType& type)
{
    // Finds each field by its byte offset and stops at the first difference. A type without fields
    // makes any two records equal.
    return std::all_of(type.fields.begin(), type.fields.end(), [&](const Field& field) {
        return AreEqual(static_cast<const char*>(a) + field.offset,
            static_cast<const char*>(b) + field.offset, *field.type);
    });
}

static bool AreListsEqual(const ListItems& a, const ListItems& b, const ValueType& item)
{
    // Only the counts matter, not `isNull`, which is why a missing list equals an empty one.
    if (a.count != b.count)
        return false;
    for (size_t i = 0; i < a.count; ++i) {
        if (!AreEqual(a[i], b[i], item))
            return false;
    }
    return true;
}

static bool ArePolysEqual(const SharedRecord& a, const SharedRecord& b)
{
    // The types must match first, since both records are read at the offsets of a's type. Equal
    // pointers settle two empty values, whose null must not reach AreRecordsEqual, and a shared
    // record, which thus equals itself even with a NaN inside.
    return a.Type() == b.Type() && (a.Get() == b.Get() || AreRecordsEqual(a.Get(), b.Get(), *a.Type()));
}

bool AreEqual(const void* a, const void* b, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Bool:
        return As<bool>(a) == As<bool>(b);
    case ValueKind::Float:
        // Exact comparison: NaN differs from itself, while 0 equals -0.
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
    case ValueKind::Written:
        // The table has no comparison for these classes, so two values are equal if they write the
        // same text.
        return Details<WrittenDetails>(type).write(a) == Details<WrittenDetails>(type).write(b);
    case ValueKind::List: {
        const auto& list = Details<ListDetails>(type);
        return AreListsEqual(list.items(a), list.items(b), *list.item);
    }
    case ValueKind::Map:
        return Details<MapDetails>(type).equal(a, b);
    case ValueKind::Record:
        return AreRecordsEqual(a, b, Details<RecordType>(type));
    case ValueKind::Poly:
        return ArePolysEqual(As<SharedRecord>(a), As<SharedRecord>(b));
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        return holder.equal(a, b, *holder.content);
    }
    default:
        // Integers and enumerations. Both sides load in the same way, so large unsigned numbers
        // that turn negative still compare correctly.
        return LoadInteger(a, type) == LoadInteger(b, type);
    }
}

}
