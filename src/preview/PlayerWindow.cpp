/*
 * Animates the name window, fills in suggested names and lets the window follow the pointer.
 * Enabling it sets up both clips and plays the opening one; Save reports the name through NAMED,
 * then closes like Close, by way of PlayOut.
 */
#include "preview/PlayerWindow.h"

#include "base/Ease.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

namespace Preview {

// OutBack runs past 1 before it settles, so the alpha is clamped while the scale may overshoot: a
// part of 1.1 gives alpha 1 and scale 1.03.
static void ShowPart(SceneObject& window, float part)
{
    window.GetOrAdd<CanvasGroup>()->SetAlpha(std::clamp(part, 0.f, 1.f));
    window.GetTransform()->SetLocalScale(Vec3(0.7f + 0.3f * part));
}

void PlayerWindow::OnCreate()
{
    for (const Ref<Button>& idea : ideas) {
        auto caption = idea->Object()->FindBelow<Text>();
        idea->CLICKED.Add(this, [this, caption] { name->SetText(caption->GetText()); });
    }
}

void PlayerWindow::OnEnable()
{
    constexpr float length = 0.35f;
    auto player = Object()->Get<ClipPlayer>();
    player->SetClip("open", {.length = length, .pose = [](SceneObject& window, float seconds) {
                                 ShowPart(window, Apply(Ease::OutBack, seconds / length));
                             }});
    // Closing takes half the time, hence the factor 2: after 0.0875 of 0.175 seconds the part is
    // 0.5 and the scale 0.85.
    player->SetClip("close", {.length = length / 2, .pose = [](SceneObject& window, float seconds) {
                                  ShowPart(window, 1 - seconds / length * 2);
                              }});
    player->Play("open");
}

void PlayerWindow::Save()
{
    NAMED.Invoke(name->GetText());
    Close();
}

void PlayerWindow::Close()
{
    Start(PlayOut());
}

Routine PlayerWindow::PlayOut()
{
    // The window must live until the clip has ended, or the closing would not be seen.
    co_await Object()->Get<ClipPlayer>()->Play("close")->Completed();
    Destroy(Object());
}

void PlayerWindow::OnDrag(PointerEvent& event)
{
    auto rect = RectOf(*this);
    // Both ends of the movement are converted before subtracting, so the window moves by the
    // pointer's path in UI units, not in screen pixels.
    rect->SetPosition(
        rect->Position() + ScreenToUi(event.position) - ScreenToUi(event.position - event.delta));
}

}
