/*
 * Builds the row of lobby menu buttons and keeps their look and news up to date. The builder makes
 * one box for each entry of `LobbyMenus`, and the mediator later pairs entry and view by index, so
 * both must see the same list in the same order. Events about news, states, features and tutorials
 * lead to `ShowNews` or `ShowUnlocked`, which go through the whole row again. A click takes the
 * other way, through the checks in `Open` to `GameUIManager`.
 */
#include "game/lobby/GameMenu.h"

#include "app/kit/FeatureManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "game/ITutorials.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/HudItems.h"
#include "game/lobby/LobbyMenus.h"
#include "ui/core/ToastManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

using namespace Placement;

// --- MenuButtonView

void MenuButtonView::SetNotification(int32_t count)
{
    ShowNews(count);
    // Only 0 ends the waving, so a negative count waves as well. A wave that already runs is left
    // alone, or each refresh would begin its 30 seconds anew.
    if (count == 0)
        Stop(_waving);
    else if (!_waving.IsRunning())
        _waving = Start(Wave());
}

void MenuButtonView::SetUnlocked(bool isUnlocked)
{
    // The caption's active flag doubles as the stored state. A button built with a visible caption
    // therefore skips the first `SetUnlocked(true)`, so `BuildGameMenu` has to lay it out in the
    // unlocked look.
    if (caption->Object()->IsActive() == isUnlocked)
        return;
    Ref<Image> plate = button->Object()->Get<Image>();
    plate->SetPlate(isUnlocked ? Theme::pictureButton : Theme::glass);
    picture->SetAlpha(isUnlocked ? 1 : 0.3f);
    RectOf(*picture)->SetAnchoredPosition(Axis::Y, isUnlocked ? -8 : -33);
    SetActive(caption, isUnlocked);
    button->SetInteractable(true); // lays them on the new plate, whose edge is another
}

Routine MenuButtonView::Wave()
{
    // The loop has no exit of its own: `SetNotification` ends it through `_waving`.
    while (true) {
        Tween::PunchRotation(picture, {0, 0, 14}, 0.8f, 8);
        co_await Seconds(30);
    }
}

// --- What it does

namespace {

class GameMenuMediator : public Mediator<GameMenuView> {
    void Bind() override
    {
        ForEach([this](const LobbyMenuButton& info, const Ref<MenuButtonView>& view) {
            // The handler keeps a reference to the entry, so the list in `LobbyMenus` must stay in
            // place as long as the button can be clicked.
            view->button->CLICKED.Add(this, [this, &info] { Open(info); });
            view->countsStock = IsCity(info);
            _links->Link(info.Link, view);
        });
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { OnNews(); });
        // Each change of state tries again, which brings out the news that `OnNews` held back
        // during a throw.
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            OnNews();
            if (state == GameState::Init)
                ShowUnlocked();
        });
        // Bound to `ShowNews` and not to `OnNews`, so that the end of a play shows the news
        // whatever the state is.
        _play->PLAY_FINISH.Add(this, &GameMenuMediator::ShowNews);
        _hudItems->GOLDEN_CHANGED.Add(this, &GameMenuMediator::OnNews);
        _features->STATE_CHANGED.Add(this, [this](FeatureType) { ShowUnlocked(); });
        if (_tutorials)
            _tutorials->TUTORIAL_FINISHED.Add(this, [this](TutorialType) {
                ShowUnlocked();
                ShowNews();
            });
        // The events tell only of changes, so the first look is set here.
        ShowNews();
        ShowUnlocked();
    }

    // A button is unlocked when its tutorial is learned and its feature is available. A locked one
    // still takes clicks, and `Open` then answers with a toast.
    void ShowUnlocked()
    {
        ForEach([this](const LobbyMenuButton& info, const Ref<MenuButtonView>& view) {
            view->SetUnlocked(
                IsKnown(info) && _features->IsFeatureAvailable(info.Feature) == FeatureStatus::Available);
        });
    }

    // Goes by the entries and doesn't check the number of views, so there must be at least as many
    // views as entries.
    template <class Call> void ForEach(const Call& call) const
    {
        for (size_t i = 0; i < _menus->Buttons().size(); ++i)
            call(_menus->Buttons()[i], _view->buttons[i]);
    }

    // The city is a game state and not a window, so its entry is the one without a window id.
    static bool IsCity(const LobbyMenuButton& info) { return info.Window == WindowId::Undefined; }
    bool IsKnown(const LobbyMenuButton& info) const { return HasLearned(_tutorials.Get(), info.After); }

    // Shows news at once, except during a throw: its points are shown when the player has seen them arrive.
    void OnNews()
    {
        if (_states->Current() != GameState::Turn)
            ShowNews();
    }

    void ShowNews()
    {
        ForEach([this](const LobbyMenuButton& info, const Ref<MenuButtonView>& view) {
            int32_t count = _badges->GetNotificationState(info.News);
            view->SetNotification(IsKnown(info) ? count : 0);
            // The city button is golden only while no HUD item is, which is why `GOLDEN_CHANGED`
            // refreshes the news too.
            view->SetGolden(IsCity(info) && count != 0 && !_hudItems->HasGolden());
        });
    }

    void Open(const LobbyMenuButton& info)
    {
        // `TakeTap` comes first, so a tap at a wrong moment brings no toast about a closed
        // feature.
        if (!_ui->TakeTap() || _ui->ExplainIfClosed(info.Feature))
            return;
        if (!IsKnown(info))
            return _toasts->Show("LOBBY_OPENS_SOON");
        // Told only after the checks above, so refused taps aren't reported as clicks.
        _ui->TellClick(info.Click.c_str());
        if (IsCity(info))
            _ui->OpenCity();
        else
            _ui->Open(info.Window);
    }

    Inject<FeatureManager> _features{this};
    Inject<GameUIManager> _ui{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GamePlayManager> _play{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<LobbyMenus> _menus{this};
    Inject<GameStateManager> _states{this};
    Inject<ITutorials> _tutorials{this};
    Inject<ToastManager> _toasts{this};
    Inject<UILinkStorageManager> _links{this};
};

}

// --- How it looks

static void BuildGameMenu(Build& b, const std::vector<LobbyMenuButton>& buttons)
{
    b.Lie(Bottom(28).Sized(1024, 150));
    constexpr float distance = 260;
    // Centres the row around 0. Three buttons stand at -260, 0 and 260. Four begin at -390 and
    // take 3 * 260 + 244 = 1024 units, the full width of the menu; a fifth would stick out.
    float x = -distance * float(buttons.size() - 1) / 2;
    for (const LobbyMenuButton& info : buttons) {
        b.Box("buttons", Centre(x, 0).Sized(244, 150), [&] {
            LobbyButtonView::BuildRays(b, 640);
            b.Button("button", Fill(), Theme::pictureButton, [&] {
                b.Image("picture", Top(8).Sized(84, 84), info.Picture);
                b.Caption("caption", Bottom(6).Sized(230, 44), 36, info.Caption);
                b.Badge("news").Hidden();
            });
            if (info.BuildMore)
                info.BuildMore(b);
        });
        x += distance;
    }
}

void AddGameMenu(ModuleManager& modules, const Ref<LobbyMenus>& menus)
{
    modules.Add<GameMenuMediator>();
    // The entries are read when the view is built, not here, so the list may still grow until
    // then.
    Views::Get().Add<GameMenuView>([menus](Build& b) { BuildGameMenu(b, menus->Buttons()); });
}

}
