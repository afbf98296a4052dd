#pragma once

#include "base/Namespaces.h"

#include <initializer_list>

namespace Base {

[[noreturn]] void ThrowOutOfRange(size_t index, size_t size);

// A list that the wire may leave out. A missing one behaves as empty; only the JSON writer and `IsNull` tell
// the two apart. An index outside the list throws `std::out_of_range`.
template <class T> class List : public std::vector<T> {
    using Vector = std::vector<T>;

public:
    using typename Vector::const_iterator;
    using typename Vector::iterator;

    List() = default;
    List(std::initializer_list<T> items) : Vector(items), _isPresent(true) {}
    List(Vector items) : Vector(std::move(items)), _isPresent(true) {}
    template <std::input_iterator Iterator>
    List(Iterator first, Iterator last) : Vector(first, last),
                                          _isPresent(true)
    {}

    static List Empty() { return List(Vector()); }
    static List OfSize(size_t size, const T& item = T()) { return List(Vector(size, item)); }

    bool IsNull() const { return !_isPresent && this->empty(); }
    int32_t Count() const { return static_cast<int32_t>(this->size()); }

    decltype(auto) operator[](size_t index) { return Vector::operator[](Checked(index)); }
    decltype(auto) operator[](size_t index) const { return Vector::operator[](Checked(index)); }
    decltype(auto) front() { return (*this)[0]; }
    decltype(auto) front() const { return (*this)[0]; }
    decltype(auto) back() { return (*this)[this->size() - 1]; }
    decltype(auto) back() const { return (*this)[this->size() - 1]; }

    bool Contains(const T& item) const { return std::find(this->begin(), this->end(), item) != this->end(); }
    void Append(const Vector& items) { this->insert(this->end(), items.begin(), items.end()); }

    // Empty or missing.
    void Reset(bool isPresent)
    {
        Vector::clear();
        _isPresent = isPresent;
    }

    // Functions that take items away leave a list that is present, though perhaps empty.
    void clear() { Present().clear(); }
    void pop_back() { RemoveAt(this->size() - 1); }
    void resize(size_t size) { Present().resize(size); }
    iterator erase(const_iterator item) { return Present().erase(item); }
    iterator erase(const_iterator first, const_iterator last) { return Present().erase(first, last); }
    void RemoveAt(size_t index) { erase(this->begin() + Checked(index)); }

    template <class Condition> size_t RemoveWhere(Condition condition)
    {
        return std::erase_if(Present(), condition);
    }

private:
    size_t Checked(size_t index) const
    {
        if (index >= this->size()) [[unlikely]]
            ThrowOutOfRange(index, this->size());
        return index;
    }

    Vector& Present()
    {
        _isPresent = true;
        return *this;
    }

    bool _isPresent = false;
};

// Written to JSON as base64.
using Bytes = List<uint8_t>;

}
