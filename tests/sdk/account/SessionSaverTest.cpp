/*
 * Checks how finished sessions are added up and told to the server. `Play` sends the event of a
 * finished session, and `Told` steps the runtime until enough requests have come. Time and count
 * stay until the server has answered, so the next request makes up for a lost one.
 */
#include "sdk/account/SessionSaver.h"

#include "sdk/account/AccountTest.h"
#include "sdk/analytics/AnalyticsManager.h"

using namespace ZandorraSDK;
using testing::ElementsAre;

struct SessionSaverTest : AccountTest {
    void Play(int32_t seconds)
    {
        AnalyticsEventData event{.currentToken = account->Token(), .currentUserId = 1};
        event.eventBody.eventName = sessionFinishedEvent;
        event.eventBody.eventData = CustomParams().Put("Start", 100).Put("Duration", seconds);
        Get<AnalyticsManager>().EVENT_SAVED.Invoke(event);
    }
    // Waits until the server has got so many requests, and returns the times and numbers in them.
    std::vector<std::string> Told(size_t count)
    {
        std::vector<std::string> told;
        while (told.size() < count) {
            runtime.Step();
            told.clear();
            for (const auto& request : server.server.Requests()) {
                if (request.path == "/v1/session")
                    told.push_back(request.body.substr(request.body.find("\"time")));
            }
        }
        return told;
    }
};

TEST_F(SessionSaverTest, TellsEachSessionOnce)
{
    Begin();
    server.server.Answer({.fault = LocalServer::Reply::HangsUp});
    Play(0);
    Play(60);
    Told(1);
    // The failure has to be noticed before the next session comes, or the two wouldn't be added
    // up.
    while (Logged().find("v1/session") == std::string::npos)
        runtime.Step();
    Play(30);
    // The session of 0 seconds isn't counted. The 60 got no answer, so 30 more make 90 in 2
    // sessions, and the average is 45.
    EXPECT_THAT(Told(2), ElementsAre("\"time\":60,\"count\":1}", "\"time\":90,\"count\":2}"));
    while (account->GetAverageSessionTime() != 45)
        runtime.Step();

    server.server.Answer({400, R"({"code":7})"}); // the server refuses this for good, so it isn't sent again
    Play(10);
    Told(3);
    Play(20);
    EXPECT_EQ(Told(4).back(), "\"time\":20,\"count\":1}");
}

TEST_F(SessionSaverTest, WhatGotNoAnswerGoesAlongWithAnyEvent)
{
    Begin();
    server.server.Answer({.fault = LocalServer::Reply::HangsUp});
    Play(60);
    while (Logged().find("v1/session") == std::string::npos)
        runtime.Step();
    // An empty event adds neither time nor count, but it sets off the sending of what was left.
    Get<AnalyticsManager>().EVENT_SAVED.Invoke({});
    EXPECT_EQ(Told(2).back(), "\"time\":60,\"count\":1}");
}
