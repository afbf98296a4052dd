/*
 * Checks which gifts and rewards are offered as letters and what is sent when one is collected.
 * Most tests run against a fake web whose answers are set during the start, with settings fetched
 * through the real managers; the last one uses the offline game instead. Collecting takes a letter
 * out of the list at once, while requests and answers follow as time is stepped.
 */
#include "app/PlayerModel.h"
#include "app/kit/ZandorraManager.h"
#include "app/settings/LocalizationManager.h"
#include "features/FeatureFixture.h"
#include "features/gifts/GameGiftManager.h"
#include "game/items/GameItemsManager.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/start/KitExtension.h"
#include "server/IPlayerFilters.h"
#include "server/ProfileServer.h"
#include "server/ServerTest.h"
#include "server/StartConfigs.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

using namespace Game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Lets a segment through only if it has no filters. That is how the tests tell segments for
// everybody from those for nobody, without a real player to check.
struct Passes : Manager, IPlayerFilters {
    void ResetDefaultCheckContext() override {}
    bool CheckFilters(const Json& filters) override { return filters.IsNull(); }
};

// The services know three gifts and what `answers` says of each path.
struct GameGiftTest : ServerTest {
    // Builds the services in two phases: the first answer serves the configs the start needs, and
    // the second serves settings and the history of gifts. It runs as the initializer of `gifts`,
    // so all of this is done before a test's body begins.
    GameGiftManager& Start()
    {
        answer = [](const WebQuery&) {
            return WebAnswer::Of(200, R"({"f":0,"c":7,"configs":[{"scope":"config","field":"reward_params",
                "value":{"Sources":[{"Source":-1,"TitleKey":"THANKS"}]}}]})");
        };
        context.Install<KitExtension>();
        context.Initialize();
        // Has to be set before StartConfigs runs, which reads the configs with the first answer.
        context.Get<ZandorraSettings>()->Test.Configs = "https://configs.invalid/";
        StartConfigs(context);
        context.Install<Passes>();
        context.Install<IPlayerFilters, Passes>();
        context.Install<ProfileServer>();
        context.Install<GameSegmentsManager>();
        context.Install<GameSettingsManager>();
        context.Install<GameNotifyManager>();
        context.Install<GameStorageManager>();
        context.Install<PlayerModel>();
        context.Install<GameItemsManager>();
        context.Install<LocalizationManager>();
        context.Install<ZandorraManager>();
        context.Install<GameGiftManager>();
        context.Get<ZandorraManager>()->INITED.Invoke(true);
        rpc->Connect({}, "token");

        // Replaces the answer for all later requests. The history names only the early gift,
        // whatever the test has collected, and scopes other than the gifts come back empty.
        answer = [](const WebQuery& query) {
            if (query.url.find("Gift/history") != query.url.npos)
                return WebAnswer::Of(200, R"({"TakenGifts":[{"GiftKey":"early"}]})");
            if (query.url.find("profile.gifts") == query.url.npos)
                return WebAnswer::Of(200, R"({"settings":{},"hash":"1"})");
            return WebAnswer::Of(
                200, fmt::format(R"({{"settings":{},"hash":"1"}})", ToJson(ScopeAt(DateTime::UtcNow()))));
        };
        Finish(context.Get<GameSettingsManager>()->Fetch());
        // Drops the requests of the start, so that the tests can compare exact lists of their own.
        Sent();
        return *context.Get<GameGiftManager>();
    }

    // Four gifts, of which two can be offered. "over" began 5 hours ago and its stage lasts 4,
    // although it would finish only in 48; "others" has just the segment that doesn't pass. "late"
    // skips that segment and takes the next, "all", not "more".
    static Profile::GiftScopeDto ScopeAt(DateTime now)
    {
        using namespace Shared::Profile;
        GiftSegmentDto nobody{.SegmentKey = "nobody", .Filters = Json::Of(1)};
        auto gift = [&](const char* key, int32_t hoursAgo, List<GiftSegmentDto> segments) {
            return GiftDto{.Key = key,
                .TitleKey = "",
                .StartsAt = now - TimeSpan(hoursAgo, 0, 0),
                .FinishAt = now + TimeSpan(48, 0, 0),
                .StageDuration = TimeSpan(4, 0, 0),
                .Segments = segments};
        };
        return {.Items = {gift("late", 1, {nobody, {.SegmentKey = "all"}, {.SegmentKey = "more"}}),
                    gift("early", 2, {{.SegmentKey = "all"}}), gift("over", 5, {{.SegmentKey = "all"}}),
                    gift("others", 1, {nobody})}};
    }

    // Writes each letter as its keys and title in one word. Gifts here have an empty title, which
    // leaves "earlyall " with a space at the end, and a reward looks like "a THANKS".
    std::vector<std::string> Letters()
    {
        std::vector<std::string> letters;
        for (const GiftInfo& gift : gifts.GetAvailableGifts())
            letters.push_back(gift.GiftKey + gift.SegmentKey + gift.RewardKey + " " + gift.Title);
        return letters;
    }

    GameGiftManager& gifts = Start();
};

}

TEST_F(GameGiftTest, OffersEachGiftOnce)
{
    EXPECT_THAT(Letters(), ElementsAre("earlyall ", "lateall "));
    gifts.CollectGift(gifts.GetAvailableGifts()[0]);
    Step(5);
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr(R"("GiftKey":"early","SegmentKey":"all")"), "Gift/history"));
    EXPECT_THAT(Letters(), ElementsAre("lateall "));

    // The letter has to go before any answer arrives, and must not return when the history comes
    // back without it.
    gifts.CollectGift(gifts.GetAvailableGifts()[0]);
    EXPECT_THAT(Letters(), IsEmpty());
    Step(5); // the service's history doesn't contain this gift yet
    EXPECT_THAT(Letters(), IsEmpty());
}

TEST_F(GameGiftTest, ARewardThatWasTakenIsNotOfferedAgainBeforeTheNextFetch)
{
    // Marks both gifts as taken, so that only rewards are left in the list.
    gifts.SetState(List<Profile::TakenGiftDto>{{.GiftKey = "early"}, {.GiftKey = "late"}});
    Profile::RewardDto reward{.RewardId = "a"};
    gifts.AddReward(reward);
    // The same id again makes no second letter. The title of "a" comes from the configs of the
    // start, while the source of "b" has no entry there and gets the general one.
    gifts.AddReward(reward);
    gifts.AddReward({.RewardId = "b", .OperationSource = OperationSource::SupportSupply});
    EXPECT_THAT(Letters(), ElementsAre("a THANKS", "b REWARD_WINDOW_CONGRATULATIONS"));

    // A copy, since the letter is collected a second time below, when the list no longer has it.
    // That second time must not send another request.
    GiftInfo letter = gifts.GetAvailableGifts()[0];
    gifts.CollectGift(letter);
    Step(3);
    gifts.AddReward(reward);
    gifts.CollectGift(letter);
    Step(3);
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("Reward/take")));
    EXPECT_EQ(Letters().size(), 1u);
    // A new list of rewards, as a fetch would bring it, is believed again: "a" returns and "b",
    // which it lacks, is gone.
    gifts.SetState(List<Profile::RewardDto>{reward});
    EXPECT_THAT(Letters(), ElementsAre("a THANKS"));
}

using OfflineGiftTest = FeatureFixture;

TEST_F(OfflineGiftTest, ALetterSaysWhatThePlayerReallyGets)
{
    auto& gifts = Get<GameGiftManager>();
    gifts.AddReward({.RewardId = "a", .Items = {{IncomeItem(), 2}, {MoneyItem(), 5}}});
    List<GiftInfo> letters = gifts.GetAvailableGifts();
    ASSERT_EQ(letters.size(), 2);
    EXPECT_EQ(letters[0].GiftKey, "welcome");
    // Both items end up as one sum of money: the two income items are worth 2,000 each, and 2 *
    // 2,000 + 5 = 4,005.
    EXPECT_EQ(Board::Joined(letters[1].Items), "MoneyItemTemplate 4005");
}
