#include "preview/PreviewScene.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/StandIns.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TouchCamera.h"
#include "engine/ui/EventSystem.h"
#include "framework/start/EngineStartBehaviour.h"
#include "preview/AskPopup.h"
#include "preview/BoardView.h"
#include "preview/Hud.h"
#include "preview/MissionsWindow.h"
#include "preview/Town.h"
#include "ui/windows/WindowsManager.h"

namespace Preview {

using namespace Placement;

namespace {

constexpr Color sea = Color::Hex(0x86c5c4);
constexpr Color cream = Color::Hex(0xfbf3e4);
constexpr Color sandstone = Color::Hex(0xe5d2b0);
constexpr Color grass = Color::Hex(0x9ccb86);
constexpr Color ink = Color::Hex(0x2b3556);
constexpr Color coral = Color::Hex(0xee6c5b);
constexpr Color amber = Color::Hex(0xf2b445);
constexpr Color leaf = Color::Hex(0x4fa873);
constexpr Color azure = Color::Hex(0x4a86c8);

constexpr float cellSize = 1.1f;

// Around the middle of the board, beginning at the nearest corner.
Vec3 CellPosition(int32_t cell)
{
    constexpr int32_t edge = BoardView::side - 1;
    constexpr float half = edge * cellSize / 2;
    float way = static_cast<float>(cell % edge) * cellSize;
    switch (cell / edge) {
    case 0:
        return {-half, 0.25f, -half + way};
    case 1:
        return {-half + way, 0.25f, half};
    case 2:
        return {half, 0.25f, half - way};
    default:
        return {half - way, 0.25f, -half};
    }
}

void BuildHouse(Build& b, const Vec3& place, float height, const Color& wall, const Color& roof)
{
    b.Shape("wall", SolidKind::Box, place + Vec3(0, height / 2, 0), {0.8f, height, 0.8f}, wall);
    b.Shape("roof", SolidKind::Cone, place + Vec3(0, height + 0.25f, 0), {1.25f, 0.5f, 1.25f}, roof);
}

void BuildTree(Build& b, const Vec3& place)
{
    b.Shape("trunk", SolidKind::Cylinder, place + Vec3(0, 0.15f, 0), {0.12f, 0.3f, 0.12f}, sandstone);
    b.Shape("crown", SolidKind::Sphere, place + Vec3(0, 0.55f, 0), {0.6f, 0.6f, 0.6f}, leaf);
}

void BuildBoard(Build& b, BoardView&)
{
    struct Kind {
        Color color;
        const char* symbol;
    };
    constexpr Kind kinds[] = {
        {cream, "$"}, {amber, "★"}, {cream, "$"}, {azure, "?"}, {cream, "$"}, {coral, "♥"}};
    constexpr float width = BoardView::side * cellSize + 0.4f;

    b.Shape("plate", SolidKind::Box, {0, -0.15f, 0}, {width, 0.3f, width}, sandstone);
    b.Shape("lawn", SolidKind::Box, {0, 0.05f, 0}, {width - 3, 0.1f, width - 3}, grass);
    for (int32_t cell = 0; cell < BoardView::cellCount; ++cell) {
        const Kind& kind = kinds[cell % std::size(kinds)];
        Vec3 top = CellPosition(cell);
        b.Shape("tile", SolidKind::Box, top - Vec3(0, 0.1f, 0), {1, 0.2f, 1}, kind.color);
        auto symbol = b.Label("symbol", top + Vec3(0, 0.01f, 0), 0.7f, kind.symbol);
        symbol->SetColor(kind.color == cream ? leaf : cream);
        symbol->GetTransform()->SetEulerAngles({90, 45, 0});
        b.Points("cells", {top});
    }

    BuildHouse(b, {-1.9f, 0.1f, 1.7f}, 1.2f, cream, coral);
    BuildHouse(b, {-0.6f, 0.1f, 1.9f}, 2, cream, azure);
    BuildHouse(b, {0.8f, 0.1f, 1.9f}, 1.5f, cream, coral);
    BuildHouse(b, {1.9f, 0.1f, 0.9f}, 2.2f, cream, leaf);
    BuildHouse(b, {1.9f, 0.1f, -0.5f}, 1.1f, cream, amber);
    for (const Vec3& place : {Vec3(-1.9f, 0.1f, 0.4f), Vec3(1.9f, 0.1f, 2.1f), Vec3(1.7f, 0.1f, -1.9f)})
        BuildTree(b, place);

    b.Repeat(
        2, [&] { b.Shape("dice", SolidKind::Die, {}, Vec3(0.8f), Colors::white).Hidden().With<DieView>(); });

    b.Use("Token", "token")->GetTransform()->SetLocalPosition(CellPosition(0));
}

void BuildToken(Build& b)
{
    b.Shape("foot", SolidKind::Cylinder, {0, 0.08f, 0}, {0.6f, 0.16f, 0.6f}, ink);
    b.Shape("body", SolidKind::Cone, {0, 0.5f, 0}, {0.5f, 0.8f, 0.5f}, coral);
    b.Shape("head", SolidKind::Sphere, {0, 0.95f, 0}, {0.4f, 0.4f, 0.4f}, coral);
}

class PreviewStart : public EngineStartBehaviour {
    void PreinitializeContext() override
    {
        auto modules = std::make_shared<ModuleManager>();
        AddHud(*modules);
        AddAskPopup(*modules);
        AddMissionsWindow(*modules);
        Context->Install(modules);
        Context->Install<WindowsManager>();
        Context->Install<Town>();
        Context->Install(FindAnywhere<BoardView>());
    }

    void PostInitializeContext() override
    {
        auto canvas = Context->Get<UILayers>()->GetLayer(UILayer::HUD).GetCanvas();
        auto hud = Assets::Load<ViewTemplate>("Hud")->Instantiate<ModuleContainer>(canvas->Object());
        hud->Bind(*Context->Get<ModuleManager>());
    }
};

void BuildPreviewScene()
{
    auto eye = SceneObject::Create("camera");
    eye->Add<Camera>()->background = sea;
    eye->GetTransform()->SetEulerAngles({45, 45, 0});
    eye->Add<TouchInput>();
    auto camera = eye->Add<TouchCamera>();
    camera->zoomMin = 5;
    camera->zoomMax = 14;
    camera->boundaryMin = {-17, -17};
    camera->boundaryMax = {14, 14};
    // The whole board, whatever the screen's shape.
    float tallness = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
    camera->Show({-1.5f, 0, -1.5f}, std::max(8.f, 6.2f * tallness));

    Assets::Load<ViewTemplate>("Board")->Instantiate<BoardView>();
    auto start = SceneObject::Create("start");
    start->Add<EventSystem>();
    start->Add<PreviewStart>();
}

}

void ShowPreviewScene()
{
    auto& views = Views::Get();
    views.Add("Token", BuildToken);
    views.Add<BoardView>("Board", BuildBoard);

    Scenes::Add("start", BuildPreviewScene);
    Scenes::Load("start");
}

}
