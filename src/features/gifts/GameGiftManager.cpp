/*
 * Gathers the presents that wait for the player and marks them as taken. Timed gifts come from the
 * settings and pass checks of time, history and segment, while rewards arrive through fetches and
 * pushes; both end up as GiftInfo letters. Collecting changes the local lists before the service
 * is called, so GetAvailableGifts stops offering the letter at once. Only the list of taken gifts
 * is stored on the device.
 */
#include "features/gifts/GameGiftManager.h"

#include "app/kit/ZandorraManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "game/items/GameItemsManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/IPlayerFilters.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

// Each text falls back on its own: a gift with a title but a null skin keeps its title on a red
// letter.
static GiftInfo LetterWith(const String& title, const String& description, const String& skin)
{
    return {.Title = title.IsNull() ? "REWARD_WINDOW_CONGRATULATIONS" : title,
        .Description = description.IsNull() ? "TARVO_GIFTED" : description,
        .LetterSkin = skin.IsNull() ? "gift_letter_red" : skin};
}

void GameGiftManager::Initialize()
{
    Manager::Initialize();
    _zandorra->INITED.Add(this, [this](bool isReady) {
        // Until the configuration is ready, _config stays empty and AddRewards finds no texts in
        // it.
        if (isReady)
            _config = _zandorra->ReadConfig<GiftRemoteConfig>("reward_params");
    });
    _notify->Handle<RewardCreatedNotifyMessage>(this, [this](const auto& message) {
        if (message.Reward)
            AddReward(*message.Reward);
    });
}

List<GiftInfo> GameGiftManager::GetAvailableGifts() const
{
    List<GiftInfo> letters;
    AddGifts(letters);
    AddRewards(letters);
    return letters;
}

void GameGiftManager::AddGifts(List<GiftInfo>& letters) const
{
    DateTime now = _clock->GetTime().dateTime;
    List<GiftDto> gifts = _settings->Get<GiftScopeDto>().Items;
    // Sorts a copy, so the settings keep their own order. Gifts that start at the same time stay
    // as they were listed.
    std::ranges::stable_sort(gifts, {}, &GiftDto::StartsAt);
    for (const GiftDto& gift : gifts) {
        auto finishAt = MatchTime(gift, now);
        if (!finishAt || FindBy(_takenGifts, &TakenGiftDto::GiftKey, gift.Key))
            continue;
        // The first segment that fits decides the items, so the order of segments matters. Without
        // _filters no segment fits, and no timed gift is offered.
        const auto* segment = FindFirst(gift.Segments,
            [this](const auto& segment) { return _filters && _filters->CheckFilters(segment.Filters); });
        if (!segment)
            continue;
        GiftInfo letter = LetterWith(gift.TitleKey, gift.DescriptionKey, gift.LetterSkin);
        letter.GiftKey = gift.Key;
        letter.SegmentKey = segment->SegmentKey;
        letter.FinishAt = *finishAt;
        letter.Items = _items->Convert(segment->Items);
        letters.push_back(std::move(letter));
    }
}

void GameGiftManager::AddRewards(List<GiftInfo>& letters) const
{
    for (const RewardDto& reward : _rewards) {
        auto source = int32_t(reward.OperationSource.value_or(OperationSource::None));
        const auto* found = FindBy(_config.Sources, &GiftRemoteConfigItem::Source, source);
        GiftRemoteConfigItem texts = found ? *found : GiftRemoteConfigItem();
        GiftInfo letter = LetterWith(texts.TitleKey, texts.DescriptionKey, texts.LetterSkin);
        letter.RewardKey = reward.RewardId;
        // A reward has no end here, and the latest possible time keeps the letter window from
        // turning it away as expired.
        letter.FinishAt = DateTime::Max();
        letter.Items = _items->Convert(reward.Items);
        letters.push_back(std::move(letter));
    }
}

// Keeps what the player has taken since the start, because the services' history may still lack it.
void GameGiftManager::SetState(List<TakenGiftDto> takenGifts)
{
    // The exchange puts the new history in place and hands back the old one, whose missing entries
    // are then added. Old A, B and new B, C give B, C, A.
    for (const TakenGiftDto& taken : std::exchange(_takenGifts, std::move(takenGifts))) {
        if (!FindBy(_takenGifts, &TakenGiftDto::GiftKey, taken.GiftKey))
            _takenGifts.push_back(taken);
    }
}

void GameGiftManager::SetState(List<RewardDto> rewards)
{
    _rewards = std::move(rewards);
    _collectedRewards.clear();
}

void GameGiftManager::AddReward(const RewardDto& reward)
{
    // Both checks are needed: a collected reward has already left _rewards, so only
    // _collectedRewards reveals a repeated push.
    if (!_collectedRewards.Contains(reward.RewardId) &&
        !FindBy(_rewards, &RewardDto::RewardId, reward.RewardId))
        _rewards.push_back(reward);
}

void GameGiftManager::CollectGift(const GiftInfo& gift)
{
    if (Trim(gift.RewardKey).empty())
        CollectTimedGift(gift);
    else
        TakeReward(gift.RewardKey);
}

// Takes the gift by value, because the caller's object may be gone when the routine goes on after
// an await.
Task<> GameGiftManager::CollectTimedGift(GiftInfo gift)
{
    // Recorded and stored before the service is asked, so the gift counts as taken here even while
    // the call is still under way.
    _takenGifts.push_back(
        {.GiftKey = gift.GiftKey, .CreatedAt = _clock->GetTime().dateTime, .ExpiresAt = gift.FinishAt});
    _storage->Store(*this);
    co_await _profileServer->CollectGift(gift.GiftKey, gift.SegmentKey);
    co_await _profileServer->FetchGiftsHistory();
}

// A reward that couldn't be taken comes back with the next fetch.
void GameGiftManager::TakeReward(const String& rewardId)
{
    const RewardDto* reward = FindBy(_rewards, &RewardDto::RewardId, rewardId);
    if (!reward)
        return;
    // The source is read before RemoveWhere, because the pointer leads into _rewards and doesn't
    // survive the removal.
    RewardPayload payload{.Source = reward->OperationSource.value_or(OperationSource::None)};
    _rewards.RemoveWhere([&](const RewardDto& reward) { return reward.RewardId == rewardId; });
    _collectedRewards.push_back(rewardId);
    _profileServer->CollectReward({rewardId}, payload);
}

// --- What the device remembers, for playing without services

RECORD(StoredGifts, Record, (List<TakenGiftDto>) TakenGifts);

void GameGiftManager::Restore()
{
    SetState(_storage->Read<StoredGifts>(File()).value_or(StoredGifts()).TakenGifts);
}

std::function<std::string()> GameGiftManager::Text() const
{
    // The function holds its own copy of the list, so later changes to _takenGifts don't reach the
    // text.
    return [gifts = StoredGifts{.TakenGifts = _takenGifts}] { return ToJson(gifts, JsonLayout::Indented); };
}

}
