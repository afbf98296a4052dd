/*
 * Turns the answers to opening a card pack or a safe into analytics events. The answer shows the
 * album as it is after the pack, so TellPack first works back to the counts before it and then
 * replays the drawn cards one by one. The cards are sent first, then completed sets, the completed
 * collection and the stars gained. TellSafe reports the stars that a safe has cost.
 */
#include "features/analytics/CardAnalytics.h"

#include "base/Find.h"
#include "features/analytics/BackOffice.h"
#include "features/cards/GameCardsManager.h"
#include "game/OrEmpty.h"

namespace Game {

using namespace Profile;

String CardAnalytics::GetEventId() const
{
    const CardsState& album = *_cards->GetState();
    return fmt::format("{}_{}", album.CollectionRootKey, album.StartedAt);
}

const CardSetDto& CardAnalytics::FindSet(const String& cardKey) const
{
    // A key that no set holds gives an empty set, so callers need no null check.
    return OrEmpty(FindFirst(_cards->Config().Cards.Sets,
        [&](const CardSetDto& set) { return FindBy(set.Cards, &CardItemDto::Key, cardKey); }));
}

void CardAnalytics::TellPack(const CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload)
{
    const CardPackDto& pack = _cards->FindPack(CardPackItemTemplate{.PackRootKey = payload.PackRootKey});
    const String rarity = pack.Key.empty() ? String() : String(NameOf(pack.Type));
    const List<CardSetDto>& sets = _cards->Config().Cards.Sets;
    int32_t completeCount = answer.State->Complete.CompleteCount;
    // The answer already counts the album that this pack has finished, while the events carry the
    // number finished before it: 3 in the answer is sent as 2.
    if (answer.CollectionCompleted && completeCount > 0)
        --completeCount;

    // As the album was before.
    Map<String, int32_t> held;
    // A card that now counts 3 and was drawn twice in this pack was held once before.
    for (const CardsItemState& card : answer.State->Cards)
        held[card.CardKey] = card.Count - int32_t(std::ranges::count(answer.CollectedCards, card.CardKey));
    // When the pack completes the collection, a set counts as full and the counts in the answer
    // aren't consulted.
    auto countHeld = [&](const CardSetDto& set) {
        return answer.CollectionCompleted ? set.Cards.Count()
                                          : int32_t(std::ranges::count_if(set.Cards,
                                                [&](const CardItemDto& card) { return held[card.Key] > 0; }));
    };

    std::vector<CardReceivedEvent> cards;
    int64_t starsGained = 0;
    for (const String& key : answer.CollectedCards) {
        const CardSetDto& set = FindSet(key);
        int64_t stars = int64_t(OrEmpty(FindBy(set.Cards, &CardItemDto::Key, key)).Rarity);
        // The count rises at once, so a second copy in the same pack is a duplicate that earns
        // stars, and the progress below includes this card.
        bool isNew = held[key]++ == 0;
        starsGained += isNew ? 0 : stars;
        int64_t collectionProgress = 0;
        for (const CardSetDto& any : sets)
            collectionProgress += countHeld(any);
        cards.push_back({.EventId = GetEventId(),
            .CardId = key,
            .SetKey = set.SetKey,
            .CardStars = stars,
            .PackRarity = rarity,
            .IsNew = isNew,
            .CompleteCount = completeCount,
            .SetProgress = countHeld(set),
            .CollectionProgress = collectionProgress,
            .StarsBalance = starsGained,
            .InternalTransactionId = payload.InternalTransactionId,
            .BoosterMult = payload.BoosterMult});
    }
    for (CardReceivedEvent& card : cards) {
        // So far the balance holds just the stars gained up to this card. With 20 stars in the
        // answer and 5 gained, 15 is added, and the last card ends at 20.
        card.StarsBalance += answer.State->Safe.StarsCount - starsGained;
        // Duplicates that are left out here still count in the balances and in the stars event
        // below.
        if (card.IsNew || !_backOffice->Config().IgnoreCardDuplicates)
            _backOffice->Send(card);
    }

    DateTime now = DateTime::UtcNow();
    for (const String& key : answer.CompletedSets) {
        if (!key.empty())
            _backOffice->Send(CardSetCompletedEvent{.EventId = GetEventId(),
                .SetKey = key,
                .CompleteCount = completeCount,
                .InternalTransactionId = payload.InternalTransactionId,
                .CompletedAt = now});
    }
    if (answer.CollectionCompleted)
        _backOffice->Send(CardCollectionCompletedEvent{.EventId = GetEventId(),
            .CompleteCount = completeCount,
            .InternalTransactionId = payload.InternalTransactionId,
            .CompletedAt = now});
    if (starsGained > 0)
        _backOffice->Send(CardStarsMovementEvent{.EventId = GetEventId(),
            .Action = "received",
            .PackRarity = rarity,
            .StarsBalance = answer.State->Safe.StarsCount,
            .StarsAmount = starsGained,
            .InternalTransactionId = payload.InternalTransactionId});
}

void CardAnalytics::TellSafe(const CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload)
{
    const auto* safe =
        FindBy(_cards->Config().RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, payload.SafeKey);
    // A safe that isn't in the config or has no price moves no stars, so there is nothing to
    // report.
    if (safe && safe->StarsPrice != 0)
        _backOffice->Send(CardStarsMovementEvent{.EventId = GetEventId(),
            .Action = "spend",
            .SafeId = payload.SafeKey,
            .StarsBalance = answer.State->Safe.StarsCount,
            .StarsAmount = safe->StarsPrice,
            .InternalTransactionId = payload.InternalTransactionId});
}

}
