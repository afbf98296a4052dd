/*
 * Opens a card pack whose odds of a new card adapt to the player's collection. Open works out the
 * progress, then picks a card for each rarity asked for and adds it to the collection at once, so
 * later picks see it. PickCard decides between new and old, by protection first and by chance
 * after that, and PickCandidate draws the card. The counter of packs without a new card ties packs
 * together: it raises the chance and triggers the protection.
 */
#include "shared/profile/AdaptivePack.h"

#include "base/Find.h"
#include "shared/Numbers.h"

#include <cmath>

namespace Shared::Profile {

namespace {

// The value of the first override for this progress, else the usual one.
template <class Override, class Value>
Value ValueAt(float progress, const List<Override>& overrides, Value Override::* value, Value usual)
{
    // Ranges include their start but not their end: with 0 to 0.5 and 0.5 to 1, a progress of 0.5
    // takes the second, and 1 takes the usual value. The first match wins.
    const Override* found = FindFirst(overrides,
        [&](const Override& range) { return range.ProgressFrom <= progress && progress < range.ProgressTo; });
    return found ? found->*value : usual;
}

}

// Needs a collection with adaptive settings, which are dereferenced here. _pack is read out of
// _settings, so _settings has to be declared before it in the class.
AdaptivePack::AdaptivePack(CardsManager& cards, Random& random, int32_t& packsWithoutNew, bool isPaid)
    : _cards(cards),
      _random(random),
      _packsWithoutNew(packsWithoutNew),
      _settings(*cards.GetConfig().Collection.Adaptive),
      _pack(isPaid ? *_settings.PaidPack : *_settings.FreePack)
{}

CardsOpenPackResult AdaptivePack::Open(
    std::span<const CardRarityType> rarities, std::span<const CardRarityType> boosterRarities)
{
    // Looks at the booster rarities too, because they are part of the same pack.
    auto occurs = [&](CardRarityType rarity) {
        return std::ranges::count(rarities, rarity) + std::ranges::count(boosterRarities, rarity) > 0;
    };
    // Fills _collected, which the search below reads.
    UpdateProgress();
    for (const CardSetDto& set : _cards.GetConfig().Cards.Sets) {
        for (const CardItemDto& card : set.Cards) {
            // The lowest missing rarity is found once, before the first pick, and isn't updated as
            // cards come in. value_or lets the first card compare with itself.
            if (!_collected.contains(card.Key) && occurs(card.Rarity))
                _lowestMissing = std::min(card.Rarity, _lowestMissing.value_or(card.Rarity));
        }
    }

    CardsOpenPackResult result{.Cards = List<String>::Empty(),
        .BoosterCards = List<String>::Empty(),
        .AdaptiveInfos = List<CardAdaptiveInfo>::Empty()};
    auto add = [&](CardRarityType rarity, List<String>& cards) {
        // The card added before this one has changed the collection, so progress, chance and
        // candidates are worked out anew.
        UpdateProgress();
        Pick pick = PickCard(rarity);
        if (!pick.card)
            return;
        _picked.push_back(pick.card->Key);
        cards.push_back(pick.card->Key);
        result.AdaptiveInfos.push_back(pick.info);
        _cards.AddCard(pick.card->Key, 1);
    };
    for (CardRarityType rarity : rarities)
        add(rarity, result.Cards);
    for (CardRarityType rarity : boosterRarities)
        add(rarity, result.BoosterCards);

    // Counts packs and not cards: one entry marked as new is enough to keep the counter from
    // growing.
    if (!FindBy(result.AdaptiveInfos, &CardAdaptiveInfo::IsNew, true))
        ++_packsWithoutNew;
    return result;
}

void AdaptivePack::UpdateProgress()
{
    _collected.clear();
    for (const CardsItemState& item : _cards.GetState().Cards) {
        // An entry with a count of 0 may exist and doesn't make the card collected.
        if (item.Count >= 1)
            _collected.insert(item.CardKey);
    }

    int32_t cards = 0, stars = 0, collectedCards = 0, collectedStars = 0;
    for (const CardSetDto& set : _cards.GetConfig().Cards.Sets) {
        for (const CardItemDto& card : set.Cards) {
            int32_t cardStars = static_cast<int32_t>(card.Rarity);
            bool isCollected = _collected.contains(card.Key);
            ++cards;
            stars += cardStars;
            collectedCards += isCollected;
            collectedStars += isCollected ? cardStars : 0;
        }
    }
    auto share = [](int32_t part, int32_t whole) {
        return static_cast<float>(part) / static_cast<float>(whole);
    };
    // With 4 of 10 cards, 9 of 30 stars and both weights at 0.5, the progress is 0.2 + 0.15 =
    // 0.35. Stars make rare cards count for more.
    _progress = share(collectedCards, cards) * _settings.CardsProgressWeight +
                share(collectedStars, stars) * _settings.StarsProgressWeight;
    _cardsLeft = cards - collectedCards;
}

AdaptivePack::Pick AdaptivePack::PickCard(CardRarityType rarity)
{
    CardAdaptiveInfo info{.Progress = _progress, .ProtectiveCounter = _packsWithoutNew};
    int32_t threshold = ProtectionThreshold();
    // With a threshold of 5 and a counter of 5, a pick of the lowest missing rarity gives a new
    // card without a chance draw. A threshold of 0 turns this off.
    if (threshold > 0 && _packsWithoutNew >= threshold && _lowestMissing == rarity) {
        const CardItemDto* card = PickCandidate(rarity, Choice::New);
        // Earlier picks from this pack may have taken the last missing card of the rarity. An old
        // one is given then, and the counter stays for the next pack.
        if (!card)
            return {PickCandidate(rarity, Choice::Old), info};
        _packsWithoutNew = 0;
        info.IsNew = info.IsProtective = true;
        return {card, info};
    }

    info.ChanceNew = ChanceOfNew();
    // A chance of 0.25 gives a limit of 2500, so draws from 0 to 2499 mean a new card.
    int32_t draw = _random.Next(0, 10000);
    float limit = info.ChanceNew * 10000.0f;
    // With no cards in the settings the shares are 0 / 0 and the chance isn't a number. It must be
    // ruled out before the conversion to an integer.
    if (std::isfinite(limit) && draw < Truncate<int32_t>(limit)) {
        if (const CardItemDto* card = PickCandidate(rarity, Choice::New)) {
            _packsWithoutNew = 0;
            info.IsNew = true;
            return {card, info};
        }
    }
    if (const CardItemDto* card = PickCandidate(rarity, Choice::Old))
        return {card, info};

    // There is no old card to draw, so the player gets a new one. That doesn't reset the counter.
    info.IsNew = true;
    const CardItemDto* card = PickCandidate(rarity, Choice::New);
    return {card ? card : PickAny(rarity), info};
}

int32_t AdaptivePack::ProtectionThreshold() const
{
    const CardCollectionAdaptivePackProtectionsDto& protection = *_pack.Protection;
    // Protection ends when few cards are left: a limit of 3 turns it off from 3 missing cards
    // down. A limit below 1 leaves it on.
    if (protection.NewCardsLimit >= 1 && protection.NewCardsLimit >= _cardsLeft)
        return 0;
    return ValueAt(_progress, protection.ProtectionCounterOverrides,
        &CardCollectionAdaptivePackProtectionDto::ProtectionCounter, protection.ProtectionCounter);
}

float AdaptivePack::ChanceOfNew() const
{
    const CardCollectionAdaptivePackDeltaChancesDto& delta = *_pack.DeltaChance;
    float growth = ValueAt(_progress, delta.DeltaChanceOverrides,
        &CardCollectionAdaptivePackChanceDto::DeltaChance, delta.DeltaChance);
    float highest = ValueAt(_progress, _settings.MaxNewChanceOverride,
        &CardCollectionAdaptiveNewChanceDto::MaxNewChance, _settings.MaxNewChance);
    // The base falls as the collection fills. At progress 0.5 with a BaseNewChance of 0.4 it is
    // 0.2; four packs at a growth of 0.05 make it 0.4, and a highest chance of 0.3 cuts that to
    // 0.3. The cap comes last, so it also beats the minimum.
    float base = std::max((1 - _progress) * _settings.BaseNewChance, _settings.MinNewChance);
    return std::min(base + growth * static_cast<float>(_packsWithoutNew), highest);
}

// Draws a card of this rarity. The chance of a new one depends on how many cards its set lacks.
const CardItemDto* AdaptivePack::PickCandidate(CardRarityType rarity, Choice choice)
{
    bool isNew = choice == Choice::New;
    struct AvailableCard {
        const CardItemDto* card;
        float weight;
    };
    std::vector<AvailableCard> available;
    // When this is off, cards already picked for this pack are left out. They count as collected
    // by now and would otherwise turn up as old ones.
    bool canRepeat = _cards.GetConfig().Collection.DropDuplicates;
    auto isMissing = [&](const CardItemDto& card) { return !_collected.contains(card.Key); };
    for (const CardSetDto& set : _cards.GetConfig().Cards.Sets) {
        // Counts the missing cards of the whole set, whatever their rarity.
        auto missed = std::ranges::count_if(set.Cards, isMissing);
        const CardCollectionAdaptiveSetCompletionInfoDto* completion =
            FindFirst(_settings.SetCompletions, [&](const CardCollectionAdaptiveSetCompletionInfoDto& range) {
                return range.MissedFrom <= missed && missed < range.MissedTo;
            });
        for (const CardItemDto& card : set.Cards) {
            // The set's modifier weighs new cards alone: with 2, a card is twice as likely as one
            // of weight 1. Old cards, and sets that no range covers, weigh 1.
            if (card.Rarity == rarity && isMissing(card) == isNew &&
                (canRepeat || !_picked.Contains(card.Key)))
                available.push_back({&card, isNew && completion ? completion->Modifier : 1});
        }
    }
    const AvailableCard* chosen =
        _random.Sample(available, [](const AvailableCard& candidate) { return candidate.weight; });
    // Null tells PickCard that this choice has no card, and it moves on to its next one.
    return chosen ? chosen->card : nullptr;
}

// The last resort of PickCard, which looks neither at _picked nor at the weights of the sets. When
// this finds nothing either, Open leaves the card out.
const CardItemDto* AdaptivePack::PickAny(CardRarityType rarity)
{
    auto cards = _cards.GetCardsOf(rarity);
    const auto* card = _random.GetItem(cards);
    return card ? *card : nullptr;
}

}
