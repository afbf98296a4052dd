/*
 * Holds the looks of the locations in one fixed table and finds them by id. An unknown id falls
 * back to the first entry, and the names of templates go through the same lookup, so such a
 * location gets both the colours and the templates of the first one.
 */
#include "game/places/Locations.h"

namespace Game {

using namespace Paints;

constexpr Color brick = Color::Hex(0xd9775a), ochre = Color::Hex(0xe9b65c);

// The first entry is the fallback, so a new order changes what unknown ids look like. Things hold
// references, so this table needs only the addresses of the models and may be built before them.
// Houses and Trees must not be empty, as HouseAt and TreeAt take the remainder by their size: with
// seven houses, place 9 shows house 2.
static const LocationLook looks[] = {
    {.Id = "sunny_bay",
        .Sky = Color::Hex(0xa8dff0),
        .Grass = grass,
        .Lawn = lawn,
        .Road = road,
        .Shore = sand,
        .Landmark = {Models::church, coral},
        .Houses = {{Models::cottage, coral}, {Models::tower, peach}, {Models::house, azure},
            {Models::cottage, amber}, {Models::church, coral}, {Models::tower, sky}, {Models::house, coral}},
        .Trees = {{Models::tree}, {Models::tree}, {Models::pine}, {Models::tree}}},
    {.Id = "old_town",
        .Sky = Color::Hex(0xf9dcb9),
        .Grass = Color::Hex(0xcfd58f),
        .Lawn = Color::Hex(0xdbe0a4),
        .Road = Color::Hex(0xe6d5bd),
        .Shore = Color::Hex(0xe9cda3),
        .Landmark = {Models::keep, brick},
        .Houses = {{Models::house, brick}, {Models::keep, brick}, {Models::cottage, ochre},
            {Models::church, brick}, {Models::house, ochre}, {Models::keep, azure}, {Models::cottage, brick}},
        .Trees = {{Models::maple}, {Models::tree}, {Models::maple}, {Models::pine}}},
    {.Id = "green_hills",
        .Sky = Color::Hex(0xc4ebdf),
        .Grass = Color::Hex(0x97d28c),
        .Lawn = Color::Hex(0xaadd9c),
        .Road = Color::Hex(0xeee6d2),
        .Shore = Color::Hex(0xe8dfb8),
        .Landmark = {Models::lighthouse},
        .Houses = {{Models::barn, coral}, {Models::silo, azure}, {Models::cottage, moss},
            {Models::hill, leaf}, {Models::cottage, amber}, {Models::barn, azure}, {Models::hill, leaf}},
        .Trees = {{Models::pine}, {Models::pine}, {Models::tree}, {Models::pine}}},
    {.Id = "high_town",
        .Sky = Color::Hex(0xd9cdf2),
        .Grass = Color::Hex(0xa9d3c6),
        .Lawn = Color::Hex(0xbadfd3),
        .Road = Color::Hex(0xdedce8),
        .Shore = Color::Hex(0xe3dbe6),
        .Landmark = {Models::skyscraper, azure},
        .Houses = {{Models::skyscraper, azure}, {Models::tower, sky}, {Models::skyscraper, grape},
            {Models::house, grape}, {Models::skyscraper, peach}, {Models::tower, peach},
            {Models::skyscraper, moss}},
        .Trees = {{Models::tree}, {Models::bush}, {Models::tree}, {Models::pine}}},
};

std::span<const LocationLook> LocationLook::All()
{
    return looks;
}

const LocationLook& LocationLook::Of(std::string_view id)
{
    // Compares the text and not the pointers, because id is a string_view.
    auto look = std::ranges::find(looks, id, &LocationLook::Id);
    return look == std::end(looks) ? looks[0] : *look;
}

std::string PartOfLocation(std::string_view id, std::string_view part)
{
    // Uses the Id that was found, not the one asked for: an unknown id with "map" gives
    // "sunny_bay_map".
    return fmt::format("{}_{}", LocationLook::Of(id).Id, part);
}

}
