/*
 * Builds the scenery around the board from tables of places. AddEnvironmentViews registers one
 * view for each location, and BuildSurroundings fills it: first the ground in layers, then four
 * streets, the isles and boats, the park, the chest's van and the mobs. The locations differ only
 * by their LocationLook; the tables here are the same for all.
 */
#include "game/board/scene/BoardEnvironment.h"

#include "base/Rotation.h"
#include "engine/assets/Views.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/Mobs.h"
#include "game/places/Locations.h"

namespace Game {

namespace {

using namespace Paints;

// The sea lies at -0.4, the ground 0.3 above it and the top of an isle at -0.22.
constexpr float ground = -0.1f, sea = -0.4f, isleTop = sea + 0.18f;

struct Thing {
    const Model& model;
    Vec3 place;
    float degrees = 0;
    Color paint = painted;
};

// A thing at isleTop stands on an isle listed before it but has its own absolute place: if the
// isle at x -2.5 moves, the lighthouse at -2.7 and the pine at -2.1 have to move with it.
const Thing things[] = {
    {Models::isle, {-2.5f, sea, 7.6f}},
    {Models::lighthouse, {-2.7f, isleTop, 7.6f}},
    {Models::pine, {-2.1f, isleTop, 7.8f}},
    {Models::isle, {2.7f, sea, 8.2f}},
    {Models::tree, {2.4f, isleTop, 8.3f}},
    {Models::pine, {2.9f, isleTop, 8.1f}},
    {Models::isle, {-8.6f, sea, -1.6f}},
    {Models::pine, {-8.9f, isleTop, -1.4f}},
    {Models::cottage, {-8.3f, isleTop, -1.5f}, -45, azure},
    {Models::isle, {8.5f, sea, 2.6f}},
    {Models::tree, {8.9f, isleTop, 2.8f}},
    {Models::tree, {8.1f, isleTop, 2.5f}},
    {Models::boat, {8.2f, sea, -2.2f}, 20, amber},
    {Models::boat, {-7.6f, sea, 3.6f}, -20, coral},
    {Models::boat, {-3, sea, -5.6f}, 20, azure},
    {Models::wave, {-3.6f, sea, 6.2f}},
    {Models::wave, {-0.9f, sea, 9.2f}},
    {Models::wave, {0.9f, sea, 7.4f}},
    {Models::wave, {3.7f, sea, 6.4f}},
    {Models::wave, {-4.3f, sea, 9.6f}},
    {Models::wave, {4.8f, sea, 9.4f}},
    {Models::wave, {-3.9f, sea, -6.2f}},
    {Models::wave, {3.4f, sea, -5.8f}},
    {Models::wave, {-2.1f, sea, -8}},
    {Models::wave, {2.2f, sea, -8.4f}},
    {Models::wave, {-8.9f, sea, 1.6f}},
    {Models::wave, {7.7f, sea, 0.4f}},
    {Models::wave, {9.2f, sea, -3.6f}},
    {Models::wave, {-8.2f, sea, -4.4f}},
};

// A house or a plant on a street that runs beside the board.
struct Lot {
    // The values index the three counters in BuildStreet, so a new kind needs a larger array
    // there.
    enum Kind { House, Tree, Bush } kind;
    float along, away; // `along` counts from the middle of the street, `away` from that of the board
};
using enum Lot::Kind;

constexpr Lot backStreet[] = {{House, -3.6f, 4.1f}, {House, -2.6f, 4.1f}, {Tree, -2, 4.3f},
    {House, -1.3f, 4.1f}, {House, -0.3f, 4.1f}, {Tree, 0.3f, 4.3f}, {House, 0.9f, 4.1f}, {House, 1.9f, 4.1f},
    {Tree, 2.5f, 4.2f}, {House, 3.2f, 4.1f}, {Tree, 3.9f, 4.2f}};
// What stands in front of the board. All of it is low enough to hide no cell.
constexpr Lot frontStreet[] = {{Tree, -3.5f, 4.1f}, {Tree, -3, 4.3f}, {Bush, -2.5f, 4}, {Tree, -1.2f, 4.2f},
    {Bush, -0.7f, 4.3f}, {Tree, 0.6f, 4.2f}, {Tree, 1.1f, 4.1f}, {Bush, 2.4f, 4.2f}, {Tree, 3.2f, 4.2f}};

void BuildStreet(Build& b, std::span<const Lot> street, float degrees, const LocationLook& look)
{
    // Swings each place around the middle of the board. The model gets the same degrees, so it
    // stays square to its street.
    Quat turn = Rotation::About({0, 1, 0}, degrees);
    size_t counts[3]{};
    for (const Lot& lot : street) {
        // Each kind is counted by itself, so the order of the lots decides which house or tree
        // each gets: in backStreet the first tree, though third in the list, gets TreeAt(0), and
        // the house after it HouseAt(2).
        size_t number = counts[lot.kind]++;
        LocationLook::Thing thing = lot.kind == House  ? look.HouseAt(number)
                                    : lot.kind == Tree ? look.TreeAt(number)
                                                       : LocationLook::Thing{Models::bush};
        Put(b, thing.Kind, turn * Vec3(lot.along, ground, lot.away), degrees, thing.Paint);
    }
}

}

static Part<WorldText> BuildSign(
    Build& b, const char* name, const char* words, const Vec3& place, const Color& color)
{
    auto sign = b.Label(name, place, 0.22f, words);
    sign->GetTransform()->SetLocalEulerAngles({45, 0, 0});
    sign->SetColor(Colors::white);
    sign->SetOutline({0.03f, color});
    sign->EditFormat().font = &Font::Title();
    sign->EditFormat().alignment = {0.5f, 0.5f};
    return sign;
}

struct Note {
    Vec3 place;
    float size, tilt;
};

// What each stage adds: notes at the window in its side, at that in front, on its roof, and a heap there.
const std::vector<Note> vanLoad[] = {
    {{{-0.33f, 0.27f, -0.12f}, 0.22f, 20}, {{-0.2f, 0.29f, -0.2f}, 0.22f, -15}},
    {{{0.3f, 0.24f, -0.3f}, 0.22f, -20}, {{0.2f, 0.3f, -0.3f}, 0.22f, 15}},
    {{{-0.22f, 0.5f, 0.1f}, 0.3f, 15}, {{0.02f, 0.5f, 0}, 0.3f, -12}},
    {{{-0.3f, 0.55f, 0.12f}, 0.32f, -15}, {{-0.08f, 0.6f, 0.1f}, 0.34f, 5},
        {{0.12f, 0.55f, 0.02f}, 0.32f, 20}},
};

// The notes are placed in the chest's own units: the van's turn and its scale of 1.7 stay within
// its own spot and do not reach them.
static void BuildChest(Build& b)
{
    b.Spot("communityChest", {0, BoardHelper::lawnHeight + 0.004f, 0}, 0, [&] {
        b.Spot("van", {}, 45, [&] { Put(b, Models::van, {}); })->SetLocalScale(Vec3(1.7f));
        for (const auto& notes : vanLoad) {
            // One hidden spot for each entry of vanLoad. Each holds only what its stage adds, so a
            // later stage needs the earlier ones shown, too.
            b.Spot("money", {}, 0, [&] {
                 for (const auto& [place, size, tilt] : notes)
                     b.Label("note", place, size, "💵")->GetTransform()->SetLocalEulerAngles({45, 0, tilt});
             }).Hidden();
        }
        b.Spot("signs", {}, 0, [&] {
            b.Spot("content", {0, 0.8f, 0.15f}, 0, [&] { BuildSign(b, "moneyText", "", {}, ink); });
            BuildSign(b, "openSign", "OPEN", {0, 1, 0.35f}, moss).Hidden();
        });
        b.Collider("tap", {0, 0.4f, 0}, {1.9f, 0.8f, 1.9f}); // a tap on the lawn around the van counts, too
    });
}

static void BuildMobs(Build& b)
{
    // Six colours for the six strollers; a seventh would read past the end. The cars take the
    // first three.
    constexpr Color clothes[] = {coral, azure, amber, grape, leaf, cream};
    for (int32_t i = 0; i < 6; ++i) {
        b.Spot("stroller", {}, 0, [&] {
             b.Spot("body", {}, 0, [&] { Put(b, Models::person, {}, 0, clothes[i]); });
         }).With<Stroller>([&](Stroller& stroller) { stroller.start = i; });
    }
    b.Spot("boat", {}, 0, [&] { Put(b, Models::boat, {}, 0, coral); }).With<Shuttle>([](Shuttle& shuttle) {
        shuttle.from = {-13, sea, 9.7f};
        shuttle.to = {13, sea, 9.7f};
    });
    for (int32_t i = 0; i < 3; ++i) {
        b.Spot("car", {}, 0, [&] { Put(b, Models::car, {}, 0, clothes[i]); }).With<Car>([&](Car& car) {
            car.way = 9 * float(i);
        });
    }
}

static void BuildSurroundings(Build& b, const LocationLook& look)
{
    // Each of the first four squares is smaller and higher than the one before, which leaves a rim
    // of each in sight.
    PutSquare(b, SolidKind::Block, 10.3f, sea, 0, foam);
    PutSquare(b, SolidKind::Block, 9.8f, ground - 0.1f, 0.2f, look.Shore);
    PutSquare(b, SolidKind::Block, 9.3f, ground, 0.1f, look.Grass);
    // Raised by 0.002, since two faces at the same height would flicker.
    PutSquare(b, SolidKind::Block, 7.2f, ground + 0.002f, 0, look.Road);
    PutSquare(b, SolidKind::Box, BoardHelper::sideLength - BoardHelper::cellDepth - 0.06f, 0.04f, 0.04f,
        look.Grass);
    // The four streets stand a quarter turn apart: the two at the back have houses, the two in
    // front only trees and bushes.
    BuildStreet(b, backStreet, -45, look);
    BuildStreet(b, backStreet, 45, look);
    BuildStreet(b, frontStreet, 135, look);
    BuildStreet(b, frontStreet, -135, look);
    for (const Thing& thing : things)
        Put(b, thing.model, thing.place, thing.degrees, thing.paint);
    BuildPark(b, look);
    BuildChest(b);
    b.Spot("mobs", {}, 0, [&] { BuildMobs(b); });
}

void AddEnvironmentViews(Views& views)
{
    // The builder keeps a reference to the look, so All has to return looks that live as long as
    // the builder may be called.
    for (const LocationLook& look : LocationLook::All())
        views.Add<BoardEnvironment>(
            PartOfLocation(look.Id, "board_env"), [&look](Build& b) { BuildSurroundings(b, look); });
}

}
