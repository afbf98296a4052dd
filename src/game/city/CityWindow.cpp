/*
 * Runs the window where the player builds up a city, item by item. Show copies the item list from
 * GameCityManager, at the start and whenever city or inventory change, and draws the cards from
 * that copy. A tap leads through Upgrade, or through UpgradeForAd with a placement that FetchAd
 * got beforehand. Both note the counters first, so that Celebrate can let the gain fly to the
 * lobby. When the city is complete, Finish closes the window. The build functions at the end lay
 * out the parts.
 */
#include "game/city/CityWindow.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "framework/actions/ActionManager.h"
#include "game/ITutorials.h"
#include "game/board/GameStarsManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/city/scene/CityParade.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/LobbyView.h"
#include "game/lobby/LockUIAction.h"
#include "game/places/GameCityVisualManager.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/ToastManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// The part of the paper that shows. The panel is built 60 higher and placed 60 lower, which puts
// its lower rounded corners below the edge. This is also how far it slides in.
constexpr float paperHeight = 620;

// One thing to build, with the animal that looks after it.
class CityItemView : public Component {
public:
    SLOT(Button, button);
    SLOT(LayoutRect, row); // of its stars
    SLOT(Image, picture);
    SLOT(Image, plaster);
    SLOTS(Image, stars, 5);
    SLOT(Image, price);
    SLOT(Text, cost);
    SLOT(Text, done);
    SLOT(Rays, burst);
    SLOT(Button, watch);

    void Show(const CityItemInfo& item, const std::string& hero, bool canPay)
    {
        // A damaged item at level 0 doesn't count as new, so its picture stays opaque. A new one
        // is faint: 0.8 if the player can pay for it, 0.45 if not.
        bool isNew = item.Level == 0 && !item.NeedToFix;
        button->targetGraphic->SetColor(
            item.NeedToFix ? Mix(Theme::coral, Colors::white, 0.5f) : Colors::white);
        picture->SetSprite(Assets::Load<Sprite>("meta_hero_" + hero));
        picture->SetAlpha(!isNew ? 1 : canPay ? 0.8f : 0.45f);
        SetActive(plaster, item.NeedToFix);
        // With Level 2 and MaxLevel 4, the first two stars are bright, the next two dim, and the
        // fifth is hidden.
        for (int32_t i = 0; i < stars.Count(); ++i) {
            SetActive(stars[i], i < item.MaxLevel);
            stars[i]->SetAlpha(i < item.Level ? 1 : 0.2f);
        }
        // The price and the tick share one place on the card, so exactly one of them may be
        // active.
        SetActive(price, !item.IsFinished());
        SetActive(done, item.IsFinished());
        price->SetPlate(canPay ? Theme::yesButton : Theme::well);
        cost->SetText(PriceFormat::Format(item.UpgradeCost, 4));
        cost->SetColor(canPay ? Colors::white : Theme::softInk);
    }

    void Celebrate()
    {
        // The punch is also the lock: IsBusy looks for a running tween on the button, and Upgrade
        // ignores taps meanwhile. Another tween on this button would lock the card, too.
        Tween::PunchScale(button, Vec3(0.1f), busySeconds, 3);
        SetActive(burst, true);
        // The last fade left it at 0, so the alpha must be set again.
        burst->SetAlpha(0.9f);
        Tween::Fade(burst, 0, 0.8f).Then(burst.Get(), [this] { SetActive(burst, false); });
    }
    bool IsBusy() const { return Tween::AnyRunning(button); }

private:
    static constexpr float busySeconds = 0.4f; // who taps twice a second builds with each tap
};

// A picture on the progress bar, which promises how the street will look from there on. It vanishes when the
// player has come that far.
class OutlookView : public Component {
public:
    float part = 0;

    // The window calls this on each redraw, so nothing happens unless the threshold is crossed.
    // For a part of 0.6, 11 of 20 levels give 0.55 and the picture stays, while 12 give 0.6 and it
    // grows and fades out. If the progress falls below the part again, the picture comes back.
    void Show(float progress, bool animated)
    {
        bool isPassed = progress >= part;
        if (isPassed == _isPassed)
            return;
        _isPassed = isPassed;
        Tween::KillAll(Object());
        float seconds = animated ? 0.5f : 0;
        Tween::Scale(GetTransform(), isPassed ? 1.6f : 1, seconds);
        Tween::Fade(Object(), isPassed ? 0 : 1, seconds);
    }

private:
    bool _isPassed = false;
};

class CityWindowView : public Component {
public:
    SLOT(LayoutRect, top);
    SLOT(ProgressBar, progress);
    SLOTS(OutlookView, outlooks);
    SLOT(Button, safe);
    SLOT(Image, safePicture);

    SLOT(LayoutRect, paper);
    SLOT(Button, leave);
    SLOTS(CityItemView, items, 5);

    void OnStart() override
    {
        for (auto [panel, from] : {std::pair(top.Get(), 400.f), {paper.Get(), -paperHeight}}) {
            // The place from the layout is read before the panel is moved away, since the slide
            // has to end there.
            float place = panel->AnchoredPosition().y;
            panel->SetAnchoredPosition(Axis::Y, place + from);
            Tween::MoveAnchored(panel, Axis::Y, place, 0.35f).With(Ease::OutCubic);
        }
    }

    void PlaceItems(size_t count)
    {
        float spacing = CityParade::SpacingOf(count);
        for (size_t i = 0; i < size_t(items.Count()); ++i) {
            SetActive(items[i], i < count);
            RectOf(*items[i])->SetAnchoredPosition(Axis::X, CityParade::PlaceOf(i, count));
            RectOf(*items[i])->SetSizeDelta(Axis::X, spacing - 16);
            // The cards are built 211 apart, and at that spacing the star row has scale 1. At a
            // spacing of 300 the ratio would be 1.42, which is cut to 1.4.
            items[i]->row->SetLocalScale(Vec3(std::min(spacing / 211, 1.4f)));
        }
    }
};

class CityWindowMediator : public WindowMediator<CityWindowView, CityWindowData> {
    // Whoever opens the window may pass a function that forbids leaving. The leave button asks it
    // as well, but Finish closes without asking.
    bool CanCloseByEscape() const override { return !_data->CanCloseFunction || _data->CanCloseFunction(); }

    void Bind() override
    {
        _heroes = _visuals->GetHeroIds(_player->City());
        CityInfo city = _visuals->GetCityInfo(_player->City());
        if (city.IsLastDistrict())
            _view->safePicture->SetSprite(Assets::Load<Sprite>(city.LocationId + "_safe_icon"));
        // Items beyond the room get no card and can't be tapped, though Show still adds their
        // levels to the bar.
        size_t count = _city->GetCityItemsInfoList().size(), room = size_t(_view->items.Count());
        if (count > room)
            Log::Error(LogChannel::City,
                "City {} can't be finished: it has {} buildings, and only {} can be seen", _player->City(),
                count, room);
        _view->PlaceItems(count);
        for (int32_t i = 0; i < _view->items.Count(); ++i) {
            _view->items[i]->button->CLICKED.Add(this, [this, i] { Upgrade(i); });
            _view->items[i]->watch->CLICKED.Add(this, [this, i] { Start(UpgradeForAd(i)); });
        }
        _view->safe->CLICKED.Add(this, &CityWindowMediator::ExplainSafe);
        _view->leave->CLICKED.Add(this, [this] {
            if (CanCloseByEscape())
                Close();
        });
        _city->CHANGE_STATE.Add(this, [this] { Show(true); });
        _inventory->STATE_CHANGED.Add(this, [this] { Show(true); });
        // Fills _items, which the taps rely on, and puts the bar in place without movement.
        Show(false);
        OfferAd();
        Link();
    }

    void Link()
    {
        _links->Link(UILinkKey::CityWindow_SliderPanel, _view->top);
        _links->Link(UILinkKey::CityWindow_CloseButton, _view->leave);
        _links->Link(UILinkKey::CityWindow_View, _view);
        // Counts up from the key of the first slot, so the enum must hold the keys of the five
        // slots one after another.
        for (int32_t i = 0; i < _view->items.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::CityWindow_Slot_1) + i), _view->items[i]);
    }

    void Show(bool animated)
    {
        _items = _city->GetCityItemsInfoList();
        int64_t money = _inventory->GetItemAmount(MoneyItem());
        int32_t levels = 0, maxLevels = 0;
        for (const CityItemInfo& item : _items) {
            levels += item.Level;
            maxLevels += item.MaxLevel;
            if (item.Index < _view->items.Count())
                _view->items[item.Index]->Show(item, _heroes[item.Index], item.UpgradeCost <= money);
        }
        // With -1 no index matches, so every watch button is hidden.
        int32_t free = _hasAd ? ChooseAdItem() : -1;
        for (int32_t i = 0; i < _view->items.Count(); ++i)
            SetActive(_view->items[i]->watch, i == free);
        float part = maxLevels > 0 ? float(levels) / float(maxLevels) : 0;
        _view->progress->number->SetText(Format("{0}/{1}", levels, maxLevels));
        _view->progress->MoveTo(part, animated ? 0.5f : 0);
        for (const Ref<OutlookView>& outlook : _view->outlooks)
            outlook->Show(part, animated);
    }

    // Asks for a new one each time, since the service may refuse the last one after an upgrade.
    void OfferAd()
    {
        // Stops the earlier request, so that its late answer can't replace the newer placement.
        Stop(_adRequest);
        if (HasLearned(_tutorials.Get(), TutorialType::Main))
            _adRequest = Start(FetchAd());
    }

    // If the answer takes a while, the button is grey meanwhile.
    Routine FetchAd()
    {
        // The old placement goes before the wait, so a tap meanwhile finds none and UpgradeForAd
        // returns at once.
        _ad = {};
        Task<AdsPayload> next = _city->FetchAdsPlacement();
        // An answer within 0.3 seconds leaves the buttons as they are, which avoids a short flash
        // of grey.
        co_await UntilOrLate([&] { return next.IsDone(); }, 0.3);
        LockAd(!next.IsDone());
        _ad = co_await next;
        _hasAd = bool(_ad.Placement);
        LockAd(false);
        Show(true);
    }

    void LockAd(bool isLocked)
    {
        for (const Ref<CityItemView>& item : _view->items)
            item->watch->SetInteractable(!isLocked);
    }

    // Returns the dearest upgrade of an item that isn't damaged. Among equals the choice stays where it was.
    int32_t ChooseAdItem()
    {
        // Holds the indexes with the highest cost so far. Costs of 300, 500 and 500 leave indexes
        // 1 and 2: the first 500 clears the 300, and the equal one is added.
        std::vector<int32_t> dearest;
        for (const CityItemInfo& item : _items) {
            int64_t top = dearest.empty() ? 0 : _items[dearest[0]].UpgradeCost;
            if (item.IsFinished() || item.NeedToFix || item.UpgradeCost < top)
                continue;
            if (item.UpgradeCost > top)
                dearest.clear();
            dearest.push_back(item.Index);
        }
        if (dearest.empty())
            return -1;
        // Show comes here on each redraw, and a fresh draw each time would make the button jump
        // between equal items. At first _adItem is -1, which isn't in the list, so one is drawn.
        if (std::ranges::find(dearest, _adItem) == dearest.end())
            _adItem = dearest[LooksRandom::Range(0, int32_t(dearest.size()))];
        return _adItem;
    }

    void Upgrade(int32_t index)
    {
        if (_view->items[index]->IsBusy() || _items[index].IsFinished())
            return;
        // Must be read before the upgrade, which can change both counters.
        Progress before = GetProgress();
        if (_city->TryUpgradeCityItem(_items[index].Key)) {
            Celebrate(index, before);
            OfferAd();
        } else {
            Start(TellNoMoney(_items[index].UpgradeCost));
        }
    }

    // Uses up the placement, since each pays for one upgrade.
    Routine UpgradeForAd(int32_t index)
    {
        // Taking it out of _ad makes a second tap during the advertisement end at the check below.
        AdsPayload placement = std::exchange(_ad, {});
        if (!placement.Placement)
            co_return;
        Progress before = GetProgress();
        if (co_await _city->UpgradeForAd(_items[index].Key, placement, _data->OpenId))
            Celebrate(index, before);
        OfferAd();
    }

    struct Progress {
        int32_t stars, experience;
    };
    Progress GetProgress() const { return {_stars->GetHudStars(), _experience->GetExperience()}; }

    void Celebrate(int32_t index, Progress before)
    {
        CityItemView& card = *_view->items[index];
        // Works only after the upgrade has taken effect, since the gain is the counters now less
        // those before. From 12 stars to 13, one star flies, and if the experience is unchanged,
        // Fly drops that part.
        Progress now = GetProgress();
        AudioHelper::TriggerPlay(AudioTrigger::MetaLevelUp);
        VibrationHelper::TriggerPlay(VibrationTrigger::MetaTarvoniUpgrade);
        card.Celebrate();
        Fly(card, now.stars - before.stars, "icon_star", *_lobby->gameHud->stars->icon);
        Fly(card, now.experience - before.experience, "icon_experience", *_lobby->gameHud->experience);
        if (_city->IsCompleted())
            Start(Finish());
    }

    // Leaves the city when all is built. The map comes next, so nothing else may open.
    Routine Finish()
    {
        co_await _actions->AddAction<LockUIAction>(1)->WaitForCompletion();
        if (_city->IsCompleted()) // else others have just damaged it
            Close();
    }

    // Lets a picture fly to its counter, unless that is hidden from a new player.
    void Fly(const CityItemView& card, int32_t gained, const char* picture, const Component& counter)
    {
        Ref<CanvasGroup> panel = counter.Object()->FindAbove<CanvasGroup>();
        if (gained < 1 || !panel->IsVisible())
            return;
        AudioHelper::TriggerPlay(AudioTrigger::CityStarAdded);
        _actions->AddAction<FlyRewardsAction>(RewardFlight{.Amount = gained,
            .Picture = picture,
            .Start = card.picture->GetTransform(),
            .End = counter.GetTransform(),
            .OnFinish = [target = counter.Object()] {
                // The flight lands later, when the counter may be gone, so this is checked then.
                if (target)
                    Tween::PunchScale(target, Vec3(0.2f), 0.3f);
            }});
    }

    Routine TellNoMoney(int64_t price)
    {
        _city->SetWantedPrice(price);
        // The toast is the fallback for when Interlude returns false.
        if (!co_await _states->Interlude(InterludeMoment::NoMoney))
            _toasts->Show("CITY_NO_MONEY");
    }

    void ExplainSafe()
    {
        if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->safe->Object()}))
            tooltip->SetItems(_rewards->ToRewards(_city->GetCurrentConfig().CompleteRewards));
    }

    List<String> _heroes;
    // An item's Index must equal its position here: ChooseAdItem looks up costs by Index, while
    // Upgrade uses the number of the card.
    std::vector<CityItemInfo> _items;
    AdsPayload _ad;      // for the next upgrade; none until the service has answered
    bool _hasAd = false; // there was one, so the button stays while the next one is asked for
    RoutineHandle _adRequest;
    int32_t _adItem = -1; // the item for which an advertisement was last offered

    Inject<ActionManager> _actions{this};
    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameItemsManager> _rewards{this};
    Inject<GameStarsManager> _stars{this};
    Inject<GameStateManager> _states{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<InventoryManager> _inventory{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LobbyView> _lobby{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<ToastManager> _toasts{this};
    Inject<UILinkStorageManager> _links{this};
};

// --- How it looks

void BuildItem(Build& b)
{
    b.Rays("burst", Centre(0, 430).Sized(1100, 1100)).Hidden();
    b.Button("button", Fill(), Theme::paperButton, [&] {
        b.Image("picture", Top(16).Sized(150, 150), "meta_hero_01");
        b.Image("plaster", Top(14).Moved(48, 0).Sized(76, 76), "icon_plaster").Hidden();
        b.Row("row", Top(178).Sized(190, 48), [&] {
             b.Repeat(5, [&] { b.Image("stars", Size(34, 34), "icon_star"); });
         }).With<Engine::Row>([](Engine::Row& row) {
            row.SetSpacing(2);
            row.SetChildAlignment(Alignment::MiddleCenter);
        });
        // Anchored to both sides, so that price and tick follow the width that PlaceItems gives
        // the card.
        Place lower{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}, .position = {0, 22}};
        b.Panel("price", lower.Sized(-24, 100), Theme::yesButton,
            [&] { b.Caption("cost", Stretch(6, 4, 6, 18), Theme::buttonSize); });
        b.Caption("done", lower.Sized(-24, 100), 80, "✓")->SetColor(Theme::leaf);
    });
    b.Button("watch", Top(-86).Sized(190, 110), Theme::eventButton, [&] {
         b.Image("reward", Left(14).Sized(84, 84), "icon_star");
         b.Image("ad", Right(14).Sized(56, 56), "icon_ad");
     }).Hidden();
}

void BuildCityWindow(Build& b)
{
    b.Box("safe area", Fill(), [&] {
         b.Panel("top", Top(188).Sized(1024, 112), Theme::pill, [&] {
             constexpr float length = 820, village = 0.2f, town = 0.6f, between = (village + town) / 2;
             Ref<Text> number = b.Progress("progress", Left(36).Sized(length, 48))->number;
             // Moves the number to the middle between the two outlooks: between is 0.4, so 820 ×
             // (0.4 − 0.5) shifts it 82 to the left.
             RectOf(*number)->SetAnchoredPosition(Axis::X, length * (between - 0.5f));
             for (auto [part, picture] : {std::pair(village, "outlook_village"), {town, "outlook_town"}}) {
                 // Centres the picture on its threshold: 36 is the bar's left edge and 46 half the
                 // picture. For 0.2 that gives 36 + 164 − 46 = 154. OutlookView gets the same
                 // part, so place and threshold agree.
                 b.Image("outlooks", Left(36 + length * part - 46).Moved(0, 8).Sized(92, 92), picture)
                     .With<OutlookView>([&](OutlookView& outlook) { outlook.part = part; });
             }
             b.Button("safe", Right(16).Sized(130, 130), Theme::clear,
                 [&] { b.Image("safePicture", Fill(), "icon_safe"); });
         });
         b.Panel(
             "paper", Bottom(-60).Sized(1440, paperHeight + 60), {.color = Theme::cream, .corners = 60}, [&] {
                 // PlaceItems moves the cards to fit the real count, but its star scale relies on
                 // this step of 211.
                 for (float x : {-422.f, -211.f, 0.f, 211.f, 422.f})
                     b.Box("items", Top(26).Moved(x, 0).Sized(195, 370), [&] { BuildItem(b); });
                 b.Button("leave", Bottom(100).Sized(420, 140), Theme::goButton, [&] {
                     b.Image("dice", Left(40).Sized(90, 90), "icon_dice");
                     b.Caption("caption", Stretch(140, 10, 30, 24), Theme::buttonSize, "CITY_BOARD");
                 });
             });
     }).With<SafeArea>();
}

}

void AddCityWindow(ModuleManager& modules)
{
    modules.AddWindow<CityWindowMediator>(BuildCityWindow);
}

}
