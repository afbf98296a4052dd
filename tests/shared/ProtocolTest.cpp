/*
 * Checks that messages keep the concrete type of what they carry. A signed booster must come back
 * as the same text, and an inventory answer must lead to the item template inside it.
 */
#include "shared/Protocol.h"
#include "shared/Boosters.h"

#include <gtest/gtest.h>

using namespace Shared;

TEST(Protocol, KeepsKindsAndSignatures)
{
    std::string text =
        R"({"Booster":{"$type":"BoardMoneyBooster","BoosterId":"1","BoosterKey":"money",)"
        R"("EventKey":null,"StartsAt":"2024-05-01T00:00:00Z","ExpiresAt":"2024-05-02T00:00:00Z",)"
        R"("Multiplier":1.5},"Signature":"AQID"})";
    auto booster = FromJson<SignedBooster>(text);
    // The search passes over null entries and picks by type. Without a match it returns null.
    EXPECT_EQ(FindBooster<BoardMoneyBooster>({nullptr, *booster.Booster})->Multiplier, 1.5);
    EXPECT_EQ(FindBooster<CardPackBooster>({*booster.Booster}), nullptr);
    EXPECT_EQ(ToJson(booster), text);
}

TEST(Protocol, TellsWhatAnInventoryHolds)
{
    // The names here begin with small letters, yet fill the same fields. A part that is left out
    // stays null.
    auto response = FromJson<InventoryDeltaResponse>(R"({"creditDelta":{"inventoryDelta":[
        {"item":{"$type":"BoosterItemDto","template":{"boosterKey":"x2"}},"state":1,"deltaValue":2}]}})");
    EXPECT_TRUE(response.DebitDelta.IsNull());
    EXPECT_EQ(AsTemplate(response.CreditDelta->InventoryDelta[0].Item),
        Item(BoosterItemTemplate{.BoosterKey = "x2"}));
}
