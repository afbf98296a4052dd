/*
 * Gathers the ids of handled messages and posts them in batches. ConfirmMessage queues an id and
 * starts a delay unless one is waiting, after which Send takes the whole queue. OnServerChanged
 * sends too, and stores the address and user that Send works with.
 */
#include "sdk/notify/NotifyConfirmationService.h"

namespace ZandorraSDK {

static constexpr GameServiceInfo info{"Notify", "1.1.1", &KitHosts::Notify};

static constexpr double longestPause = 60; // in seconds

RECORD(NotifyConfirmRequestData, Record, (List<String>) ids);

void NotifyConfirmationService::Initialize()
{
    Manager::Initialize();
    _management->SERVER_CHANGED.Add(this, &NotifyConfirmationService::OnServerChanged);
}

void NotifyConfirmationService::OnServerChanged()
{
    if (_management->UserId() != _userId)
        Send(); // with the token that the messages came for
    _server = _management->Server(info);
    _userId = _management->UserId();
    Send();
}

void NotifyConfirmationService::ConfirmMessage(const String& id)
{
    _ids.push_back(id);
    if (!_delay.IsWaiting())
        _delay = DelayReal(this, _pause, [this] { Send(); });
}

Task<> NotifyConfirmationService::Send()
{
    if (_ids.empty())
        co_return;
    // Emptied before the wait, so ids confirmed meanwhile form the next batch.
    NotifyConfirmRequestData data{.ids = std::exchange(_ids, {})};
    int64_t userId = _userId;
    Secret token = _management->ServerToken();
    auto answer = co_await _requester->Post<Record>(_server, "Updates/confirm", data);
    // Lost answers double the pause: 1, 2, 4 up to 32, then 60 instead of 64. It is set before ids
    // are queued again below, since ConfirmMessage starts its delay with it.
    _pause = answer.IsLost() ? std::min(_pause * 2, longestPause) : 1;
    if (userId != _userId)
        co_return;
    bool isRefused = answer.httpStatusCode == 401;
    if (isRefused && token == _management->ServerToken())
        _ids.Append(data.ids); // the next token will do
    else if (isRefused || answer.IsLost())
        std::ranges::for_each(data.ids, std::bind_front(&NotifyConfirmationService::ConfirmMessage, this));
}

}
