#include "sdk/overlay/Window.h"

#include "base/Ease.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/platform/Screen.h"
#include "engine/ui/QuickTaps.h"

namespace ZandorraSDK {

Task<> Window::Open()
{
    if (!std::exchange(_isOpen, true)) {
        _openedAt = Time::Frame();
        Object()->SetSiblingIndex(std::numeric_limits<int32_t>::max());
        SetActive(Object(), true);
        _motion = Arrive();
    }
    return _motion;
}

Task<> Window::Close()
{
    if (std::exchange(_isOpen, false))
        _motion = Leave();
    return _motion;
}

Task<> Window::Arrive()
{
    Object()->Get<CanvasGroup>()->blocksTouches = true;
    CatchQuickTaps();
    Task<bool> motion = Play("OpenWindow", 0, 1);
    if (Ref<ClipPlayer> player = Object()->Get<ClipPlayer>(); player->Has("Idle"))
        player->Queue("Idle");
    co_await motion;
}

Task<> Window::Leave()
{
    Object()->Get<CanvasGroup>()->blocksTouches = false;
    CatchQuickTaps();
    if (_openedAt != Time::Frame()) // else nobody has seen it
        co_await Play("CloseWindow", 1, 0);
    if (!_isOpen)
        ForceClose();
}

// Plays the template's clip. Without one the window fades, and its card grows or shrinks.
Task<bool> Window::Play(std::string clip, float from, float to)
{
    constexpr float seconds = 0.2f;
    auto player = Object()->GetOrAdd<ClipPlayer>();
    if (Screen::Width() < Screen::Height() && player->Has(clip + "Portrait"))
        clip += "Portrait";
    if (!player->Has(clip)) {
        auto pose = [from, to](SceneObject& object, float time) {
            float shown = Mix(from, to, time / seconds);
            object.Get<CanvasGroup>()->SetAlpha(shown);
            if (Ref<LayoutRect> card = object.Get<Window>()->card)
                card->SetLocalScale(Vec3(Mix(0.7f, 1.f, Apply(Ease::OutBack, shown))));
        };
        player->SetClip(clip, {.length = seconds, .pose = pose});
    }
    return player->Play(clip)->Completed();
}

// Comes also when the canvas closes over the window: then it stays closed, and whoever waits for its motion
// goes on.
void Window::OnDisable()
{
    _isOpen = false;
    Object()->SetActive(false);
    if (Ref<ClipPlayer> player = Object()->Get<ClipPlayer>())
        player->Stop();
}

}
