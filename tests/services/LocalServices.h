/*
 * Declares the settings record and the struct that owns the local services. The order in the
 * struct matters, as members are built from top to bottom and destroyed the other way round. The
 * accounts stand first because the services that know players by their tokens ask them through
 * lambdas. These hold `this`, so the struct must stay where it was made and not be copied or
 * moved.
 */
#pragma once

#include "sdk/settings/ZandorraSettings.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"
#include "services/ConfigsService.h"
#include "services/ContentService.h"
#include "services/FriendListService.h"
#include "services/GameServices.h"
#include "services/HelpDeskService.h"
#include "services/LadderService.h"
#include "services/LogService.h"
#include "services/ProfileStoreService.h"
#include "services/PushService.h"
#include "services/PushTokenService.h"
#include "services/RaceService.h"
#include "services/RealtimeService.h"
#include "services/RulesService.h"
#include "services/ShopService.h"
#include "services/TimeService.h"

namespace Game {

// The game's settings that point to the local services.
RECORD(LocalSettings, Record,
    (String) ContentUrl,
    (KitHosts) Test,
    (List<String>) TimeServers,
    (bool) IsServerLogEnabled,
    (RpcSettings) Rpc,
    (String) PictureUrl, // where nobody answers
    (Map<String, String>) Overrides); // makes this version count as a developer's build

// A local one of every service that the game talks to.
struct LocalServices {
    explicit LocalServices(AccountService::Mail mail = {}, bool isShopDatabase = false);

    // Wraps the message with PushOf and sends it as a list of one.
    template <class Message> void Push(const Message& message) { push.Push({PushOf(message)}); }

    LocalSettings Settings() const;

    AccountService accounts;
    AnalyticsService analytics;
    ConfigsService configs;
    ContentService content;
    FriendListService friends;
    LadderService ladders;
    LogService logs;
    ProfileStoreService profiles{[this](const std::string& token) { return accounts.PlayerOf(token); }};
    PushService push;
    // The ladders have to stand above this, as they are handed over here. A token shorter than
    // four characters makes substr throw.
    RaceService race{
        ladders, [this](const std::string& token) { return accounts.PlayerOf(token.substr(4)); }}; // "web-"
    RealtimeService realtime;
    ShopService shop{[this](const std::string& token) { return accounts.PlayerOf(token); }};
    HelpDeskService helpDesk{[this](const std::string& token) { return accounts.PlayerOf(token); }};
    TimeService time;
    PushTokenService tokens;
    GameServices game; // last: it pushes messages

private:
    void AddPlayers();
};

}
