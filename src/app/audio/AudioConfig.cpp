/*
 * Turns a moment of the game into calls on the audio manager. Do looks the moment up in one
 * constant table and starts its sounds, now or after a delay, and Stop looks it up the same way
 * and ends its first sound. Nothing is remembered between calls: what is playing is known to the
 * manager alone, by the name of the sound. Everything goes to the Sound channel, so muting sounds
 * silences it and music is left alone.
 */
#include "app/audio/AudioConfig.h"

#include "app/audio/IAudioManager.h"
#include "base/Find.h"
#include "base/LooksRandom.h"

namespace Game {

namespace {

// One sound of a moment. The delay is in seconds and is the least wait, which a caller can
// lengthen but not shorten. The defaults let a row give just the name; a null name marks an unused
// place.
struct SoundData {
    const char* id = nullptr;
    double delay = 0;
    bool isLoop = false;
};
// A moment with up to four sounds. Places that a row leaves out keep a null name, and Do skips
// them.
struct Row {
    AudioTrigger trigger;
    SoundData sounds[4];
};

using enum AudioTrigger;
// Each trigger has its row, and a new trigger needs one too, because neither Do nor Stop handles a
// missing row. The sounds of a row are started together, each with its own delay: TransitionOut is
// heard at 0.2, 0.5 and 1.7 seconds. BoardFigureMove is the exception, where the four are
// alternatives. Only DynamiteIdle loops, so it goes on until somebody stops it. Some moments share
// a sound, such as CityStarAdded and CalendarCheckpointComplete.
constexpr Row rows[] = {
    {BoardPlayClick, {{"sfx_board_dice_throw_01"}}},
    {BoardDiceThrow, {{"sfx_board_dice_fall_01"}}},
    {BoardFigureMove, {{"sfx_board_figure_move_01"}, {"sfx_board_figure_move_02"},
                          {"sfx_board_figure_move_03"}, {"sfx_board_figure_move_04"}}},
    {BoardFigureMoveBegin, {{"sfx_slot_stop_01"}}},
    {BoardFigureMoveEnd, {{"sfx_board_figure_stop"}}},
    {BoardFigureMovePolice, {{"sfx_board_police_stop"}}},
    {BoardFigureMoveStart, {{"sfx_board_positive_stop"}}},
    {BoardMoneyAdded, {{"sfx_board_positive_stop"}}},
    {BoardMoneyMinus, {{"sfx_board_negative_stop"}}},
    {BoardStarAdded, {{"sfx_star_falling"}}},
    {BoardStarModified, {{"sfx_star_falling"}}},
    {BoardChestMoneyFly, {{"sfx_board_chest_money"}}},
    {CasinoSlotSpin, {{"sfx_slot_spin_01"}}},
    {CasinoSlotStop, {{"sfx_slot_stop_01"}}},
    {CityStarAdded, {{"sfx_get_star", 0.8}}},
    {CollectionCard, {{"sfx_collection_card"}}},
    {CollectionCardShine, {{"sfx_collection_card_shine"}}},
    {CollectionCardShow, {{"sfx_collection_card_show"}}},
    {CollectionNewPack, {{"sfx_collection_new_pack"}}},
    {DailyTaskComplete, {{"sfx_complete_task"}}},
    {DiceAdded, {{"sfx_dices_transfer"}}},
    {DiceReturned, {{"sfx_dices_transfer_above", 0.2}}},
    {DynamiteAttack, {{"sfx_attack_dynamo"}}},
    {DynamiteExplosion, {{"sfx_dynamite_success"}}},
    {DynamiteIdle, {{"sfx_dynamite_idle", 0, true}}},
    {DynamiteShield, {{"sfx_dynamite_shield"}}},
    {ExperienceRewardFly, {{"sfx_collection_swoosh"}}},
    {ExperienceShine, {{"sfx_newlevel_card_shine"}}},
    {MetaDistrictComplete, {{"sfx_meta_district_complete"}}},
    {MetaLevelUp, {{"sfx_meta_level_up"}}},
    {MiniGameItemSelect, {{"sfx_minigame_Item_select_01"}}},
    {MiniGameSafeOpen, {{"sfx_minigame_safe_open"}}},
    {MoneyAdded, {{"sfx_money_transfer"}}},
    {MoneyCounter, {{"sfx_money_counter_multy"}}},
    {MoneyCounterHud, {{"sfx_money_counter_multy_hud"}}},
    {PoliceStamp, {{"sfx_police_stamp"}}},
    {ShieldsAdded, {{"sfx_shield_get_transfer"}}},
    {TransitionIn, {{"sfx_phone_appear"}, {"sfx_phone_message_receive", 0.1}}},
    {TransitionInOut,
        {{"sfx_phone_appear"}, {"sfx_phone_message_receive", 0.2}, {"sfx_phone_disappear", 1.5}}},
    {TransitionOut, {{"sfx_phone_message_receive", 0.2}, {"sfx_phone_message_receive", 0.5},
                        {"sfx_phone_disappear", 1.7}}},
    {UICommonButtonClick, {{"ui_common_button_click"}}},
    {UiCommonButtonCollect, {{"ui_common_button_collect"}}},
    {UILawOpen1, {{"ui_law_open_01"}}},
    {UILawOpen2, {{"ui_law_open_02"}}},
    {UIRewardScreen, {{"ui_reward_screen"}}},
    {WinMiniGame, {{"sfx_win_minigame"}}},
    {AutoMoveOn, {{"sfx_automove_on"}}},
    {AutoMoveOff, {{"sfx_automove_off"}}},
    {CalendarCollectDayReward, {{"sfx_calendar_collect_day_reward"}}},
    {CalendarCheckpointComplete, {{"sfx_get_star"}}},
    {CheckpointEventClaim, {{"sfx_checkpoint_event_claim"}}},
    {CheckpointEventFly, {{"sfx_checkpoint_event_fly"}}},
    {CheckpointEventProgress, {{"sfx_checkpoint_event_progress"}}},
    {GunRangeAppear, {{"sfx_gun_range_appear"}}},
    {GunRangeCounter, {{"sfx_gun_range_counter"}}},
    {GunRangeGetMoney, {{"sfx_gun_range_get_money"}}},
    {GunRangeGetPatron, {{"sfx_gun_range_get_patron"}}},
    {GunRangeShot, {{"sfx_gun_range_shot"}}},
    {OpenCityScene, {{"sfx_open_shooting_scene"}}},
    {RifleGangsterLoopShot, {{"sfx_rifle_gangster_loop_shot"}}},
    {RifleOneShot, {{"sfx_rifle_one_shot"}}},
    {PistolGangsterOneShot, {{"sfx_pistol_gangster_one_shot"}}},
    {DeathVoiceGangster01, {{"sfx_death_voice_gangster_01"}}},
    {DeathVoiceGangster02, {{"sfx_death_voice_gangster_02"}}},
    {DisappearBodyGangster, {{"sfx_disappear_body_gangster"}}},
    {GangVictory, {{"sfx_gang_victory"}}},
    {MapOpen, {{"sfx_map_open"}}},
    {MapFlagInstalled, {{"sfx_map_flag_installed"}}},
    {MapSafeboxInstalled, {{"sfx_safebox_installed"}}},
    {MapSafeboxOpening, {{"sfx_safebox_opening"}}},
    {NewCityOpen, {{"sfx_new_city_open"}}},
    {MapCarDriving, {{"sfx_car_driving"}}},
    {TournamentCupAppear, {{"sfx_tournament_cup_appear"}}},
    {TournamentCupTransfer, {{"sfx_tournament_cup_transfer"}}},
    {TournamentItemAppear, {{"sfx_tournament_item_appear"}}},
    {TournamentProgressBarAppear, {{"sfx_tournament_progressbar_appear"}}},
    {TournamentProgressBarDisappear, {{"sfx_tournament_progressbar_disappear"}}},
    {TournamentLabel, {{"sfx_tournament_label"}}},
    {EndlessOfferAppear, {{"sfx_endless_offer_appear"}}},
    {GiftAppear, {{"sfx_gift_appear"}}},
    {GiftDisappear, {{"sfx_gift_disappear"}}},
    {OfferPurchaseAppear, {{"sfx_offer_purchase_appear"}}},
    {OfferWindowsDisappear, {{"sfx_offer_windows_disappear"}}},
    {BlockedItemOffer, {{"sfx_blocked_item_offer"}}},
    {ItemDisappearOffer, {{"sfx_item_disappear_offer"}}},
    {PurchaseDoneOffer, {{"sfx_purchase_done_offer"}}},
    {ShiftOfferItem, {{"sfx_shift_offer_item"}}},
    {UnlockOfferItem, {{"sfx_unlock_offer_item"}}},
    {LuckyWheelAppear, {{"sfx_lucky_wheel_appear"}}},
    {LuckyWheelClick, {{"sfx_lucky_wheel_click"}}},
    {LuckyWheelRotating, {{"sfx_lucky_wheel_rotating"}}},
    {LuckyWheelSelectedPrize, {{"sfx_lucky_wheel_selected_prize"}}},
    {WheelStarsGathering, {{"sfx_wheel_stars_gathering"}}},
    {ChallengeTasksProgress, {{"sfx_tasks_accrual_progress"}}},
    {ChallengeTasksAchievingReward, {{"sfx_tasks_achieving_reward"}}},
    {ChallengeTasksDynamite, {{"sfx_tasks_installing_dynamite"}}},
    {ChallengeTasksChooseReward, {{"sfx_tasks_installing_main_reward"}}},
    {ChallengeTasksExplosion, {{"sfx_tasks_receiving_main_reward"}}},
    {EventTokensAdded, {{"sfx_thimbles_tokens_transfer"}}},
};

// Starts one sound after the longer of the two delays. For CityStarAdded, which has 0.8, a
// caller's 0.3 still gives 0.8, and 2 gives 2.
void Play(IAudioManager& audio, const SoundData& sound, double delay)
{
    delay = std::max(delay, sound.delay);
    // Without a wait the sound starts within this call, so IsPlayed can find it at once. The
    // volume is given as 1 here.
    if (delay > 0)
        audio.PlayWithDelay(sound.id, AudioClipChannel::Sound, delay, sound.isLoop);
    else
        audio.Play(sound.id, AudioClipChannel::Sound, 1, sound.isLoop);
}

}

// Plays what the table holds for the moment. The caller's delay moves only one sound: TransitionIn
// with a delay of 0.5 plays its first sound after 0.5 seconds and its second after its own 0.1.
void AudioConfig::Do(IAudioManager& audio, AudioTrigger trigger, double delay)
{
    const Row& row = RowOf(rows, trigger, &Row::trigger);
    // Picks one of four at random, so repeated steps don't all sound alike. The index covers the
    // whole array, so this row must keep all four places filled; a null name would be passed on to
    // the manager.
    if (trigger == BoardFigureMove) // any of them
        return Play(audio, row.sounds[LooksRandom::Range(0, 4)], delay);
    for (const SoundData& sound : row.sounds) {
        if (sound.id)
            Play(audio, sound, std::exchange(delay, 0)); // only the first one waits for longer
    }
}

// Ends the first sound of the moment only; further sounds of the row play to their end. As the
// search goes by name, it also ends a sound that another moment with the same name started.
void AudioConfig::Stop(IAudioManager& audio, AudioTrigger trigger)
{
    const char* sound = RowOf(rows, trigger, &Row::trigger).sounds[0].id;
    // Asking first avoids the manager's warning about a clip that isn't playing. A sound that
    // still waits for its delay isn't playing yet, so this call leaves it alone.
    if (audio.IsPlayed(sound, AudioClipChannel::Sound))
        audio.Stop(sound, AudioClipChannel::Sound);
}

}
