#pragma once

#include "base/Namespaces.h"
#include "base/String.h"

#include <initializer_list>

namespace Base {

[[noreturn]] void ThrowKeyMissing();

// Where each key of a large map stands: an open hash table of positions.
class MapIndex {
public:
    static constexpr size_t smallestSize = 16; // below, looking through the entries is faster

    // Calls `matches(position)` for the entries whose hash may fit, until it answers true.
    template <class Matches> size_t Find(size_t hash, Matches matches) const
    {
        for (size_t at = Mix(hash);; ++at) {
            uint32_t position = _places[at & (_places.size() - 1)];
            if (position == none || matches(position))
                return position;
        }
    }

    bool HasRoomFor(size_t count) const { return count * 2 <= _places.size(); }
    void Reset(size_t count);
    void Put(size_t hash, size_t position);

    static constexpr uint32_t none = ~0u;

private:
    static size_t Mix(size_t hash) { return (hash * 0x9E3779B97F4A7C15u) >> 20; }

    std::vector<uint32_t> _places;
};

// A map that keeps its entries in the order in which they were added or read, because some of them decide a
// draw. A missing one behaves as empty; only the JSON writer and `IsNull` tell the two apart.
template <class Key, class Value> class Map {
public:
    using Entry = std::pair<Key, Value>;
    // A key is looked up by this type, so that no text is copied for a question.
    using Question = std::conditional_t<std::is_same_v<Key, String>, std::string_view, const Key&>;

    Map() = default;
    Map(std::initializer_list<Entry> entries) : _isPresent(true)
    {
        for (const Entry& entry : entries)
            (*this)[entry.first] = entry.second;
    }

    static Map Empty()
    {
        Map map;
        map._isPresent = true;
        return map;
    }

    bool IsNull() const { return !_isPresent && _entries.empty(); }
    bool empty() const { return _entries.empty(); }
    size_t size() const { return _entries.size(); }
    int32_t Count() const { return static_cast<int32_t>(size()); }

    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }

    // The value or none.
    const Value* Find(Question key) const
    {
        size_t position = PositionOf(key);
        return position < _entries.size() ? &_entries[position].second : nullptr;
    }
    Value* Find(Question key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

    bool Contains(Question key) const { return Find(key) != nullptr; }

    // The value, or a default one where the key is missing.
    Value Get(Question key, Value otherwise = {}) const
    {
        const Value* value = Find(key);
        return value ? *value : std::move(otherwise);
    }

    const Value& At(Question key) const
    {
        if (const Value* value = Find(key)) [[likely]]
            return *value;
        ThrowKeyMissing();
    }

    // Adds a default value where the key is missing.
    Value& operator[](Question key)
    {
        if (Value* value = Find(key))
            return *value;
        _entries.emplace_back(Key(key), Value());
        if (_entries.size() >= MapIndex::smallestSize)
            IndexLast();
        return _entries.back().second;
    }

    bool Remove(Question key)
    {
        size_t position = PositionOf(key);
        if (position >= _entries.size())
            return false;
        _isPresent = true;
        _entries.erase(_entries.begin() + position);
        IndexAll();
        return true;
    }

    void clear()
    {
        _isPresent = true;
        _entries.clear();
    }

    friend bool operator==(const Map& a, const Map& b)
    {
        return a.size() == b.size() && std::all_of(a.begin(), a.end(), [&](const Entry& entry) {
            const Value* other = b.Find(entry.first);
            return other && *other == entry.second;
        });
    }

private:
    static size_t HashOf(Question key) { return std::hash<std::decay_t<Question>>()(key); }

    size_t PositionOf(Question key) const
    {
        if (_entries.size() >= MapIndex::smallestSize)
            return _index.Find(
                HashOf(key), [&](size_t position) { return Question(_entries[position].first) == key; });

        for (size_t position = 0; position < _entries.size(); ++position) {
            if (Question(_entries[position].first) == key)
                return position;
        }
        return MapIndex::none;
    }

    void IndexLast()
    {
        if (_entries.size() == MapIndex::smallestSize || !_index.HasRoomFor(_entries.size()))
            return IndexAll();
        _index.Put(HashOf(_entries.back().first), _entries.size() - 1);
    }

    void IndexAll()
    {
        if (_entries.size() < MapIndex::smallestSize)
            return;
        _index.Reset(_entries.size());
        for (size_t position = 0; position < _entries.size(); ++position)
            _index.Put(HashOf(_entries[position].first), position);
    }

    std::vector<Entry> _entries;
    MapIndex _index;
    bool _isPresent = false;
};

}
