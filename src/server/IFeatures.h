/*
 * Names the parts of the game that can be switched and answers whether one is on. Callers ask
 * IsAvailable, which copes with a missing IFeatures.
 */
#pragma once

#include "base/Enum.h"
#include "framework/context/Inject.h"

namespace Game {

ENUM(FeatureType,
    (None),
    (AutoPlay),
    (Collections),
    (Calendar),
    (DailyTasks),
    (Multiplier),
    (PushNotifications),
    (Tutorial),
    (MilestoneCheckPoints),
    (Tourneys),
    (Friends),
    (FBAvatars),
    (Ads),
    (ShopMainIcon),
    (OfferTask),
    (Boosters),
    (ChainOffers),
    (SpyHunt),
    (Referrals),
    (ChainProgressOffers),
    (ChallengeTasks),
    (PiggyPath),
    (Thimbles),
    (Stamps));

// Which parts of the game are switched on from outside. Without it all are.
class IFeatures {
public:
    virtual ~IFeatures() = default;
    virtual bool IsFeatureAvailableRemote(FeatureType feature) const = 0;
};

inline bool IsAvailable(const Inject<IFeatures>& features, FeatureType feature)
{
    // The order matters: None passes without asking anybody, and the null test must come before
    // the call through the pointer.
    return feature == FeatureType::None || !features || features->IsFeatureAvailableRemote(feature);
}

}
