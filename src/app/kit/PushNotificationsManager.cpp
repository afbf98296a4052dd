/*
 * Ties the notification service to the course of the game. Init starts the service once the kit,
 * the player's experience and the feature allow it. From then on reminders are cleared when the
 * player comes back, and on pause READY_FOR_SCHEDULE_NOTIFICATIONS asks listeners for new ones,
 * which they hand over through ScheduleLocalNotification.
 */
#include "app/kit/PushNotificationsManager.h"

#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "engine/platform/App.h"
#include "sdk/notifications/NotificationsService.h"

namespace Game {

void PushNotificationsManager::Initialize()
{
    Manager::Initialize();
    App::PAUSE.Add(this, &PushNotificationsManager::OnPause);
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        if (state != AppState::Lobby)
            _notifications->HoldTaps();
    });
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::PushNotifications)
            Init();
    });
}

bool PushNotificationsManager::IsAvailable() const
{
    // HasState is asked first, so the feature is only looked up once the levels of experience are
    // known.
    return _zandorra->IsInited() && _features->HasState() &&
           _features->IsFeatureAvailable(FeatureType::PushNotifications) == FeatureStatus::Available;
}

void PushNotificationsManager::Init()
{
    // An attempt that fails below leaves _isInited false, so a later call tries again. After a
    // success INITIALIZED is not sent a second time.
    if (_isInited)
        return;
    if (!IsAvailable())
        return Log::Info(LogChannel::PushNotifications,
            "PushNotificationsManager. Znadorra is not initialized or feature is not available!");
    _notifications->Init();
    // Set before INITIALIZED goes out, so its listeners already find IsInited() true.
    _isInited = true;
    Log::Info(LogChannel::PushNotifications, "PushNotificationsManager.Init. Success!");
    Forget();
    INITIALIZED.Invoke();
}

void PushNotificationsManager::OnPause(bool isPaused)
{
    // Availability is asked anew at each pause and resume, so a service that was started is left
    // alone here once IsAvailable turns false.
    if (!_isInited || !IsAvailable())
        return Log::Info(LogChannel::PushNotifications,
            "PushNotificationsManager.{} Notifications is not {}!",
            isPaused ? "OnApplicationPause" : "OnApplicationResume",
            IsAvailable() ? "initialized" : "available");
    if (!isPaused)
        Forget();
    else if (_settings->IsOn(Setting::Notifications))
        READY_FOR_SCHEDULE_NOTIFICATIONS.Invoke();
}

// Takes all reminders back, because somebody who plays needs none.
void PushNotificationsManager::Forget()
{
    Notifications::CancelAll();
    Notifications::ClearAll();
}

void PushNotificationsManager::ScheduleLocalNotification(
    int32_t delay, const std::string& title, const std::string& message, const std::string& imageUrl)
{
    // The smallest delay that reaches the service is 1. Neither _isInited nor the player's setting
    // is checked here; OnPause checks both before it asks for reminders.
    if (delay < 1)
        return Log::Warning(LogChannel::PushNotifications,
            "Push time must be greater than 0! Delay: {} Title: {}", delay, title);
    _notifications->ScheduleLocal({.delay = delay, .title = title, .text = message, .imageUrl = imageUrl});
    Log::Info(LogChannel::PushNotifications, "[ScheduleLocalNotification] Delay: {} Title: {} Message: {}",
        delay, title, message);
}

}
