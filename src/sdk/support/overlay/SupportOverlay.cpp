/*
 * Runs a visit to the player support from its opening to its closing, and words server failures
 * for the player. A page asked for by the host or a ticket named in a notification becomes the
 * first state handed to `Show`, which holds its caller until the overlay has closed. If it is open
 * already, only a ticket still gets through, as a transition. `InitFaq` works without a visit,
 * too.
 */
#include "sdk/support/overlay/SupportOverlay.h"

#include "engine/assets/Views.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/notifications/NotificationsService.h"
#include "sdk/overlay/LoadingWindow.h"
#include "sdk/overlay/Popup.h"
#include "sdk/support/SupportQuestions.h"
#include "sdk/support/SupportTickets.h"
#include "sdk/support/overlay/SupportHeader.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

RECORD(SupportNotificationTicket, Record, (String) id);

static void BuildNotification(Build& b)
{
    BuildPopup(b, "account_warning", "#Support.Notification", "",
        [&] { b.Button("yes", {}, "#Support.Ok", Theme::yesButton); });
}

void SupportOverlay::Initialize()
{
    Overlay::Initialize();
    ZandorraDebug::LogDebug("SUPPORT", "com.zandorra.kq.support version: {}", SupportServer::version);
    Views& views = Views::Get();
    // Names carry "Support" in front here, while `Get` and `OpenPage` ask for "Header",
    // "LoadingScreen" or "Notification", so a rename has to touch both places.
    views.Add<SupportHeader>("SupportHeader", BuildSupportHeader);
    views.Add<LoadingWindow>("SupportLoadingScreen", BuildLoadingWindow);
    views.Add<Popup>("SupportNotification", BuildNotification);
    AddFaqList(views);
    AddQuestionPage(views);
    AddTicketList(views);
    AddTicketConfirm(views);
    AddTicketForm(views);
    AddTicketChat(views);
    _notifications->NOTIFICATION_RESPONDED.Add(this, &SupportOverlay::OnNotification);
}

// The player was told of an answer, and wants to read it.
void SupportOverlay::OnNotification(const String& type, const String& data)
{
    if (type != "support.ticket")
        return;
    try {
        String id = FromJson<SupportNotificationTicket>(data).id;
        if (id.empty())
            return ZandorraDebug::LogError("SUPPORT", "Support notificationData == null!");
        ShowTicket(id);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("SUPPORT", "Support parse notification exception: {}", error.what());
    }
}

Task<ServerResult> SupportOverlay::InitFaq()
{
    ServerResponse<Faq> start = co_await _server->Init();
    if (start.IsError()) {
        if (!IsOpen()) // else `Tell` logs it
            ZandorraDebug::LogError("SUPPORT", "Initialization is failed!");
        co_return start;
    }
    // Counting comes first, or FAQ_READY would pass on the old number of unread messages. Its
    // listeners hear it before the questions are loaded, and even if that load fails.
    _tickets->Count(start.data);
    FAQ_READY.Invoke(_tickets->Unread());
    ServerResult load = co_await _questions->Load(start.data);
    if (load.IsError() && !IsOpen())
        ZandorraDebug::LogError("SUPPORT", "Load Faq is failed!");
    co_return load;
}

Task<> SupportOverlay::ShowFaq()
{
    return Show(FaqStart());
}

Task<> SupportOverlay::ShowCreateTicket()
{
    return Show(TicketForm({}));
}

Task<> SupportOverlay::ShowTicketList()
{
    return Show(TicketListStart());
}

Task<> SupportOverlay::ShowTicket(const String& id)
{
    if (!IsOpen())
        return Show(TicketStart({}, id));
    // Without this test the way back from a ticket could lead to the same ticket again.
    if (id != shownTicket)
        Transition(TicketStart(Here(), id));
    return {};
}

Task<> SupportOverlay::Show(Way first)
{
    if (IsOpen())
        co_return;
    Task<> visit = Run(std::move(first));
    // OPENED has to fire before the visit is awaited, because after the await the overlay has
    // closed again.
    OPENED.Invoke();
    co_await std::move(visit);
    _pictures->Forget();
    CLOSED.Invoke();
}

static int64_t CodeOf(const ServerResult& failure)
{
    // The client's own code goes first, and 0 means that it has none: code 0 with HTTP status 503
    // gives 503.
    return failure.internalClientError.Code ? failure.internalClientError.Code : failure.httpStatusCode;
}

Task<> SupportOverlay::Tell(ServerResult failure)
{
    std::string words = Explain(failure);
    ZandorraDebug::LogError("SUPPORT", "Error {}: {}", CodeOf(failure), words);
    return Tell(std::move(words));
}

Task<> SupportOverlay::Tell(std::string words)
{
    auto window = Get<Popup>("Notification");
    window->message->SetText(words);
    co_await window->Ask();
}

std::string SupportOverlay::Explain(const ServerResult& failure) const
{
    auto text = [&](const char* key) {
        return _texts->GetText("Support.TicketForm." + std::string(key), "support");
    };
    int64_t code = CodeOf(failure);
    // Whole division picks the hundreds: 503 / 100 is 5 and 404 / 100 is 4, but 1005 / 100 is 10,
    // which falls through to the client's message.
    if (code / 100 == 5)
        return fmt::format("[{}] {}", code, text("5xx"));
    if (code / 100 == 4)
        return fmt::format("[{}] {}", code, text("4xx"));
    if (!failure.internalClientError.Message.empty())
        return failure.internalClientError.Message;
    // Only a network error without a code gets past this line. Whatever else came without a
    // message, such as code 302, gets the general text.
    if (failure.errorType != ServerResponseErrorType::NetworkError || code)
        return text("5xx");
    bool isSilent = failure.errorText.find("Timeout") != std::string::npos;
    return text(isSilent ? "RequestTimeout" : "NoInternet");
}

}
