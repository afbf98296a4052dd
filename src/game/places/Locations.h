#pragma once

#include "game/places/Models.h"

namespace Game {

// How a location looks: around its board, in its streets and on its map.
struct LocationLook {
    struct Thing {
        const Model& Kind;
        Color Paint = painted;
    };

    const char* Id; // as the settings name it
    Color Sky, Grass, Lawn, Road, Shore;
    Thing Landmark;                   // at the end of its street
    std::vector<Thing> Houses, Trees; // in the order in which they stand there

    const Thing& HouseAt(size_t place) const { return Houses[place % Houses.size()]; }
    const Thing& TreeAt(size_t place) const { return Trees[place % Trees.size()]; }

    static std::span<const LocationLook> All();
    // A location that nobody has drawn looks like the first one.
    static const LocationLook& Of(std::string_view id);
};

// The name of a template that each location has for itself: "sunny_bay_board_env".
std::string PartOfLocation(std::string_view id, std::string_view part);

}
