/*
 * Ties the experience rules to the settings, the board, the dice and the server. OnBegin picks the
 * levels of the player's segment and hands them to the rules, which report back through events.
 * Changed items and what they grant collect in _reached until OnStateChanged empties it, sending
 * each level to the window queue or paying it at once. Groups with a requirement of their own are
 * opened only while that list is empty.
 */
#include "game/experience/PlayerExperienceManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "game/OrEmpty.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/GameItemsManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

// Levels that nobody is told of, unless the settings name others.
static const List<String> invisibleItemGroups{
    "Multiplier", "PushNotifications", "MilestoneCheckPoints", "Tourneys"};

void PlayerExperienceManager::Initialize()
{
    StateKeeper::Initialize();
    _rules.SetEventBus(_play->ClientEvents);
    _rules.ITEM_CHANGED.Add(this, &PlayerExperienceManager::OnItemChanged);
    // The items go to the level that was added last, so ITEM_CHANGED has to be raised for a level
    // before its ITEMS_GRANTED.
    _rules.ITEMS_GRANTED.Add(
        this, [this](const List<ItemDefinition>& items) { _reached.back().Items = _items->Owe(items); });
    _rules.CHANGED.Add(this, &PlayerExperienceManager::OnStateChanged);
    _dices->CHANGE_STATE.Add(this, &PlayerExperienceManager::TryOpenCustomGroups);
    _segmentation->COLLECT_FIELDS.Add(
        this, [this](CustomFields& fields) { fields.Put("plr_exp", Newest().Experience); });
}

void PlayerExperienceManager::OnBegin(State newest)
{
    const Profile::CommonSegmentDto& segment = OrEmpty(_segments->GetProfileSegment());
    // Only a null list falls back to the default. An empty one from the settings counts, and then
    // no group is hidden.
    _invisibleGroups =
        segment.InvisibleProfileGroups.IsNull() ? invisibleItemGroups : segment.InvisibleProfileGroups;
    _levels = _settings->Get<Profile::ExperienceScopeDto>().Items;
    _levels.RemoveWhere(
        [&](const ExperienceLevel& level) { return !segment.ExperienceKeys.Contains(level.Key); });
    for (ExperienceLevel& level : _levels) { // those without texts of their own have those of their group
        auto& info = level.Info.Edit();
        if (info.Name.empty())
            info.Name = level.GroupKey;
        if (info.Description.empty())
            info.Description = level.GroupKey + "_description";
    }
    _boardRules.Cells.SetData(_settings->Get<Board::RuleCellScopeDto>().Items);
    _boardRules.Dices.SetData(_settings->Get<Board::RuleDiceScopeDto>().Items);
    _boardRules.Shields.SetData(_settings->Get<Board::RuleShieldScopeDto>().Items);
    _boardRules.SpyHunts.SetData(_settings->Get<Board::RuleSpyHuntScopeDto>().Items);

    // Read before newest is moved into the rules.
    int32_t experience = newest.Experience;
    _rules.Init(_levels, std::move(newest));
    _rules.SetExperience(experience); // the points may be enough for levels that are new in the settings
    // GetNextLevel, GetExperienceProgress and SkillsManager::GetSkills rely on this order. Levels
    // with equal points keep the order they had in the settings.
    std::ranges::stable_sort(_levels, {}, &ExperienceLevel::Points);
}

// --- What a level brings

void PlayerExperienceManager::OnItemChanged(const Nested<ItemState>& old, const ItemState& item)
{
    const ExperienceLevel* level = FindFirst(_levels, [&](const ExperienceLevel& level) {
        return level.GroupKey == item.GroupKey && level.Level == item.Level;
    });
    _reached.push_back({.Level = *level});
    if (HasBegun())
        RULES_CHANGED.Invoke(level->Type);
    CHANGE_ITEM_STATE.Invoke(old, item);
}

void PlayerExperienceManager::OnStateChanged()
{
    Changed();
    // The list is emptied before the loop, so that levels reached during it start a new one and
    // the call of TryOpenCustomGroups below isn't held back by those handled here.
    for (ExperienceUpgradePopupData& popup : std::exchange(_reached, {})) {
        if (!HasBegun())
            continue; // what it pays is owed, and will be paid in a moment
        if (IsVisible(popup.Level))
            _queue->TryShowInQueue(std::move(popup));
        else
            _owed->Pay(popup.Items);
    }
    TryOpenCustomGroups();
}

void PlayerExperienceManager::TryOpenCustomGroups()
{
    if (!HasBegun() || !_reached.empty()) // this is tried again when the player has been told of those
        return;
    for (const ExperienceLevel& level : _levels) {
        // Both amounts must be there. If a level asks for 40 points and 500 dice, 45 points with
        // 480 dice don't open it; the next CHANGE_STATE of the dice brings another try.
        bool isReached = level.CustomRequirement && level.Points <= GetExperience() &&
                         level.CustomRequirement->Dices <= _dices->Amount();
        if (isReached && _rules.OpenCustomGroup(level.GroupKey))
            _profileServer->OpenExperienceCustomGroup(level.GroupKey);
    }
}

List<String> PlayerExperienceManager::GetConfigKeys() const
{
    List<String> keys;
    for (const ItemState& item : GetState()->Items)
        keys.push_back(item.ConfigKey);
    return keys;
}

// --- What the player sees of it

const ExperienceLevel* PlayerExperienceManager::GetNextLevel() const
{
    return FindFirst(_levels,
        [this](const ExperienceLevel& level) { return IsVisible(level) && level.Points > GetExperience(); });
}

float PlayerExperienceManager::GetExperienceProgress() const
{
    const ExperienceLevel* next = GetNextLevel();
    if (!next)
        return 1;
    // With visible levels at 10 and 30 points, a player with 15 gets (15 - 10) / (30 - 10) = 0.25.
    // Hidden levels don't count, and before the first visible level the way starts at 0.
    int32_t last = 0;
    for (const ExperienceLevel& level : _levels) {
        if (IsVisible(level) && level.Points <= GetExperience())
            last = level.Points;
    }
    return float(GetExperience() - last) / float(next->Points - last);
}

}
