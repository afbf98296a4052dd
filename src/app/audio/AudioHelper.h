/*
 * Carries sound requests from game code to listeners through two events, so that callers need
 * neither the audio manager nor the names of sounds. A caller uses TriggerPlay or TriggerStop,
 * these invoke the event, and a listener can hand the trigger to AudioConfig, whose table turns it
 * into sounds. A trigger added to the enum therefore needs a row in that table.
 */
#pragma once

#include "base/Enum.h"
#include "base/Event.h"

namespace Game {

// The moments of the game that can be heard.
ENUM(AudioTrigger, (BoardPlayClick), (BoardDiceThrow), (BoardFigureMove), (BoardFigureMoveBegin),
    (BoardFigureMoveEnd), (BoardFigureMovePolice), (BoardFigureMoveStart), (BoardMoneyAdded),
    (BoardMoneyMinus), (BoardStarAdded), (BoardStarModified), (BoardChestMoneyFly), (CasinoSlotSpin),
    (CasinoSlotStop), (CityStarAdded), (CollectionCard), (CollectionCardShine), (CollectionCardShow),
    (CollectionNewPack), (DailyTaskComplete), (DiceAdded), (DiceReturned), (DynamiteAttack),
    (DynamiteExplosion), (DynamiteIdle), (DynamiteShield), (ExperienceRewardFly), (ExperienceShine),
    (MetaDistrictComplete), (MetaLevelUp), (MiniGameItemSelect), (MiniGameSafeOpen), (MoneyAdded),
    (MoneyCounter), (MoneyCounterHud), (PoliceStamp), (ShieldsAdded), (TransitionIn), (TransitionInOut),
    (TransitionOut), (UICommonButtonClick), (UiCommonButtonCollect), (UILawOpen1), (UILawOpen2),
    (UIRewardScreen), (WinMiniGame), (AutoMoveOn), (AutoMoveOff), (CalendarCollectDayReward),
    (CalendarCheckpointComplete), (CheckpointEventClaim), (CheckpointEventFly), (CheckpointEventProgress),
    (GunRangeAppear), (GunRangeCounter), (GunRangeGetMoney), (GunRangeGetPatron), (GunRangeShot),
    (OpenCityScene), (RifleGangsterLoopShot), (RifleOneShot), (PistolGangsterOneShot),
    (DeathVoiceGangster01), (DeathVoiceGangster02), (DisappearBodyGangster), (GangVictory), (MapOpen),
    (MapFlagInstalled), (MapSafeboxInstalled), (MapSafeboxOpening), (NewCityOpen), (MapCarDriving),
    (TournamentCupAppear), (TournamentCupTransfer), (TournamentItemAppear), (TournamentProgressBarAppear),
    (TournamentProgressBarDisappear), (TournamentLabel), (EndlessOfferAppear), (GiftAppear),
    (GiftDisappear), (OfferPurchaseAppear), (OfferWindowsDisappear), (BlockedItemOffer),
    (ItemDisappearOffer), (PurchaseDoneOffer), (ShiftOfferItem), (UnlockOfferItem), (LuckyWheelAppear),
    (LuckyWheelClick), (LuckyWheelRotating), (LuckyWheelSelectedPrize), (WheelStarsGathering),
    (ChallengeTasksProgress), (ChallengeTasksAchievingReward), (ChallengeTasksDynamite),
    (ChallengeTasksChooseReward), (ChallengeTasksExplosion), (EventTokensAdded));

// Game code names the moment, not the sound:
//
//     AudioHelper::TriggerPlay(AudioTrigger::BoardDiceThrow);
//
// Only the lobby listens; elsewhere nothing is heard.
namespace AudioHelper {

// Inline, so all files that include this header share one event. Listeners get the trigger and the
// delay in seconds.
inline Event<AudioTrigger, double> OnTriggerPlay;
// Carries no delay: stopping is meant for now.
inline Event<AudioTrigger> OnTriggerStop;

// Plays it after `delay` seconds, or after those that the moment itself wants if they are more.
inline void TriggerPlay(AudioTrigger trigger, double delay = 0)
{
    // The delay is passed on as it came. The longer wait is chosen in AudioConfig, where the
    // moment's own delay is known.
    OnTriggerPlay.Invoke(trigger, delay);
}

// Names the moment, not one playing sound. AudioConfig answers it by stopping the first sound of
// that moment.
inline void TriggerStop(AudioTrigger trigger)
{
    OnTriggerStop.Invoke(trigger);
}

}

}
