/*
 * Holds the names under which settings are asked for, as text that has to match the service letter
 * for letter. `SettingsV1Client` pairs these constants with the record that describes each scope's
 * contents. The views point at string literals, which live as long as the program, so they can be
 * kept and passed on freely.
 */
#pragma once

// The settings scopes that the profile service serves.
namespace Shared::Profile::Scopes {

// The only name here that lies outside the profile's own prefix, so code can't assume that prefix
// for all scopes.
constexpr std::string_view SharedIncomes = "tarvo.shared.incomes";
constexpr std::string_view Common = "tarvo.profile.common";
// Begins with the whole text of `Common` but is a scope of its own. Names have to be compared in
// full, since a search by prefix would find both. The same goes for the card collections, daily
// missions, skins and boosters.
constexpr std::string_view CommonSegments = "tarvo.profile.common.segments";
constexpr std::string_view Experience = "tarvo.profile.experience";
constexpr std::string_view CardCollectionsSegments = "tarvo.profile.cards.collections.segments";
constexpr std::string_view CardCollections = "tarvo.profile.cards.collections";
constexpr std::string_view CardPacks = "tarvo.profile.cards.packs";
constexpr std::string_view CardSets = "tarvo.profile.cards.sets";
constexpr std::string_view CardChances = "tarvo.profile.cards.chances";
constexpr std::string_view CardRepeats = "tarvo.profile.cards.repeats";
constexpr std::string_view DailyMissions = "tarvo.profile.daily.missions";
constexpr std::string_view DailyMissionsSets = "tarvo.profile.daily.missions.sets";
constexpr std::string_view DailyMissionsPools = "tarvo.profile.daily.missions.pools";
constexpr std::string_view WeeklyMissions = "tarvo.profile.weekly.missions";
constexpr std::string_view CalendarDays = "tarvo.profile.calendar.days";
constexpr std::string_view CalendarRules = "tarvo.profile.calendar.rules";
constexpr std::string_view CalendarTargets = "tarvo.profile.calendar.targets";
// Has only the form with segments, without a shorter scope beside it.
constexpr std::string_view MilestoneCheckPointsSegments = "tarvo.profile.milestone.checkpoints.segments";
constexpr std::string_view Skins = "tarvo.profile.skins";
constexpr std::string_view SkinsRewards = "tarvo.profile.skins.rewards";
constexpr std::string_view Gifts = "tarvo.profile.gifts";
constexpr std::string_view ReferralEngagements = "tarvo.profile.referral.engagements";
constexpr std::string_view ReferralCheckPoints = "tarvo.profile.referral.checkpoints";
constexpr std::string_view Boosters = "tarvo.profile.boosters";
constexpr std::string_view BoostersEvents = "tarvo.profile.boosters.events";
constexpr std::string_view ChallengesEvents = "tarvo.profile.challenges.events";
constexpr std::string_view ThimblesEvents = "tarvo.profile.thimbles.events";
constexpr std::string_view Chests = "tarvo.profile.chests";
constexpr std::string_view AdjustEvents = "tarvo.profile.adjust.events";
constexpr std::string_view MarketingMissions = "tarvo.profile.marketing.missions";
constexpr std::string_view EventContainers = "tarvo.profile.event.containers";
constexpr std::string_view EventResources = "tarvo.profile.event.resources";

}
