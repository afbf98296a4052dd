/*
 * Holds the colours, houses and trees of each location and turns location ids into names of views.
 * The code that registers views and the code that loads them both go through PartOfLocation, so
 * their names agree even for an id that isn't in the table.
 */
#include "game/city/scene/Locations.h"

namespace Game {

using namespace Paints;

// The first entry also serves unknown ids, so its position matters. Fields must stay in the order
// of their declaration, as designated initializers require. No entry sets a landmark, so each has
// the default one.
static const LocationLook looks[] = {
    {.Id = "sunny_bay",
        .Sky = Color::Hex(0xa8dff0),
        .Grass = grass,
        .Lawn = lawn,
        .Road = road,
        .Shore = sand,
        .Houses = {{Models::cottage, coral}, {Models::tower, peach}, {Models::house, azure},
            {Models::cottage, amber}, {Models::church, coral}, {Models::tower, sky}, {Models::house, coral}},
        .Trees = {{Models::tree}, {Models::tree}, {Models::pine}, {Models::tree}}},
    {.Id = "old_town",
        .Sky = Color::Hex(0xf6d9b8),
        .Grass = Color::Hex(0xc9d38a),
        .Lawn = Color::Hex(0xd6dc9c),
        .Road = Color::Hex(0xe0cdb4),
        .Shore = Color::Hex(0xe6c79c),
        .Houses = {{Models::house, coral}, {Models::church, wood}, {Models::cottage, amber}},
        .Trees = {{Models::tree}, {Models::bush}}},
    {.Id = "green_hills",
        .Sky = Color::Hex(0xbfe6dc),
        .Grass = Color::Hex(0x8fcf86),
        .Lawn = Color::Hex(0xa2d996),
        .Road = Color::Hex(0xe9e3d6),
        .Shore = Color::Hex(0xe8dfb8),
        .Houses = {{Models::cottage, moss}, {Models::cottage, coral}, {Models::house, leaf}},
        .Trees = {{Models::pine}, {Models::pine}, {Models::tree}}},
    {.Id = "high_town",
        .Sky = Color::Hex(0xd3c6ee),
        .Grass = Color::Hex(0xa3cfc0),
        .Lawn = Color::Hex(0xb4dacb),
        .Road = Color::Hex(0xdad8e4),
        .Shore = Color::Hex(0xe3dbe6),
        .Houses = {{Models::tower, azure}, {Models::tower, grape}, {Models::tower, sky}},
        .Trees = {{Models::tree}}},
};

std::span<const LocationLook> LocationLook::All()
{
    return looks;
}

// Never fails: an unknown id gives the first entry. The reference stays valid as long as the
// program runs.
const LocationLook& LocationLook::Of(std::string_view id)
{
    auto look = std::ranges::find(looks, id, &LocationLook::Id);
    return look == std::end(looks) ? looks[0] : *look;
}

std::string PartOfLocation(std::string_view id, std::string_view part)
{
    // Uses the id of the entry found, not the one passed in. An unknown id with the part "map"
    // thus becomes "sunny_bay_map", which is a registered name.
    return fmt::format("{}_{}", LocationLook::Of(id).Id, part);
}

}
