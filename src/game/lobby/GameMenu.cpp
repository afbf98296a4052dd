#include "game/lobby/GameMenu.h"

#include "app/kit/FeatureManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "game/ITutorials.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/BoosterPill.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/HudItems.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

using namespace Placement;

// --- MenuButtonView

void MenuButtonView::SetNotification(int32_t count)
{
    ShowNews(count);
    if (count == 0)
        Stop(_waving);
    else if (!_waving.IsRunning())
        _waving = Start(Wave());
}

void MenuButtonView::SetUnlocked(bool isUnlocked)
{
    if (caption->Object()->IsActive() == isUnlocked)
        return;
    Ref<Image> plate = button->Object()->Get<Image>();
    plate->SetPlate(isUnlocked ? Theme::pictureButton : Theme::glass);
    picture->SetAlpha(isUnlocked ? 1 : 0.3f);
    RectOf(*picture)->SetAnchoredPosition(Axis::Y, isUnlocked ? -8 : -33);
    SetActive(caption, isUnlocked);
}

Routine MenuButtonView::Wave()
{
    while (true) {
        Tween::PunchRotation(picture, {0, 0, 14}, 0.8f, 8);
        co_await Seconds(30);
    }
}

// --- What it does

namespace {

struct MenuEntry {
    Slot<MenuButtonView> GameMenuView::*button;
    const char* name;
    const char* picture;
    const char* caption;
    BubbleNotificationType news;
    FeatureType feature;
    TutorialType after; // a new player sees the button after this tutorial
    WindowId window;    // none: the city
    const char* click;
};
const MenuEntry entries[] = {
    {&GameMenuView::tasks, "tasks", "icon_task", "LOBBY_TASKS", BubbleNotificationType::DailyQuests,
        FeatureType::DailyTasks, TutorialType::Police, WindowId::DailyQuestsWindow, "LobbyDailyTasks"},
    {&GameMenuView::city, "city", "icon_build", "LOBBY_CITY", BubbleNotificationType::CityUpgrade,
        FeatureType::None, TutorialType::Main, WindowId::Undefined, "LobbyCity"},
    {&GameMenuView::album, "album", "icon_album", "LOBBY_COLLECTIONS", BubbleNotificationType::CardSafe,
        FeatureType::Collections, TutorialType::Main, WindowId::AlbumWindow, "LobbyCollections"},
    {&GameMenuView::friends, "friends", "icon_friends", "LOBBY_FRIENDS",
        BubbleNotificationType::FriendsRequests, FeatureType::Friends, TutorialType::NewDistrict,
        WindowId::FriendsWindow, "LobbyFriends"},
};

class GameMenuMediator : public Mediator<GameMenuView> {
    void Bind() override
    {
        for (const MenuEntry& entry : entries)
            ButtonOf(entry)->button->CLICKED.Add(this, [this, &entry] { Open(entry); });
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { OnNews(); });
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            OnNews();
            if (state == GameState::Init)
                ShowUnlocked();
        });
        _play->PLAY_FINISH.Add(this, &GameMenuMediator::ShowNews);
        _hudItems->GOLDEN_CHANGED.Add(this, &GameMenuMediator::OnNews);
        _features->STATE_CHANGED.Add(this, [this](FeatureType) { ShowUnlocked(); });
        if (_tutorials)
            _tutorials->TUTORIAL_FINISHED.Add(this, [this](TutorialType) {
                ShowUnlocked();
                ShowNews();
            });
        _view->city->countsStock = true;
        ShowNews();
        ShowUnlocked();
    }

    void ShowUnlocked()
    {
        for (const MenuEntry& entry : entries)
            ButtonOf(entry)->SetUnlocked(
                IsKnown(entry) && _features->IsFeatureAvailable(entry.feature) == FeatureStatus::Available);
    }

    bool IsKnown(const MenuEntry& entry) const { return HasLearned(_tutorials.Get(), entry.after); }

    Ref<MenuButtonView> ButtonOf(const MenuEntry& entry) const { return (*_view).*entry.button; }

    // Shows news at once, except during a throw: its points are shown when the player has seen them arrive.
    void OnNews()
    {
        if (_states->Current() != GameState::Turn)
            ShowNews();
    }

    void ShowNews()
    {
        for (const MenuEntry& entry : entries)
            ButtonOf(entry)->SetNotification(IsKnown(entry) ? _badges->GetNotificationState(entry.news) : 0);
        bool canBuild = _badges->GetNotificationState(BubbleNotificationType::CityUpgrade) != 0;
        _view->city->SetGolden(canBuild && !_hudItems->HasGolden());
    }

    void Open(const MenuEntry& entry)
    {
        if (!_ui->TakeTap() || _ui->ExplainIfClosed(entry.feature))
            return;
        if (!IsKnown(entry))
            return _toasts->Show("LOBBY_OPENS_SOON");
        _ui->TellClick(entry.click);
        if (entry.window == WindowId::Undefined)
            _ui->OpenCity();
        else
            _ui->Open(entry.window);
    }

    Inject<FeatureManager> _features{this};
    Inject<GameUIManager> _ui{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GamePlayManager> _play{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<GameStateManager> _states{this};
    Inject<ITutorials> _tutorials{this};
    Inject<ToastManager> _toasts{this};
};

}

// --- How it looks

static void BuildGameMenu(Build& b)
{
    b.Lie(Bottom(28).Sized(1024, 150));
    float x = -390;
    for (const MenuEntry& entry : entries) {
        b.Box(entry.name, Centre(x, 0).Sized(244, 150), [&] {
            LobbyButtonView::BuildRays(b, 640);
            b.Button("button", Fill(), Theme::pictureButton, [&] {
                b.Image("picture", Top(8).Sized(84, 84), entry.picture);
                b.Caption("caption", Bottom(6).Sized(230, 44), 36, entry.caption);
                b.Badge("news").Hidden();
            });
            if (entry.feature == FeatureType::Collections)
                PutBooster<CardPackBooster>(b, Top(-56).Moved(4, 0));
        });
        x += 260;
    }
}

void AddGameMenu(ModuleManager& modules)
{
    modules.Add<GameMenuMediator>();
    Views::Get().Add<GameMenuView>(BuildGameMenu);
}

}
