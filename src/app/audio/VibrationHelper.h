/*
 * Lets code announce a moment of the game without knowing what makes the device vibrate.
 * TriggerPlay logs the trigger and its delay and hands both to OnTriggerPlay. The handler that
 * LobbyVibrationAction adds there passes them to VibrationManager, which picks the kind of
 * vibration. As long as nothing has been added to the event, a trigger leaves only its line in the
 * log.
 */
#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "framework/log/Log.h"

namespace Game {

// The moments of the game that can be felt. Remote settings name them too.
ENUM(VibrationTrigger, (VibrationOn), (BoardPlayClick), (BoardDiceFall1), (BoardDiceFall2),
    (BoardStartAutoMode), (LawCardAppearing), (PoliceWindowAppearing), (CasinoAppearing),
    (BoardShieldContact), (BoardShieldAdded), (BoardStarsLevelUp), (BoardStopOnEventScore),
    (AttackDynamiteExplosion), (AttackDynamiteShield), (BankHeistBagClick), (BankHeistSafeOpen),
    (MetaTarvoniUpgrade), (ExperienceUpgradeReward), (ExperienceUpgradeNew),
    (ExperienceUpgradeCollectRewards), (CollectionsOpenPack), (CollectionsOpenPackCard),
    (CollectionsPackCollect), (CollectionsSetCollect), (CollectionsCompleteCollect), (CollectionsSafeBuy),
    (CheckpointsEventComplete), (CalendarCollect), (DailyQuestsCheckpointComplete), (DailyQuestsCollect),
    (RewardWindowCollect), (WheelOfFortuneStars), (WheelOfFortuneSpin), (WheelOfFortuneCollision),
    (WheelOfFortuneHighLightReward), (TourneyCheckpointComplete), (TourneyCheckpointRewardsCollect),
    (TourneyPositionRewardsCollect), (ShootingGalleryTargetClick), (ChallengeMainRewardSelected),
    (ChallengeTaskCompleted), (ChallengeMainRewardClaimed), (PiggyPassCollectAll),
    (PiggyPassCollectCheckpoint));

// The same for haptics as AudioHelper for sounds:
//
//     VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall1);
namespace VibrationHelper {

// Inline, so that all sources including this header share one event. With a copy in each, a
// handler would miss what is triggered elsewhere.
inline Event<VibrationTrigger, double> OnTriggerPlay;

// The delay is in seconds. VibrationManager takes it as the least to wait, not as an addition to
// the moment's own delay.
inline void TriggerPlay(VibrationTrigger trigger, double delay = 0)
{
    Log::Info(LogChannel::Vibration, "VibrationHelper.TriggerPlay = {}  delay = {}", NameOf(trigger), delay);
    OnTriggerPlay.Invoke(trigger, delay);
}

}

}
