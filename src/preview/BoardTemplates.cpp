#include "preview/BoardTemplates.h"

#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/scene/TouchCamera.h"
#include "preview/BoardView.h"
#include "preview/Scenery.h"
#include "preview/Surroundings.h"

#include <cmath>

namespace Preview {

namespace {

using namespace Paints;

// Each begins with a corner, the first one with that which is nearest to the eye. Then come its shops.
struct Side {
    Color color;
    const Model& building;
    const char* signs[9];
};
const Side sides[] = {
    {Color::Hex(0xf9a94b), Models::gate, {"🏁", "🍕", "☕", "🍦", "🍩", "🍔", "🍉", "🥐", "🍭"}},
    {Color::Hex(0x62bd86), Models::police, {"👮", "💐", "🚲", "🎈", "⚽", "🌵", "👟", "⛺", "🍄"}},
    {Color::Hex(0x5c9bdc), Models::casino, {"🎰", "📚", "🎸", "📷", "🎮", "🔭", "🎨", "🎹", "🎬"}},
    {Color::Hex(0x9c80d6), Models::van, {"🎁", "🧸", "🎩", "💄", "👑", "👜", "🎻", "👗", "💎"}},
};
// Low at both ends, where cells of another side lie behind them.
const Model* shops[] = {&Models::stall, &Models::hut, &Models::kiosk, &Models::turret, &Models::hall,
    &Models::kiosk, &Models::hut, &Models::stall};

constexpr float cellWidth = 0.54f, cellDepth = 0.95f; // corners are as wide as they are deep
constexpr float reach = 8 * cellWidth + cellDepth;    // from the middle of a corner to that of the next one
constexpr float top = 0.102f;                         // of a cell

Vec3 CellPosition(int32_t side, int32_t step)
{
    constexpr Vec3 corners[] = {{0, 0, -1}, {-1, 0, 0}, {0, 0, 1}, {1, 0, 0}};
    float way = step == 0 ? 0 : (cellDepth / 2 + (step - 0.5f) * cellWidth) / reach;
    return Mix(corners[side], corners[(side + 1) % 4], way) * (reach / std::sqrt(2.f));
}

void BuildPlate(Build& b, float width, const Color& color)
{
    b.Shape("edge", SolidKind::Block, {0, 0.05f, 0}, {width - 0.03f, 0.1f, cellDepth - 0.03f}, color);
    b.Shape("plate", SolidKind::Block, {0, top, 0}, {width - 0.1f, 0, cellDepth - 0.1f}, cream);
}

// The far end of a cell lies away from the eye, so that what stands there hides nothing. At the near end
// there is room for the sign and the token.
void BuildCell(Build& b, int32_t side, int32_t step)
{
    const Side& look = sides[side];
    bool isCorner = step == 0;
    float degrees = isCorner || side % 2 == 0 ? 45 : -45;
    Vec3 farEnd = isCorner ? Vec3(-0.17f, top, 0.17f) : Vec3(0, top, 0.27f);
    Vec3 nearEnd = isCorner ? Vec3(0.15f, top, -0.15f) : Vec3(0, top, -0.14f);

    b.Spot("cells", CellPosition(side, step), degrees, [&] {
        BuildPlate(b, isCorner ? cellDepth : cellWidth, isCorner ? amber : look.color);
        Put(b, isCorner ? look.building : *shops[step - 1], farEnd, 0, isCorner ? coral : look.color);
        b.Label("sign", nearEnd + Vec3(0, 0.01f, 0), 0.32f, look.signs[step])
            ->GetTransform()
            ->SetLocalEulerAngles({90, -degrees, 0});
        b.Points("places", {nearEnd});
    });
}

void BuildDie(Build& b)
{
    b.Spot("dice", {}, 0, [&] {
         b.Shape("shadow", SolidKind::Shadow, {}, {1, 1, 0.9f}, shade);
         b.Shape("body", SolidKind::Die, {}, Vec3(DieView::size), Colors::white);
     }).Hidden();
}

void BuildBoard(Build& b, BoardView&)
{
    BuildSurroundings(b);
    PutSquare(b, SolidKind::Box, reach + cellDepth + 0.06f, 0, 0.08f, cream);
    PutSquare(b, SolidKind::Box, reach - cellDepth - 0.06f, 0.04f, 0.04f, grass);
    b.Shape("plaza", SolidKind::Disc, {0, 0.042f, 0}, {3.6f, 1, 3.6f}, lawn);

    for (int32_t cell = 0; cell < BoardView::cellCount; ++cell)
        BuildCell(b, cell / 9, cell % 9);
    b.Repeat(2, [&] { BuildDie(b); });
    b.Use("Token", "token")->GetTransform()->SetLocalPosition(CellPosition(0, 0) + Vec3(0, top, -0.21f));
}

void BuildToken(Build& b)
{
    Put(b, Models::token, {}, 0, coral);
}

}

void AddBoardViews(Views& views)
{
    views.Add("Token", BuildToken);
    views.Add<BoardView>("Board", BuildBoard);
}

void AddBoardCamera()
{
    auto eye = SceneObject::Create("camera");
    auto lens = eye->Add<Camera>();
    lens->background = Theme::sea;
    lens->fieldOfView = 30;
    eye->GetTransform()->SetEulerAngles({45, 0, 0});
    eye->Add<TouchInput>();

    auto camera = eye->Add<TouchCamera>();
    camera->boundaryMin = {-8, -12};
    camera->boundaryMax = {8, 12};
    float tallness = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
    camera->zoomMax = std::max(5.8f, 4.6f * tallness); // the whole board, whatever the screen's shape
    camera->Show({}, camera->zoomMax);
}

}
