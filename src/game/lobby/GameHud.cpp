/*
 * Runs the bar at the top of the screen: experience, shields or stars, money, and the menu with
 * its badge. The mediator fills every counter once when it is bound and then follows the events of
 * the managers behind them. Windows can leave the bar in view; it is then drawn above them and
 * takes touches only in the city. Stars and experience count up late in that case, so that what
 * flies to them can land first.
 */
#include "game/lobby/GameHud.h"

#include "app/audio/AudioHelper.h"
#include "app/kit/FeatureManager.h"
#include "base/Delay.h"
#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/views/UILayers.h"
#include "game/ITutorials.h"
#include "game/board/GameStarsManager.h"
#include "game/board/GameStateManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/BoosterPill.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbyMenus.h"
#include "game/shields/GameShieldsManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Placement;

// --- HudShieldsView

void HudShieldsView::SetShields(int32_t count, int32_t capacity)
{
    // Shields overlap: each lies 34 to the right of the one before, so the third is at 24 + 2 * 34
    // = 92. The plate is 124 wide for one shield and 34 wider for each further one, 192 for three.
    constexpr float step = 34, single = 124;
    capacity = std::max(capacity, 0);
    // Clones are only ever added. If the capacity falls, the loop below hides the surplus, and
    // they serve again when it rises.
    while (std::ssize(_shields) < capacity) {
        auto next = Clone(shield, Object());
        RectOf(*next)->SetAnchoredPosition({24 + step * _shields.size(), 0});
        _shields.push_back(next);
    }
    for (int32_t i = 0; i < std::ssize(_shields); ++i) {
        _shields[i]->Object()->SetActive(i < capacity);
        // Shields that the player lacks stay visible but faint: with 2 of 3, the third has an
        // alpha of 0.25.
        _shields[i]->SetAlpha(i < count ? 1 : 0.25f);
    }
    RectOf(*this)->SetSizeDelta(Axis::X, single + step * std::max(capacity - 1, 0));
    // With no capacity the width is still that of one shield, so the plate's own image is switched
    // off as well.
    Object()->Get<Image>()->SetEnabled(capacity > 0);
}

// --- GameHudView

Tween GameHudView::SwitchHudMode(HudMode mode)
{
    // A panel must be active before it can fade in, and is switched off only after it has faded
    // out. Switched off sooner, it would vanish at once.
    auto fade = [](const Component& panel, bool isShown) {
        Ref<SceneObject> object = panel.Object();
        if (isShown)
            object->SetActive(true);
        return Tween::Fade(object, isShown ? 1 : 0, 0.25f).Then(object.Get(), [=] {
            object->SetActive(isShown);
        });
    };
    fade(*shields, mode == HudMode::Game);
    // Both fades take equally long, so the one that is returned can stand for the whole switch.
    return fade(*stars, mode == HudMode::Meta);
}

void GameHudView::SetOverWindows(bool isOver, bool isClickable)
{
    Ref<Canvas> canvas = Object()->Get<Canvas>();
    canvas->overridesOrder = isOver;
    // One above the layer of the windows; this order matters only while overridesOrder is set.
    canvas->order = int32_t(UILayer::WINDOWS) + 1;
    // Touches are off in one case only: the bar is above a window and isn't clickable. ShowShop
    // uses the same condition for the plus button.
    Object()->Get<Toucher>()->SetEnabled(!isOver || isClickable);
}

// --- What it does

namespace {

class GameHudMediator : public Mediator<GameHudView> {
    void Bind() override
    {
        OpenOnClick(_view->experience, WindowId::ExperienceProgressWindow);
        OpenOnClick(_view->addMoney, WindowId::ShopWindow);
        OpenOnClick(_view->stars->Object()->Get<Button>(), WindowId::MetaStarsInfoWindow);
        OpenOnClick(_view->menu, WindowId::MenuPopup);

        _inventory->STATE_CHANGED.Add(this, &GameHudMediator::ShowMoney);
        _shields->CHANGED.Add(this, &GameHudMediator::ShowShields);
        // The number is captured by value, because it may be shown only after this handler has
        // returned.
        _stars->HUD_STARS_CHANGED.Add(this,
            [this](int32_t count) { CountWhenLanded([this, count] { _view->stars->SetValue(count); }); });
        // Unlike the stars, the experience is read when the delay is over, so the newest value is
        // shown.
        _experience->CHANGE_STATE.Add(this, [this] { CountWhenLanded([this] { ShowExperience(); }); });
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { ShowNews(); });
        // Showing and hiding a window both can change whether the bar lies over one, so both
        // recompute the order, the touches and the shop button.
        for (Event<WindowId>* change : {&_windows->SHOW, &_windows->HIDE})
            change->Add(this, [this](WindowId) {
                _view->SetOverWindows(IsOverWindow(), _states->Current() == GameState::City);
                ShowShop();
            });
        _features->STATE_CHANGED.Add(this, [this](FeatureType) { ShowShop(); });
        // The tutorials can be absent. When one finishes, the shields may become known to the
        // player, which ShowShields checks again.
        if (_tutorials)
            _tutorials->TUTORIAL_FINISHED.Add(this, [this](TutorialType) { ShowShields(); });
        ShowShop();
        ShowMoney();
        ShowShields();
        ShowExperience();
        ShowNews();
    }

    // Offers the shop wherever the HUD takes touches.
    void ShowShop()
    {
        bool canOpen = !IsOverWindow() || _states->Current() == GameState::City;
        SetActive(_view->addMoney,
            canOpen && _features->IsFeatureAvailable(FeatureType::ShopMainIcon) == FeatureStatus::Available);
    }

    void OpenOnClick(const Ref<Button>& button, WindowId window)
    {
        // The tap is claimed first; if TakeTap refuses, the window isn't opened.
        button->CLICKED.Add(this, [this, window] {
            if (_ui->TakeTap())
                _ui->Open(window);
        });
    }

    void ShowMoney()
    {
        int64_t money = _inventory->GetItemAmount(MoneyItem());
        // Compared before CountTo gives the counter its new target. The sound is for gains only;
        // spending stays silent.
        if (money > _view->money->Value())
            AudioHelper::TriggerPlay(AudioTrigger::MoneyCounterHud);
        _view->money->CountTo(money);
    }

    // Shows the shields, except to a new player before the first attack.
    void ShowShields()
    {
        // Until the attack is learned the limit is passed as 0, which hides every shield and the
        // plate, whatever the count is.
        bool areKnown = HasLearned(_tutorials.Get(), TutorialType::Attack);
        _view->shields->SetShields(_shields->ShieldsCount(), areKnown ? _shields->ShieldsLimit() : 0);
    }

    bool IsOverWindow() const { return _windows->TotalOpened() > 0 && _windows->IsHudInView(); }

    // Waits until things have landed. When a window below the HUD hands something over, it is still flying at
    // this moment.
    void CountWhenLanded(std::function<void()> show) { Delay(this, IsOverWindow() ? 1 : 0, std::move(show)); }

    void ShowExperience()
    {
        int32_t experience = _experience->GetExperience();
        // The bar is filled by the progress, while the text on it is the experience itself with
        // separators between thousands.
        _view->level->ShowPart(_experience->GetExperienceProgress(), Format("{0:N0}", experience));
        SetActive(_view->experience, experience > 0);
    }

    // Shows on the menu's button how much news there is of features that can only be reached through the
    // menu.
    void ShowNews()
    {
        // Compared with 0 rather than tested for being above it, because a negative count means
        // news without a number. Entries without a News type have nothing to count and are passed
        // over.
        bool hasNews = std::ranges::any_of(_menus->Entries(), [this](const LobbyMenuEntry& entry) {
            return entry.News && _badges->GetNotificationState(*entry.News) != 0;
        });
        // The badge gets no sum: -1 stands for news without a number, and 0 for none.
        _view->news->Show(hasNews ? -1 : 0);
    }

    Inject<FeatureManager> _features{this};
    Inject<GameUIManager> _ui{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<LobbyMenus> _menus{this};
    Inject<GameShieldsManager> _shields{this};
    Inject<GameStarsManager> _stars{this};
    Inject<GameStateManager> _states{this};
    Inject<WindowsManager> _windows{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<ITutorials> _tutorials{this};
};

}

// --- How it looks

static void BuildGameHud(Build& b)
{
    // Stretches over the whole width of the screen and hangs from its upper edge, 150 high.
    b.Lie({.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .size = {0, 150}, .hasSize = true});
    b.Root()->Add<CanvasGroup>();
    b.Root()->Add<Toucher>();

    b.Button("experience", Corner(Edge::Left, Edge::Top, 28, 36).Sized(262, 84), Theme::pill, [&] {
        b.Progress("level", Right(20).Sized(160, 44));
        b.Image("icon", Left(8).Sized(72, 72), "icon_experience");
    });

    // Shared by shields and stars, since SwitchHudMode shows one or the other there.
    Place beside = Corner(Edge::Left, Edge::Top, 314, 36).Sized(180, 84);
    auto shields = b.Panel("shields", beside, Theme::pill, [&] {
        // The pattern for SetShields, whose numbers follow from this place: 24 on the left, 76 for
        // the shield and 24 on the right make the 124 of a single one.
        b.Sleeping<Image>("shield", Left(24).Sized(76, 76))->SetSprite(Assets::Load<Sprite>("icon_shield"));
        PutBooster<PoliceEscapeBooster>(b, Bottom(-52));
    });
    shields.With<CanvasGroup>();
    // Hidden until the mode is Meta. The Button is the one that Bind connects to the window about
    // stars, and the CanvasGroup lets the counter fade.
    b.Counter("stars", beside, "icon_star").With<Button>().With<CanvasGroup>().Hidden();

    b.Counter("money", Corner(Edge::Right, Edge::Top, 148, 36).Sized(344, 84), "icon_money", [&] {
        b.PlusButton("addMoney");
        PutBooster<BoardMoneyBooster>(b, Bottom(-52));
    });
    b.Button("menu", Corner(Edge::Right, Edge::Top, 28, 28).Sized(100, 100), Theme::pictureButton, [&] {
        b.Caption("sign", Fill(), 72)->SetText("≡");
        b.Badge("news").Hidden();
    });
}

void AddGameHud(ModuleManager& modules)
{
    modules.Add<GameHudMediator>();
    Views::Get().Add<GameHudView>(BuildGameHud);
}

}
