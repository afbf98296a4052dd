#include "sdk/overlay/CanvasWindow.h"

#include "engine/assets/Build.h"
#include "engine/platform/Input.h"
#include "engine/services/DeviceCard.h"

namespace ZandorraSDK {

using namespace Placement;

Ref<LayoutRect> CanvasWindow::ContainerFor(WindowType windowType) const
{
    switch (windowType) {
    case WindowType::Header:
        return header;
    case WindowType::Service:
        return services;
    default:
        return body;
    }
}

void CanvasWindow::OnCreate()
{
    SetHeaderHeight(180);
}

void CanvasWindow::SetHeaderHeight(float height)
{
    header->SetSizeDelta({0, height});
    body->SetOffsetMax({0, -height});
}

void CanvasWindow::OnUpdate()
{
    Ref<LayoutRect> room = RectOf(*body->Object()->Parent());
    const Input::ScreenKeyboard& keyboard = Input::Keyboard();
    float covered = room->ScreenToLocal({0, keyboard.isVisible ? keyboard.height : 0}).y - room->GetRect().y;
    body->SetOffsetMin({0, std::max(0.f, covered)});

    if (!Input::WentDown(Key::Escape) || IsDeviceAsking())
        return;
    std::span<SceneObject* const> above = services->Object()->Children();
    for (auto service = above.rbegin(); service != above.rend(); ++service) {
        if (Ref<Window> window = (*service)->Get<Window>(); window->IsOpen())
            return window->OnEscape();
    }
    ESCAPE.Invoke();
}

static void BuildWith(float magnification, Build& b, CanvasWindow& view)
{
    constexpr int32_t aboveTheGame = 100;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveTheGame;
    b.Root()->Get<Canvas>()->overridesOrder = true;

    auto addRoom = [&](std::string name, const Build::Children& children = {}) {
        float margin = (1 - 1 / magnification) / 2;
        Place place{.anchorMin = Vec2(margin), .anchorMax = Vec2(1 - margin)};
        b.Box(std::move(name), place.Sized(0, 0), children)->SetLocalScale(Vec3(magnification));
    };
    b.Panel("paper", Fill(), {.color = Theme::cream}, [&] {
        b.Box("safeArea", Fill(), [&] {
            addRoom("room", [&] {
                b.Box("body", Fill());
                b.Box("header", Place{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}});
                b.Button("quit", Corner(Edge::Right, Edge::Top, Theme::margin, 32).Sized(110, 110), "×",
                    Theme::closeButton);
            });
        }).With<SafeArea>([&](SafeArea& area) {
            constexpr float twoHalves = 1760; // an `AskPage` shows two parts side by side
            area.leastWidth = magnification > 1 ? magnification * twoHalves : 0;
        });
    });
    b.Panel("blackScreen", Fill(), {.color = Colors::black}).Hidden();
    addRoom("services");
    b.Box("cover", Fill()).Hidden().Click(view, &CanvasWindow::Tap);
}

void BuildPortraitCanvas(Build& b, CanvasWindow& view)
{
    BuildWith(1, b, view);
}

void BuildCanvas(Build& b, CanvasWindow& view)
{
    BuildWith(1.5f, b, view);
}

}
