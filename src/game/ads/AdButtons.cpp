/*
 * Keeps the advertisement buttons beside the board in step with the offers there are now. Events
 * about loaded advertisements, dice, game states and closed windows lead to Check, which compares
 * the present offers with the stored ones and asks for a refill only if something differs. The
 * refill comes back through Fill, which builds an AdButton for each stored offer. A tap passes the
 * button's placement to AdsManager.
 */
#include "game/ads/AdButtons.h"

#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "framework/context/IContext.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameStateManager.h"
#include "game/events/IJoinedEvents.h"
#include "game/rewards/RewardKind.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// The names live as long as the program, so the map in AdButtons and the buttons can hold plain
// views of them.
constexpr std::pair<std::string_view, HudSide> placements[] = {
    {OfferPlacement::NoDiceAds, HudSide::Right}, {OfferPlacement::BoardRewardIcon, HudSide::Left}};

// Another offer gets another button, and so does one that pays more by now.
std::string KeyOf(std::string_view placement, const OfferItemInfo& offer)
{
    return fmt::format("{} {} {}", placement, offer.Offer.ExtKey(), ToJson(offer.Items));
}

bool HasPicture(const ItemDefinition& item)
{
    return RewardKind::Of(item.Template) != nullptr;
}

// Shows what the player gets, and that it takes an advertisement.
class AdButton : public HudItem {
public:
    AdButton(std::string_view placement, const OfferItemInfo& offer)
        : HudItem({.Picture = "icon_ad", .Key = KeyOf(placement, offer)}),
          _placement(placement),
          _rewards(offer.ToRewards())
    {}

private:
    void Bind() override
    {
        SetActive(_view->ad, true);
        if (_placement == OfferPlacement::NoDiceAds)
            Start(Wave());
        // Several rewards go into the small list, a single one into the large picture with words;
        // just one of the two is active.
        if (_rewards.size() > 1) {
            SetActive(_view->picture, false);
            SetActive(_view->rewards, true);
            _game->GetInjector().InjectAny(*_view->rewards->cell);
            return _view->rewards->SetItems(_rewards);
        }
        // Relies on Check, which stores only offers with an item that has a RewardKind: neither
        // the first reward nor its kind is tested here.
        const ItemDefinition& item = _rewards[0].Item;
        const RewardKind* kind = RewardKind::Of(item.Template);
        _view->picture->SetSprite(Assets::Load<Sprite>(kind->GetPicture(*_game, item.Template)));
        _view->SetWords(kind->GetWords(*_game, item));
    }
    void OnClick() override { _ads->Watch(_placement); }

    // Reminds a player without dice of it.
    Routine Wave()
    {
        while (true) {
            // The wait comes first, so a new button keeps still for ten seconds.
            co_await Seconds(10);
            Tween::PunchRotation(_view->picture, {0, 0, 14}, 0.8f, 8);
            Tween::PunchRotation(_view->rewards, {0, 0, 14}, 0.8f, 8); // one of the two is seen
        }
    }

    std::string_view _placement;
    Rewards _rewards;

    Inject<AdsManager> _ads{this};
    Inject<IContext> _game{this};
};

}

void AdButtons::Initialize()
{
    Manager::Initialize();
    _hudItems->FILL.Add(this, &AdButtons::Fill);
    // Takes whatever arguments an event brings, so one handler fits them all.
    auto check = [this](auto&&...) { Check(); };
    _ads->REWARDED_LOADED.Add(this, check);
    _dices->CHANGE_STATE.Add(this, check);
    if (_events) // an offer may pay other things then
        _events->JOINED_CHANGED.Add(this, check);
    // Check may add buttons in these two states only, so it has to run again when one of them
    // begins. Otherwise an offer found during a throw would wait for some other event.
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state.Any(GameState::Idle, GameState::Show))
            Check();
    });
    _windows->CLOSE.Add(this, check);
}

// Buttons whose time is over go at once, but new ones don't come during a throw.
void AdButtons::Check()
{
    bool mayAdd = _states->Current().Any(GameState::Idle, GameState::Show);
    bool hasChanged = false;
    for (const auto& [placement, side] : placements) {
        std::optional<OfferItemInfo> offer = _gameOffers->PresentAd(placement);
        auto shown = _offers.find(placement);
        // An offer without a single item that can be pictured counts as no offer. Removal doesn't
        // ask for mayAdd.
        if (!offer || std::ranges::none_of(offer->Items, HasPicture)) {
            // The number of erased entries is 0 if no button was there, which saves a refill.
            hasChanged |= _offers.erase(placement) > 0;
        } else if (mayAdd &&
                   (shown == _offers.end() || KeyOf(placement, shown->second) != KeyOf(placement, *offer))) {
            // During a throw a changed offer leaves the old entry alone: if A turns into B, the
            // button shows A until the first Check in Idle or Show replaces it.
            _offers.insert_or_assign(placement, *offer);
            hasChanged = true;
        }
    }
    if (hasChanged)
        _hudItems->Refill();
}

void AdButtons::Fill(HudItems& items)
{
    for (const auto& [placement, side] : placements) {
        if (auto shown = _offers.find(placement); shown != _offers.end())
            items.Add<AdButton>(side, placement, shown->second);
    }
}

}
