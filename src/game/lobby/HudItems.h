#pragma once

#include "framework/Manager.h"
#include "game/ITutorials.h"
#include "game/lobby/HudColumn.h"
#include "server/IFeatures.h"
#include "ui/windows/Mediator.h"

namespace ZandorraSDK {
class IContext;
class INtpTimer;
class ITimer;
}

namespace Game {

class AppStateManager;
class FeatureManager;
class GameStateManager;
class GameUIManager;
class HudItemsManager;
class LobbyView;
class TimeManager;

// The traits that tell one button from another.
struct HudItemInfo {
    std::string Picture;
    int32_t Priority = 0;                    // the lowest is nearest to the thumb, and the first to be golden
    FeatureType Feature = FeatureType::None; // the button is hidden until the player may use it
    TutorialType After = TutorialType::NewDistrict; // a new player sees the button after this tutorial
    std::string Key;                                // for several buttons of one class
};

// A feature's button beside the board. The feature says what is on it, and what a tap does:
//
//     class MissionsButton : public HudItem {
//     public:
//         MissionsButton() : HudItem({.Picture = "icon_task", .Priority = 2}) {}
//
//     private:
//         void Bind() override
//         {
//             _missions->CHANGE_STATE.Add(this, &MissionsButton::Show);
//             Show();
//         }
//         void Show()
//         {
//             auto tasks = _missions->GetQuestsInfoList();
//             auto isDue = [](const auto& task) { return task.State.Completed && !task.State.Rewarded; };
//             _view->SetWords(Format("{0}", tasks.size()));
//             SetReady(std::ranges::any_of(tasks, isDue));
//         }
//         void OnClick() override { _ui->Open(DailyQuestsWindowData::Id()); }
//
//         Inject<GameMissionsManager> _missions{this};
//     };
class HudItem : public Mediator<HudItemView> {
public:
    explicit HudItem(HudItemInfo info) : Info(std::move(info)) {}

    const HudItemInfo Info;
    const Ref<HudItemView>& View() const { return _view; }
    bool IsReady() const { return _isReady; }

protected:
    virtual void OnClick() = 0; // only called while the board waits for the player

    void SetReady(bool isReady); // whether a prize waits behind the button

    // Shows the remaining time and removes the button at its end. Without an end the button stays, and its
    // words can say something else.
    void ShowTimeUntil(std::optional<int64_t> unixSeconds);

    Inject<GameUIManager> _ui{this};

private:
    void Take(Component& view, const AnyWindowData& data) override;
    void ShowTime();

    bool _isReady = false;
    std::optional<int64_t> _end;

    Inject<HudItemsManager> _items{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<TimeManager> _times{this};
};

ENUM(HudSide, (Left), (Right));

// Collects the buttons of all features.
struct HudItems : std::vector<std::pair<HudSide, std::shared_ptr<HudItem>>> {
    template <std::derived_from<HudItem> Item, class... Args> void Add(HudSide side, Args&&... args)
    {
        emplace_back(side, std::make_shared<Item>(std::forward<Args>(args)...));
    }
};

// Puts the features' buttons beside the board. Each feature says which of its own there are now:
//
//     _hudItems->FILL.Add(this, [](HudItems& items) { items.Add<MissionsButton>(HudSide::Left); });
class HudItemsManager : public Manager {
public:
    Event<HudItems&> FILL;
    Event<> GOLDEN_CHANGED;

    void Refill(); // in the next frame asks for the buttons again; those that stay don't change
    bool HasGolden() const { return bool(_golden); }
    bool HasButton(FeatureType feature) const; // a feature explains itself only when its button is there

    void Dispose() override { _isFilled = false; } // features may ask for a refill even while the game ends

    // Only the buttons call these two.
    void Remove(const Ref<HudItem>& item);
    void ChooseGolden();

protected:
    void Initialize() override;

private:
    Routine Fill();
    bool MayShow(const HudItemInfo& item) const;
    void Show(HudSide side, std::shared_ptr<HudItem> item);
    void Clear();
    std::array<Ref<HudColumnView>, 2> Columns() const; // indexed by HudSide

    std::vector<Ref<HudItem>> _shown;
    Ref<HudItem> _golden;
    bool _isFilled = false;
    bool _isFilling = false;

    Inject<AppStateManager> _appStates{this};
    Inject<FeatureManager> _features{this};
    Inject<GameStateManager> _states{this};
    Inject<IContext> _context{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LobbyView> _lobby{this};
};

}
