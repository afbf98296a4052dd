#pragma once

#include "base/Namespaces.h"

// Declares a scoped enumeration together with a table of its members. A member without a value follows on the
// one before it.
//
//   ENUM(CardRarity, (Common, 1), (Rare), (Unknown, -1));
//
//   NameOf(CardRarity::Rare)         // "Rare"
//   ParseEnum<CardRarity>("Rare")    // also "2"
//   for (CardRarity rarity : EnumValues<CardRarity>())
#define ENUM(Name, ...) ENUM_OF(int32_t, Name, __VA_ARGS__)

// The same with another underlying type.
#define ENUM_OF(Type, Name, ...) ENUM_WITH_TABLE(inline, Type, Name, __VA_ARGS__)

// The same inside a class.
#define NESTED_ENUM(Name, ...) ENUM_WITH_TABLE(friend, int32_t, Name, __VA_ARGS__)

namespace Base {

struct EnumMember {
    const char* name;
    int64_t value;
};

// The table of any enumeration, for code that does not know its type.
class EnumInfo {
public:
    constexpr EnumInfo(std::span<const EnumMember> members) : _members(members) {}

    // The members in order of declaration.
    std::span<const EnumMember> Members() const { return _members; }

    // The members in ascending order of their values as unsigned numbers, so negative ones come last.
    std::vector<EnumMember> MembersByUnsignedValue() const;

    // The name of the member with this value, or the number itself when no member has it.
    std::string NameOf(int64_t value) const;
    bool Has(int64_t value) const;

    // The value of a name or of a number, which need not belong to a member.
    std::optional<int64_t> Find(std::string_view text) const;
    std::optional<int64_t> FindIgnoringCase(std::string_view text) const;

private:
    std::span<const EnumMember> _members;
};

template <class E>
concept ListedEnum = requires(E value) { InfoOfEnum(value); };

template <ListedEnum E> const EnumInfo& EnumOf()
{
    return InfoOfEnum(E());
}

template <ListedEnum E> std::string NameOf(E value)
{
    return EnumOf<E>().NameOf(int64_t(value));
}

template <ListedEnum E> bool IsMember(E value)
{
    return EnumOf<E>().Has(int64_t(value));
}

// None for no value, and for a number that the enumeration's type cannot hold.
template <ListedEnum E> std::optional<E> EnumFrom(std::optional<int64_t> value)
{
    return value && int64_t(E(*value)) == *value ? std::optional(E(*value)) : std::nullopt;
}

template <ListedEnum E> std::optional<E> ParseEnum(std::string_view text)
{
    return EnumFrom<E>(EnumOf<E>().Find(text));
}

template <ListedEnum E> std::optional<E> ParseEnumIgnoringCase(std::string_view text)
{
    return EnumFrom<E>(EnumOf<E>().FindIgnoringCase(text));
}

template <ListedEnum E> std::vector<E> EnumValues(std::span<const EnumMember> members = EnumOf<E>().Members())
{
    std::vector<E> values;
    values.reserve(members.size());
    for (const EnumMember& member : members)
        values.push_back(E(member.value));
    return values;
}

template <ListedEnum E> std::vector<E> EnumValuesByUnsignedValue()
{
    return EnumValues<E>(EnumOf<E>().MembersByUnsignedValue());
}

}

// clang-format off
#define ENUM_WITH_TABLE(storage, Type, Name, ...)                                                            \
    enum class Name : Type { ENUM_EACH(ENUM_DECLARE, __VA_ARGS__) };                                         \
    storage const ::Base::EnumInfo& InfoOfEnum(Name)                                                         \
    {                                                                                                        \
        using enum Name;                                                                                     \
        static constexpr ::Base::EnumMember members[] = {ENUM_EACH(ENUM_LIST, __VA_ARGS__)};                 \
        static constexpr ::Base::EnumInfo info(members);                                                     \
        return info;                                                                                         \
    }                                                                                                        \
    static_assert(true)
#define ENUM_DECLARE(member, ...) member __VA_OPT__(= __VA_ARGS__),
#define ENUM_LIST(member, ...) {#member, int64_t(member)},

// Puts Macro(member, value) for each of up to 672 members: 32 in one go, then the text is scanned again.
#define ENUM_EACH(Macro, ...) ENUM_SCAN_2(ENUM_1(Macro, __VA_ARGS__))
#define ENUM_1(M, a, ...) M a __VA_OPT__(ENUM_2(M, __VA_ARGS__))
#define ENUM_2(M, a, ...) M a __VA_OPT__(ENUM_3(M, __VA_ARGS__))
#define ENUM_3(M, a, ...) M a __VA_OPT__(ENUM_4(M, __VA_ARGS__))
#define ENUM_4(M, a, ...) M a __VA_OPT__(ENUM_5(M, __VA_ARGS__))
#define ENUM_5(M, a, ...) M a __VA_OPT__(ENUM_6(M, __VA_ARGS__))
#define ENUM_6(M, a, ...) M a __VA_OPT__(ENUM_7(M, __VA_ARGS__))
#define ENUM_7(M, a, ...) M a __VA_OPT__(ENUM_8(M, __VA_ARGS__))
#define ENUM_8(M, a, ...) M a __VA_OPT__(ENUM_9(M, __VA_ARGS__))
#define ENUM_9(M, a, ...) M a __VA_OPT__(ENUM_10(M, __VA_ARGS__))
#define ENUM_10(M, a, ...) M a __VA_OPT__(ENUM_11(M, __VA_ARGS__))
#define ENUM_11(M, a, ...) M a __VA_OPT__(ENUM_12(M, __VA_ARGS__))
#define ENUM_12(M, a, ...) M a __VA_OPT__(ENUM_13(M, __VA_ARGS__))
#define ENUM_13(M, a, ...) M a __VA_OPT__(ENUM_14(M, __VA_ARGS__))
#define ENUM_14(M, a, ...) M a __VA_OPT__(ENUM_15(M, __VA_ARGS__))
#define ENUM_15(M, a, ...) M a __VA_OPT__(ENUM_16(M, __VA_ARGS__))
#define ENUM_16(M, a, ...) M a __VA_OPT__(ENUM_17(M, __VA_ARGS__))
#define ENUM_17(M, a, ...) M a __VA_OPT__(ENUM_18(M, __VA_ARGS__))
#define ENUM_18(M, a, ...) M a __VA_OPT__(ENUM_19(M, __VA_ARGS__))
#define ENUM_19(M, a, ...) M a __VA_OPT__(ENUM_20(M, __VA_ARGS__))
#define ENUM_20(M, a, ...) M a __VA_OPT__(ENUM_21(M, __VA_ARGS__))
#define ENUM_21(M, a, ...) M a __VA_OPT__(ENUM_22(M, __VA_ARGS__))
#define ENUM_22(M, a, ...) M a __VA_OPT__(ENUM_23(M, __VA_ARGS__))
#define ENUM_23(M, a, ...) M a __VA_OPT__(ENUM_24(M, __VA_ARGS__))
#define ENUM_24(M, a, ...) M a __VA_OPT__(ENUM_25(M, __VA_ARGS__))
#define ENUM_25(M, a, ...) M a __VA_OPT__(ENUM_26(M, __VA_ARGS__))
#define ENUM_26(M, a, ...) M a __VA_OPT__(ENUM_27(M, __VA_ARGS__))
#define ENUM_27(M, a, ...) M a __VA_OPT__(ENUM_28(M, __VA_ARGS__))
#define ENUM_28(M, a, ...) M a __VA_OPT__(ENUM_29(M, __VA_ARGS__))
#define ENUM_29(M, a, ...) M a __VA_OPT__(ENUM_30(M, __VA_ARGS__))
#define ENUM_30(M, a, ...) M a __VA_OPT__(ENUM_31(M, __VA_ARGS__))
#define ENUM_31(M, a, ...) M a __VA_OPT__(ENUM_32(M, __VA_ARGS__))
#define ENUM_32(M, a, ...) M a __VA_OPT__(ENUM_AGAIN ENUM_NOTHING()()(M, __VA_ARGS__))
#define ENUM_AGAIN() ENUM_1
#define ENUM_NOTHING()
#define ENUM_SCAN_2(...) ENUM_SCAN_1(ENUM_SCAN_1(ENUM_SCAN_1(ENUM_SCAN_1(__VA_ARGS__))))
#define ENUM_SCAN_1(...) ENUM_SCAN_0(ENUM_SCAN_0(ENUM_SCAN_0(ENUM_SCAN_0(__VA_ARGS__))))
#define ENUM_SCAN_0(...) __VA_ARGS__
// clang-format on
