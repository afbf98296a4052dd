#pragma once

#include "base/ForEach.h"
#include "base/TypeName.h"
#include "base/ValueType.h"

#include <cstddef>

namespace Base {

// Records are plain values that travel as JSON or lie in files. One statement lists the members; reading,
// writing, comparing and log lines all follow that list.
//
//   RECORD(RandomState, Record,
//       (int32_t) Seed,
//       (int32_t) Iteration,
//       (int32_t) SubIteration);
//
//   RandomState state{.Seed = 5};
//   std::string text = ToJson(state);           // {"Seed":5,"Iteration":0,"SubIteration":0}
//   state = FromJson<RandomState>(text);
//
// A record that derives from another one lists only what it adds. A record with keys, defaults or functions
// of its own is written out:
//
//   template <class T>
//   struct SettingsAnswer : Record {
//       Nested<T> Settings;
//       String Hash;
//
//       FIELDS(Record, FIELD(Settings, "settings", leftOutWhenNull), FIELD(Hash, "hash"))
//   };
//
// Members may be numbers, bool, enumerations, DateTime, TimeSpan, String, Secret, Bytes, List, Map,
// std::optional, Json (any value, as it was read), records, Nested<T> (a record that may be missing), Poly<T>
// (a record of one of several kinds), Signed<T> (any of them, written out as it was read) and classes whose
// `TypeOf` says what text stands for them.
struct Record {};

template <class T>
concept IsRecord = std::is_base_of_v<Record, T>;

// What the JSON writer leaves out of a record.
enum class LeftOut : uint8_t { Never, WhenNull, WhenZero, Always };
constexpr LeftOut leftOutWhenNull = LeftOut::WhenNull;
constexpr LeftOut leftOutWhenZero = LeftOut::WhenZero; // left out when 0, false or null
constexpr LeftOut onlyRead = LeftOut::Always;          // for another key of a member that is listed before

struct Field {
    consteval Field(std::string_view member, size_t offset, const ValueType* type, std::string_view key = {},
        LeftOut leftOut = LeftOut::Never)
        : member(member),
          key(key.empty() ? member : key),
          type(type),
          offset(static_cast<uint32_t>(offset)),
          leftOut(leftOut)
    {}

    std::string_view member; // its name in the class
    std::string_view key;
    const ValueType* type;
    uint32_t offset;
    LeftOut leftOut;
};

// A record class as data.
struct RecordType {
    std::string_view name;         // without its namespace
    std::span<const Field> fields; // those of the base class first
    const RecordType* base;        // none for `Record` itself
    size_t size;
    void (*construct)(void* memory);
    void (*destroy)(void* record);

    bool Is(const RecordType& other) const { return this == &other || (base && base->Is(other)); }

    // Makes the record as it was constructed.
    void Reset(void* record) const
    {
        destroy(record);
        construct(record);
    }
};

template <IsRecord T> inline constexpr auto recordFields = T::template Fields<T>();

template <> inline constexpr std::array<Field, 0> recordFields<Record>{};

template <IsRecord T> consteval RecordType DescribeRecord(const RecordType* base)
{
    return {ShortName<T>(), recordFields<T>, base, sizeof(T), [](void* memory) noexcept { new (memory) T(); },
        [](void* record) { static_cast<T*>(record)->~T(); }};
}

template <IsRecord T>
inline constexpr RecordType recordType = DescribeRecord<T>(&recordType<typename T::BaseRecord>);

template <> inline constexpr RecordType recordType<Record> = DescribeRecord<Record>(nullptr);

template <IsRecord T> struct TypeOf<T> {
    static constexpr ValueType Describe() { return {ValueKind::Record, &recordType<T>}; }
};

template <IsRecord T> bool operator==(const T& a, const T& b)
{
    return AreEqual(&a, &b, valueType<T>);
}

// The fields of the base class and then the record's own.
template <IsRecord Parent, size_t... I, size_t... J>
consteval auto JoinFields(const auto& own, std::index_sequence<I...>, std::index_sequence<J...>)
{
    return std::array<Field, sizeof...(I) + sizeof...(J)>{recordFields<Parent>[I]..., own[J]...};
}

template <IsRecord Parent, size_t Count> consteval auto JoinFields(const Field (&own)[Count])
{
    return JoinFields<Parent>(
        own, std::make_index_sequence<recordFields<Parent>.size()>(), std::make_index_sequence<Count>());
}

template <IsRecord Parent> consteval auto JoinFields()
{
    return recordFields<Parent>;
}

}

#define RECORD(Name, Parent, ...)                                                                            \
    struct Name : Parent {                                                                                   \
        FOR_EACH(RECORD_MEMBER, __VA_ARGS__)                                                                 \
        FIELDS(Parent __VA_OPT__(, ) FOR_EACH(RECORD_FIELD, __VA_ARGS__))                                    \
    }

#define FIELDS(Parent, ...)                                                                                  \
    using BaseRecord = Parent;                                                                               \
    template <class Self> static consteval auto Fields()                                                     \
    {                                                                                                        \
        return ::Base::JoinFields<typename Self::BaseRecord>(__VA_OPT__({__VA_ARGS__}));                     \
    }

#define FIELD(Member, ...)                                                                                   \
    ::Base::Field(#Member, offsetof(Self, Member),                                                           \
        &::Base::valueType<decltype(Self::Member)> __VA_OPT__(, ) __VA_ARGS__)

// `(int32_t) Seed` as a member and as a field.
#define RECORD_MEMBER(item) RECORD_UNWRAP item{};
#define RECORD_FIELD(item) RECORD_NAMED_FIELD(RECORD_DROP item)
#define RECORD_NAMED_FIELD(...) FIELD(__VA_ARGS__),
#define RECORD_UNWRAP(...) __VA_ARGS__
#define RECORD_DROP(...)
