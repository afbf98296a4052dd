/*
 * Holds the throwing paths of the containers and the map's hash index, an open-addressed table of
 * positions.
 */
#include "base/List.h"
#include "base/Map.h"

#include <bit>

namespace Base {

void ThrowOutOfRange(size_t index, size_t size)
{
    throw std::out_of_range(
        fmt::format("index {} is outside a list of {}", static_cast<int64_t>(index), size));
}

void ThrowKeyMissing()
{
    throw std::out_of_range("a map does not hold the key that it was asked for");
}

void MapIndex::Reset(size_t count)
{
    // The size must be a power of two for the masks in Put: 5 entries get 32 places.
    _places.assign(std::bit_ceil(count * 4), none);
}

void MapIndex::Put(size_t hash, size_t position)
{
    size_t at = Mix(hash);
    // Ends only if a place is free.
    while (_places[at & (_places.size() - 1)] != none)
        ++at;
    _places[at & (_places.size() - 1)] = static_cast<uint32_t>(position);
}

}
