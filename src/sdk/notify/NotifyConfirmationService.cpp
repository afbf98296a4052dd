#include "sdk/notify/NotifyConfirmationService.h"

namespace ZandorraSDK {

static constexpr GameServiceInfo info{"Notify", "1.1.1", &KitHosts::Notify};

static constexpr double secondsBetweenConfirmations = 1;

RECORD(NotifyConfirmRequestData, Record, (List<String>) ids);

void NotifyConfirmationService::Initialize()
{
    Manager::Initialize();
    _management->SERVER_CHANGED.Add(this, &NotifyConfirmationService::OnServerChanged);
}

void NotifyConfirmationService::OnServerChanged()
{
    Send(); // with the token that the messages came for
    _server = _management->Server(info);
    _userId = _management->UserId();
}

void NotifyConfirmationService::ConfirmMessage(const String& id)
{
    _ids.push_back(id);
    if (!_delay.IsWaiting())
        _delay = DelayReal(this, secondsBetweenConfirmations, [this] { Send(); });
}

Task<> NotifyConfirmationService::Send()
{
    if (_ids.empty())
        co_return;
    NotifyConfirmRequestData data{.ids = std::exchange(_ids, {})};
    int64_t userId = _userId;
    auto answer = co_await _requester->Post<Record>(_server, "Updates/confirm", data);
    bool isHeard = !answer.IsError() || answer.errorType == ServerResponseErrorType::ParseError;
    if (isHeard || userId != _userId)
        co_return;
    for (const String& id : data.ids)
        ConfirmMessage(id);
}

}
