/*
 * Sets up the local services and joins them, so that what happens in one reaches the others. The
 * constructor stocks the shop, hands it to the game and connects the events: purchases, progress
 * of offers and messages of game and race go out through push, throws bring points in the race,
 * and what the race pays goes to the game. Then the friend list, the profiles and the ladders get
 * the same invented players. Settings gathers the addresses of all this for the game.
 */
#include "services/LocalServices.h"

#include "clients/profile/NotifyMessages.h"
#include "engine/platform/App.h"
#include "server/GrantedPurchases.h"

namespace Game {

// What comes with the game, and a chain with a card that only an advertisement opens. Without a connection
// nobody could get past that.
static OfferResponseData GetCatalogue()
{
    OfferResponseData catalogue = SampleShop::ReadCatalogue();
    // The three offers and the chain's settings all name the placement Cinema, so a new name has
    // to go into all four.
    auto more = FromJson<OfferResponseData>(R"({
        "off": [
            {"key": "cinema_free", "pri": 1, "pla": ["Cinema"], "ent": [{"id": "Income", "num": 2}]},
            {"key": "cinema_ad", "pri": 2, "pla": ["Cinema"], "ent": [{"id": "Income", "num": 5}],
                "pk": {"key": "ad", "id": "ad", "flg": 16}},
            {"key": "cinema_dice", "pri": 3, "pla": ["Cinema"], "ent": [{"id": "Dice", "num": 10}]}],
        "log": [{"typ": 9, "key": "cinema", "dat": {"hash": "1", "con": [{"key": "all", "cfg": {
            "ui": {"Title": "OFFER_CHAIN", "Description": "OFFER_CHAIN_DESCRIPTION", "IconImage": "icon_ticket"},
            "priority": 0, "placements": ["MainScreenTrigger", "MainScreen"], "duration": 86400,
            "placement": "Cinema"}}]}}]})");
    catalogue.offers.Append(more.offers);
    catalogue.customLogicDatas.Append(more.customLogicDatas);
    // Gives the catalogue another nonce than the sample's, as its contents differ too.
    ++catalogue.nonce;
    return catalogue;
}

LocalServices::LocalServices(AccountService::Mail mail, bool isShopDatabase)
    : accounts(std::move(mail)),
      configs(isShopDatabase)
{
    shop.Restock(GetCatalogue());
    game.SetShop(shop);
    shop.Grant = [this](const SampleOrder& order) {
        Push(Profile::OfferPurchasedNotifyMessage{.Purchase = ToPurchase(order)});
    };
    shop.Change([this](SampleShop& shop) {
        shop.PROGRESSED.Add(&game, [this](int64_t, const OfferProgressNotifyEvent& event) {
            push.Push({{.Scope = "offers.logic", .Type = "progress", .Payload = Json::Of(event)}});
        });
    });
    game.PUSHED.Add(&game, [this](const NotifyMessage& message) { push.Push({message}); });
    game.THROWN.Add(&race, [this](const auto& events, const auto& roll) {
        race.AddPoints(events, roll.Multiplier, roll.DeveloperPayload);
    });
    race.PUSHED.Add(&race, [this](const NotifyMessage& message) { push.Push({message}); });
    race.PAID.Add(&game, &GameServices::Give);
    AddPlayers();
}

// Adds 199 players to the ladders. Some of them are the player's friends, or want to be. Nobody bears the
// player's name, which can only have letters and digits.
void LocalServices::AddPlayers()
{
    constexpr const char* names[] = {"Bruno", "Mimi", "Kwame", "Tom", "Yuki", "Lola", "Ravi", "Ines", "Otto",
        "Zola", "Pavel", "Nora", "Hugo", "Amara", "Finn", "Greta", "Luis", "Suri", "Emil", "Thea"};
    constexpr int32_t count = 200, friendCount = 29, requestCount = 2, suggestionCount = 5;
    // The player is "1" and the others begin at 1001, so no id comes twice. His 100 points leave
    // 39 of them above him, as 4000 / 39 is 102, and the 40th has just as many.
    ladders.SetScore("1", 100);
    friends.Code = "482193057316";
    // Starts at 1, as the experience is divided by i. Number 21 is called Mimi B: 21 % 20 is 1,
    // and 21 / 20 moves on to the second letter. The last letter is J, and no name comes twice.
    for (int32_t i = 1; i < count; ++i) {
        FriendInfo player{.UID = 1000 + i,
            .Name = fmt::format("{} {}", names[i % std::ssize(names)], char('A' + i / std::ssize(names))),
            .Avatar = fmt::format("avatar_{:03}", 1 + i % 7),
            .Experience = 4000 / i};
        // 37 and 200 have no common divisor, so each number from 1 to 199 comes once: 1 to 29 are
        // friends, 30 and 31 requests, 32 to 36 recommendations. Player 11 has 407 % 200 = 7 and
        // is a friend.
        int32_t known = i * 37 % count; // so that friends are everywhere
        friends.Add(known <= friendCount                                    ? "friends"
                    : known <= friendCount + requestCount                   ? "requests"
                    : known <= friendCount + requestCount + suggestionCount ? "recommendations"
                                                                            : "strangers",
            player);
        profiles.Add(player.UID, player.Name, player.Avatar);
        ladders.SetScore(std::to_string(player.UID), player.Experience);
    }
}

// Attachments and Support both lead to the help desk, which takes uploads under /attach/ itself.
LocalSettings LocalServices::Settings() const
{
    return {.ContentUrl = content.Url(),
        .Test = {.Account = accounts.Url(),
                .Analytics = analytics.Url(),
                .Attachments = helpDesk.Url(),
                .Configs = configs.Url(),
                .Friends = friends.Url(),
                .Hub = push.HubUrl(),
                .Leaderboards = ladders.Url(),
                .Logs = logs.Url(),
                .Notifications = tokens.Url(),
                .Notify = push.Url(),
                .Profiles = profiles.Url(),
                .Realtime = realtime.Url(),
                .Shop = shop.Url(),
                .Support = helpDesk.Url(),
                .Tourneys = race.Url()},
        .TimeServers = {time.Address()},
        .IsServerLogEnabled = true,
        .Rpc = game.Settings(),
        .PictureUrl = "https://127.0.0.1:1",
        .Overrides = {{App::Build().version, "DEVELOP"}}};
}

}
