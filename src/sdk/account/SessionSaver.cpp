/*
 * Collects finished game sessions by account token and sends them to the account server, which
 * answers with the new average session time. Each saved analytics event, token change or account
 * change triggers a send, so these also serve as the retry for what came back.
 */
#include "sdk/account/SessionSaver.h"

#include "base/Find.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/events/EventBase.h"

namespace ZandorraSDK {

void SessionSaver::Initialize()
{
    Manager::Initialize();
    _analytics->EVENT_SAVED.Add(this, [this](const AnalyticsEventData& event) {
        if (event.eventBody.eventName == sessionFinishedEvent)
            AddSession(event);
        SendAll();
    });
    _events->TOKEN_CHANGED.Add(this, [this](const String&) { SendAll(); });
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { SendAll(); });
}

void SessionSaver::AddSession(const AnalyticsEventData& event)
{
    const Map<String, int64_t>& times = event.eventBody.eventData->mapLong;
    SaveSessionData session{.start = int32_t(times.Get("Start")),
        .duration = int32_t(times.Get("Duration")),
        .userId = event.currentUserId};
    // Without a token the time belongs to no account, and an empty session would lower the
    // average.
    if (event.currentToken.empty() || session.duration <= 0)
        return;
    _events->TellSession(session);
    Add({event.currentToken, uint32_t(session.duration), 1});
}

// Sessions that are on their way are no longer in the list, so none is told twice.
void SessionSaver::SendAll()
{
    if (!_service->IsInitialized())
        return;
    // The list is emptied before the loop, because a Send that fails at once puts its sessions
    // back into _waiting, which must not change while it is walked through.
    for (Sessions& sessions : std::exchange(_waiting, {}))
        Send(std::move(sessions));
}

Task<> SessionSaver::Send(Sessions sessions)
{
    auto answer = co_await _server->SaveSession(sessions.token, sessions.time, sessions.count);
    // Only errors without a server code go back to wait. A refusal with a code isn't sent again.
    if (answer.IsError() && !answer.internalClientError.Code) {
        Add(sessions);
        co_return;
    }
    _service->EditAccount(answer.data.internalUserId,
        [&](Account& account) { account.averageSessionTime = answer.data.averageSessionTime; });
}

void SessionSaver::Add(const Sessions& sessions)
{
    auto* same = FindBy(_waiting, &Sessions::token, sessions.token);
    if (!same)
        return _waiting.push_back(sessions);
    // Sessions of 60 and 90 seconds under one token wait as a single entry with time 150 and count
    // 2.
    same->time += sessions.time;
    same->count += sessions.count;
}

}
