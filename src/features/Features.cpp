/*
 * Holds the installers of the features and runs them in the order of the list, on the same game
 * context.
 */
#include "features/Features.h"

#include "features/analytics/Analytics.h"
#include "features/calendar/Calendar.h"
#include "features/cards/Cards.h"
#include "features/challenges/Challenges.h"
#include "features/friends/Friends.h"
#include "features/gifts/Gifts.h"
#include "features/journal/Journal.h"
#include "features/missions/Missions.h"
#include "features/piggypath/PiggyPath.h"
#include "features/stampclub/StampClub.h"
#include "features/thimbles/Thimbles.h"
#include "features/tournament/Tournament.h"
#include "features/tutorial/Tutorials.h"

namespace Game {

// Between the first and the last entry, whose places matter, the names are alphabetical. The list
// is filled while the program starts, so static initializers in other files must not read it.
const std::vector<InstallFeature> allFeatures = {
    InstallTutorials, // others listen to it from their beginning
    InstallCalendar,
    InstallCards,
    InstallChallenges,
    InstallFriends,
    InstallGifts,
    InstallJournal,
    InstallMissions,
    InstallPiggyPath,
    InstallStampClub,
    InstallThimbles,
    InstallTournament,
    InstallAnalytics, // tells what all others have made of an event
};

void FeaturesExtension::Extend(IContext& game)
{
    for (InstallFeature install : allFeatures)
        install(game);
}

}
