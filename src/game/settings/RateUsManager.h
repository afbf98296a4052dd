#pragma once

#include "app/kit/RemoteConfig.h"

namespace ZandorraSDK {
class INtpTimer;
class ProfilesService;
}

namespace Game {

class PlayerModel;
class WindowsManager;
class WindowsQueueManager;

RECORD(RateUsConfig, Record,
    (int32_t) District,        // the first city in which the player may be asked
    (int32_t) DelaySeconds,    // since the last answer
    (int32_t) MaxShowCount,    // 0: never
    (int32_t) MinStoreRating); // from so many stars on the store asks, too

// What the player has answered so far, on all devices.
struct RateUsPlayerInfo : Record {
    int32_t Time = 0; // of the last answer, in Unix seconds
    int32_t Count = 0;

    FIELDS(Record, FIELD(Time, "time"), FIELD(Count, "count"))
};

struct RateUsResult {
    int32_t Stars = -1; // none were given
    bool SupportOpened = false;
    bool NativeOpened = false; // the store has asked, too
};

// Knows when to ask the player for an opinion about the game.
class RateUsManager final : public Manager {
public:
    Event<const RateUsResult&> RESULT;

    bool IsEnabled() const; // the player may still be asked some day
    bool CanShow() const;   // the player may be asked now
    bool CanShowNative(int32_t stars) const { return stars >= _config->MinStoreRating; }

    // Call it when the player has reason to be glad. If the question is allowed now, it waits for its turn in
    // the windows queue.
    void TryShowRateUsPopup();
    void ShowWindow(); // the same, but at once

    Task<bool> GetInfoAsync(); // at each start
    void ResetInfoAsync();     // for developers: as if the player had never been asked

    // Each of these ends the question.
    Task<> ShowNative(int32_t stars); // the store asks
    void HandleMainWindowClosed();
    // `support`: the player wants to write to the support.
    void HandleImproveWindowResult(int32_t stars, bool support);

private:
    void Finish(const RateUsResult& result, bool isLast);
    void StoreInfo(const RateUsPlayerInfo& info);

    Inject<ProfilesService> _profiles{this};
    Inject<PlayerModel> _player{this};
    Inject<INtpTimer> _clock{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};

    RemoteConfig<RateUsConfig> _config{this, "rate_us"};
    RateUsPlayerInfo _info;
};

}
