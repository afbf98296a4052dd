/*
 * Checks which source analytics is told for a payload, with or without an operation source, and
 * when that source stays empty.
 */
#include "features/analytics/ProductMovementHelper.h"

#include <gtest/gtest.h>

using namespace Game;
using namespace ProductMovementHelper;

TEST(ProductMovementHelperTest, KnowsWhyAPurchaseWasFree)
{
    auto getSource = [](bool isFree, const char* placement, OfferType type) {
        IapPayload payload;
        payload.IsFree = isFree;
        payload.AdsPlacement = placement;
        payload.OfferType = type;
        return GetTriggerSourceId(payload);
    };
    // A paid purchase is "IAP", whatever its placement and offer type say.
    EXPECT_EQ(getSource(false, "AdsNoMoney", OfferType::Endless), "IAP");
    // For a free one a known placement decides first. With none the offer type does, and "shop"
    // with an Ads offer ends at the general answer.
    EXPECT_EQ(getSource(true, "AdsShutDown", OfferType::Default), "AdsAttack");
    EXPECT_EQ(getSource(true, "", OfferType::Endless), "EndlessOfferFreePart");
    EXPECT_EQ(getSource(true, "shop", OfferType::Ads), "OfferFreePart");
}

TEST(ProductMovementHelperTest, WhatTheBoardTellsItselfIsntToldAgain)
{
    EXPECT_EQ(GetTriggerSourceId(BoardPlayPayload(), OperationSource::RollDice), "");
    EXPECT_EQ(GetTriggerSourceId(BoardPlayPayload(), OperationSource::ShutDown), "Attack");
    // An empty payload has to be accepted, too.
    EXPECT_EQ(GetTriggerSourceId(Poly<RpcPayload>()), "");
    EXPECT_EQ(GetTriggerSourceId(CityUpgradePayload()), "");
    // The same payload gets a source as soon as the operation names one.
    EXPECT_EQ(GetTriggerSourceId(CityUpgradePayload(), OperationSource::PlayerLevelup), "PlayerLevelUp");
}
