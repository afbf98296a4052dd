#pragma once

#include "base/Record.h"

#include <atomic>

namespace Base {

template <class... Kinds> struct KindList {};

// Lists the classes that a Poly<Family> may hold, beside the family where it is declared. In JSON a kind
// other than `Family` itself is named by "$type"; a name outside this list may come from a later version. It
// reads as none, and lists leave it out. A family that is not in its own list is abstract.
//
//   RECORD(ItemDto, Record, (std::optional<DateTime>) ExpiresAt);
//   RECORD(MoneyItemDto, ItemDto, (int64_t) Amount);
//   KINDS(ItemDto, MoneyItemDto, DiceItemDto);
#define KINDS(Family, ...) [[maybe_unused]] ::Base::KindList<__VA_ARGS__> KindsOf(const Family*)

// Memory with a record of any class, freed with the last one who points at it. It is no template, so that the
// kinds cost no code of their own.
class SharedRecord {
public:
    SharedRecord() = default;
    explicit SharedRecord(const RecordType& type); // a new record
    SharedRecord(const SharedRecord& other) : _head(other._head)
    {
        if (_head)
            _head->users.fetch_add(1, std::memory_order_relaxed);
    }
    SharedRecord(SharedRecord&& other) noexcept : _head(std::exchange(other._head, nullptr)) {}
    SharedRecord& operator=(SharedRecord other) noexcept
    {
        std::swap(_head, other._head);
        return *this;
    }
    ~SharedRecord()
    {
        if (_head && _head->users.fetch_sub(1, std::memory_order_acq_rel) == 1)
            Free();
    }

    const RecordType* Type() const { return _head ? _head->type : nullptr; }
    void* Get() const { return _head ? _head + 1 : nullptr; }
    bool IsShared() const { return _head && _head->users.load(std::memory_order_acquire) > 1; }

private:
    // Lies in front of the record, in the same piece of memory.
    struct alignas(std::max_align_t) Head {
        const RecordType* type;
        std::atomic<int32_t> users;
    };

    void Free();

    Head* _head = nullptr;
};

// A record of one of several kinds, or none. Copies share it; it is never changed while it is shared.
template <IsRecord T> class Poly {
public:
    Poly() = default;
    Poly(std::nullptr_t) {}

    template <std::derived_from<T> Kind> Poly(Kind record) : _record(recordType<Kind>)
    {
        *static_cast<Kind*>(_record.Get()) = std::move(record);
    }

    bool IsNull() const { return !_record.Get(); }
    explicit operator bool() const { return !IsNull(); }

    // A missing one reads as an empty record of the family.
    const T& operator*() const { return IsNull() ? Empty() : *static_cast<const T*>(_record.Get()); }
    const T* operator->() const { return &**this; }

    // The record as a `Kind` or one that derives from it, else none.
    template <std::derived_from<T> Kind> const Kind* As() const
    {
        return Is<Kind>() ? static_cast<const Kind*>(_record.Get()) : nullptr;
    }

    template <std::derived_from<T> Kind> bool Is() const { return Type() && Type()->Is(recordType<Kind>); }

    // The record to be changed, none when it is of another kind. It is copied first if others share it.
    template <std::derived_from<T> Kind> Kind* Edit()
    {
        if (Type() != &recordType<Kind>)
            return nullptr;
        if (_record.IsShared())
            *this = Kind(*As<Kind>());
        return static_cast<Kind*>(_record.Get());
    }

    const RecordType* Type() const { return _record.Type(); }
    std::string_view KindName() const { return Type() ? Type()->name : std::string_view(); }

    friend bool operator==(const Poly& a, const Poly& b) { return AreEqual(&a, &b, valueType<Poly>); }

private:
    static const T& Empty()
    {
        static const T empty{};
        return empty;
    }

    SharedRecord _record;
};

// A Poly itself is read and written through its SharedRecord.
struct PolyDetails {
    const RecordType* family;
    std::span<const RecordType* const> kinds; // of the whole family, also where a narrower one is declared
};

template <class... Kind> consteval auto TypesOf(KindList<Kind...>)
{
    return std::array<const RecordType*, sizeof...(Kind)>{&recordType<Kind>...};
}

template <class T> struct TypeOf<Poly<T>> {
    using List = decltype(KindsOf(static_cast<const T*>(nullptr)));
    static constexpr auto kinds = TypesOf(List());
    static constexpr PolyDetails details{&recordType<T>, kinds};
    static constexpr ValueType Describe() { return {ValueKind::Poly, &details}; }
};

}
