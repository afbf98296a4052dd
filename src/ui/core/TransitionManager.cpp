#include "ui/core/TransitionManager.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Views.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/core/TransitionView.h"
#include "ui/widgets/Effects.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

// --- The view

class TransitionScreenView : public TransitionView {
public:
    SLOT(LayoutRect, opponent);
    SLOT(Image, avatar);
    SLOT(Text, name);
    SLOT(Text, words);
    SLOT(Image, done);

    void Fill(std::string_view text, bool hasOpponent, bool isDone)
    {
        words->SetText(text);
        SetActive(opponent, hasOpponent);
        SetActive(done, isDone);
    }
};

static void BuildTransitionScreen(Build& b)
{
    TransitionView::BuildSides(b, Theme::azure, [&] {
        b.Panel("opponent", Centre(0, 440).Sized(760, 220), Theme::card, [&] {
            b.Image("avatar", Left(40).Sized(160, 160));
            b.Caption("name", Left(230).Sized(490, 100), Theme::titleSize);
        });
        b.Caption("words", Centre(0, 180).Sized(960, 200), 110);
        b.Image("hand", Centre(0, -150).Sized(380, 380), "transition_hand").With<UIShaker>();
        b.Image("done", Centre(150, -270).Sized(170, 170), "transition_done");
    });
}

void AddTransitionScreen(Views& views)
{
    views.Add<TransitionScreenView>(BuildTransitionScreen);
}

// --- The manager

void TransitionManager::Initialize()
{
    Manager::Initialize();
    _view = _layers->Show<TransitionScreenView>(UILayer::OVERLAYS);
    _view->Object()->SetActive(false);
}

bool TransitionManager::IsVisible() const
{
    return _view->IsVisible();
}

Tween TransitionManager::Show()
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionIn);
    StopAll();
    _view->Fill(_texts->Get("WINDOW_MINI_GAME_TEXT_01"), false, false);
    COVERED.Invoke(true);
    return _view->Show();
}

void TransitionManager::Hide(
    TransitionType type, const std::string& opponentName, const std::string& opponentAvatar, int64_t userId)
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionOut);
    static constexpr const char* purposes[] = {"", "WINDOW_MINI_GAME_TEXT_05", "WINDOW_MINI_GAME_TEXT_03"};
    _view->name->SetText(Harmless(opponentName));
    _sprites->Show(_view->avatar, opponentAvatar, PlayerInfoHelper::GetPlayerAvatar(userId));
    _view->Fill(_texts->Get(purposes[size_t(type)]), !opponentName.empty(), false);
    Start(Uncover());
}

Task<> TransitionManager::ShowAndHide()
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionInOut);
    StopAll();
    _view->words->SetText(_texts->Get("WINDOW_MINI_GAME_TEXT_BACK"));
    SetActive(_view->done, true);
    _view->Cover();
    co_await Start(Uncover());
}

// Gives the player time to read.
Routine TransitionManager::Uncover()
{
    co_await SecondsOrTap(1.04);
    co_await _view->Hide();
}

void TransitionManager::ForceHide()
{
    StopAll();
    if (IsVisible())
        _view->Hide();
    COVERED.Invoke(false);
}

}
