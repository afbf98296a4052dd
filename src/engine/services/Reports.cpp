/*
 * Notes what the game tells its crash, attribution and analytics services, as calls to the
 * recorder whose operation names begin with the service. The answers are dropped, except that
 * LastLink returns the text of its answer and Attribution::Start waits for one, from which
 * TellOrigin raises the events.
 */
#include "engine/services/Reports.h"

#include "base/Json.h"
#include "engine/services/Recorder.h"

namespace Engine {

void CrashReporter::Start(const std::string& key, bool isProduction)
{
    Recorder::Ask("crash.start", {key, isProduction ? "production" : "develop"});
}

void CrashReporter::Stop()
{
    Recorder::Ask("crash.stop");
}

void CrashReporter::LeaveBreadcrumb(const std::string& title)
{
    Recorder::Ask("crash.breadcrumb", {title});
}

void CrashReporter::NotifyError(const std::string& text)
{
    Recorder::Ask("crash.error", {text});
}

void CrashReporter::SetUser(const std::string& id, const std::string& email, const std::string& name)
{
    Recorder::Ask("crash.user", {id, email, name});
}

// The link lies beside the attribution's own fields, so one JSON object fills both.
RECORD(AttributionAnswer, AttributionInfo, (String) link);

// Goes on a frame after Start has returned, so listeners added in between still hear it. A failure
// or an empty text raises nothing; without a link only CHANGED is raised.
static Task<> TellOrigin(Task<ServiceAnswer> start)
{
    ServiceAnswer answer = co_await start;
    if (!answer.IsSuccess() || answer.text.empty())
        co_return;
    auto origin = FromJson<AttributionAnswer>(answer.text);
    Attribution::CHANGED.Invoke(origin);
    if (!origin.link.empty())
        Attribution::LATE_LINK.Invoke(origin.link);
}

void Attribution::Start(const std::string& appToken, bool isProduction)
{
    TellOrigin(Recorder::AskLater("attribution.start", {appToken, isProduction ? "production" : "sandbox"}));
}

void Attribution::AddGlobalParameter(const std::string& name, const std::string& value)
{
    Recorder::Ask("attribution.parameter", {name, value});
}

void Attribution::Track(const AttributionEvent& event)
{
    // The first four places are fixed, so a missing revenue leaves an empty string there; 4.99 in
    // EUR gives "4.99 EUR". The parameters follow from the fifth on.
    std::vector<std::string> arguments{event.token, event.transactionId,
        event.revenue ? fmt::format("{} {}", *event.revenue, event.currency) : "", event.productId};
    for (const auto& [name, value] : event.parameters)
        arguments.push_back(name + "=" + value);
    Recorder::Ask("attribution.track", std::move(arguments));
}

std::string Attribution::LastLink()
{
    return Recorder::Ask("attribution.link").text;
}

void AnalyticsService::Start(const std::string& key)
{
    Recorder::Ask(_name + ".start", {key});
}

void AnalyticsService::SetUser(const std::string& id)
{
    Recorder::Ask(_name + ".user", {id});
}

void AnalyticsService::SetConsent(bool isGranted)
{
    Recorder::Ask(_name + ".consent", {isGranted ? "granted" : "refused"});
}

void AnalyticsService::Log(const std::string& event, const Parameters& parameters)
{
    std::vector<std::string> arguments{event};
    for (const auto& [name, value] : parameters)
        arguments.push_back(std::visit([&](const auto& v) { return fmt::format("{}={}", name, v); }, value));
    Recorder::Ask(_name + ".log", std::move(arguments));
}

AnalyticsService& Analytics::General()
{
    // Made at the first call and kept; its name sets its operations apart, as in "analytics.log".
    static AnalyticsService service("analytics");
    return service;
}

AnalyticsService& Analytics::Product()
{
    static AnalyticsService service("productAnalytics");
    return service;
}

}
