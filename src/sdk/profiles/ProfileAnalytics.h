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

// What the backend has worked out about the player.
struct ProfileAnalytics : Record {
    int32_t GameDay = 0; // counts the days on which he has played
    DateTime GameDaySeen;
    Nested<ProfileAnalyticsLastOrder> LastOrder;
    int32_t OrdersCount = 0;
    int32_t RecencyGameDay = 0;
    float TotalUsdSum = 0;

    FIELDS(Record, FIELD(GameDay, "gameDay"), FIELD(GameDaySeen, "seen"), FIELD(LastOrder, "lastOrder"),
        FIELD(OrdersCount, "orders"), FIELD(RecencyGameDay, "recencyGameDay"), FIELD(TotalUsdSum, "usdSum"))
};

}
