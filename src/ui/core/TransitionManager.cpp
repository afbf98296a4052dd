/*
 * Runs the full-screen pictures on the way to another player and back. Show covers the board with
 * a VersusView, and Hide later adds the opponent and uncovers it, so Hide needs a Show before it.
 * ShowAndHide does the way back in one go. Begin replaces the view each time, and _view keeps the
 * latest for Uncover and ForceHide.
 */
#include "ui/core/TransitionManager.h"

#include "app/audio/AudioHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "framework/views/UILayers.h"
#include "ui/core/Taps.h"
#include "ui/core/TransitionPictures.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

struct Purpose {
    TransitionType type;
    const char *words, *weapon;
};
static constexpr Purpose purposes[] = {
    {TransitionType::BankHeist, "WINDOW_MINI_GAME_TEXT_05", "icon_heist"},
    {TransitionType::AttackOpponent, "WINDOW_MINI_GAME_TEXT_03", "icon_attack"},
};

bool TransitionManager::IsVisible() const
{
    return _view && _view->IsVisible();
}

// Each way has a picture of its own, so that nothing is left of the last one.
template <class View> Ref<View> TransitionManager::Begin()
{
    // An Uncover still waiting from the last way would otherwise go on and hide the new view too
    // early.
    StopAll();
    if (_view)
        Destroy(_view->Object());
    Ref<View> view = _layers->Show<View>(UILayer::OVERLAYS);
    view->Object()->SetActive(false);
    _view = view;
    return view;
}

Tween TransitionManager::Show(TransitionType type, const PlayerInfo& player)
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionIn);
    const Purpose& purpose = RowOf(purposes, type, &Purpose::type);
    auto view = Begin<VersusView>();
    view->player->Show(player, *_sprites);
    view->words->SetText(_texts->Get(purpose.words));
    view->weapon->SetSprite(Assets::Load<Sprite>(purpose.weapon));
    COVERED.Invoke(true);
    return view->Show();
}

void TransitionManager::Hide(const PlayerInfo& opponent)
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionOut);
    // Without a name the unknown face stays and keeps swaying until the view leaves.
    if (!opponent.Name.empty())
        _view->Object()->Get<VersusView>()->ShowOpponent(opponent, *_sprites);
    Start(Uncover(0.89));
}

Task<> TransitionManager::ShowAndHide(PlayerInfo player)
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionInOut);
    auto view = Begin<HomeView>();
    view->Cover();
    // The picture exists once for each half of the screen, and both must start together to look
    // like one.
    for (const Ref<HomePictureView>& picture : view->pictures)
        picture->Begin(player, *_sprites);
    // The hops in HomePictureView take 1 second with their delay, so this wait lets them finish
    // unless the player taps.
    co_await Start(Uncover(1.04));
}

// Gives the player time to look.
Routine TransitionManager::Uncover(double seconds)
{
    co_await SecondsOrTap(seconds);
    co_await _view->Hide();
}

void TransitionManager::ForceHide()
{
    StopAll();
    // This is false without a view as well, so nothing is hidden before the first transition.
    if (IsVisible())
        _view->Hide();
    COVERED.Invoke(false);
}

}
