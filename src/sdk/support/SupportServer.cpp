/*
 * Builds the support's requests and hands them to the requester. `Server` puts the identity of the
 * current player into the headers when it is called, so requests that first wait for pictures call
 * it before the wait. The first answer and the list of tickets are turned into an error if the
 * account has changed in the meantime. Addresses that come from elsewhere are compared with the
 * support's own hosts before they get these headers.
 */
#include "sdk/support/SupportServer.h"

#include "base/SecureRandom.h"
#include "engine/net/Url.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/texts/Localization.h"

namespace ZandorraSDK {

namespace {

// The platforms, as this server numbers them.
enum class Platform : int32_t { Android = 1, Ios, Web, Pc };

struct SupportInitRequest : Record {
    String appId;
    Platform platform{};
    int64_t timestamp = 0; // in Unix seconds
    String language;

    FIELDS(Record, FIELD(appId, "app_id"), FIELD(platform), FIELD(timestamp), FIELD(language))
};

RECORD(FaqIdRequest, Record, (String) faq_id);
RECORD(TicketIdRequest, Record, (String) ticket_id);
RECORD(TicketRateRequest, Record, (String) ticket_id, (uint8_t) rating);

// A new ticket also tells of the device, the account and the player's purchases.
struct TicketEvent : AnalyticsEventBody {
    TicketRequestData ticket;

    FIELDS(AnalyticsEventBody, FIELD(ticket, "ed"))
};

}

// --- Whom it asks

std::string SupportServer::AppId() const
{
    return fmt::format("{}", _settings->ApplicationId);
}

KitServer SupportServer::Server(const String& address) const
{
    KitServer server{.address = address,
        .category = "SUPPORT",
        .headers = {{"User-Agent", GetCoreUserAgentString() + " Support/" + version}, {"X-App", AppId()}},
        .isLogged = false};
    // One of the two says who asks: the token if there is one, else the internal id of the
    // account.
    String token = _account->Token();
    if (!token.empty())
        server.headers.Set("Authorization", "Token " + token);
    else
        server.headers.Set("X-UID", fmt::format("{}", _account->GetAccountInternalUserId()));
    return server;
}

bool SupportServer::IsOwn(const std::string& url) const
{
    // Scheme, host and port must all agree. The same host with another scheme or port is a
    // stranger, and so is a longer name that merely begins like ours.
    auto hostOf = [](const std::string& address) {
        auto parts = Url::Parse(address);
        return parts ? fmt::format("{}://{}:{}", parts->scheme, parts->host, parts->port) : "";
    };
    const KitHosts& hosts = _settings->Hosts();
    std::string host = hostOf(url);
    // An address that can't be parsed gives an empty string. Without the first check it would
    // equal a setting that can't be parsed either, and would get the player's headers.
    return !host.empty() && (host == hostOf(hosts.Support) || host == hostOf(hosts.Attachments));
}

std::string SupportServer::PathOf(std::string_view operation) const
{
    // For "ticket.info" and an app with the id 5 this gives "v3/ticket.info?app_id=5".
    return fmt::format("v3/{}?app_id={}", operation, AppId());
}

template <class Answer, class Request>
Task<ServerResponse<Answer>> SupportServer::Post(std::string_view operation, const Request& request)
{
    return _requester->Post<Answer>(Server(_settings->Hosts().Support), PathOf(operation), request);
}

template <class Answer>
Task<ServerResponse<Answer>> SupportServer::ForThisPlayer(Task<ServerResponse<Answer>> request) const
{
    // Remembered before the wait, because the account may change during it. With 5 before and 8
    // after, even a good answer is replaced by an error, so that nobody sees another player's
    // tickets.
    int64_t userId = _account->GetAccountInternalUserId();
    ServerResponse<Answer> answer = co_await std::move(request);
    if (userId != _account->GetAccountInternalUserId())
        answer = {{.errorType = ServerResponseErrorType::NetworkError, .errorText = "another player"}};
    co_return answer;
}

// --- Questions and answers

Task<ServerResponse<Faq>> SupportServer::Init()
{
    PlatformSettings platform = _settings->GetPlatformSettings();
    // The browser is asked about first, so a game in one counts as `Web` whatever the system
    // beneath. What is neither Android nor iOS counts as `Pc`.
    SupportInitRequest request{.appId = AppId(),
        .platform = _settings->Arrangement == KitArrangement::Browser ? Platform::Web
                    : platform.platform == OsPlatform::Android        ? Platform::Android
                    : platform.platform == OsPlatform::Ios            ? Platform::Ios
                                                                      : Platform::Pc,
        .timestamp = DateTime::UtcNow().ToUnixSeconds(),
        .language = _texts->GetLanguage()};
    // The app's id is in the body here, so the path goes without `PathOf`.
    return ForThisPlayer(
        _requester->Post<Faq>(Server(_settings->Hosts().Support), "v3/support.init", request));
}

Task<ServerResponse<List<Topic>>> SupportServer::LoadFaq(const String& url)
{
    // The address is already complete, hence the empty path.
    if (IsOwn(url))
        return _requester->Get<List<Topic>>(Server(url), "");
    // A foreign address is used only with https, and the request goes without the headers that
    // tell who plays.
    String safe = url.starts_with("https://") ? url : String();
    return _requester->Get<List<Topic>>({.address = safe, .category = "SUPPORT"}, "");
}

void SupportServer::Tell(const String& questionId, QuestionNews news)
{
    // In the order of `QuestionNews`, whose value is the index: `Disliked` is 2 and gives
    // "faq.dislike". A new value there needs an entry here.
    static constexpr const char* operations[] = {"faq.view", "faq.like", "faq.dislike"};
    // Nobody waits for this task, so the caller doesn't learn of a failure.
    Post<Json>(operations[int(news)], FaqIdRequest{.faq_id = questionId});
}

// --- Tickets

Task<ServerResponse<List<Ticket>>> SupportServer::GetTickets()
{
    return ForThisPlayer(_requester->Get<List<Ticket>>(
        Server(_settings->Hosts().Support), "v3/ticket.list?app_id=" + AppId()));
}

Task<ServerResponse<TicketWithMessages>> SupportServer::GetTicketWithMessages(const String& ticketId)
{
    return Post<TicketWithMessages>("ticket.info", TicketIdRequest{.ticket_id = ticketId});
}

Task<ServerResponse<List<Message>>> SupportServer::GetMessages(const String& ticketId)
{
    return Post<List<Message>>("ticket.messages", TicketIdRequest{.ticket_id = ticketId});
}

Task<ServerResponse<Ticket>> SupportServer::CreateTicket(
    TicketRequestData ticket, String hash, Pictures pictures)
{
    // Made before the wait, as the event below is, so that the ticket goes out in the name of the
    // player who wrote it, even if the account changes during the upload.
    KitServer server = Server(_settings->Hosts().Support);
    TicketEvent event{_analytics->GenerateEvent(), std::move(ticket)};
    event.hash = hash;
    const auto& addresses = co_await pictures;
    // Without its pictures the ticket isn't sent at all. The caller gets the error of the upload.
    if (addresses.IsError())
        co_return {addresses};
    event.ticket.attachment.Append(addresses.data);
    co_return co_await _requester->Post<Ticket>(server, PathOf("ticket.create"), event);
}

Task<ServerResponse<Json>> SupportServer::SendMessage(MessageRequest message, Pictures pictures)
{
    // Before the wait, for the same reason as in `CreateTicket`.
    KitServer server = Server(_settings->Hosts().Support);
    const auto& addresses = co_await pictures;
    if (addresses.IsError())
        co_return {addresses};
    // Assigned as a whole: a list to which no address was added stays null, and the field is left
    // out of the request.
    message.attachment = addresses.data;
    co_return co_await _requester->Post<Json>(server, PathOf("ticket.post"), message);
}

Task<ServerResponse<Json>> SupportServer::RateTicket(const String& ticketId, uint8_t stars)
{
    return Post<Json>("ticket.rate", TicketRateRequest{.ticket_id = ticketId, .rating = stars});
}

void SupportServer::ReadTicket(const String& ticketId)
{
    Post<Json>("ticket.read", TicketIdRequest{.ticket_id = ticketId});
}

// --- Pictures

// The agent sees the name, and no two pictures have the same.
Task<ServerResponse<ImageUrl>> SupportServer::UploadImage(const std::string& name, std::vector<uint8_t> jpeg)
{
    KitServer server = Server(_settings->Hosts().Attachments);
    // Pictures are large and phones may be slow to send them.
    server.timeout = 60;
    // The name comes from the player's file, so it is escaped, lest a slash or a question mark in
    // it change the path.
    return _requester->Upload<ImageUrl>(
        server, fmt::format("attach/{}-{}.jpg", EscapeUrlData(name), NewGuid()), std::move(jpeg));
}

WebQuery SupportServer::ImageQuery(const std::string& url) const
{
    if (IsOwn(url))
        return {.url = url, .headers = Server(url).headers};
    return {.url = url, .httpsOnly = true};
}

}
