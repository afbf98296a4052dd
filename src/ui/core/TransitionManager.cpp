#include "ui/core/TransitionManager.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"
#include "ui/core/Harmless.h"
#include "ui/core/TransitionView.h"
#include "ui/widgets/Effects.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

// --- The view

class TransitionScreenView : public TransitionView {
public:
    SLOT(Text, start);
    SLOT(LayoutRect, opponent);
    SLOT(Image, avatar);
    SLOT(Text, name);
    SLOT(Text, purpose);
    SLOT(Image, done);

    Tween ShowStart()
    {
        SetActive(start, true);
        SetActive(opponent, false);
        return Show();
    }

    void ShowOpponent(bool isDone)
    {
        SetActive(start, false);
        SetActive(opponent, true);
        SetActive(done, isDone);
    }
};

static void BuildTransitionScreen(Build& b)
{
    TransitionView::BuildSides(b, Theme::azure, [&] {
        b.Caption("start", Centre(0, 180).Sized(900, 200), 110, "WINDOW_MINI_GAME_TEXT_01");
        b.Panel("opponent", Centre(0, 180).Sized(860, 300), Theme::card, [&] {
            b.Image("avatar", Left(40).Sized(220, 220));
            b.Caption("name", Left(290).Moved(0, 50).Sized(520, 90), Theme::titleSize);
            b.Text("purpose", Left(290).Moved(0, -50).Sized(520, 110));
            b.Image("done", Corner(Edge::Right, Edge::Bottom, -30, -30).Sized(150, 150), "transition_done");
        });
        b.Image("hand", Centre(0, -270).Sized(380, 380), "transition_hand").With<UIShaker>();
    });
}

void AddTransitionScreen(Views& views)
{
    views.Add<TransitionScreenView>("TransitionScreen", BuildTransitionScreen);
}

// --- The manager

void TransitionManager::Initialize()
{
    Manager::Initialize();
    Ref<SceneObject> layer = _layers->GetLayer(UILayer::OVERLAYS).GetCanvas()->Object();
    _view = _prefabs->Get("TransitionScreen", true)->Instantiate<TransitionScreenView>(layer);
    _view->Object()->SetActive(false);
}

bool TransitionManager::IsVisible() const
{
    return _view->IsVisible();
}

void TransitionManager::Show()
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionIn);
    StopAll();
    _view->ShowStart();
    COVERED.Invoke(true);
}

void TransitionManager::Hide(
    TransitionType type, const std::string& opponentName, const std::string& opponentAvatar, int64_t userId)
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionOut);
    static constexpr const char* purposes[] = {"", "WINDOW_MINI_GAME_TEXT_05", "WINDOW_MINI_GAME_TEXT_03"};
    _view->purpose->SetText(_texts->Get(purposes[size_t(type)]));
    _view->name->SetText(Harmless(opponentName));
    _sprites->Show(_view->avatar, opponentAvatar, PlayerInfoHelper::GetPlayerAvatar(userId));
    _view->ShowOpponent(false);
    Start(Uncover());
}

Task<> TransitionManager::ShowAndHide()
{
    AudioHelper::TriggerPlay(AudioTrigger::TransitionInOut);
    StopAll();
    _view->ShowOpponent(true);
    _view->Show();
    co_await Start(Uncover());
}

// Gives the player time to read.
Routine TransitionManager::Uncover()
{
    co_await Seconds(1.5);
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
