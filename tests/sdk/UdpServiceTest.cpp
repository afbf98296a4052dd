/*
 * Lets UdpService talk to a local realtime service and checks which datagrams become events, and
 * when. The client looks the service up, greets it with the account's token and then hears its
 * events. The fixture collects ordinary and custom events in one list, so that their order can be
 * compared. Events can be held back in the background or spread over a delay.
 */
#include "sdk/udp/UdpService.h"

#include "sdk/KitTest.h"
#include "sdk/events/EventBase.h"
#include "sdk/log/ZandorraDebug.h"
#include "services/RealtimeService.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct UdpServiceTest : KitTest {
    UdpServiceTest()
    {
        ZandorraDebug::SetSettings({{"*", 31}}); // it is silent otherwise
        settings.Test.Realtime = realtime.Url();
        // The payload follows the number of the event directly, as in "3new"; custom events are
        // noted as name:data.
        udp.EVENT_RECEIVED.Add(&udp, [this](const UdpEvent& event) {
            heard.push_back(std::to_string(int(event.id)) + event.payload);
        });
        udp.CUSTOM_EVENT_RECEIVED.Add(&udp,
            [this](const std::string& name, const std::string& data) { heard.push_back(name + ":" + data); });
    }

    // Returns once a greeting has arrived. Init alone sends none, because a greeting needs the
    // token.
    void Start()
    {
        udp.Init();
        Get<EventBase>().ACCOUNT_CHANGED.Invoke("dG9rZW4=");
        StepUntil([&] { return !realtime.Greetings().empty(); });
    }

    RealtimeService realtime;
    UdpService& udp = Get<UdpService>();
    std::vector<std::string> heard;
};

}

TEST_F(UdpServiceTest, TellsWhatTheServiceTells)
{
    int32_t newMessages = 0;
    udp.SUPPORT_MESSAGE_CAME.Add(&udp, [&](int32_t count) { newMessages += count; });
    Start();
    // The token is sent decoded, after a byte with its length, 5.
    EXPECT_EQ(realtime.Greetings()[0], "ZDR\5token");

    for (const char* rubbish : {"", "ZDR", "ZDR\1", "XYZ\1\1"})
        realtime.TellRaw(rubbish);
    realtime.Tell(3);
    realtime.Tell(5, "\2");
    // The length is given because a plain "\0" would be taken for an empty payload. The event is
    // heard, but adds no messages.
    realtime.Tell(5, std::string_view("\0", 1));
    realtime.Tell(201);
    realtime.Tell(255);
    // Promises a name of 4 letters and has 3, so it is dropped, as are the unknown 201 and the
    // custom event without a name.
    realtime.Tell(255, "\4abc");
    realtime.Tell(255, "\4name");
    realtime.Tell(255, "\4name{}");
    StepUntil([&] { return heard.size() == 5; });
    EXPECT_THAT(heard, ElementsAre("3", "5\2", std::string("5\0", 2), "name:", "name:{}"));
    EXPECT_EQ(newMessages, 2);
}

TEST_F(UdpServiceTest, TakesDatagramsFromOthers)
{
    udp.SetBackgroundMode(true); // doesn't delay datagrams that the platform hands over
    runtime.Step();
    for (std::string_view datagram : {"", "ZDR", "XYZ\1\1", "ZDR\3\1new"})
        udp.ProcessExternalData(datagram);
    // No event has the number 0. The 6 counts the bytes, since the text would otherwise end at the
    // zero.
    udp.ProcessExternalData(std::string_view("ZDR\0\1x", 6));
    EXPECT_THAT(heard, ElementsAre("3new"));
}

TEST_F(UdpServiceTest, HoldsEventsBackInTheBackground)
{
    Start();
    udp.SetBackgroundMode(true);
    runtime.Step();
    realtime.Tell(3, "old");
    realtime.Tell(3, "new");
    realtime.Tell(1);
    // The last argument lets the event through at once, even in the background.
    realtime.Tell(2, "forced", 1);
    StepUntil([&] { return !heard.empty(); });
    EXPECT_THAT(heard, ElementsAre("2forced"));

    udp.SetBackgroundMode(false);
    runtime.Step();
    // Of events with the same number only the newest is kept.
    EXPECT_THAT(heard, ElementsAre("2forced", "3new", "1"));
}

TEST_F(UdpServiceTest, SpreadsEventsOverTheirDelay)
{
    Start();
    udp.SetRule(UdpEventId::OffersReload, {.maxDelay = 10});
    realtime.Tell(3);
    realtime.Tell(3);
    realtime.Tell(4);
    // These steps don't move the clock, so the delayed events can't come yet. Unlike in the
    // background, both of them are kept.
    StepUntil([&] { return !heard.empty(); });
    EXPECT_THAT(heard, ElementsAre("4"));
    runtime.Step(10.1f);
    EXPECT_THAT(heard, ElementsAre("4", "3", "3"));
}

TEST_F(UdpServiceTest, LooksForTheServiceAgainWhenItFallsSilent)
{
    // Short, so that the second search comes within the 20 s that StepUntil allows.
    udp.FirstInterval = 0.01;
    realtime.IsSilent = true;
    Start();
    StepUntil([&] { return realtime.Searches() == 2 && realtime.Greetings().size() >= 4; });

    // For a minute the service keeps an address that it has found, and doesn't connect again.
    auto connections = [] {
        std::string log = Logged();
        size_t count = 0;
        for (size_t place = 0; (place = log.find("UDP connects to", place)) != log.npos; ++place)
            ++count;
        return count;
    };
    EXPECT_EQ(connections(), 1u);
    runtime.Step(61);
    StepUntil([&] { return connections() == 2; });
}

TEST_F(UdpServiceTest, SendsOnlyWholeTokens)
{
    udp.Init();
    StepUntil([&] { return realtime.Searches() == 1; });
    // The first isn't Base64. The second is, but 344 letters make 258 bytes, more than one length
    // byte can tell.
    for (const std::string& token : {std::string("no Base64!"), std::string(344, 'A')}) {
        Get<EventBase>().TOKEN_CHANGED.Invoke(token);
        StepUntil([&] { return Logged().find("UDP Set token error") != std::string::npos; });
    }
    EXPECT_TRUE(realtime.Greetings().empty());
}
