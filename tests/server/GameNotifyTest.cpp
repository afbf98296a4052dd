/*
 * Checks how messages pushed by a local service travel from the container of their scope to the
 * listeners of GameNotifyManager, and which of them stay behind. The fixture wires real services
 * to PushService, and Push() runs the game until a batch has arrived. Listeners append to one
 * string, so a single comparison covers content and order. A kind that is listened to through
 * Handle() also needs Init(): until both have happened, its messages wait in the container. After
 * a fetch, timestamps decide whether a message is still news.
 */
#include "framework/preferences/PlayerPrefsFile.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/notify/NotifyConfirmationService.h"
#include "sdk/notify/NotifyService.h"
#include "server/ServerExtension.h"
#include "server/notify/GameNotifyManager.h"
#include "services/PushService.h"

using namespace Game;
using namespace Shared::Profile;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A game that hears what a local service pushes. It is 1714979289 seconds after 1970.
struct GameNotifyTest : GameServicesTest {
    ~GameNotifyTest() override { context.Dispose(); } // before the service that it hears

    // Runs from the initializer of notify, so push has to be declared above that member, while
    // lastId and told don't exist yet and mustn't be touched here.
    GameNotifyManager& Start()
    {
        settings.Test.Hub = push.HubUrl();
        settings.Test.Notify = push.Url();
        context.Install(std::make_shared<PlayerPrefsFile>(root.path));
        context.Install<NotifyConfirmationService>();
        context.Install<NotifyService>();
        context.Install<ServerExtension>();
        management.Init();
        return Get<GameNotifyManager>();
    }

    // Waits until the container has them.
    void Push(std::vector<std::pair<std::string, std::string>> messages, int64_t timestamp = 0)
    {
        List<NotifyMessage> batch;
        for (const auto& [type, payload] : messages) {
            bool isBoards = type == "DicesUpdate" || type == "ShieldRemove";
            batch.push_back({.Id = fmt::to_string(++lastId),
                .Scope = isBoards ? "tarvo-board" : "tarvo-profile",
                .Type = type,
                .Payload = Json::Parse(payload),
                .Critical = true,
                .Timestamp = timestamp});
        }
        bool isHere = false;
        // Waiting looks at the scope of the first message alone, so a batch mustn't be empty and
        // should keep to one scope.
        auto& container = *Get<NotifyService>().GetContainer(batch[0].Scope);
        auto token = container.MESSAGES_RECEIVED.Add(&context, [&](const auto&) { isHere = true; });
        // The connection has to be open before the push. Neither loop has a time limit, so a
        // message that never arrives hangs the test.
        while (!Get<NotifyService>().IsConnectionOpened())
            runtime.Step(0.001f);
        push.Push(batch);
        while (!isHere)
            runtime.Step(0.001f);
        // The listener writes to a local variable and has to go before that variable does.
        container.MESSAGES_RECEIVED.Remove(token);
    }

    // Board messages don't show up here, because the profile container is the one that is read.
    std::vector<std::string> Waiting()
    {
        std::vector<std::string> types;
        for (const NotifyMessage& message : Get<NotifyService>().GetContainer("tarvo-profile")->GetMessages())
            types.push_back(message.Type);
        return types;
    }

    // An inventory message is told twice, by the listener of its kind and then by
    // ON_INVENTORY_UPDATE with its payload. An empty object gives "inventory,  None, " with two
    // spaces, since its payload has an empty kind name.
    void NoteLosses()
    {
        notify.Handle<BankHeistNotifyMessage>(&context, [this](const auto& message) {
            for (const ItemDefinition& item : GetLosses(*message.DebitDelta))
                told += item.ToString() + ", ";
        });
        notify.Handle<InventoryUpdateNotifyMessage>(&context, [this](const auto&) { told += "inventory, "; });
        notify.ON_INVENTORY_UPDATE.Add(&context, [this](const auto&, const Poly<RpcPayload>& payload) {
            told += fmt::format("{} {}, ", payload.KindName(), NameOf(payload->Type));
        });
    }

    PushService push;
    GameNotifyManager& notify = Start();
    int32_t lastId = 0;
    std::string told;
};

const std::string record =
    R"({"Record":{"$type":"ShutDownJournalRecordDto","Id":"a","CreatedAt":"2024-05-06"}})";
// Two of the four entries are losses: -500 and -1 are told as 500 and 1, while the zero and the
// missing value give nothing.
const std::string heist = R"({"DebitDelta":{"InventoryDelta":[
    {"Item":{"$type":"MoneyItemDto"},"DeltaValue":-500},
    {"Item":{"$type":"MoneyItemDto"},"DeltaValue":0},
    {"Item":{"$type":"MoneyItemDto"}},
    {"Item":{"$type":"MoneyItemDto"},"DeltaValue":-1}]}})";

}

TEST_F(GameNotifyTest, MessagesWaitUntilTheGameListensAndSomebodyClaimsThem)
{
    NoteLosses();
    Push({{"JournalUpdate", record}, {"CardAsk", "{}"}, {"ShutDown", "{}"}, {"InventoryUpdate", "{}"}});
    EXPECT_EQ(Waiting().size(), 4u);
    notify.Handle<JournalUpdateNotifyMessage>(
        &context, [this](const auto& message) { told += message.Record->Id + ", "; });
    notify.Init();
    EXPECT_THAT(Waiting(), ElementsAre("CardAsk", "ShutDown"));

    notify.PrepareForRestart();
    Push({{"BankHeist", heist}});
    // The journal was pushed first, yet the inventory is told first, because listeners run by kind
    // and not by arrival. The heist waits for the next Init(), although its listener is still
    // registered.
    EXPECT_EQ(told, "inventory,  None, a, ");
    notify.Init();
    EXPECT_EQ(told, "inventory,  None, a, MoneyItemTemplate 500, MoneyItemTemplate 1, ");
    EXPECT_THAT(Waiting(), ElementsAre("CardAsk", "ShutDown"));
}

TEST_F(GameNotifyTest, AFailureKeepsOnlyItsOwnMessage)
{
    notify.Init();
    NoteLosses();
    notify.Handle<ShutDownNotifyMessage>(&context, [this](const auto& message) {
        if (message.ItemKey == "bad")
            throw std::runtime_error("no such house");
        told += message.ItemKey + ", ";
    });
    // Two of the five aren't told: the one whose listener throws and the one whose payload is a
    // number. A single ShutDown stays, and Waiting() shows kinds, not which of the two it is.
    Push({{"ShutDown", R"({"ItemKey":"a"})"}, {"ShutDown", R"({"ItemKey":"bad"})"},
        {"ShutDown", R"({"ItemKey":"b"})"}, {"BankHeist", heist}, {"ShutDown", "5"}});
    EXPECT_EQ(told, "MoneyItemTemplate 500, MoneyItemTemplate 1, a, b, "); // in the order of the kinds
    EXPECT_THAT(Waiting(), ElementsAre("ShutDown"));
}

TEST_F(GameNotifyTest, WhatAFetchedStateHoldsIsNotAppliedAgain)
{
    notify.Init();
    NoteLosses();
    notify.OnStatesFetch();
    int64_t now = 1714979289;
    std::string chest = R"({"DeveloperPayload":{"Type":25,"ChestKey":"wood"}})";
    // Both pushes date from one second before the fetch, first in seconds and then in
    // milliseconds. The heist and the inventory listener are passed over, but ON_INVENTORY_UPDATE
    // still fires, and the messages leave the container.
    Push({{"BankHeist", heist}, {"InventoryUpdate", chest}}, now - 1);
    Push({{"InventoryUpdate", chest}}, (now - 1) * 1000);
    EXPECT_EQ(told, "ChestOpenPayload ChestOpen, ChestOpenPayload ChestOpen, ");
    EXPECT_THAT(Waiting(), IsEmpty());
    told.clear();
    Push({{"InventoryUpdate", R"({"DeveloperPayload":"{\"Type\":25}"})"}}); // as text
    EXPECT_EQ(std::exchange(told, {}), "inventory, ChestOpenPayload ChestOpen, ");
    // A message from the very second of the fetch is applied, and so is one with the timestamp 0
    // that Push() gives by default.
    Push({{"InventoryUpdate", chest}}, now);
    Push({{"InventoryUpdate", R"({"DeveloperPayload":{"Type":18}})"}});
    EXPECT_EQ(told, "inventory, ChestOpenPayload ChestOpen, inventory, RpcPayload ExperienceCustomGroup, ");
}

TEST_F(GameNotifyTest, TellsOfNewSettings)
{
    notify.Init();
    notify.SETTINGS_CHANGED.Add(&context, [this] { told += "changed"; });
    Push({{"settings", R"({"Scopes":[]})"}});
    EXPECT_EQ(told, "");
    notify.OnSettingsFetch();
    Push({{"settings", R"({"Scopes":["tarvo.profile.gifts"]})"}}, 1714979288); // they are here already
    EXPECT_EQ(told, "");
    // The same settings count as new when they come without a timestamp.
    Push({{"settings", R"({"Scopes":["tarvo.profile.gifts"]})"}});
    EXPECT_EQ(told, "changed");
}
