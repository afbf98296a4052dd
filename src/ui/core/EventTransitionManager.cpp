/*
 * Closes two halves of cloud over the screen and opens them again, while a wind blows in a loop.
 * The view is registered once, made at the first Show and kept for later ones. Show starts the
 * wind and Hide stops it, so the calls belong in pairs.
 */
#include "ui/core/EventTransitionManager.h"

#include "app/audio/IAudioManager.h"
#include "base/Delay.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "framework/views/UILayers.h"
#include "ui/core/TransitionView.h"

namespace Game {

using namespace Placement;

static void BuildEventTransition(Build& b)
{
    auto addSide = [&](const char* name, float from) {
        Place half{.anchorMin = {from, 0}, .anchorMax = {from + 0.5f, 1}, .hasSize = true};
        b.Panel(name, half, {.color = Color::Hex(0xe3e9ed)}, [&] {
            Vec2 middle(from > 0 ? 0 : 1, 0.5f);
            float side = from > 0 ? 1 : -1;
            // Eleven rows of three clouds make 33 on each side. Positions count outwards from the
            // middle of the screen, `side` mirrors them, and the sine shifts each cloud by up to
            // 80 so that no grid can be seen.
            for (float y = -1150; y <= 1150; y += 230) {
                for (float x : {60, 370, 680}) {
                    Place cloud{.anchorMin = middle,
                        .anchorMax = middle,
                        .position = {side * (x + 80 * std::sin(x + y)), y}};
                    b.Image("cloud", cloud.Sized(520, 520), "transition_cloud");
                }
            }
        });
    };
    b.Panel("gap", Fill(), Theme::clear);
    addSide("leftSide", 0);
    addSide("rightSide", 0.5f);
}

void AddEventTransition(Views& views)
{
    views.Add<TransitionView>(BuildEventTransition);
}

static constexpr const char* wind = "sfx_transitionscreen_loop";

Task<> EventTransitionManager::Show()
{
    _audio->Play("sfx_transitionscreen_arrival", AudioClipChannel::FX);
    _audio->Play(wind, AudioClipChannel::Effect, 0.5f, true);
    if (!_view) {
        _view = _layers->Show<TransitionView>(UILayer::OVERLAYS);
        _view->Object()->SetActive(false);
    }
    co_await _view->Show();
}

Task<> EventTransitionManager::Hide()
{
    _audio->Play("sfx_transitionscreen_departure", AudioClipChannel::FX);
    Delay(this, 0.5, [this] { _audio->Stop(wind, AudioClipChannel::Effect); });
    if (_view)
        co_await _view->Hide();
}

bool EventTransitionManager::IsVisible() const
{
    return _view && _view->IsVisible();
}

}
