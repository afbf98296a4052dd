/*
 * Holds the setting scopes of three services as constants, one namespace for each service. The
 * strings are what counts outside the program, so a constant can be renamed freely but its text
 * can't. Common and CommonSegments exist in all three namespaces with different texts, so name
 * them with their namespace. A scope given to a GetSettings endpoint goes into the address as it
 * stands: "tarvo.board.common" becomes Settings/tarvo.board.common?hash=... A question mark in a
 * name would therefore cut it short.
 */
#pragma once

// The names by which the services know the scopes of their settings.
namespace Shared::Board::Scopes {

constexpr std::string_view Common = "tarvo.board.common";
constexpr std::string_view CommonSegments = "tarvo.board.common.segments";
constexpr std::string_view EngineCells = "tarvo.board.engine.cells";
constexpr std::string_view EngineStars = "tarvo.board.engine.stars";
constexpr std::string_view EngineShields = "tarvo.board.engine.shields";
// The text can't be derived from the constant's capitals: SpyHunts is one word, "spyhunts", while
// EventPoints is split into "event.points".
constexpr std::string_view EngineSpyHunts = "tarvo.board.engine.spyhunts";
constexpr std::string_view EnginePredefined = "tarvo.board.engine.predefined";
// This text is also the beginning of the next one, so scopes have to be compared whole, not by
// prefix.
constexpr std::string_view EngineEventPoints = "tarvo.board.engine.event.points";
constexpr std::string_view EngineEventPointsVisual = "tarvo.board.engine.event.points.visual";
constexpr std::string_view EngineBoosters = "tarvo.board.engine.boosters";
// Cells, shields and spyhunts appear under both "engine" and "rule". These are separate scopes,
// and mixing them up still compiles.
constexpr std::string_view RuleCells = "tarvo.board.rule.cells";
constexpr std::string_view RuleDices = "tarvo.board.rule.dices";
constexpr std::string_view RuleShields = "tarvo.board.rule.shields";
constexpr std::string_view RuleSpyHunts = "tarvo.board.rule.spyhunts";

}

namespace Shared::City::Scopes {

constexpr std::string_view Common = "tarvo.city.common";
constexpr std::string_view CommonSegments = "tarvo.city.common.segments";
constexpr std::string_view Districts = "tarvo.city.districts";
constexpr std::string_view Upgrades = "tarvo.city.upgrades";
constexpr std::string_view Visuals = "tarvo.city.visuals";

}

namespace Shared::Profile::Scopes {

constexpr std::string_view SharedIncomes = "tarvo.shared.incomes"; // the other services have it, too
constexpr std::string_view Common = "tarvo.profile.common";
constexpr std::string_view CommonSegments = "tarvo.profile.common.segments";
constexpr std::string_view Experience = "tarvo.profile.experience";
// The constants say Card, the texts "cards".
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
// Unlike Common and CardCollections, this one has no partner without ".segments" here.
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
// Here "event" is singular and comes first, whereas the scopes above such as "boosters.events" end
// in the plural.
constexpr std::string_view EventContainers = "tarvo.profile.event.containers";
constexpr std::string_view EventResources = "tarvo.profile.event.resources";

}
