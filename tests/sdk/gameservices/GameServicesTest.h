/*
 * Base fixture for the tests of the game services, with test objects for account, analytics and
 * time. Members are built in the order they are declared, so these objects are in the context
 * before the configuration service starts for player 5. The management service is installed but
 * not started: a derived fixture or a test calls management.Init() itself, after setting the
 * addresses it needs for that.
 */
#pragma once

#include "sdk/KitTest.h"
#include "sdk/TestAccount.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/events/EventBase.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/gameservices/GameSegmentationService.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

class TestAnalytics : public Tracked, public IAnalyticsService {
public:
    std::vector<std::string> Events; // with their parameters
    std::pair<int32_t, int32_t> Ab;  // test and group

    // Keeps the name and the parameters as one text, a space between them, and ignores the last
    // argument.
    void SendEvent(std::string_view eventName, const CustomParams& params, bool) override
    {
        Events.push_back(fmt::format("{} {}", eventName, ToJson(params)));
    }
    void AppOpen() override {}
    void Install() override {}
    void SetAbInfo(int32_t ab, int32_t abGroup) override { Ab = {ab, abGroup}; }
    void SetEventsBlocked(bool) override {}
    void RestartSessionIfNecessary() override {}
    void ClearAccountData() override {}
    void StartLastActiveTimeUpdater() override {}
};

class TestTimer : public Tracked, public INtpTimer {
public:
    DateTime Now = DateTime(2024, 5, 6, 7, 8, 9).ToUtc();

    NtpTime GetTime() const override { return {Now, true}; }
};

// The backend's services for player 5. He may sign in as somebody else:
//
//     account->UserId = 6;
//     events.ACCOUNT_CHANGED.Invoke({});
class GameServicesTest : public KitTest {
protected:
    // Registers the object under its interface Api but returns it as T, so that a test can reach
    // fields such as UserId and Events.
    template <class Api, class T> std::shared_ptr<T> Put()
    {
        auto object = std::make_shared<T>();
        context.Install<Api>(object);
        return object;
    }

    std::shared_ptr<TestAccount> account = Put<IZandorraIdService, TestAccount>();
    std::shared_ptr<TestAnalytics> analytics = Put<IAnalyticsService, TestAnalytics>();
    std::shared_ptr<TestTimer> timer = Put<INtpTimer, TestTimer>();
    EventBase& events = Get<EventBase>();
    RemoteConfigsService& configs = StartConfigs();
    GameSegmentationService& segmentation = Install<GameSegmentationService>();
    GameAvailabilityService& availability = Install<GameAvailabilityService>();
    GamesManagementService& management = Install<GamesManagementService>();

private:
    // Runs while the members are still being built, so it may use only those declared above
    // configs.
    RemoteConfigsService& StartConfigs()
    {
        account->UserId = 5;
        auto& service = Install<RemoteConfigsService>();
        Finish(service.Init());
        return service;
    }
};

}
