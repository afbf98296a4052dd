/*
 * Turns moments of the game into vibrations. A trigger is looked up in the rows, a remote override
 * may replace its type, and after the longer of two delays the type goes to the other Play, which
 * asks the player's setting and drives the device. Initialize only registers for Zandorra's event;
 * the overrides are filled when that arrives, and triggers before it use the types of the rows.
 */
#include "app/audio/VibrationManager.h"

#include "app/kit/ZandorraManager.h"
#include "app/settings/SettingsManager.h"
#include "base/Delay.h"
#include "base/Find.h"
#include "engine/platform/Haptics.h"

namespace Game {

using enum VibrationType;

// What a moment feels like unless an override says otherwise, and the seconds it waits at least.
struct VibrationData {
    VibrationTrigger trigger;
    VibrationType type;
    double delay = 0;
};
// Each trigger has one row. Play looks it up without a branch for a trigger that has none, so a
// new trigger needs a row as well.
static constexpr VibrationData rows[] = {
    {VibrationTrigger::VibrationOn, ImpactLight},
    {VibrationTrigger::BoardPlayClick, ImpactHeavy},
    {VibrationTrigger::BoardDiceFall1, ImpactHeavy},
    {VibrationTrigger::BoardDiceFall2, ImpactMedium},
    {VibrationTrigger::BoardStartAutoMode, ImpactMedium},
    {VibrationTrigger::LawCardAppearing, ImpactHeavy, 0.2},
    {VibrationTrigger::PoliceWindowAppearing, ImpactHeavy},
    {VibrationTrigger::CasinoAppearing, ImpactHeavy},
    {VibrationTrigger::BoardShieldContact, ImpactHeavy},
    {VibrationTrigger::BoardShieldAdded, ImpactMedium},
    {VibrationTrigger::BoardStarsLevelUp, ImpactMedium},
    {VibrationTrigger::BoardStopOnEventScore, ImpactHeavy},
    {VibrationTrigger::AttackDynamiteExplosion, ImpactHeavy, 0.2},
    {VibrationTrigger::AttackDynamiteShield, ImpactHeavy, 0.2},
    {VibrationTrigger::BankHeistBagClick, ImpactSoft},
    {VibrationTrigger::BankHeistSafeOpen, ImpactHeavy},
    {VibrationTrigger::MetaTarvoniUpgrade, SelChanged},
    {VibrationTrigger::ExperienceUpgradeReward, ImpactLight},
    {VibrationTrigger::ExperienceUpgradeNew, ImpactHeavy},
    {VibrationTrigger::ExperienceUpgradeCollectRewards, SelChanged},
    {VibrationTrigger::CollectionsOpenPack, Peek},
    {VibrationTrigger::CollectionsOpenPackCard, ImpactLight},
    {VibrationTrigger::CollectionsPackCollect, SelChanged},
    {VibrationTrigger::CollectionsSetCollect, SelChanged},
    {VibrationTrigger::CollectionsCompleteCollect, SelChanged},
    {VibrationTrigger::CollectionsSafeBuy, SelChanged},
    {VibrationTrigger::CheckpointsEventComplete, NotifySuccess},
    {VibrationTrigger::CalendarCollect, SelChanged},
    {VibrationTrigger::DailyQuestsCheckpointComplete, NotifySuccess},
    {VibrationTrigger::DailyQuestsCollect, SelChanged},
    {VibrationTrigger::RewardWindowCollect, SelChanged},
    {VibrationTrigger::WheelOfFortuneStars, ImpactMedium},
    {VibrationTrigger::WheelOfFortuneSpin, SelChanged},
    {VibrationTrigger::WheelOfFortuneCollision, SelChanged},
    {VibrationTrigger::WheelOfFortuneHighLightReward, ImpactHeavy},
    {VibrationTrigger::TourneyCheckpointComplete, NotifySuccess},
    {VibrationTrigger::TourneyCheckpointRewardsCollect, SelChanged},
    {VibrationTrigger::TourneyPositionRewardsCollect, SelChanged},
    {VibrationTrigger::ShootingGalleryTargetClick, SelChanged},
    {VibrationTrigger::ChallengeMainRewardSelected, NotifySuccess},
    {VibrationTrigger::ChallengeTaskCompleted, ImpactLight},
    {VibrationTrigger::ChallengeMainRewardClaimed, ImpactHeavy},
    {VibrationTrigger::PiggyPassCollectAll, SelChanged},
    {VibrationTrigger::PiggyPassCollectCheckpoint, SelChanged},
};

void VibrationManager::Initialize()
{
    Manager::Initialize();
    _zandorra->INITED.Add(this, &VibrationManager::OnZandorraInited);
    Log::Info(LogChannel::Vibration, "HasVibration = {}", Haptics::HasVibrator());
}

void VibrationManager::OnZandorraInited(bool isReady)
{
    // Without a connection or a "vibration" entry there is no config, and both the setting and the
    // types of the rows stay as they are.
    auto config =
        isReady ? _zandorra->ReadConfig<std::optional<VibrationRemoteConfig>>("vibration") : std::nullopt;
    if (!config)
        return;
    // The result is only logged: the overrides below are taken over whether or not the default
    // was.
    bool isTaken = _settings->SetDefault(Setting::Vibration, config->DefaultValue);
    Log::Info(
        LogChannel::Game, "[UpdateRemoteVibration] Result: {}, value: {}", isTaken, config->DefaultValue);
    for (const VibrationRemoteData& data : config->OverrideData) {
        // A type that the enum doesn't have must not get into the map, because Play uses its
        // number as an index. If a trigger is listed twice, the later entry wins.
        if (IsMember(data.Type))
            _overrides[data.Trigger] = data.Type;
    }
}

void VibrationManager::Play(VibrationTrigger trigger, double delay)
{
    const VibrationData& data = RowOf(rows, trigger, &VibrationData::trigger);
    auto changed = _overrides.find(trigger);
    VibrationType type = changed == _overrides.end() ? data.type : changed->second;
    // The delays don't add up. LawCardAppearing has 0.2 of its own: triggered with 0 it waits 0.2
    // seconds, with 0.5 it waits 0.5.
    delay = std::max(delay, data.delay);
    // The type is settled now and copied into the callback, so an override that arrives during the
    // wait no longer changes it.
    if (delay > 0)
        Delay(this, delay, [=, this] { Play(type); });
    else
        Play(type);
}

void VibrationManager::Play(VibrationType type)
{
    // Asked here, where both ways of playing meet, and only when the delay is over. A player who
    // turns vibration off during the wait feels nothing.
    if (!_settings->IsOn(Setting::Vibration))
        return;
    // Pop, Peek and Nope have calls of their own; the other types differ only in how long the
    // device vibrates.
    switch (type) {
    case Pop:
        return Haptics::Pop();
    case Peek:
        return Haptics::Peek();
    case Nope:
        return Haptics::Nope();
    default:
        // One duration for each type before Pop, in the order of the enum: NotifySuccess has the
        // number 6 and so lasts 35. A type added before Pop needs its duration at the same place
        // here.
        static constexpr int32_t milliseconds[] = {10, 15, 20, 20, 25, 100, 35, 75, 45};
        Haptics::Vibrate(milliseconds[size_t(type)]);
    }
}

}
