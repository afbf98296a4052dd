#pragma once

#include "base/Enum.h"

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

}
