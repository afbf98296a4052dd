/*
 * Runs a card album: opens packs, counts cards, turns repeats into stars that pay for safes, and
 * hands out rewards for sets and the whole collection. Init has to come first, since everything
 * works on the config and state it stores. TryOpenPack sends a pack down the plain or the adaptive
 * path and saves the random generator's state once it succeeds. Rewards build on each other: full
 * sets are claimed first, then the collection, and only then can the album start over. An index of
 * card positions shadows the card list and has to change along with it.
 */
#include "shared/profile/Cards.h"

#include "base/Find.h"
#include "base/Numbers.h"
#include "shared/MakePresent.h"
#include "shared/Numbers.h"
#include "shared/WeightedDraw.h"
#include "shared/profile/AdaptivePack.h"

namespace Shared::Profile {

static int64_t WholeSeconds(TimeSpan span)
{
    return span.Ticks() / TimeSpan::ticksPerSecond;
}

static int32_t CountBoosterCards(const CardPackBooster& booster, int32_t packCards)
{
    constexpr int32_t most = 1000; // no sensible booster brings more, and a wrong one would fill the memory
    // At least one card comes even from a tiny multiplier: 0.1 * 3 gives 0.3, rounds to 0 and is
    // raised to 1. Halves go to the even number, so 0.5 * 5 gives 2.
    return std::clamp(Truncate<int32_t>(RoundToEven(booster.Multiplier * packCards)), 1, most);
}

void CardsManager::Init(CardsConfig config, CardsState state)
{
    _config = std::move(config);
    _state = std::move(state);
    MakePresent(_state.Cards, _state.Safe.Cooldown, _state.Safe.OpenCount, _state.Complete.SetRewardClaimed);
    _places = {};
    for (int32_t i = _state.Cards.Count() - 1; i >= 0; --i) // of several with one key the first counts
        _places[_state.Cards[i].CardKey] = i;
    // Resumes the sequence of draws where the saved state left it.
    _random = Random(_state.Random);
    _state.Random = _random.GetState();
}

// The pointer leads into the config, so it holds only until the next Init. The same goes for
// GetCardsOf.
const CardItemDto* CardsManager::GetCardDto(std::string_view cardKey) const
{
    for (const CardSetDto& set : _config.Cards.Sets) {
        if (const CardItemDto* card = FindBy(set.Cards, &CardItemDto::Key, cardKey))
            return card;
    }
    return nullptr;
}

std::vector<const CardItemDto*> CardsManager::GetCardsOf(CardRarityType rarity) const
{
    std::vector<const CardItemDto*> cards;
    for (const CardSetDto& set : _config.Cards.Sets) {
        for (const CardItemDto& card : set.Cards) {
            if (card.Rarity == rarity)
                cards.push_back(&card);
        }
    }
    return cards;
}

int32_t CardsManager::GetCardsCount(std::string_view cardKey) const
{
    // Relies on the index instead of a search, so whatever appends to or clears the card list has
    // to update the index too.
    const int32_t* place = _places.Find(cardKey);
    return place ? _state.Cards[*place].Count : 0;
}

bool CardsManager::IsFull(const CardSetDto& set) const
{
    return !set.Cards.empty() && std::ranges::all_of(set.Cards, [this](const CardItemDto& card) {
        return GetCardsCount(card.Key) != 0;
    });
}

bool CardsManager::AddCard(std::string_view cardKey, int32_t count)
{
    const CardItemDto* card = GetCardDto(cardKey);
    if (!card)
        return false;

    CardsItemState* item = FindBy(_state.Cards, &CardsItemState::CardKey, cardKey);
    if (item) {
        // An entry with a count of 0 gets its first copy here, which is no repeat. Two copies of a
        // Star3 card bring 3 * 2 = 6 stars when one is owned already, but 3 * 1 = 3 when the count
        // was 0.
        int32_t duplicates = item->Count < 1 ? count - 1 : count;
        item->Count += count;
        _state.Safe.StarsCount += static_cast<int32_t>(card->Rarity) * duplicates;
    } else {
        // The count before the append is the position that the new entry will take.
        _places[card->Key] = _state.Cards.Count();
        _state.Cards.push_back({.CardKey = card->Key, .Count = 1});
    }
    return true;
}

bool CardsManager::RemoveCard(std::string_view cardKey, int32_t count)
{
    CardsItemState* item = FindBy(_state.Cards, &CardsItemState::CardKey, cardKey);
    if (!item || !GetCardDto(cardKey) || count >= item->Count)
        return false;

    // The entry is lowered but not erased, so the positions in the index stay valid. Stars that
    // the copies brought are kept.
    item->Count -= count;
    return true;
}

std::optional<CardsOpenPackResult> CardsManager::TryOpenPack(
    const CardPackItemTemplate& item, const CardPackBooster* booster, int64_t unixTime)
{
    const CardPackDto* pack = FindBy(_config.CardPacks, &CardPackDto::RootKey, item.PackRootKey);
    if (!pack || pack->CollectionType != _config.Collection.Type)
        return {};

    // Cards are added one by one while the pack is drawn, so a failure halfway needs a full copy
    // to go back to.
    CardsState before = _state;
    try {
        CardsOpenPackResult result = _config.Collection.Adaptive
                                         ? OpenAdaptivePack(*pack, booster, item.IsPaidPack.value_or(false))
                                         : OpenPlainPack(*pack, booster, FindChances(unixTime));
        // Until here the draws have moved only the generator, so the copy above still holds its
        // state from before the pack.
        _state.Random = _random.GetState();
        return result;
    } catch (const std::exception&) { // the pack stays as it was, and so does the album
        // Init also rebuilds the index and rewinds the generator, which restoring the state alone
        // would not do. A retry thus starts from the same random state.
        Init(std::move(_config), std::move(before));
        throw;
    }
}

// Draws each card right after its rarity.
CardsOpenPackResult CardsManager::OpenPlainPack(
    const CardPackDto& pack, const CardPackBooster* booster, const CardChancesDto* chances)
{
    // Shared by the pack's own cards and the booster's, so a booster card also counts the pack's
    // cards as repeats.
    List<String> dropped;
    auto drop = [&](const Map<CardRarityType, int32_t>& rarities, List<String>& cards) {
        const CardItemDto* card = DrawCard(DrawRarity(rarities), chances, dropped);
        if (!card)
            return;
        dropped.push_back(card->Key);
        cards.push_back(card->Key);
        AddCard(card->Key, 1);
    };

    CardsOpenPackResult result{.Cards = List<String>::Empty(), .BoosterCards = List<String>::Empty()};
    for (const CardPackItemDto& slot : pack.Cards) {
        for (int32_t i = 0; i < slot.Count; ++i)
            drop(slot.RarityChances, result.Cards);
    }
    // Counts the cards that really dropped, so the pack's own have to be drawn first. If one of
    // four slots found no card, a multiplier of 2 brings 6 draws, not 8.
    int32_t boosterCards = booster ? CountBoosterCards(*booster, result.Cards.Count()) : 0;
    for (int32_t i = 0; i < boosterCards; ++i)
        drop(pack.BoosterRarityChances, result.BoosterCards);
    return result;
}

// Draws all rarities before the first card.
CardsOpenPackResult CardsManager::OpenAdaptivePack(
    const CardPackDto& pack, const CardPackBooster* booster, bool isPaid)
{
    std::vector<CardRarityType> rarities;
    for (const CardPackItemDto& slot : pack.Cards) {
        for (int32_t i = 0; i < slot.Count; ++i)
            rarities.push_back(DrawRarity(slot.RarityChances));
    }
    // Sized by the number of rarities drawn above, whether or not each of them ends up with a
    // card.
    std::vector<CardRarityType> boosterRarities(
        booster ? CountBoosterCards(*booster, static_cast<int32_t>(rarities.size())) : 0);
    for (CardRarityType& rarity : boosterRarities)
        rarity = DrawRarity(pack.BoosterRarityChances);

    // A reference into the saved state, so changes that AdaptivePack makes to the count last
    // beyond this pack. Paid and free packs are counted apart.
    int32_t& counter = isPaid ? _state.Adaptive.PaidPacksCounter : _state.Adaptive.FreePacksCounter;
    return AdaptivePack(*this, _random, counter, isPaid).Open(rarities, boosterRarities);
}

const CardChancesDto* CardsManager::FindChances(int64_t unixTime) const
{
    // With a start at 1000, an offset of 60 seconds and a duration of 30, the window holds from
    // 1060 up to and including 1089. Outside all windows the default key applies.
    const CardsCollectionChancesDto* window =
        FindFirst(_config.Collection.OverrideChanceKeys, [&](const CardsCollectionChancesDto& window) {
            int64_t start = _state.StartedAt + WholeSeconds(window.Offset);
            return start <= unixTime && unixTime < start + WholeSeconds(window.Duration);
        });
    const String& key = window ? window->ChancesKey : _config.Collection.DefaultChancesKey;
    // Null makes DrawCard pick without weights.
    return key.empty() ? nullptr : FindBy(_config.CardChances, &CardChancesDto::Key, key);
}

CardRarityType CardsManager::DrawRarity(const Map<CardRarityType, int32_t>& chances)
{
    auto draw = DrawByWeight(_random, chances, [](const auto& chance) { return chance.second; });
    // Falls back to the lowest rarity when nothing can be drawn from the weights.
    return draw.entry ? draw.entry->first : CardRarityType::Star1;
}

// None when the album has no card of the rarity.
const CardItemDto* CardsManager::DrawCard(
    CardRarityType rarity, const CardChancesDto* chances, const List<String>& dropped)
{
    std::vector<const CardItemDto*> cards = GetCardsOf(rarity);
    if (chances) {
        auto weightOf = [&](const CardItemDto* card) {
            // A card that the chances don't list takes their default weight.
            return chances->Chances.Get(card->Key, chances->DefaultChance);
        };
        auto freshWeightOf = [&](const CardItemDto* card) {
            return dropped.Contains(card->Key) ? 0 : weightOf(card);
        };
        // Cards already dropped from this pack weigh nothing in the first attempt. Once a rarity
        // has none left, as on the third draw from two cards, the next attempt lets repeats in
        // again.
        if (!_config.Collection.DropDuplicates) {
            if (auto draw = DrawByWeight(_random, cards, freshWeightOf); draw.entry)
                return *draw.entry;
        }
        if (auto draw = DrawByWeight(_random, cards, weightOf); draw.entry)
            return *draw.entry;
    }
    // Reached without chances, or when no card has a weight to be drawn by.
    const auto* card = _random.GetItem(cards);
    return card ? *card : nullptr;
}

List<String> CardsManager::OpenCheatPack()
{
    auto cards = List<String>::Empty();
    for (const CardSetDto& set : _config.Cards.Sets) {
        for (const CardItemDto& card : set.Cards) {
            if (FindBy(_state.Cards, &CardsItemState::CardKey, card.Key))
                continue;
            // Added at once, so a card that is listed in two sets is found by the check above the
            // second time. No draw is made, and the random state stays as it is.
            AddCard(card.Key, 1);
            cards.push_back(card.Key);
        }
    }
    return cards;
}

const CardsCollectionRewardsDto& CardsManager::RepeatTier() const
{
    static const CardsCollectionRewardsDto none;
    const auto& tiers = _config.Collection.RepeatableRewards->Rewards;
    int32_t repetition = _state.Complete.CompleteCount;
    // Tiers count from the first repetition, and the last one serves all later ones. With two
    // tiers, a count of 0 gives none, 1 gives the first, and 2 or 5 the second.
    return repetition < 1 || tiers.empty() ? none : tiers[std::min(repetition, tiers.Count()) - 1];
}

const List<ItemDefinition>& CardsManager::GetIntroRewards() const
{
    const auto& rewards = RepeatTier().IntroRewards;
    // Each kind of reward falls back by itself, so a tier may replace some of them and leave the
    // others to the base rewards.
    return rewards.empty() ? _config.Collection.Rewards->IntroRewards : rewards;
}

const List<ItemDefinition>& CardsManager::GetCollectionRewards() const
{
    const auto& rewards = RepeatTier().CollectionRewards;
    return rewards.empty() ? _config.Collection.Rewards->CollectionRewards : rewards;
}

const List<ItemDefinition>& CardsManager::GetSetRewards(std::string_view setKey) const
{
    static const List<ItemDefinition> none;
    const auto* rewards = RepeatTier().SetRewards.Find(setKey);
    if (!rewards || rewards->empty())
        rewards = _config.Collection.Rewards->SetRewards.Find(setKey);
    return rewards ? *rewards : none;
}

std::optional<List<ItemDefinition>> CardsManager::TryCompleteIntro()
{
    // Checks and marks in one step, so a second call gives nothing until a repeat clears the flag.
    if (std::exchange(_state.Complete.IntroRewardClaimed, true))
        return {};
    return GetIntroRewards();
}

std::optional<Map<String, List<ItemDefinition>>> CardsManager::TryCompleteSet()
{
    Map<String, List<ItemDefinition>> rewards;
    // Ends because each call marks its set as claimed before returning it. A full set without
    // rewards still appears, with an empty list.
    while (auto set = TryCompleteNextSet())
        rewards[set->first] = std::move(set->second);
    return rewards.empty() ? std::nullopt : std::optional(std::move(rewards));
}

std::optional<std::pair<String, List<ItemDefinition>>> CardsManager::TryCompleteNextSet()
{
    auto& claimed = _state.Complete.SetRewardClaimed;
    const CardSetDto* next = FindFirst(
        _config.Cards.Sets, [&](const CardSetDto& set) { return IsFull(set) && !claimed.Get(set.SetKey); });
    if (!next)
        return {};
    claimed[next->SetKey] = true;
    return std::pair(next->SetKey, GetSetRewards(next->SetKey));
}

std::optional<List<ItemDefinition>> CardsManager::TryCompleteCollection()
{
    CollectionCompleteState& complete = _state.Complete;
    // Goes by the claims and not by the cards, so the sets have to be claimed first. Sets without
    // cards are passed over, since they never count as full and would block the collection for
    // good.
    bool hasAllSets = std::ranges::all_of(_config.Cards.Sets, [&](const CardSetDto& set) {
        return set.Cards.empty() || complete.SetRewardClaimed.Get(set.SetKey);
    });
    // The check for claims keeps an album without any cards from completing. The exchange has to
    // stay last: only when the other conditions let it through may the flag be set.
    if (!hasAllSets || complete.SetRewardClaimed.empty() ||
        std::exchange(complete.CollectionRewardClaimed, true))
        return {};

    const auto& rewards = GetCollectionRewards();
    // The flag is set even when there are no rewards to return, so the collection can still be
    // repeated.
    return rewards.IsNull() ? std::nullopt : std::optional(rewards);
}

bool CardsManager::TryRepeatCollection()
{
    const auto& repeat = _config.Collection.RepeatableRewards;
    if (!repeat || !_state.Complete.CollectionRewardClaimed)
        return false;

    if (repeat->ClearSafeStars)
        _state.Safe.StarsCount = 0;
    if (repeat->ClearSafeCooldown)
        _state.Safe.Cooldown.clear();
    if (repeat->ClearIntroReward)
        _state.Complete.IntroRewardClaimed = false;
    // The list and its index are cleared together; old positions would point past the end of the
    // empty list.
    _state.Cards.clear();
    _places.clear();
    _state.Complete.CollectionRewardClaimed = false;
    _state.Complete.SetRewardClaimed.clear();
    // Moves RepeatTier on to the rewards of the next round.
    ++_state.Complete.CompleteCount;
    return true;
}

std::optional<List<ItemDefinition>> CardsManager::TryOpenSafe(std::string_view safeKey, int64_t unixTime)
{
    const CardRepeatsSafeItemDto* safe =
        FindBy(_config.RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, safeKey);
    // The lock ends at its exact second: a safe opened at 5000 with a cooldown of 60 opens again
    // at 5060.
    if (!safe || _state.Safe.StarsCount < safe->StarsPrice || unixTime < _state.Safe.Cooldown.Get(safeKey))
        return {};

    _state.Safe.StarsCount -= safe->StarsPrice;
    int32_t openCount = ++_state.Safe.OpenCount[safeKey]; // never starts over
    int64_t cooldown = WholeSeconds(safe->Cooldown->Time);
    // The count already includes this opening. With an OpensCount of 3, the first two openings set
    // no lock and the third does.
    if (cooldown >= 1 && openCount >= safe->Cooldown->OpensCount)
        _state.Safe.Cooldown[safeKey] = unixTime + cooldown;
    return safe->CompleteRewards;
}

const List<ItemDefinition>& CardsManager::GetSafeCooldownSkipPrice(std::string_view safeKey) const
{
    static const List<ItemDefinition> none;
    const CardRepeatsSafeItemDto* safe =
        FindBy(_config.RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, safeKey);
    return safe ? safe->Cooldown->SkipPrice : none;
}

bool CardsManager::TrySkipSafeCooldown(std::string_view safeKey, int64_t unixTime)
{
    int64_t* cooldown = _state.Safe.Cooldown.Find(safeKey);
    // Refuses when no lock is running, so a caller can tell that there is nothing to skip. The
    // price is not taken here; GetSafeCooldownSkipPrice only reports it.
    if (!cooldown || *cooldown <= 0 || unixTime >= *cooldown ||
        !FindBy(_config.RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, safeKey))
        return false;

    *cooldown = 0;
    return true;
}

}
