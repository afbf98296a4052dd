#pragma once

namespace Base {

// Members of an object that register with it when they are constructed, for loops in order of declaration,
// inherited ones first. They lie in the same places in every copy of the object.
template <class Field> class FieldList {
public:
    struct Iterator {
        char* start;
        const int32_t* place;

        Field& operator*() const { return *reinterpret_cast<Field*>(start + *place); }
        Iterator& operator++()
        {
            ++place;
            return *this;
        }
        bool operator!=(const Iterator& other) const { return place != other.place; }
    };

    void Add(Field* field)
    {
        auto place = static_cast<int32_t>(reinterpret_cast<char*>(field) - Start());
        auto next = std::ranges::lower_bound(_places, place);
        if (next == _places.end() || *next != place) // a copy constructor may make the same field anew
            _places.insert(next, place);
    }

    Iterator begin() const { return {Start(), _places.data()}; }
    Iterator end() const { return {Start(), _places.data() + _places.size()}; }

private:
    char* Start() const { return reinterpret_cast<char*>(const_cast<FieldList*>(this)); }

    std::vector<int32_t> _places; // of the fields, in bytes from the start of this list
};

}
