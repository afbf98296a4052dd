/*
 * Listens to the game and asks for new offers when something notable happens: a session starts,
 * dice or money run out, a city is finished or upgraded, or event points are shown. Each handler
 * turns its moment into the name of a placement, mostly by looking it up in the remote config, and
 * Generate() passes it on. The last shortage is remembered between events, so that closing an
 * offer can be told from having accepted it.
 */
#include "game/offers/TriggerOffersManager.h"

#include "base/Find.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ZandorraIapManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Returns the placement of the first entry whose range holds the number.
template <class Entry>
static std::string_view FindPlacement(
    const List<Entry>& entries, int32_t Entry::*from, int32_t Entry::*to, int64_t number)
{
    // Both ends belong to the range, and if ranges overlap, the earlier entry wins.
    const Entry* entry =
        FindFirst(entries, [&](const Entry& entry) { return entry.*from <= number && number <= entry.*to; });
    // No match gives an empty name, which Generate() ignores. The result is a view of the entry's
    // text, so use it at once and don't store it.
    return entry ? std::string_view(entry->Placement) : "";
}

void TriggerOffersManager::Initialize()
{
    Manager::Initialize();
    _states->START_STATE.Add(this, [this](GameState state) {
        if (state == GameState::Show)
            Generate(OfferPlacement::SessionStart);
    });
    _states->INTERLUDE[InterludeTurn::Offers].Add(
        this, [this](InterludeMoment moment, InterludeActions&) { OnPause(moment); });
    // A purchase or a rewarded ad ends the shortage, so closing the offer's window afterwards
    // doesn't count as declining.
    _iap->PURCHASED.Add(this, [this](const Profile::PurchaseDto&, const IapPayload&) { _shortage = {}; });
    _ads->AD_ACTION.Add(this, [this](const AdsActionData& ad) {
        if (ad.Action == AdsActionType::Rewarded)
            _shortage = {};
    });
    _windows->CLOSE.Add(this, &TriggerOffersManager::OnWindowClosed);

    using District = TriggerOfferDistrictPlacement;
    _city->CITY_COMPLETED.Add(this, [this](int32_t city) {
        Generate(
            FindPlacement(_config->DistrictCompleted, &District::DistrictFrom, &District::DistrictTo, city));
    });
    using Experience = TriggerOfferExperiencePlacement;
    _city->ON_UPGRADE.Add(this, [this](const GameCityUpgradeResult& upgrade) {
        if (!upgrade.Payload.IsNewUpgrade) // it has brought no experience
            return;
        Generate(FindPlacement(_config->Experience, &Experience::ExperienceFrom, &Experience::ExperienceTo,
            _experience->GetExperience()));
    });
    _checkPoints->POINTS_SHOWN.Add(this, &TriggerOffersManager::OnPoints);
}

void TriggerOffersManager::Generate(std::string_view placement)
{
    if (placement.empty())
        return;
    Log::Info(LogChannel::Game, "GenerateTriggerOffers: {}", placement);
    _families->Generate(placement);
}

void TriggerOffersManager::OnPause(InterludeMoment moment)
{
    if (moment != InterludeMoment::NoDice && moment != InterludeMoment::NoMoney)
        return;
    // A new shortage replaces the former one. It outlasts the closing of a window, so closing a
    // second offer asks again.
    _shortage = moment;
    Generate(moment == InterludeMoment::NoDice ? OfferPlacement::NoDice : OfferPlacement::NoMoney);
}

// Asks for other offers if the player has declined the one that would have helped.
void TriggerOffersManager::OnWindowClosed(WindowId window)
{
    bool isOffer =
        window == OfferNoDiceNoMoneyWindowData::Id() || window == OfferNoDiceMoneyTrioWindowData::Id();
    if (isOffer && _shortage)
        Generate(*_shortage == InterludeMoment::NoDice ? _config->NoDiceClosed : _config->NoMoneyClosed);
}

void TriggerOffersManager::OnPoints()
{
    // Without checkpoints there is nothing to look up, so this returns before the state is
    // dereferenced.
    if (_checkPoints->GetCheckPoints().empty())
        return;
    const Profile::CheckPointsState& event = *_checkPoints->GetState();
    const auto* entry = FindFirst(_config->Checkpoints, [&](const TriggerOfferCheckpointPlacement& entry) {
        return entry.PointsFrom <= event.ProgressCounter && event.ProgressCounter <= entry.PointsTo &&
               entry.EventRootKeys.Contains(event.MilestoneRootKey);
    });
    // The insertion succeeds only the first time for an event and its range, so points moving from
    // 12 to 15 within 10 to 20 ask for offers once. Without an entry the insertion is skipped, and
    // the null pointer isn't read.
    bool isNew =
        entry &&
        _reached.insert(fmt::format("{}_{}_{}", event.MilestoneRootKey, entry->PointsFrom, entry->PointsTo))
            .second;
    if (isNew)
        Generate(entry->Placement);
}

}
