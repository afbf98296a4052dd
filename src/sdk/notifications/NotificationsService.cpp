/*
 * Connects the game with the system's notifications: it schedules local reminders, tells the game
 * about tapped ones, asks for permission and gives the push tokens to the server. `Init` reads the
 * tokens, subscribes to the events and then tells an intent that is already there. A change of
 * account renews the user id, the tokens on the server and the activity windows, while a change of
 * language renews only the tokens. Taps and returns from a pause both end in `TellIntent`, which
 * keeps the game from hearing of the same notification twice in a row.
 */
#include "sdk/notifications/NotificationsService.h"

#include "base/Delay.h"
#include "base/Waits.h"
#include "engine/platform/App.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/files/KitFiles.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/sessions/ClientAnalyticsService.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/texts/Localization.h"

namespace ZandorraSDK {

static constexpr const char* category = "NOTIFICATIONS";

static constexpr double secondsBetweenUploads = 60;

static const KitFile permissionFile{"zandorra/notifications.data"};

ENUM(PermissionStatus, (NotRequested), (Allowed), (Denied));

RECORD(PermissionData, Record, (PermissionStatus) status);

struct PushTokenUpdateRequestData : Record {
    String serviceType;
    Secret pushToken;
    String locale;

    FIELDS(Record, FIELD(serviceType, "s"), FIELD(pushToken, "t"), FIELD(locale, "l"))
};

// A failure to read a token is logged and becomes an empty token, which `SendPushTokens` passes
// over. The rest of `Init` goes on without it.
static Secret ReadToken(std::string (*read)())
try {
    return read();
} catch (const std::exception& error) {
    ZandorraDebug::LogError(category, "Servers can't remind the player: {}", error.what());
    return {};
}

void NotificationsService::Init()
{
    _isGameReady = true;
    // A repeated call must not subscribe again, or each event would be handled twice. It only
    // tells an intent that is still untold.
    if (std::exchange(_isInitialized, true)) {
        ZandorraDebug::LogDebug(category, "Notifications has already been initialized");
        return TellIntent(); // it may have waited
    }
    // Both tokens must be read before `OnAccountChanged`, which starts the upload that copies
    // them.
    _apnsToken = ReadToken(Notifications::ApplePushToken);
    _fcmToken = ReadToken(Notifications::PushToken);
    OnAccountChanged();
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { OnAccountChanged(); });
    _sessions->USER_SESSIONS_CHANGED.Add(this, &NotificationsService::UpdateActivityWindows);
    _texts->LANGUAGE_CHANGED.Add(this, [this](const std::string&) { UpdatePushTokens(); });
    Notifications::TAPPED.Add(this, &NotificationsService::TellIntentSoon);
    Notifications::MESSAGE_RECEIVED.Add(this, [](const std::string& message) {
        ZandorraDebug::LogDebug(category, "NotificationReceiver json = {}", message);
    });
    // `App::PAUSE` reports both directions; only the return to the game can bring a new intent.
    App::PAUSE.Add(this, [this](bool isPaused) {
        if (!isPaused)
            TellIntentSoon();
    });
    ZandorraDebug::LogDebug(category, "Notifications init completed");
    TellIntent(); // it may have started the game
}

void NotificationsService::OnAccountChanged()
{
    Notifications::SetUserId(_account->GetAccountInternalUserId());
    UpdatePushTokens();
    UpdateActivityWindows();
}

void NotificationsService::UpdateActivityWindows()
{
    std::vector<int32_t> seconds;
    // The intervals are flattened into pairs of start and end: two intervals give four numbers,
    // which is why the log line halves the size.
    for (const TimeInterval& interval : _sessions->GetIntervals())
        seconds.insert(seconds.end(), {interval.start, interval.end});
    ZandorraDebug::LogDebug(category, "UpdateActivityWindows intervals count = {}", seconds.size() / 2);
    Notifications::SetActivityWindows(seconds);
}

int32_t NotificationsService::ScheduleLocal(const LocalNotification& item, int32_t id)
{
    // The whole item travels along as JSON in `data`, from which `GetScheduledNotifications` reads
    // the event back. The delay is widened before it is multiplied: 30 days are 2,592,000,000 ms,
    // more than an `int32_t` holds.
    return Notifications::Schedule({
        .id = id,
        .userId = item.currentUserOnly ? _account->GetAccountInternalUserId() : 0,
        .delayMs = int64_t(item.delay) * 1000,
        .waitsForPlayer = item.activityWindow,
        .title = item.title,
        .text = item.text,
        .picture = item.imageUrl,
        .buttons = item.buttons,
        .data = ToJson(item),
    });
}

// The `catch` lies outside the loop, so one entry that can't be parsed gives an empty list, not a
// shorter one. `isRemote` keeps its default, false.
List<ScheduledNotification> NotificationsService::GetScheduledNotifications() const
try {
    List<ScheduledNotification> scheduled;
    for (const Notification& held : Notifications::Scheduled()) {
        auto item = FromJson<LocalNotification>(held.data);
        scheduled.push_back({.notificationId = held.id,
            .fireTime = held.fireTime,
            .userId = held.userId,
            .eventType = item.eventType,
            .eventData = item.eventData});
    }
    return scheduled;
} catch (const JsonError& error) {
    ZandorraDebug::LogError(category, "Cann't parse scheduled notifications json {}", error.what());
    return {};
}

int64_t NotificationsService::GetNearestUserActivityTime(int32_t delay) const
{
    return Notifications::NearestActivityTime(int64_t(delay) * 1000);
}

// Gives nothing both when there is no intent and when its JSON can't be read; only the second is
// logged.
std::optional<NotificationIntent> NotificationsService::GetIntent() const
try {
    const std::string& text = Notifications::Intent();
    return text.empty() ? std::nullopt : std::optional(FromJson<NotificationIntent>(text));
} catch (const JsonError& error) {
    ZandorraDebug::LogError(category, "A tapped notification can't be read: {}", error.what());
    return {};
}

String NotificationsService::GetLastNotificationActionIdentifier() const
{
    // Without an intent this is the empty id of a default `NotificationIntent`.
    return GetIntent().value_or(NotificationIntent()).actionId;
}

// With the next frame the game knows whether it goes on after the pause or begins anew.
void NotificationsService::TellIntentSoon()
{
    DelayReal(this, 0, [this] { TellIntent(); });
}

void NotificationsService::TellIntent()
{
    // The intent isn't consumed here, so `Init` can still tell it later.
    if (!_isGameReady)
        return;
    NotificationIntent intent = GetIntent().value_or(NotificationIntent());
    // A missing intent arrives as an empty record and stops here too. The same intent may be read
    // again after each pause: once number 7 has been told, the next return finds 7 again and stays
    // silent.
    if (intent.eventType.empty() || intent.eventData.empty() || intent.notificationId == _lastPushWithContent)
        return;
    // Remembered before the event, so that a listener that leads back here doesn't set it off
    // again.
    _lastPushWithContent = intent.notificationId;
    NOTIFICATION_RESPONDED.Invoke(intent.eventType, intent.eventData);
}

Task<Notifications::Permission> NotificationsService::RequestPermission()
{
    using enum Notifications::Permission;
    // The system's present state counts, not the saved one, because the player can change it in
    // the system's settings meanwhile.
    Notifications::Permission permission = Notifications::IsPermitted() ? Granted : Denied;
    PermissionStatus saved = _files->Read<PermissionData>(permissionFile).value_or(PermissionData()).status;
    ZandorraDebug::LogDebug(category, "Request Permission. Saved status = {}. Allowed = {}", NameOf(saved),
        permission == Granted);
    // The player is asked only if nothing was saved yet. Denied with a saved `Denied` returns at
    // once; denied with `NotRequested` opens the request and waits for the answer.
    if (permission == Denied && saved == PermissionStatus::NotRequested)
        permission = co_await Notifications::RequestPermission();
    PermissionStatus status = permission == Granted ? PermissionStatus::Allowed : PermissionStatus::Denied;
    // Also corrects the file when the system's state has changed: saved `Denied` but now permitted
    // becomes `Allowed`, without a question.
    if (status != saved)
        _files->Write(permissionFile, PermissionData{.status = status});
    co_return permission;
}

void NotificationsService::UpdatePushTokens()
{
    // An upload still under way, perhaps waiting to try again, carries the old language, so it is
    // stopped before a new one starts.
    Stop(_upload);
    _upload = Start(SendPushTokens());
}

// Sends the tokens one after the other, each until the server has it.
Routine NotificationsService::SendPushTokens()
{
    const std::pair<const char*, Secret> tokens[] = {{"apns", _apnsToken}, {"fcm", _fcmToken}};
    for (const auto& [service, token] : tokens) {
        // Built once per token, so repeated attempts send the same language; `LANGUAGE_CHANGED`
        // restarts the routine to bring in a new one.
        PushTokenUpdateRequestData data{
            .serviceType = service, .pushToken = token, .locale = _texts->GetLanguage()};
        // An empty token skips the loop. `Server()` is called anew for each attempt, so one made a
        // minute later carries the account token of that moment.
        while (!token.empty() && (co_await _requester->Post<Json>(Server(), "v1/update", data)).IsError())
            co_await Seconds(secondsBetweenUploads);
    }
}

KitServer NotificationsService::Server() const
{
    return {.address = _settings->Hosts().Notifications,
        .category = category,
        .headers = {{"User-Agent", GetCoreUserAgentString() + "  Notifications/2.0.1"},
            {"X-App", fmt::format("{}", _settings->ApplicationId)},
            {"Authorization", "Token " + _account->Token()}},
        .isLogged = false}; // the token stands there under a name that doesn't look like one
}

}
