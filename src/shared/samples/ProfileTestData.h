/*
 * Declares the makers of sample levels, chests and check points, each feature in a namespace of
 * its own, and each function returning a new value.
 */
#pragma once

#include "shared/profile/CheckPoints.h"
#include "shared/profile/Chests.h"
#include "shared/profile/Experience.h"

// Settings of the profile's features, for tools and tests.
namespace Shared::Samples {

namespace ProfileExperienceTestData {
List<Profile::ProfileExperienceItemDto> GetData();
}

namespace ChestTestData {
Profile::ChestScopeDto GetChestScope();
}

namespace CheckPointsTestData {
List<Profile::MilestoneCheckPointDto> GetCheckPoints();
Profile::MilestoneCheckPointTargetsDto GetTargets();
}

}
