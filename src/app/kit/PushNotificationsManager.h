#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class NotificationsService;
}

namespace Game {

class AppStateManager;
class FeatureManager;
class SettingsManager;
class ZandorraManager;

// Lets the phone remind the player of the game, but never during play:
//
//     _push->READY_FOR_SCHEDULE_NOTIFICATIONS.Add(this, [this] {
//         _push->ScheduleLocalNotification(SecondsToFullDice(), _texts->Get("PUSH_DICE"));
//     });
class PushNotificationsManager final : public Manager {
public:
    Event<> INITIALIZED;
    Event<> READY_FOR_SCHEDULE_NOTIFICATIONS; // the player is leaving and wants them

    bool IsAvailable() const;
    bool IsInited() const { return _isInited; }

    // Call it when the player has something to be reminded of. It does nothing until the player has the
    // feature.
    void Init();

    void ScheduleLocalNotification(int32_t delay, const std::string& title, const std::string& message,
        const std::string& imageUrl = {});

protected:
    void Initialize() override;

private:
    void OnPause(bool isPaused);
    void Forget();

    Inject<ZandorraManager> _zandorra{this};
    Inject<AppStateManager> _appStates{this};
    Inject<FeatureManager> _features{this};
    Inject<SettingsManager> _settings{this};
    Inject<NotificationsService> _notifications{this};

    bool _isInited = false;
};

}
