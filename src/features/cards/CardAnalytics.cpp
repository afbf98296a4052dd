/*
 * Turns the answers to opened packs and safes into analytics events. Each answer arrives through
 * one subscription, where the types of answer and payload decide whether TellPack or TellSafe
 * handles it. The answer to a pack gives the state after all its cards, so the code works back to
 * the state before and replays the cards one by one, which gives each event its own progress and
 * star balance. The cards are sent first, then completed sets and the collection, then the stars
 * gained. A new card may also lead to a report to the product service.
 */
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

// How full the album was with each card of a pack, of which the answer only tells the end.
class AlbumProgress {
public:
    explicit AlbumProgress(const CardsPackOpenResponse& answer) : _isComplete(answer.CollectionCompleted)
    {
        // The state in the answer already includes the pack, so the pack's cards are taken off: 3
        // in the state with 2 of them just drawn means 1 before.
        for (const CardsItemState& card : answer.State->Cards)
            _held[card.CardKey] =
                card.Count - int32_t(std::ranges::count(answer.CollectedCards, card.CardKey));
    }

    // Each call raises the count, so of two equal cards in one pack only the first can be new.
    bool Add(const String& card) { return _held[card]++ == 0; } // true: it is new
    // Counts the cards held at least once; further copies do not raise the progress.
    int32_t CountOf(const CardSetDto& set) const
    {
        if (_isComplete) // it may begin anew at once
            return set.Cards.Count();
        return int32_t(std::ranges::count_if(
            set.Cards, [this](const CardItemDto& card) { return _held.Get(card.Key) > 0; }));
    }

private:
    bool _isComplete;
    Map<String, int32_t> _held;
};

// A card that the player has already becomes stars.
int64_t StarsFor(const CardReceivedEvent& card)
{
    return card.IsNew ? 0 : card.CardStars;
}

// Reports the cards that the profile service has drawn for the player's album.
class CardAnalytics : public Manager {
    void Initialize() override;
    void TellPack(const CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload);
    void TellSafe(const CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload);
    void TellCard(const CardReceivedEvent& card);
    void TellProgress(const CardReceivedEvent& newCard);
    void TellCompleted(const CardsPackOpenResponse& answer, int32_t albums, const String& transactionId);

    std::vector<CardReceivedEvent> ListCards(const CardsPackOpenResponse& answer) const;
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
    // Without a back office nothing is subscribed, which is why the methods below use it
    // unchecked.
    if (!_backOffice)
        return;
    // An answer is reported only together with the payload of its own kind, which supplies the key
    // of the pack or safe and the transaction's id.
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
    // The start time tells one run of a collection from another: the key "a" started at 100 gives
    // "a_100".
    return fmt::format("{}_{}", album.CollectionRootKey, album.StartedAt);
}

const CardSetDto& CardAnalytics::FindSet(const String& cardKey) const
{
    // A card that belongs to no set yields an empty set, so callers can read its fields without a
    // check for null.
    return OrEmpty(FindFirst(_cards->Config().Cards.Sets,
        [&](const CardSetDto& set) { return FindBy(set.Cards, &CardItemDto::Key, cardKey); }));
}

void CardAnalytics::TellPack(const CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload)
{
    const CardPackDto& pack = _cards->FindPack(CardPackItemTemplate{.PackRootKey = payload.PackRootKey});
    // A pack with an empty key is reported without a rarity, so that no default type is named as
    // if it were real.
    const String rarity = pack.Key.empty() ? String() : String(NameOf(pack.Type));
    int32_t albums = answer.State->Complete.CompleteCount; // that were complete before
    // The count in the answer includes the album that this pack has completed: 3 after it means 2
    // before. The test for zero keeps the result from going negative.
    if (answer.CollectionCompleted && albums > 0)
        --albums;
    std::vector<CardReceivedEvent> cards = ListCards(answer);
    int64_t starsGained = 0;
    for (const CardReceivedEvent& card : cards)
        starsGained += StarsFor(card);

    // Goes back to the balance before the pack. With 50 at the end and duplicates worth 2 and 3 it
    // starts at 45, and the events of those two cards carry 47 and 50.
    int64_t starsBalance = answer.State->Safe.StarsCount - starsGained;
    // Fills in what ListCards leaves open. The card is sent last, when all its fields are set, and
    // the order of the pack is kept because the balance runs along with it.
    for (CardReceivedEvent& card : cards) {
        starsBalance += StarsFor(card);
        card.EventId = GetEventId();
        card.PackRarity = rarity;
        card.CompleteCount = albums;
        card.StarsBalance = starsBalance;
        card.InternalTransactionId = payload.InternalTransactionId;
        card.BoosterMult = payload.BoosterMult;
        TellCard(card);
    }
    TellCompleted(answer, albums, payload.InternalTransactionId);
    // A pack of new cards alone brings no stars and so reports no movement.
    if (starsGained > 0)
        _backOffice->Send(CardStarsMovementEvent{.EventId = GetEventId(),
            .Action = "received",
            .PackRarity = rarity,
            .StarsBalance = answer.State->Safe.StarsCount,
            .StarsAmount = starsGained,
            .InternalTransactionId = payload.InternalTransactionId});
}

// What each card of a pack has changed in the album.
std::vector<CardReceivedEvent> CardAnalytics::ListCards(const CardsPackOpenResponse& answer) const
{
    AlbumProgress album(answer);
    std::vector<CardReceivedEvent> cards;
    for (const String& key : answer.CollectedCards) {
        const CardSetDto& set = FindSet(key);
        // Added before anything is counted, so the progress of the set and of the album includes
        // the card itself.
        bool isNew = album.Add(key);
        int64_t inAlbum = 0;
        for (const CardSetDto& any : _cards->Config().Cards.Sets)
            inAlbum += album.CountOf(any);
        // The rarity, taken as a number, is also what a duplicate is worth in stars.
        cards.push_back({.CardId = key,
            .SetKey = set.SetKey,
            .CardStars = int64_t(OrEmpty(FindBy(set.Cards, &CardItemDto::Key, key)).Rarity),
            .IsNew = isNew,
            .SetProgress = album.CountOf(set),
            .CollectionProgress = inAlbum});
    }
    return cards;
}

void CardAnalytics::TellCard(const CardReceivedEvent& card)
{
    // Duplicates can be left out by configuration. The balances stay right all the same, because
    // TellPack has added their stars before this choice.
    if (card.IsNew || !_backOffice->Config().IgnoreCardDuplicates)
        _backOffice->Send(card);
    // The product service depends on the same switch: with the card event disabled it hears of no
    // progress either.
    if (card.IsNew && !_backOffice->IsDisabled<CardReceivedEvent>())
        TellProgress(card);
}

void CardAnalytics::TellCompleted(
    const CardsPackOpenResponse& answer, int32_t albums, const String& transactionId)
{
    // Taken once, so that all sets and the collection completed by one pack carry the same moment.
    DateTime now = DateTime::UtcNow();
    for (const String& key : answer.CompletedSets) {
        if (!key.empty())
            _backOffice->Send(CardSetCompletedEvent{.EventId = GetEventId(),
                .SetKey = key,
                .CompleteCount = albums,
                .InternalTransactionId = transactionId,
                .CompletedAt = now});
    }
    if (answer.CollectionCompleted)
        _backOffice->Send(CardCollectionCompletedEvent{.EventId = GetEventId(),
            .CompleteCount = albums,
            .InternalTransactionId = transactionId,
            .CompletedAt = now});
}

// The product service wants to know when something is complete.
void CardAnalytics::TellProgress(const CardReceivedEvent& newCard)
{
    // The progress already includes this card: in a set of 9, the new card that brings the count
    // to 9 reports the set.
    if (FindSet(newCard.CardId).Cards.Count() == newCard.SetProgress)
        _product->Report("ReportCollectionSetCollected", newCard.SetKey);
    if (_cards->GetState()->Complete.CollectionRewardClaimed)
        _product->Report("ReportCollectionAllCollected");
}

void CardAnalytics::TellSafe(const CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload)
{
    const auto* safe =
        FindBy(_cards->Config().RepeatsSafe.Items, &CardRepeatsSafeItemDto::Key, payload.SafeKey);
    // The price comes from the configuration; an unknown safe or a free one moves no stars and
    // sends nothing. The action tells the direction of the movement, and the balance is the one
    // after the purchase.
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
