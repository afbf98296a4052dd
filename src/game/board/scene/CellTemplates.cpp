/*
 * Builds the templates of all cells: corners, plain cells and one business for each side. The
 * tables give a cell its name, model and sign, and a builder for each layout adds texts, a place
 * for the token and the common floor. Much is built hidden or blank, for the mediators to switch
 * on and fill in later. `AddCellViews` registers everything by name.
 */
#include "base/Format.h"
#include "engine/assets/Views.h"
#include "game/board/scene/BoardView.h"
#include "game/places/Models.h"

namespace Game {

namespace {

using namespace Paints;

constexpr float top = BoardHelper::cellHeight;

// An empty `sign` changes the layout: a corner then prints its name larger, and a plain cell gets
// a line for a price.
struct Kind {
    const char* name;
    const Model& building;
    const char* sign;
};
const Kind corners[] = {
    {"01_cell_start", Models::gate, ""},
    {"04_cell_casino", Models::casino, "🎰"},
    {"05_cell_police", Models::police, "👮"},
    {"07_cell_shooting_gallery", Models::gallery, "🎯"},
};
const Kind others[] = {
    {"03_cell_bribe", Models::briefcase, ""},
    {"06_cell_law", Models::court, "⚖️"},
    {"08_dark_scam", Models::safe, "💰"},
    {"09_community_chest", Models::van, "🎁"},
};
// The order counts: `BusinessCellMediator` picks a building by its index, so the shops follow each
// other like this along a side.
const Model* shops[] = {&Models::kiosk, &Models::hut, &Models::turret, &Models::hall, &Models::stall};

// Prints the cell's name on its plate, as large as there is room for.
void PutWords(Build& b, const char* name, float z, Vec2 size, const Color& color)
{
    // Lies 0.004 above the plate and thus over the glow, which lies at 0.002.
    auto text = b.Label(name, {0, top + 0.004f, z}, size.y);
    text->GetTransform()->SetLocalEulerAngles({90, 0, 0});
    RectOf(*text)->SetSizeDelta(size * Vec2(1, 1.4f));
    text->SetColor(color);
    TextFormat& format = text->EditFormat();
    format.font = &Font::Title();
    format.wraps = false;
    // A long name shrinks, down to a third of the size, instead of breaking into lines.
    format.isFitted = true;
    format.minSize = size.y / 3;
    format.maxSize = size.y;
    format.alignment = {0.5f, 0.5f};
}

// Builds the floor, which all cells have.
void BuildFloor(Build& b, float width)
{
    // The same measures as those of the plate in `BuildPlace`, so the glow covers it exactly.
    Vec3 plate(width - 0.1f, 0, BoardHelper::cellDepth - 0.1f);
    b.Shape("glow", SolidKind::Block, {0, top + 0.002f, 0}, plate, amber).Hidden();
    b.Spot("vfx", {0, 0.5f, 0}, 0);
    b.Collider("tap", {0, 0.15f, 0}, {width, 0.3f, BoardHelper::cellDepth});
}

// Builds a corner of the board, which turns one of its own corners to the camera.
void BuildCorner(Build& b, const Kind& kind)
{
    Put(b, kind.building, {-0.17f, top, 0.17f});
    // Undoes the 45 degrees by which `GetCellViewRotation` turns a corner, so that the words and
    // the token's place are square to the camera.
    b.Spot("front", {}, -45, [&] {
        bool hasSign = *kind.sign;
        b.Label("signs", {0, top + 0.12f, -0.1f}, 0.3f, kind.sign);
        PutWords(b, "textName", hasSign ? -0.31f : -0.25f, {0.5f, hasSign ? 0.13f : 0.3f}, ink);
        // `PoliceCellMediator` writes its counter here.
        PutWords(b, "textPrice", -0.44f, {0.3f, 0.11f}, coral);
        b.Spot("tokenPlace", {0, top, -0.21f}, 0);
    });
    BuildFloor(b, BoardHelper::cellDepth);
}

void BuildPlain(Build& b, const Kind& kind)
{
    constexpr float width = 0.42f;
    bool hasPrice = !*kind.sign;
    Put(b, kind.building, {0, top, 0.27f});
    b.Label("signs", {0, top + 0.1f, -0.06f}, 0.25f, kind.sign);
    PutWords(b, "textName", hasPrice ? -0.2f : -0.31f, {width, 0.12f}, ink);
    // `BribeCellMediator` writes into this text, so a plain cell with a sign has nowhere to show
    // money.
    if (hasPrice)
        PutWords(b, "textPrice", -0.33f, {width, 0.12f}, coral);
    b.Spot("tokenPlace", {0, top, -0.14f}, 0);
    BuildFloor(b, BoardHelper::cellWidth);
}

void BuildBusiness(Build& b, const Color& color)
{
    constexpr float width = 0.42f;
    // All the shops share one spot and start hidden, until `BusinessCellMediator` switches one on.
    for (const Model* shop : shops)
        b.Spot("buildings", {0, top, 0.27f}, 0, [&] { Put(b, *shop, {}, 0, color); }).Hidden();
    PutWords(b, "textName", -0.2f, {width, 0.12f}, ink);
    PutWords(b, "textPrice", -0.33f, {width, 0.12f}, ink);
    for (int32_t star = 1; star <= BusinessCellView::megaLevel; ++star) {
        bool isMega = star == BusinessCellView::megaLevel;
        // The stars stand 0.11 apart in a row whose middle lies between the second and the third,
        // so star 1 is at -0.165. The mega star takes the middle itself.
        Vec3 place(isMega ? 0 : (float(star) - 2.5f) * 0.11f, top + 0.06f, 0.05f);
        b.Spot("signs", place, 0, [&] { b.Label("stars", {}, isMega ? 0.24f : 0.13f, "⭐").Hidden(); });
        b.Spot("starVfx", place, 0);
    }
    b.Spot("tokenPlace", {0, top, -0.14f}, 0);
    BuildFloor(b, BoardHelper::cellWidth);
}

}

void AddCellViews(Views& views)
{
    // Capturing by reference works because `kind` is an element of a static array, which outlives
    // the loop. `side` below is a local of its loop and has to be copied.
    for (const Kind& kind : corners)
        views.Add<BaseCellView>(kind.name, [&](Build& b) { BuildCorner(b, kind); });
    for (const Kind& kind : others)
        views.Add<BaseCellView>(kind.name, [&](Build& b) { BuildPlain(b, kind); });
    for (int32_t side = 0; side < 4; ++side)
        views.Add<BusinessCellView>(
            Format("02_cell_business_{0}", side + 1), [side](Build& b) { BuildBusiness(b, sides[side]); });
}

}
