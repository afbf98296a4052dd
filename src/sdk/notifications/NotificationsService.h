#pragma once

#include "engine/services/Notifications.h"
#include "framework/Manager.h"
#include "sdk/notifications/LocalNotification.h"
#include "sdk/requests/Requester.h"

namespace ZandorraSDK {

class ClientAnalyticsService;
class EventBase;
class IZandorraIdService;
class KitFiles;
class Localization;
class ZandorraSettings;

// Reminds the player of the game, and lets servers do so too. What it schedules, `Notifications` cancels and
// clears.
class NotificationsService final : public Manager {
public:
    Event<const String&, const String&> NOTIFICATION_RESPONDED; // (type, data): the player has tapped it

    // The notification whose tap has brought the player here, with the button and its data; none without
    // one. Whoever adds buttons to a reminder asks when NOTIFICATION_RESPONDED is raised.
    std::optional<NotificationIntent> GetIntent() const;
    String GetLastNotificationActionIdentifier() const;

    // The game calls it once the player may be reminded, and again when it has begun anew.
    void Init();
    // The game is about to begin anew. Until it has, nobody could answer a tap, so it waits.
    void HoldTaps() { _isGameReady = false; }

    // Answers its id. A known id replaces that notification.
    int32_t ScheduleLocal(const LocalNotification& item, int32_t id = 0);

    // For a game that plans its reminders by those that are there already.
    List<ScheduledNotification> GetScheduledNotifications() const;

    // When the player is usually there next, after so many seconds: in Unix milliseconds. For a game whose
    // reminders shall all come then.
    int64_t GetNearestUserActivityTime(int32_t delay) const;

    // The token by which servers reach this phone; empty without such a service. For a game that tells other
    // servers than the kit's.
    const Secret& GetFcmToken() const { return _fcmToken; }
    const Secret& GetApnsToken() const { return _apnsToken; }

    // Asks the player only once; the answer holds until it is changed in the phone's settings.
    Task<Notifications::Permission> RequestPermission();

private:
    void OnAccountChanged();
    void UpdateActivityWindows();
    void TellIntent();
    void TellIntentSoon();

    void UpdatePushTokens();
    Routine SendPushTokens();
    KitServer Server() const;

    Inject<ZandorraSettings> _settings{this};
    Inject<EventBase> _events{this};
    Inject<IZandorraIdService> _account{this};
    Inject<ClientAnalyticsService> _sessions{this};
    Inject<KitFiles> _files{this};
    Inject<Localization> _texts{this};
    Inject<Requester> _requester{this};

    bool _isInitialized = false;
    bool _isGameReady = false;
    int32_t _lastPushWithContent = 0; // that was told to the game
    Secret _apnsToken;
    Secret _fcmToken;
    RoutineHandle _upload;
};

}
