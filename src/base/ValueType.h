#pragma once

#include "base/DateTime.h"
#include "base/Enum.h"
#include "base/Json.h"
#include "base/List.h"
#include "base/Map.h"
#include "base/Nested.h"

namespace Base {

// Types as data: what the code that reads, writes and compares values needs to know of them. It is written
// once for all types, so that a type costs a small table and no code of its own.
enum class ValueKind : uint8_t {
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    UInt64,
    Float,
    Double,
    Enum,
    Date,
    Span,
    Text,
    Secret,
    Bytes,
    Raw,
    Written,
    List,
    Map,
    Holder,
    Record,
    Poly,
};

struct ValueType {
    ValueKind kind;
    const void* details = nullptr; // the table of the kind, see below
};

struct EnumDetails {
    ValueKind storage;
    const EnumInfo& (*info)(); // none for an enumeration without a table
};

// A class that travels as a text of its own.
struct WrittenDetails {
    std::string (*write)(const void* value);
    void (*read)(void* value, std::string_view text); // reads any text, a wrong one too
};

// The items of a list, whatever their type.
struct ListItems {
    const void* first;
    size_t count;
    size_t itemSize;
    bool isNull;

    const void* operator[](size_t index) const { return static_cast<const char*>(first) + index * itemSize; }
};

// Reads and writes a list of any type without knowing that type.
struct ListDetails {
    const ValueType* item;
    ListItems (*items)(const void* list);
    void (*reset)(void* list, bool isPresent);
    void* (*append)(void* list);
    void (*removeLast)(void* list);
};

struct MapDetails {
    const ValueType* key; // a text, an integer or an enumeration
    const ValueType* value;
    bool (*isNull)(const void* map);
    size_t (*size)(const void* map);
    std::pair<const void*, const void*> (*at)(const void* map, size_t index);
    void (*reset)(void* map, bool isPresent);
    // The key is the text or the number, as its type says.
    void* (*insert)(void* map, std::string_view text, int64_t number);
    bool (*equal)(const void* a, const void* b);
};

// Something that holds a value or none.
struct HolderDetails {
    const ValueType* content;
    const void* (*get)(const void* holder); // none when missing
    void (*reset)(void* holder, const ValueType& content);
    void* (*emplace)(void* holder, const ValueType& content);
    bool (*equal)(const void* a, const void* b, const ValueType& content);
    bool keepsText = false; // whether the holder begins with a KeptText
};

// One set of functions for the Nested of all records.
struct NestedAsData {
    static const void* Get(const void* nested);
    static void Reset(void* nested, const ValueType& record);
    static void* Emplace(void* nested, const ValueType& record);
    static bool AreEqual(const void* a, const void* b, const ValueType& record);
};

// Keeps the text that a value was read from, so that it can be written out in the same way.
struct KeptText {
    Json text;
};

// The details of a type: one specialisation for each kind of container.
template <class T> struct TypeOf;

template <class T> inline constexpr ValueType valueType = TypeOf<T>::Describe();

template <class T> const ValueType& TypeAsData()
{
    return valueType<T>;
}

template <ValueKind Kind> struct PlainType {
    static constexpr ValueType Describe() { return {Kind}; }
};

template <> struct TypeOf<bool> : PlainType<ValueKind::Bool> {};
template <> struct TypeOf<int8_t> : PlainType<ValueKind::Int8> {};
template <> struct TypeOf<int16_t> : PlainType<ValueKind::Int16> {};
template <> struct TypeOf<int32_t> : PlainType<ValueKind::Int32> {};
template <> struct TypeOf<int64_t> : PlainType<ValueKind::Int64> {};
template <> struct TypeOf<uint8_t> : PlainType<ValueKind::UInt8> {};
template <> struct TypeOf<uint16_t> : PlainType<ValueKind::UInt16> {};
template <> struct TypeOf<uint32_t> : PlainType<ValueKind::UInt32> {};
template <> struct TypeOf<uint64_t> : PlainType<ValueKind::UInt64> {};
template <> struct TypeOf<float> : PlainType<ValueKind::Float> {};
template <> struct TypeOf<double> : PlainType<ValueKind::Double> {};
template <> struct TypeOf<DateTime> : PlainType<ValueKind::Date> {};
template <> struct TypeOf<TimeSpan> : PlainType<ValueKind::Span> {};
template <> struct TypeOf<String> : PlainType<ValueKind::Text> {};
template <> struct TypeOf<Secret> : PlainType<ValueKind::Secret> {};
template <> struct TypeOf<Bytes> : PlainType<ValueKind::Bytes> {};
template <> struct TypeOf<Json> : PlainType<ValueKind::Raw> {};

template <class T>
    requires std::is_enum_v<T>
struct TypeOf<T> {
    static constexpr EnumDetails details{TypeOf<std::underlying_type_t<T>>::Describe().kind, [] {
                                             if constexpr (ListedEnum<T>)
                                                 return &EnumOf<T>;
                                             else
                                                 return nullptr;
                                         }()};
    static constexpr ValueType Describe() { return {ValueKind::Enum, &details}; }
};

template <class T> struct TypeOf<List<T>> {
    static constexpr ListDetails details{
        .item = &valueType<T>,
        .items = [](const void* list) -> ListItems {
            const auto& items = *static_cast<const List<T>*>(list);
            return {items.data(), items.size(), sizeof(T), items.IsNull()};
        },
        .reset = [](void* list, bool isPresent) { static_cast<List<T>*>(list)->Reset(isPresent); },
        .append = [](void* list) -> void* { return &static_cast<List<T>*>(list)->emplace_back(); },
        .removeLast = [](void* list) { static_cast<List<T>*>(list)->pop_back(); },
    };
    static constexpr ValueType Describe() { return {ValueKind::List, &details}; }
};

template <class Key, class Value> struct TypeOf<Map<Key, Value>> {
    using M = Map<Key, Value>;
    static const M& Get(const void* map) { return *static_cast<const M*>(map); }
    static M& Get(void* map) { return *static_cast<M*>(map); }

    static constexpr MapDetails details{
        .key = &valueType<Key>,
        .value = &valueType<Value>,
        .isNull = [](const void* map) { return Get(map).IsNull(); },
        .size = [](const void* map) { return Get(map).size(); },
        .at = [](const void* map, size_t index) -> std::pair<const void*, const void*> {
            const auto& entry = Get(map).begin()[index];
            return {&entry.first, &entry.second};
        },
        .reset = [](void* map, bool isPresent) { Get(map) = isPresent ? M::Empty() : M(); },
        .insert = [](void* map, std::string_view text, int64_t number) -> void* {
            if constexpr (std::is_same_v<Key, String>)
                return &(Get(map)[text] = Value());
            else
                return &(Get(map)[static_cast<Key>(number)] = Value());
        },
        .equal = [](const void* a, const void* b) { return Get(a) == Get(b); },
    };
    static constexpr ValueType Describe() { return {ValueKind::Map, &details}; }
};

template <class T> struct TypeOf<std::optional<T>> {
    using Holder = std::optional<T>;
    static constexpr HolderDetails details{
        .content = &valueType<T>,
        .get = [](const void* holder) -> const void* {
            const auto& value = *static_cast<const Holder*>(holder);
            return value ? &*value : nullptr;
        },
        .reset = [](void* holder, const ValueType&) { static_cast<Holder*>(holder)->reset(); },
        .emplace = [](void* holder, const ValueType&) -> void* {
            return &static_cast<Holder*>(holder)->emplace();
        },
        .equal =
            [](const void* a, const void* b, const ValueType&) {
                return *static_cast<const Holder*>(a) == *static_cast<const Holder*>(b);
            },
    };
    static constexpr ValueType Describe() { return {ValueKind::Holder, &details}; }
};

template <class T> struct TypeOf<Nested<T>> {
    static constexpr HolderDetails details{&valueType<T>, &NestedAsData::Get, &NestedAsData::Reset,
        &NestedAsData::Emplace, &NestedAsData::AreEqual};
    static constexpr ValueType Describe() { return {ValueKind::Holder, &details}; }
};

// Missing and empty texts, lists, maps and records are equal.
bool AreEqual(const void* a, const void* b, const ValueType& type);

}
