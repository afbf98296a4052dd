#pragma once

#include "base/Record.h"

namespace Base {

template <class... Kinds> struct KindList {};

// Lists the classes that a Poly<Family> may hold, beside the family where it is declared. In JSON a kind
// other than `Family` itself is named by "$type"; a name outside this list is refused. A family that is not
// in its own list is abstract.
//
//   RECORD(ItemDto, Record, (std::optional<DateTime>) ExpiresAt);
//   RECORD(MoneyItemDto, ItemDto, (int64_t) Amount);
//   KINDS(ItemDto, MoneyItemDto, DiceItemDto);
#define KINDS(Family, ...) [[maybe_unused]] ::Base::KindList<__VA_ARGS__> KindsOf(const Family*)

// A record of one of several kinds, or none. Copies share it; it is never changed while it is shared.
template <IsRecord T> class Poly {
public:
    Poly() = default;
    Poly(std::nullptr_t) {}

    template <std::derived_from<T> Kind>
    Poly(Kind record) : _record(std::make_shared<Kind>(std::move(record))),
                        _type(&recordType<Kind>)
    {}

    bool IsNull() const { return !_record; }
    explicit operator bool() const { return !IsNull(); }

    // A missing one reads as an empty record of the family.
    const T& operator*() const { return _record ? *_record : Empty(); }
    const T* operator->() const { return &**this; }

    // The record as a `Kind` or one that derives from it, else none.
    template <std::derived_from<T> Kind> const Kind* As() const
    {
        return Is<Kind>() ? static_cast<const Kind*>(_record.get()) : nullptr;
    }

    template <std::derived_from<T> Kind> bool Is() const { return _record && _type->Is(recordType<Kind>); }

    // The record to be changed, none when it is of another kind. It is copied first if others share it.
    template <std::derived_from<T> Kind> Kind* Edit()
    {
        if (_type != &recordType<Kind>)
            return nullptr;
        if (_record.use_count() > 1)
            *this = Kind(*As<Kind>());
        return const_cast<Kind*>(As<Kind>());
    }

    std::string_view KindName() const { return _type ? _type->name : std::string_view(); }

    friend bool operator==(const Poly& a, const Poly& b) { return AreEqual(&a, &b, valueType<Poly>); }

private:
    friend struct TypeOf<Poly>;

    static const T& Empty()
    {
        static const T empty{};
        return empty;
    }

    std::shared_ptr<const T> _record;
    const RecordType* _type = nullptr;
};

struct PolyDetails {
    struct Kind {
        const RecordType* type;
        void* (*emplace)(void* poly); // puts a new record of this kind there
    };

    const RecordType* family;
    std::span<const Kind> kinds;
    std::pair<const void*, const RecordType*> (*get)(const void* poly); // none when missing
    void (*reset)(void* poly);
};

template <class T> struct TypeOf<Poly<T>> {
    template <class Kind> static void* Emplace(void* poly)
    {
        auto record = std::make_shared<Kind>();
        void* address = record.get();
        auto& target = *static_cast<Poly<T>*>(poly);
        target._record = std::move(record);
        target._type = &recordType<Kind>;
        return address;
    }

    template <class... Kind> static consteval auto List(KindList<Kind...>)
    {
        return std::array<PolyDetails::Kind, sizeof...(Kind)>{MakeKind<Kind>()...};
    }

    // A list belongs to the whole family: kinds that don't fit a narrower declaration are no choice there.
    template <class Kind> static consteval PolyDetails::Kind MakeKind()
    {
        if constexpr (std::derived_from<Kind, T>)
            return {&recordType<Kind>, &Emplace<Kind>};
        else
            return {};
    }

    static constexpr auto kinds = List(decltype(KindsOf(static_cast<const T*>(nullptr)))());
    static constexpr PolyDetails details{
        .family = &recordType<T>,
        .kinds = kinds,
        .get = [](const void* poly) -> std::pair<const void*, const RecordType*> {
            const auto& value = *static_cast<const Poly<T>*>(poly);
            return {value._record.get(), value._type};
        },
        .reset = [](void* poly) { *static_cast<Poly<T>*>(poly) = nullptr; },
    };
    static constexpr ValueType Describe() { return {ValueKind::Poly, &details}; }
};

}
