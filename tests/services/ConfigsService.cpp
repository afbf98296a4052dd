/*
 * Plays a server of remote configurations whose replies are put together as JSON text. The
 * constructor prepares the window queue and the shop's entry; Answer reads the public fields anew
 * for each request, so a change to them shows in the next reply. The client sends the version it
 * has as "c", and only a client with another version than 7 gets the full list. AnswerWith
 * bypasses all this for one reply. Values are pasted in as they are, so each must be valid JSON
 * already.
 */
#include "services/ConfigsService.h"

#include "engine/assets/Assets.h"
#include "game/queue/QueueSettings.h"
#include "sdk/remoteconfigs/RuntimeConfig.h"

namespace ZandorraSDK {

// Offers that come by themselves, and those in place of the shop that the game opens offline.
static constexpr const char* offerGroups = R"([
    {"Key": "Offers", "Triggers": [{"Trigger": "Board", "Limit": 1, "Cooldown": 3}], "UseTurnabout": true,
        "Windows": [
            {"Key": "Pack", "Window": "OfferStarterSpecialPackPopup", "OfferPlacement": "MainScreen", "Limit": 1},
            {"Key": "Choice", "Window": "ChooseOneOfferWindow", "OfferPlacement": "MainScreen", "Limit": 1},
            {"Key": "Chain", "Window": "EndlessOfferWindow", "OfferPlacement": "MainScreen", "Limit": 1},
            {"Key": "Task", "Window": "OfferTaskPopup", "OfferPlacement": "MainScreen", "Limit": 1}]},
    {"Key": "OffersNoDice", "Triggers": [{"Trigger": "NoDice"}], "Windows": [
        {"Key": "Dice", "Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"},
        {"Key": "Shop", "Window": "ShopWindow", "AddIfQueueIsEmpty": true}]},
    {"Key": "OffersNoMoney", "Triggers": [{"Trigger": "NoMoney"}], "Windows": [
        {"Key": "Money", "Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noMoney"},
        {"Key": "Shop", "Window": "ShopWindow", "AddIfQueueIsEmpty": true}]}])";

// Reads the queue settings, puts the groups above into them and writes them back as JSON. A group
// with the same key is removed first, so that the one from above replaces it instead of standing
// beside it; the new groups end up last in the list.
static std::string AddOffers(const std::string& queue)
{
    auto settings = FromJson<Game::QueueSettings>(queue);
    for (auto& group : FromJson<List<Nested<Game::QueueGroupSettings>>>(offerGroups)) {
        settings.Groups.RemoveWhere([&](const auto& old) { return old->Key == group->Key; });
        settings.Groups.push_back(group);
    }
    return ToJson(settings);
}

// WindowQueue starts with the game's own queue plus the offers and may be changed later, while
// _shopConfig is const and fixes the choice of database for good. In these format strings doubled
// braces stand for single ones, and the bool is printed as true or false, which is valid JSON.
ConfigsService::ConfigsService(bool isShopDatabase)
    : WindowQueue(AddOffers(Assets::Load<TextAsset>("JSON/WindowQueueSettings")->text)),
      _shopConfig(fmt::format(R"({{"scope":"config","field":"iap_params","value":
          {{"DbContainer":{},"SendTestPurchasesAnalytics":true,"SendErrorAnalytics":true}}}})",
          isShopDatabase))
{}

// Each place offers an advertisement for a reward every half hour, and four a day. Others come by themselves,
// at most every ten minutes and three in a session, to players with so much experience.
static std::string AdConfigs(int32_t experience)
{
    // The first entry has no comma in front and each added one brings its own, so the result can
    // be put into a JSON array as it is.
    std::string configs =
        R"({"scope":"config","field":"ads","value":{"UnlockExperience":1,"IsJwtEnabled":true,
        "IsChainJwtEnabled":true,"InterstitialIdleTime":120,"InterstitialFallbackPlacement":"Anywhere",
        "RewardedAdUnitsAndroid":[{"GroupKey":"all","AdUnits":["rewarded"]}],
        "InterstitialAdUnitsAndroid":[{"GroupKey":"all","AdUnits":["interstitial"]}]}})";
    // Filters and limits are arguments, not format strings, so their braces arrive unchanged. Each
    // placement gets an entry of its own with the same limits.
    auto add = [&](std::string_view filters, std::string_view limits,
                   std::initializer_list<const char*> placements) {
        for (const char* placement : placements)
            configs += fmt::format(R"(,{{"scope":"admonetization","field":"{}","value":[{{"adunit":"all",
                "filters":{},"custom_field":"everybody","settings":{},
                "mediation":[{{"mediator":"fake","ratio":1}}]}}]}})",
                placement, filters, limits);
    };
    add("{}", R"({"cooldown":30,"imp_per_day":4,"imp_per_session":4})",
        {"shop", "noDiceAds", "AdsNoDice", "AdsNoMoney", "BoardReward", "BoardRewardIcon", "BoardRewardPopup",
            "AdsShutDown", "AdsBankHeist", "AdsCityUpgrade", "AdsSpinWheel", "AdsThimbles"});
    // This text is a format string, so its braces are doubled: 10 gives {"plr_exp":{"$gte":10}},
    // and 0 lets in players without experience.
    add(fmt::format(R"({{"plr_exp":{{"$gte":{}}}}})", experience),
        R"({"cooldown":10,"imp_per_day":50,"imp_per_session":3})", {"Anywhere"});
    return configs;
}

// The scope and key get their quotes here, but the value doesn't: "20" arrives as a number, and a
// string has to bring its own quotes.
void ConfigsService::AnswerWith(const char* scope, const char* key, const std::string& value)
{
    Server.Answer(
        {200, fmt::format(R"({{"configs":[{{"scope":"{}","field":"{}","value":{}}}]}})", scope, key, value)});
}

// The game must have asked at least once, with a JSON body, or there is no last request to read.
Map<String, Json> ConfigsService::LastQuestion() const
{
    return FromJson<Map<String, Json>>(Server.Requests().back().body);
}

LocalServer::Reply ConfigsService::Answer(const LocalServer::Request& request) const
{
    if (request.method != "POST" || request.path != "/v2")
        return {.status = 404, .body = "{}"};
    auto question = FromJson<Map<String, Json>>(request.body);
    // The reply below names its version as 7. A client that sends this back already has the long
    // list and gets only the shop's entry, the A/B group and the segment.
    bool isKnown = question["c"].As<uint64_t>() == 7;
    // The text starts with a comma because it follows _shopConfig in the array. The placeholders
    // are filled by position, so a new one needs its argument at the same place in the list at the
    // end. SwitchedOff lands inside quotes as a feature's name; the analytics values and
    // WindowQueue land as bare JSON.
    std::string configs = fmt::format(R"(,
        {},
        {{"scope":"config","field":"feature_available","value":{{"Tutorial":{},"{}":false}}}},
        {{"scope":"config","field":"tutorial_config","value":{{"ExperienceForStarsTutorial":10,
            "HelperBoardDelay":2,"HelperMetaDelay":2,"TutorialMetaExperience":40}}}},
        {{"scope":"config","field":"price","value":10}},
        {{"scope":"config","field":"game_params","value":{{"DiceStats":[{{"Period":7,
            "DiceParamName":"dice_7d","FreeDiceParamName":"free_dice_7d","TotalParamName":"all_dice_7d"}}]}}}},
        {{"scope":"config","field":"analytics","value":{}}},
        {{"scope":"config","field":"external_analytics","value":{}}},
        {{"scope":"config","field":"rate_us",
            "value":{{"District":10,"DelaySeconds":86400,"MaxShowCount":3,"MinStoreRating":4}}}},
        {{"scope":"config","field":"friends_settings","value":{{"LeaderboardRecordsPerPage":20,
            "LeaderboardRecordsMax":200,"SuggestedFeriendsCount":5,"RequestsCount":10,
            "AttackFriendsCount":10,"AttackRevengeCount":10}}}},
        {{"scope":"config","field":"rpc",
            "value":{{"RetryLimit":{},"BatchLimit":10,"UseGameSettingsCaching":true}}}},
        {{"scope":"config","field":"trigger_offer_placements","value":{{
            "NoDiceClosed":"Special","NoMoneyClosed":"Special",
            "DistrictCompleted":[{{"DistrictFrom":1,"DistrictTo":999,"Placement":"Special"}}],
            "Experience":[{{"ExperienceFrom":8,"ExperienceTo":8,"Placement":"Special"}}]}}}},
        {{"scope":"config","field":"windows_queue_config","value":{}}})",
        AdConfigs(HasTutorials ? 10 : 0), HasTutorials, SwitchedOff, Analytics, ExternalAnalytics, RetryLimit,
        WindowQueue);
    return {.body = fmt::format(R"({{"f":0,"c":7,"configs":[{}{}],
        "ab":{{"id":3,"key":"PRICES","gid":12,"g":"B","u":0,"v":{{"price":20}}}},
        "s":{{"n":5,"l":[{{"id":"rich","v":1,"f":{{"cash":{{"$gte":1000}}}}}}]}}}})",
                _shopConfig, isKnown ? "" : configs)};
}

}
