/*
 * Builds the templates of the board, its dice, tokens and pick-ups from simple shapes.
 * `AddBoardViews` registers each builder, mostly under a name, and `BuildBoard` takes the first
 * dice and token by those names, so the two must agree. Names such as `cellPlaceHolders`, `dice`
 * and `mascot` are also those of fields in `BoardView`. The cells themselves are not built here,
 * only the 36 places that receive them.
 */
#include "game/board/scene/BoardView.h"

#include "engine/assets/Views.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/places/Models.h"

namespace Game {

using namespace BoardHelper;
using namespace Paints;

static void BuildPlace(Build& b, int32_t cell)
{
    // Corners are square. The edge's top ends at 0.1 and the plate lies at 0.102, so the two never
    // share a plane.
    float width = IsCorner(cell) ? cellDepth : cellWidth;
    Color color = IsCorner(cell) ? amber : sides[cell / edgeSize];
    b.Spot("cellPlaceHolders", GetCellPosition(cell), GetCellViewRotation(cell), [&] {
        b.Shape("edge", SolidKind::Block, {0, 0.05f, 0}, {width - 0.03f, 0.1f, cellDepth - 0.03f}, color);
        b.Shape("plate", SolidKind::Block, {0, cellHeight, 0}, {width - 0.1f, 0, cellDepth - 0.1f}, cream);
    });
}

static void BuildCamera(Build& b, BoardView& view)
{
    auto camera = b.Camera("camera", {}, {45, 0, 0});
    camera->background = Theme::sea;
    camera->fieldOfView = 30;
    // Must sit on the camera's own object, because `BoardTouchController::Tap` gets the `Camera`
    // from there.
    view.touch = camera.Object()->Add<BoardTouchController>();
}

static void BuildBoard(Build& b, BoardView& view)
{
    // The ring measures 5.27 + 0.95 across, which leaves a rim of 0.03 on each side.
    PutSquare(b, SolidKind::Box, sideLength + cellDepth + 0.06f, 0, 0.08f, cream);
    // The order matters: a place's index in `cellPlaceHolders` is the number of its cell.
    for (int32_t cell = 0; cell < boardSize; ++cell)
        BuildPlace(b, cell);
    b.Use("game_dice_01", "dice");
    b.Use("game_token_01", "token")
        ->GetTransform()
        ->SetLocalPosition(GetCellPosition(0) + Vec3(0, cellHeight, 0));
    b.Use<MorvikAdView>("mascot")->Object()->SetActive(false);
    BuildCamera(b, view);
}

static void BuildDice(Build& b, int32_t count, float scale = 1)
{
    // Shadow, body and the height of the effect all grow with `scale`, so a larger die keeps its
    // proportions.
    b.Repeat(count, [&] {
        b.Spot("dice", {}, 0, [&] {
            b.Shape("shadow", SolidKind::Shadow, {}, {0.9f * scale, 1, 0.8f * scale}, shade);
            b.Shape("body", SolidKind::Die, {}, Vec3(DieView::size * scale), Colors::white);
            b.Spot("vfx", {0, DieView::size * scale, 0}, 0);
        });
    });
}

static void BuildToken(Build& b, const Model& model, const Color& color)
{
    // The model hangs below the token's own transform, because `BoardTokenController` turns the
    // one and moves the other.
    b.Spot("model", {}, 0, [&] { Put(b, model, {}, 0, color); });
}

// A picture that can be picked up.
static void BuildPickUp(Build& b, const char* picture)
{
    b.Spot("model", {}, 0, [&] {
        b.Shape("shadow", SolidKind::Shadow, {0.03f, cellHeight + 0.01f, 0}, {0.36f, 1, 0.3f}, shade);
        // Leans by the same 45 degrees as the camera, so that the picture faces it.
        b.Label("picture", {0, cellHeight + 0.32f, 0}, 0.32f, picture)
            ->GetTransform()
            ->SetLocalEulerAngles({45, 0, 0});
    });
    b.Spot("vfx", {0, 0.4f, 0}, 0);
    b.Collider("tap", {0, 0.3f, 0}, Vec3(0.3f));
}

static void BuildSpy(Build& b, BoardSpyHuntView& view)
{
    constexpr float middle = 0.62f; // the sign hangs high enough to hide no star
    // A key for the translations, which `BoardTouchMediator` looks up when the cell is tapped.
    view.hint = "SPY_EJECT_STRANGER";
    b.Spot("model", {}, 0, [&] {
        // Reaches from 0.1, about the top of the cell, to 0.46, where the board begins.
        b.Shape("post", SolidKind::Cylinder, {0, 0.28f, 0}, {0.03f, 0.36f, 0.03f}, wood);
        b.Shape("board", SolidKind::Box, {0, middle, 0}, {0.34f, 0.32f, 0.04f}, cream);
        // The board's surfaces lie at 0.02 to either side, and each face floats 0.004 before its
        // own. The second is turned round to be seen from behind.
        for (float degrees : {0.f, 180.f}) {
            b.Label("faces", {0, middle, degrees == 0 ? -0.024f : 0.024f}, 0.26f, "🕵️")
                ->GetTransform()
                ->SetLocalEulerAngles({0, degrees, 0});
        }
    });
    b.Spot("vfx", {0, 0.4f, 0}, 0);
    b.Collider("tap", {0, 0.4f, 0}, {0.34f, 0.4f, 0.34f});
}

static void BuildGoldenDie(Build& b, BoardBoosterEventView& view)
{
    view.hint = "BOOSTER_ROLL_COLLECT_TO_GET";
    b.Spot("model", {}, 0, [&] {
        b.Shape("shadow", SolidKind::Shadow, {0.03f, cellHeight + 0.01f, 0}, {0.36f, 1, 0.3f}, shade);
        // Floats however it is turned: its centre hangs 0.38 above the cell, and half its diagonal
        // is only 0.28.
        b.Shape("die", SolidKind::Die, {0, cellHeight + 0.38f, 0}, Vec3(0.32f), DiceAnimationController::gold)
            ->GetTransform()
            ->SetLocalEulerAngles({35, 45, 0});
    });
    b.Spot("vfx", {0, 0.4f, 0}, 0);
    b.Collider("tap", {0, 0.3f, 0}, Vec3(0.3f));
}

void AddBoardViews(Views& views)
{
    views.Add<BoardView>(BuildBoard);
    views.Add<DiceAnimationController>("game_dice_01", [](Build& b) { BuildDice(b, 2); });
    views.Add<DiceAnimationController>("police_dice", [](Build& b) { BuildDice(b, 1, 2.5f); });
    views.Add<BoardTokenController>("game_token_01", [](Build& b) { BuildToken(b, Models::token, coral); });
    views.Add<BoardTokenController>(
        "game_token_skin_01", [](Build& b) { BuildToken(b, Models::rocket, azure); });
    views.Add<BoardAdditionalView>("BoardShield_00", [](Build& b) { BuildPickUp(b, "🛡️"); });
    for (auto [name, picture] : {std::pair("event_object_balloon", "🎈"), {"event_object_candy", "🍭"},
             {"event_object_bee", "🐝"}, {"event_object_tulip", "🌷"}}) {
        // `picture` is copied into the builder, which therefore does not depend on the loop's
        // variable.
        views.Add<BoardAdditionalView>(name, [picture](Build& b, BoardAdditionalView& view) {
            view.hint = "COLLECT_POINTS";
            BuildPickUp(b, picture);
        });
    }
    views.Add<BoardSpyHuntView>("BoardSpyHunt", BuildSpy);
    views.Add<BoardBoosterEventView>("booster_object_dice", BuildGoldenDie);
    AddMorvikAdView(views);
    AddCellViews(views);
    AddEnvironmentViews(views);
}

}
