#pragma once

#include "base/Enum.h"

namespace ZandorraSDK {

// What a line of the log is about. Configurations name the channels; a new one goes to the end.
ENUM(LogChannel, (AbTesting), (Bundles), (AdjustAnalytics), (Ads), (Audio), (BackOfficeAnalytics), (Board),
    (Boosters), (City), (Core), (ChallengeTasks), (Engine), (Game), (Inventory), (Localization), (Log), (Net),
    (NetHeaders), (Output), (Purchase), (PushNotifications), (SafeOneListener), (Segmentation),
    (ServerOutput), (State), (Store), (Tourneys), (Transactions), (Tutorial), (UI), (Vibration), (Zandorra),
    (Playgama), (ProductAnalytics), (Xsolla), (ZandorraStore), (ZandorraBridge));

}
