/*
 * Decides when the player is asked for an opinion and keeps the answers in the profile. `CanShow`
 * guards both ways of opening the window. The endings go through `Finish`, which tells `RESULT`
 * and then stores the time and count that the next `CanShow` reads. `GetInfoAsync` has to bring
 * the stored answers before that, or the zeros in `_info` look like a player who was never asked.
 */
#include "game/settings/RateUsManager.h"

#include "app/PlayerModel.h"
#include "engine/services/DeviceServices.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/settings/RateUsWindow.h"
#include "sdk/profiles/ProfilesService.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// The time of an answer after which nobody asks again.
static constexpr int32_t finished = std::numeric_limits<int32_t>::max();

struct RateUsRequestData : ProfileInfoBase {
    Json Rateus;

    FIELDS(ProfileInfoBase, FIELD(Rateus, "data.rateus"))
};

bool RateUsManager::IsEnabled() const
{
    return _config->MaxShowCount > 0 && _info.Time != finished;
}

// `int64_t` keeps the sum of time and delay from overflowing 32 bits. A player who was never asked
// has time 0, so an ordinary delay has long passed.
bool RateUsManager::CanShow() const
{
    return IsEnabled() && _player->City() >= _config->District && _info.Count < _config->MaxShowCount &&
           _clock->GetCurrentUnixTimeInt() >= int64_t(_info.Time) + _config->DelaySeconds;
}

void RateUsManager::TryShowRateUsPopup()
{
    if (CanShow())
        _queue->FireOpenWindow(RateUsWindowData{});
}

void RateUsManager::ShowWindow()
{
    if (CanShow())
        _windows->Open(RateUsWindowData{});
}

Task<bool> RateUsManager::GetInfoAsync()
{
    auto answer = co_await _profiles->GetProfile<RateUsRequestData>();
    if (!answer.Success)
        co_return false;
    try {
        _info = *answer.Data->Rateus.As<Nested<RateUsPlayerInfo>>();
        co_return true;
    } catch (const JsonError&) {
        Log::Exception(LogChannel::Game);
        co_return false;
    }
}

Task<> RateUsManager::ShowNative(int32_t stars)
{
    if (!CanShow())
        co_return;
    bool isShown = (co_await DeviceServices::AskForReview()).IsSuccess();
    Log::Info(LogChannel::Game, "OnRateUsCompleted {}", isShown);
    // Ends the asking for good, whether or not the request succeeded.
    Finish({.Stars = stars, .NativeOpened = isShown}, true);
}

void RateUsManager::HandleMainWindowClosed()
{
    Finish({}, false);
}

void RateUsManager::HandleImproveWindowResult(int32_t stars, bool support)
{
    Finish({.Stars = stars, .SupportOpened = support}, support);
}

// `RESULT` goes out first, so its listeners still find the old time and count. A negative count is
// taken as 0: -1 and 0 both become 1.
void RateUsManager::Finish(const RateUsResult& result, bool isLast)
{
    RESULT.Invoke(result);
    StoreInfo(
        {.Time = isLast ? finished : _clock->GetCurrentUnixTimeInt(), .Count = std::max(_info.Count, 0) + 1});
}

void RateUsManager::ResetInfoAsync()
{
    StoreInfo({});
}

void RateUsManager::StoreInfo(const RateUsPlayerInfo& info)
{
    _info = info;
    _profiles->SetData(
        {{"data.rateus.time", Json::Of(_info.Time)}, {"data.rateus.count", Json::Of(_info.Count)}});
}

}
