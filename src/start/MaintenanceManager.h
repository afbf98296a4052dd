#pragma once

#include "app/kit/RemoteConfig.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

RECORD(MaintenanceConfig, Record,
    (bool) Enabled,
    (String) StartTime, // UTC where it says nothing else
    (String) EndTime); // for the countdown; the game stays closed as long as it is enabled

RECORD(ForceUpdateConfig, Record, (String) MinVersion, (String) UpdateUrlAndroid, (String) UpdateUrlIos);

// Knows whether the game is closed for some time, and whether this version of it is too old.
class MaintenanceManager final : public Manager {
public:
    bool IsMaintenanceEnabled() const;
    int64_t GetMaintenanceTimeLeft() const; // in seconds; not above 0 when nobody knows

    bool ShouldUpdateVersion() const;
    std::string GetUpdateUrl() const;

protected:
    void Initialize() override;

private:
    Inject<INtpTimer> _clock{this};
    Inject<ZandorraManager> _zandorra{this};

    MaintenanceConfig _maintenance; // the newest: it may begin and end while the game runs
    RemoteConfig<ForceUpdateConfig> _update{this, "force_update"};
};

}
