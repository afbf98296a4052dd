/*
 * Combines the checkpoints of the settings with the player's stored state, claims their rewards
 * and shares the invitation link. SetState replaces the whole state, while ClaimCheckpoint marks a
 * single reward in it ahead of the service's answer.
 */
#include "features/friends/ReferralManager.h"

#include "app/settings/LocalizationManager.h"
#include "app/settings/StartSettings.h"
#include "base/Find.h"
#include "base/Format.h"
#include "engine/services/DeviceServices.h"
#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "sdk/friends/FriendsService.h"
#include "server/IPlayerFilters.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/core/ToastManager.h"

namespace Game {

using namespace Profile;

List<FriendsInviteCheckpointInfo> ReferralManager::GetReferralProgress() const
{
    List<FriendsInviteCheckpointInfo> progress;
    for (const ReferralCheckPointDto& settings : _settings->Get<ReferralCheckPointScopeDto>().Items) {
        // The first segment whose filters fit the player sets the reward. A checkpoint without one
        // is left out.
        const auto* segment = FindFirst(settings.Segments,
            [this](const auto& segment) { return _filters->CheckFilters(segment.Filters); });
        if (!segment)
            continue;
        const auto* state =
            FindBy(_state.CheckPoints, &ReferralCheckPointStateDto::CheckPointKey, settings.Key);
        // A checkpoint without a state counts as 0 users. More users than needed are cut, so 7 of
        // 5 is given as 5 of 5.
        int32_t users = state ? state->EngagedUsers : 0;
        progress.push_back({.Key = settings.Key,
            .SegmentKey = segment->SegmentKey,
            .CurrentUsers = std::min(users, settings.TotalUsers),
            .TotalUsers = settings.TotalUsers,
            .ExperienceThreshold = settings.ExperienceThreshold,
            .CanClaim = state && users >= settings.TotalUsers,
            .Claimed = state && state->RewardTaken,
            .Items = _items->Convert(segment->Items)});
    }
    return progress;
}

// The checkpoint is taken by value, because it is still needed after the service has answered.
Task<bool> ReferralManager::ClaimCheckpoint(FriendsInviteCheckpointInfo checkpoint)
{
    SetTaken(checkpoint.Key, true); // at once, or it could be claimed twice
    if (!co_await _profileServer->ClaimReferralCheckpointReward(checkpoint.Key, checkpoint.SegmentKey)) {
        SetTaken(checkpoint.Key, false);
        co_await _profileServer->FetchReferrals(); // another device may have claimed it
        co_return false;
    }
    _queue->ShowAfterThrow(RewardWindowData{.Items = _items->Owe(checkpoint.Items)});
    co_return true;
}

void ReferralManager::SetTaken(const String& checkpointKey, bool isTaken)
{
    // Does nothing for a key that has no state yet.
    if (auto* state = FindBy(_state.CheckPoints, &ReferralCheckPointStateDto::CheckPointKey, checkpointKey))
        state->RewardTaken = isTaken;
}

Task<> ReferralManager::OpenNativeShare()
{
    std::string link =
        Format("{0}/tarvo/addfriend/?code={1}", ReadStartSettings().InviteUrl, _friends->ReferralCode());
    ServiceAnswer answer = co_await DeviceServices::Share(_texts->Get("FRIENDS_INVITE_SUBJECT"),
        _texts->Get("FRIENDS_INVITE_TITLE"), _texts->Get("FRIENDS_INVITE_TEXT"), link);
    Log::Info(LogChannel::Game, "Share result: {}, selected app: {}",
        answer.IsSuccess() ? "shared" : "not shared", answer.text);
    // The answer's text names the chosen app or equals this constant. Only a copied link needs a
    // toast.
    if (answer.text == DeviceServices::clipboard)
        _toasts->Show("FRIENDS_INVITE_COPIED");
}

}
