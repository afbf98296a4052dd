/*
 * Lays out the overlay's canvas and passes the back key to the window it concerns. BuildCanvas
 * creates the parts and OnCreate sets a first header height; after that, the layout follows the
 * screen's size and keyboard.
 */
#include "sdk/overlay/CanvasWindow.h"

#include "engine/assets/Build.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/services/DeviceCard.h"
#include "sdk/overlay/Pages.h"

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
    // Both take the same height, so the body begins where the header ends.
    header->SetSizeDelta({0, height});
    body->SetOffsetMax({0, -height});
}

// In a wide window everything is larger, or nobody could read it, and an `AskPage` has its halves side by
// side.
void CanvasWindow::OnSizeChanged()
{
    constexpr float twoHalves = 1760;
    float magnification = Screen::IsWide() ? 1.5f : 1;
    safeArea->leastWidth = Screen::IsWide() ? magnification * twoHalves : 0;
    for (const Ref<LayoutRect>& part : {Ref<LayoutRect>(room), Ref<LayoutRect>(services)}) {
        // The anchors shrink a part by as much as its scale enlarges it, so it still fills its
        // parent. At 1.5 the margin is a sixth on each side, and two thirds times 1.5 is the
        // whole. At 1 the margin is 0, which undoes a wide layout.
        float margin = (1 - 1 / magnification) / 2;
        part->SetAnchors(Vec2(margin), Vec2(1 - margin));
        part->SetLocalScale(Vec3(magnification));
    }
}

void CanvasWindow::OnUpdate()
{
    const Input::ScreenKeyboard& keyboard = Input::Keyboard();
    // The keyboard's top edge, in the room's own units, is measured from the room's bottom edge. A
    // negative result means that it lies below the room, so the body keeps its full height.
    float covered = room->ScreenToLocal({0, keyboard.isVisible ? keyboard.height : 0}).y - room->GetRect().y;
    body->SetOffsetMin({0, std::max(0.f, covered)});
}

// The game, which looks for the key in its updates, has to find the overlay still open.
void CanvasWindow::OnLateUpdate()
{
    if (!Input::WentDown(Key::Escape) || IsDeviceAsking())
        return;
    std::span<SceneObject* const> above = services->Object()->Children();
    // Goes from the last child to the first, so the topmost open window gets the key and ESCAPE is
    // raised only if none is open.
    for (auto service = above.rbegin(); service != above.rend(); ++service) {
        if (Ref<Window> window = (*service)->Get<Window>(); window->IsOpen())
            return window->OnEscape();
    }
    ESCAPE.Invoke();
}

void BuildCanvas(Build& b, CanvasWindow& view)
{
    constexpr int32_t aboveTheGame = 100;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveTheGame;
    b.Root()->Get<Canvas>()->overridesOrder = true;

    b.Panel("paper", Fill(), {.color = Theme::cream}, [&] {
        b.Box("safeArea", Fill(), [&] {
            b.Box("room", Fill(), [&] {
                b.Box("body", Fill());
                // Pinned to the top edge with its pivot there, so SetHeaderHeight lets it grow
                // downwards.
                b.Box("header", Place{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}});
                CloseButton(b, "quit");
            });
        });
    });
    b.Panel("blackScreen", Fill(), {.color = Colors::black}).Hidden();
    b.Box("services", Fill());
    b.Box("cover", Fill()).Hidden().Click(view, &CanvasWindow::Tap);
}

}
