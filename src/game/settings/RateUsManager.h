#pragma once

#include "app/kit/RemoteConfig.h"

namespace ZandorraSDK {
class INtpTimer;
class ProfilesService;
}

namespace Game {

class PlayerModel;
class WindowsQueueManager;

RECORD(RateUsConfig, Record,
    (int32_t) District,       // the first city in which he may be asked
    (int32_t) DelaySeconds,   // since his last answer
    (int32_t) MaxShowCount,   // 0: never
    (int32_t) MinStoreRating); // from so many stars on he is asked to tell the store

// What the player has answered so far, on all his devices.
struct RateUsPlayerInfo : Record {
    int32_t Time = 0; // of the last answer, in Unix seconds
    int32_t Count = 0;

    FIELDS(Record, FIELD(Time, "time"), FIELD(Count, "count"))
};

struct RateUsResult {
    int32_t Stars = -1; // none were given
    bool SupportOpened = false;
    bool NativeOpened = false; // the store has asked him, too
};

// Knows when the player may be asked how he likes the game.
class RateUsManager final : public Manager {
public:
    Event<const RateUsResult&> RESULT;

    bool IsEnabled() const; // he may still be asked some day
    bool CanShow() const;   // and today is such a day
    bool CanShowNative(int32_t stars) const { return stars >= _config->MinStoreRating; }

    // When he has something to be glad about. If he may be asked, that has its turn in the windows queue.
    void TryShowRateUsPopup();

    Task<bool> GetInfoAsync(); // at each start
    void ResetInfoAsync();     // for developers: as if he had never been asked

    // How the question has ended.
    Task<> ShowNative(int32_t stars); // with that of the store
    void HandleMainWindowClosed();
    void HandleImproveWindowResult(int32_t stars, bool support); // he has something to tell the support

private:
    void Finish(const RateUsResult& result, bool isLast);
    void StoreInfo(const RateUsPlayerInfo& info);

    Inject<ProfilesService> _profiles{this};
    Inject<PlayerModel> _player{this};
    Inject<INtpTimer> _clock{this};
    Inject<WindowsQueueManager> _queue{this};

    RemoteConfig<RateUsConfig> _config{this, "rate_us"};
    RateUsPlayerInfo _info;
};

}
