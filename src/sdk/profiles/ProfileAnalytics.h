#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

struct ProfileAnalyticsLastOrder : Record {
    String Id;
    float Usd = 0;
    int32_t Day = 0; // the player's game day
    DateTime PurchaseAt;

    FIELDS(Record, FIELD(Id, "id"), FIELD(Usd, "usd"), FIELD(Day, "day"), FIELD(PurchaseAt, "at"))
};

// A value that holds for some time.
struct ProfileAnalyticsItem : Record {
    double Value = 0;
    DateTime CreatedAt;
    DateTime ExpiresAt;

    FIELDS(Record, FIELD(Value, "v"), FIELD(CreatedAt, "at"), FIELD(ExpiresAt, "expiresAt"))
};

// What the game itself has told the backend.
struct ProfileClientAnalytics : Record {
    float AdCacheRevenue = 0;
    int32_t AdCacheCount = 0;

    FIELDS(Record, FIELD(AdCacheRevenue, "adCacheRevenue"), FIELD(AdCacheCount, "adCacheCount"))
};

// What the backend has worked out about the player.
struct ProfileAnalytics : Record {
    int32_t GameDay = 0; // counts the days on which the game was played
    DateTime GameDaySeen;
    Nested<ProfileAnalyticsLastOrder> LastOrder;
    int32_t OrdersCount = 0;
    Map<String, ProfileAnalyticsItem> Predictions;
    Map<String, ProfileAnalyticsItem> Ads;
    int32_t Recency = 0;
    int32_t RecencyGameDay = 0;
    float TotalUsdSum = 0;
    float AdRevenue = 0; // of the advertisements that were watched
    int32_t AdCount = 0;
    ProfileClientAnalytics Client;

    FIELDS(Record, FIELD(GameDay, "gameDay"), FIELD(GameDaySeen, "seen"), FIELD(LastOrder, "lastOrder"),
        FIELD(OrdersCount, "orders"), FIELD(Predictions, "predictions"), FIELD(Ads, "ads"),
        FIELD(Recency, "recency"), FIELD(RecencyGameDay, "recencyGameDay"), FIELD(TotalUsdSum, "usdSum"),
        FIELD(AdRevenue, "adRevenue"), FIELD(AdCount, "adCount"), FIELD(Client, "client"))
};

}
