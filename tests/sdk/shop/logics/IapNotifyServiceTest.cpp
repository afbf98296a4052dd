/*
 * Feeds raw progress notices for three kinds of logics into the game and checks what their
 * services tell their subscribers. The subscribers all write into one string, so a case can check
 * wording, order and silence at once. The cases run in a row on the same states, so the text
 * expected of one rests on those before it.
 */
#include "sdk/notify/NotifyService.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/OfferLogicsTest.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"

using namespace ZandorraSDK;
using IapNotifyServiceTest = OfferLogicsTest;

TEST_F(IapNotifyServiceTest, ANoticeOnlyBringsThePlayerFurther)
{
    Play<OfferTaskChainService, BattlePassService, StampsService>();
    std::string told;
    auto& passes = Get<BattlePassService>();
    // UPDATED writes before POINTS_ADDED adds the difference, so "pass 120 +20" also proves the
    // order of the two.
    passes.UPDATED.Add(&passes,
        [&](const String&, const auto& pass) { told += fmt::format("pass {} ", pass->State->points); });
    passes.POINTS_ADDED.Add(&passes, [&](const String&, const auto&, const BattlePassPointsResult& points) {
        told += fmt::format("+{}", points.Delta);
    });
    auto& tasks = Get<OfferTaskChainService>();
    tasks.POINTS_ADDED.Add(&tasks, [&](const String&, const auto&, const OfferTaskChainPointsResult& points) {
        told += fmt::format("task +{}: {} of {}", points.Delta, points.Current, points.Target);
    });
    auto& cards = Get<StampsService>();
    cards.UPDATED.Add(&cards, [&](const String&, const auto& card) {
        told += fmt::format("row {}: {} of {}", card->State->step, card->State->placed, card->State->stamps);
    });

    // What is older than the known state stays silent: after 120 points, 110 tells nothing. Within
    // a row of stamps the placed ones don't fall, so 2 of 3 followed by 1 of 4 gives 2 of 4.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"logic":"pass","type":12,"data":{"points":100}})", "pass 100 +100"},
        {R"({"logic":"pass","type":12,"data":{"points":120}})", "pass 120 +20"},
        {R"({"logic":"pass","type":12,"data":{"points":110}})", ""},
        {R"({"logic":"task_chain","type":10,"data":{"action":1004,"progress":2,"goal":5}})",
            "task +2: 2 of 5"},
        {R"({"logic":"task_chain","type":10,"data":{"action":1000,"progress":2,"goal":5}})", ""},
        {R"({"logic":"stamps","type":13,"data":{"step":0,"stamps":3,"placed":2}})", "row 0: 2 of 3"},
        {R"({"logic":"stamps","type":13,"data":{"step":0,"stamps":4,"placed":1}})", "row 0: 2 of 4"},
        {R"({"logic":"stamps","type":13,"data":{"step":1,"stamps":1,"placed":0}})", "row 1: 0 of 1"},
        {R"({"logic":"stamps","type":13,"data":{"step":0,"stamps":5,"placed":5}})", ""},
        {R"({"logic":"lost","type":13,"data":{"step":0,"stamps":5,"placed":5}})", ""},
        {R"({"logic":"pass","type":12,"data":{"points":"many"}})", ""},
        {"{", ""},
    };
    for (const auto& [notice, expected] : cases) {
        Get<UdpService>().CUSTOM_EVENT_RECEIVED.Invoke("offers.logic.progress", notice);
        // The text is emptied here, or this case would run into the next.
        EXPECT_EQ(std::exchange(told, {}), expected) << notice;
    }
    // The same notice may also come as a message of the container. The last known points are 120,
    // hence +30.
    Get<NotifyService>()
        .GetContainer("offers.logic")
        ->MESSAGES_RECEIVED.Invoke({{.Type = "progress",
            .Payload = Json::Parse(R"({"logic":"pass","type":12,"data":{"points":150}})")}});
    EXPECT_EQ(told, "pass 150 +30");
}
