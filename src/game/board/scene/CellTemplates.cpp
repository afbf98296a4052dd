#include "game/board/scene/BoardView.h"

#include "base/Format.h"
#include "engine/assets/Views.h"
#include "game/board/scene/Models.h"

namespace Game {

namespace {

using namespace Paints;

constexpr float top = BoardHelper::cellHeight;

// Printed on the plate along its near edge.
void PutWords(Build& b, const char* name, float z, float size, float width, const Color& color)
{
    auto text = b.Label(name, {0, top + 0.004f, z}, size);
    text->GetTransform()->SetLocalEulerAngles({90, 0, 0});
    RectOf(*text)->SetSizeDelta({width, 1.4f * size});
    text->SetColor(color);
    TextFormat& format = text->EditFormat();
    format.font = &Font::Title();
    format.wraps = false;
    format.isFitted = true;
    format.minSize = size / 3;
    format.maxSize = size;
    format.alignment = {0.5f, 0.5f};
}

// What all cells have: room for the token, and something for the finger.
void BuildFloor(Build& b, const Vec3& tokenPlace)
{
    b.Spot("vfx", {0, 0.5f, 0}, 0);
    b.Spot("tokenPlace", tokenPlace + Vec3(0, top, 0), 0);
    b.Collider("tap", {0, 0.2f, 0}, {BoardHelper::cellWidth, 0.4f, BoardHelper::cellDepth});
}

struct Kind {
    const char* name;
    const Model& building;
    const char* sign;
};

// Their front looks to the eye, which sees these cells across a corner.
const Kind corners[] = {
    {"01_cell_start", Models::gate, "🏁"},
    {"04_cell_casino", Models::casino, "🎰"},
    {"05_cell_police", Models::police, "👮"},
    {"07_cell_shooting_gallery", Models::gallery, "🎯"},
};
const Kind others[] = {
    {"03_cell_bribe", Models::briefcase, "🤝"},
    {"06_cell_law", Models::court, "⚖️"},
    {"08_dark_scam", Models::safe, "🕵️"},
    {"09_community_chest", Models::van, "🎁"},
};

const Model* shops[] = {&Models::kiosk, &Models::hut, &Models::turret, &Models::hall, &Models::stall};

void BuildCorner(Build& b, const Kind& kind)
{
    Put(b, kind.building, {-0.17f, top, 0.17f});
    b.Label("signs", {0.12f, top + 0.12f, -0.12f}, 0.34f, kind.sign);
    PutWords(b, "textName", -0.28f, 0.13f, 0.8f, ink);
    PutWords(b, "textPrice", -0.38f, 0.12f, 0.8f, ink);
    BuildFloor(b, {0.15f, 0, -0.15f});
}

void BuildPlain(Build& b, const Kind& kind)
{
    Put(b, kind.building, {0, top, 0.27f});
    b.Label("signs", {0, top + 0.09f, -0.02f}, 0.26f, kind.sign);
    PutWords(b, "textName", -0.2f, 0.12f, 0.42f, ink);
    PutWords(b, "textPrice", -0.33f, 0.12f, 0.42f, coral);
    BuildFloor(b, {0, 0, -0.14f});
}

void BuildBusiness(Build& b, const Color& color)
{
    for (const Model* shop : shops)
        b.Spot("buildings", {0, top, 0.27f}, 0, [&] { Put(b, *shop, {}, 0, color); }).Hidden();
    PutWords(b, "textName", -0.2f, 0.12f, 0.42f, ink);
    PutWords(b, "textPrice", -0.33f, 0.12f, 0.42f, ink);
    for (int32_t star = 1; star <= BusinessCellView::megaLevel; ++star) {
        bool isMega = star == BusinessCellView::megaLevel;
        Vec3 place(isMega ? 0 : (float(star) - 2.5f) * 0.11f, top + 0.06f, 0.05f);
        b.Spot("signs", place, 0,
            [&] { b.Label("stars", {}, isMega ? 0.24f : 0.13f, isMega ? "🌟" : "⭐").Hidden(); });
        b.Spot("starVfx", place, 0);
    }
    BuildFloor(b, {0, 0, -0.14f});
}

}

void AddCellViews(Views& views)
{
    for (const Kind& kind : corners)
        views.Add<BaseCellView>(kind.name, [&](Build& b) { BuildCorner(b, kind); });
    for (const Kind& kind : others)
        views.Add<BaseCellView>(kind.name, [&](Build& b) { BuildPlain(b, kind); });
    for (int32_t side = 0; side < 4; ++side)
        views.Add<BusinessCellView>(
            Format("02_cell_business_{0}", side + 1), [side](Build& b) { BuildBusiness(b, sides[side]); });
}

}
