#include "base/Find.h"
#include "features/analytics/AnswerAnalytics.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/external/ProductAnalyticsManager.h"
#include "features/cards/Cards.h"
#include "features/cards/GameCardsManager.h"
#include "game/OrEmpty.h"

namespace Game {

using namespace Profile;

namespace {

// Reports the cards that the profile service has drawn for the player's album.
class CardAnalytics : public Manager {
    void Initialize() override;
    void TellPack(const CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload);
    void TellSafe(const CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload);
    void TellProgress(const CardReceivedEvent& newCard);

    const CardSetDto& FindSet(const String& cardKey) const;
    String GetEventId() const;

    Inject<AnswerAnalytics> _answers{this};
    Inject<BackOffice> _backOffice{this};
    Inject<GameCardsManager> _cards{this};
    Inject<ProductAnalyticsManager> _product{this};
};

void CardAnalytics::Initialize()
{
    Manager::Initialize();
    if (!_backOffice)
        return;
    _answers->BEFORE_MOVEMENTS.Add(this, [this](const RpcMove& move) {
        const auto* pack = move.Answer.As<CardsPackOpenResponse>();
        if (const auto* payload = move.Payload.As<CollectionOpenPackPayload>(); pack && payload)
            TellPack(*pack, *payload);
        const auto* safe = move.Answer.As<CardsSafeOpenResponse>();
        if (const auto* payload = move.Payload.As<CollectionOpenSafePayload>(); safe && payload)
            TellSafe(*safe, *payload);
    });
}

String CardAnalytics::GetEventId() const
{
    const CardsState& album = *_cards->GetState();
    return fmt::format("{}_{}", album.CollectionRootKey, album.StartedAt);
}

const CardSetDto& CardAnalytics::FindSet(const String& cardKey) const
{
    return OrEmpty(FindFirst(_cards->Config().Cards.Sets,
        [&](const CardSetDto& set) { return FindBy(set.Cards, &CardItemDto::Key, cardKey); }));
}

void CardAnalytics::TellPack(const CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload)
{
    const CardPackDto& pack = _cards->FindPack(CardPackItemTemplate{.PackRootKey = payload.PackRootKey});
    const String rarity = pack.Key.empty() ? String() : String(NameOf(pack.Type));
    const List<CardSetDto>& sets = _cards->Config().Cards.Sets;
    int32_t completeCount = answer.State->Complete.CompleteCount;
    if (answer.CollectionCompleted && completeCount > 0)
        --completeCount;

    // How many of each card the player had before.
    Map<String, int32_t> held;
    for (const CardsItemState& card : answer.State->Cards)
        held[card.CardKey] = card.Count - int32_t(std::ranges::count(answer.CollectedCards, card.CardKey));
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
        card.StarsBalance += answer.State->Safe.StarsCount - starsGained;
        if (card.IsNew || !_backOffice->Config().IgnoreCardDuplicates)
            _backOffice->Send(card);
        if (card.IsNew && !_backOffice->IsDisabled<CardReceivedEvent>())
            TellProgress(card);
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

// The product service wants to know when something is complete.
void CardAnalytics::TellProgress(const CardReceivedEvent& newCard)
{
    if (FindSet(newCard.CardId).Cards.Count() == newCard.SetProgress)
        _product->Report("ReportCollectionSetCollected", newCard.SetKey);
    if (_cards->GetState()->Complete.CollectionRewardClaimed)
        _product->Report("ReportCollectionAllCollected");
}

void CardAnalytics::TellSafe(const CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload)
{
    const auto* safe =
        FindBy(_cards->Config().RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, payload.SafeKey);
    if (safe && safe->StarsPrice != 0)
        _backOffice->Send(CardStarsMovementEvent{.EventId = GetEventId(),
            .Action = "spend",
            .SafeId = payload.SafeKey,
            .StarsBalance = answer.State->Safe.StarsCount,
            .StarsAmount = safe->StarsPrice,
            .InternalTransactionId = payload.InternalTransactionId});
}

}

void InstallCardAnalytics(IContext& game)
{
    game.Install<CardAnalytics>();
}

}
