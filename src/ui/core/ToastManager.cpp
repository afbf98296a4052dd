/*
 * Shows short messages in two ways. Show and ShowText put them in a queue that ShowAll works
 * through, one view at a time. ShowError skips the queue and lets its words rise from a place at
 * once, with a counter as the limit. Either way each message gets a view of its own, which
 * destroys itself when its routine ends.
 */
#include "ui/core/ToastManager.h"

#include "app/settings/LocalizationManager.h"
#include "base/Delay.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"

namespace Game {

using namespace Placement;

namespace {

class ToastView : public Component {
public:
    using Needs = CanvasGroup;

    SLOT(LayoutRect, plate);
    SLOT(Text, message);

    // Shows the text for a while; the view is gone at the end.
    Routine Show(std::string text, float seconds)
    {
        message->SetText(text);
        Object()->Get<CanvasGroup>()->SetAlpha(0);
        co_await Tween::Fade(Object(), 1, fadeSeconds);
        co_await Seconds(seconds);
        co_await Tween::Fade(Object(), 0, fadeSeconds);
        Destroy(Object());
    }

    Routine DriftUp(std::string text, float seconds)
    {
        message->SetText(text);
        Object()->Get<CanvasGroup>()->SetAlpha(0);
        // Neither this fade nor the rise is awaited, so both run during the wait below. The two
        // halves of the time add up to the whole rise.
        Tween::Fade(Object(), 1, fadeSeconds);
        Tween::MoveAnchored(plate, Axis::Y, plate->AnchoredPosition().y + 50, seconds);
        co_await Seconds(seconds / 2);
        co_await Tween::Fade(Object(), 0, seconds / 2);
        Destroy(Object());
    }

private:
    static constexpr float fadeSeconds = 0.2f;
};

void BuildToast(Build& b)
{
    b.Panel("plate", Top(420).Sized(860, 120), {.color = Theme::navy.WithAlpha(0.85f), .corners = 60},
        [&] { b.Caption("message", Stretch(50, 10, 50, 10), Theme::counterSize); });
    // What lies under a message can still be touched.
    b.Root()->Get<CanvasGroup>()->blocksTouches = false;
}

}

void AddToast(Views& views)
{
    views.Add<ToastView>(BuildToast);
}

void ToastManager::Show(std::string_view textKey, float showDuration)
{
    ShowText(_texts->Get(textKey), showDuration);
}

void ToastManager::ShowText(std::string text, float showDuration)
{
    Toast toast{std::move(text), showDuration};
    // Durations are compared in whole seconds, so the same text for 1.2 and 1.9 seconds counts as
    // one message.
    if (std::ranges::find(_toasts, toast) != _toasts.end())
        return;
    _toasts.push_back(std::move(toast));
    // A size of 1 means the queue was empty and no ShowAll is running. Otherwise the running one
    // gets to the new text by itself.
    if (_toasts.size() == 1)
        Start(ShowAll());
}

void ToastManager::ShowError(std::string_view textKey, const Component& place, float showDuration)
{
    constexpr int32_t most = 3;
    constexpr float above = 130;
    if (_errors == most)
        return;
    ++_errors;
    // DriftUp takes just as long, so a place becomes free about when its words are gone.
    Delay(this, showDuration, [this] { --_errors; });
    auto view = _layers->Show<ToastView>(UILayer::NOTIFICATION);
    // The position must come first, as the shift upwards is added to what it gives.
    view->plate->SetPosition(place.GetTransform()->Position());
    view->plate->SetAnchoredPosition(view->plate->AnchoredPosition() + Vec2(0, above));
    view->Start(view->DriftUp(_texts->Get(textKey), showDuration));
}

Routine ToastManager::ShowAll()
{
    // The front is removed after its view has finished, so that it still counts as present while
    // it is on the screen.
    for (; !_toasts.empty(); _toasts.pop_front()) {
        auto view = _layers->Show<ToastView>(UILayer::NOTIFICATION);
        co_await view->Start(view->Show(_toasts.front().text, _toasts.front().seconds));
    }
}

}
