/*
 * Checks what analytics hears about an opened card pack. The test builds the server's answer by
 * hand and invokes ANSWERED with it. The fixture listens to the back office and turns card, star
 * and product events into short lines, in the order they were sent.
 */
#include "base/Find.h"
#include "features/FeatureFixture.h"
#include "features/analytics/BackOffice.h"
#include "features/cards/GameCardsManager.h"
#include "server/RpcManager.h"

using namespace Game;
using namespace Profile;

namespace {

struct CardAnalyticsTest : FeatureFixture {
    CardAnalyticsTest()
    {
        Get<BackOffice>().SENT.Add(&context, [this](const Poly<AnalyticsEvent>& event) {
            if (const auto* card = event.As<CardReceivedEvent>())
                told.push_back(fmt::format("{} {}, {} stars then", card->IsNew ? "new" : "old",
                    card->CardStars, card->StarsBalance));
            if (const auto* stars = event.As<CardStarsMovementEvent>())
                told.push_back(
                    fmt::format("{} {} of {}", stars->Action, stars->StarsAmount, stars->StarsBalance));
            if (const auto* movement = event.As<ProductMovementEvent>())
                told.push_back(fmt::format("{} {}", movement->ProductAmount, movement->ProductType));
        });
    }

    // Finds the first card of the wanted rarity in the configuration. It throws if there is none,
    // since a reference has to be returned.
    const String& CardWith(CardRarityType stars)
    {
        for (const CardSetDto& set : Get<GameCardsManager>().Config().Cards.Sets) {
            if (const auto* card = FindBy(set.Cards, &CardItemDto::Rarity, stars))
                return card->Key;
        }
        throw std::out_of_range("there is no such card");
    }

    std::vector<std::string> told;
};

}

TEST_F(CardAnalyticsTest, CountsStarsForCardsThatComeAgainBeforeItTellsWhatTheyPay)
{
    const String known = CardWith(CardRarityType::Star2), fresh = CardWith(CardRarityType::Star1);
    // This is the state after the pack: of the 4 known cards 3 have just come, so he had one
    // before and all three are old. The single fresh card is new.
    CardsState after{.Cards = {{.CardKey = known, .Count = 4}, {.CardKey = fresh, .Count = 1}}};
    after.Safe.StarsCount = 30;
    CardsPackOpenResponse answer{.State = after, .CollectedCards = {known, known, known, fresh}};
    // The money event has to report the change of 500 and not the item's own amount of 700.
    answer.CreditDelta.Edit().InventoryDelta = {{.Item = MoneyItemDto{.Amount = 700}, .DeltaValue = 500}};
    Get<RpcManager>().ANSWERED.Invoke(
        {.Request = CardsPackOpenRequest(), .Payload = CollectionOpenPackPayload(), .Answer = answer});
    // The balance of 30 already includes the pack. Three old cards with 2 stars each make 6, so
    // the count begins at 24 and goes 26, 28, 30. The new card adds nothing.
    EXPECT_THAT(told, testing::ElementsAre("old 2, 26 stars then", "old 2, 28 stars then",
                          "old 2, 30 stars then", "new 1, 30 stars then", "received 6 of 30", "500 money"));
}
