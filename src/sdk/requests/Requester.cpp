#include "sdk/requests/Requester.h"

#include "base/Text.h"
#include "base/Time.h"
#include "base/Utf8.h"
#include "base/WithoutSecrets.h"
#include "base/Workers.h"
#include "engine/net/WebRequest.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static constexpr size_t largeBody = 100'000;      // reading it would be felt in the frame
static constexpr int64_t largestAnswer = 8 << 20; // unpacked

static std::string_view BodyOf(const WebAnswer& answer)
{
    return answer.body ? ByteView(*answer.body).Text() : "";
}

// The beginning of a body, enough to see what it is about.
static std::string ForLog(std::string_view body)
{
    return WithoutSecrets(body.substr(0, ByteAtUtf16Index(body, 4000))).ToString();
}

static std::string ValueOf(const WebHeaders& headers, std::string_view name)
{
    const std::string* value = headers.Find(name);
    return value ? *value : "";
}

static void LogRequest(
    const std::string& category, const WebQuery& query, const WebAnswer& answer, TimeSpan time)
{
    bool isFailed = answer.result != WebResult::Success;
    if (!ZandorraDebug::IsLogAllowed(category, isFailed ? ZandorraLogType::Error : ZandorraLogType::Debug))
        return;
    bool isPost = query.method == "POST";
    std::string line = fmt::format("url: {}\n{}response code: {}\nresponse: {}\n{} time: {}\n"
                                   "Content-Encoding: {}\nAuthorization: {},\nX-UID: {}",
        query.url, isPost ? fmt::format("post data: {}\n", ForLog(ByteView(query.body).Text())) : "",
        answer.status, ForLog(BodyOf(answer)), isPost ? fmt::format("error: {}\n", answer.error) : "",
        time.ToString(), ValueOf(answer.headers.value_or(WebHeaders()), "Content-Encoding"),
        query.headers.Find("Authorization") ? "***" : "", ValueOf(query.headers, "X-UID"));
    isFailed ? ZandorraDebug::LogError(category, "{}", line) : ZandorraDebug::LogDebug(category, "{}", line);
}

static ErrorData ReadError(const std::string& category, std::string_view body)
{
    try {
        return Trim(body).empty() ? ErrorData() : FromJson<ErrorData>(body);
    } catch (const JsonError& error) {
        ZandorraDebug::LogDebug(category, "Exception Message: {}", error.what());
        return {};
    }
}

// Judges an answer, in the same way for all services. The data are read into `data`.
static ServerResult Judge(const KitServer& server, const WebQuery& query, const WebAnswer& answer, void* data,
    const ValueType& type)
{
    using enum ServerResponseErrorType;
    if (answer.result == WebResult::ConnectionError)
        return {.errorType = NetworkError, .errorText = answer.error};
    bool isRedirected = answer.status / 100 == 3; // nobody has taken the request, whatever it was
    if (answer.result == WebResult::ProtocolError || isRedirected) {
        ErrorData error = ReadError(server.category, BodyOf(answer));
        if (error.Code &&
            server.isLogged) // the answer's own line hides its code, which might be for signing in
            ZandorraDebug::LogWarning(server.category, "Refused with code {}: {}", error.Code, error.Message);
        return {.errorType = error.Code ? InternalServerError : NetworkError,
            .internalClientError = error,
            .httpStatusCode = answer.status};
    }
    try {
        if (answer.result == WebResult::DataError)
            throw std::runtime_error(answer.error);
        if (!Trim(BodyOf(answer)).empty())
            ReadJson(BodyOf(answer), data, type);
        return {.httpStatusCode = answer.status};
    } catch (const std::exception& error) {
        ZandorraDebug::LogError(server.category, "PARSE ERROR\nurl:{}\nresponse:{}\nexception:{}", query.url,
            server.isLogged ? ForLog(BodyOf(answer)) : "", error.what());
        return {.errorType = ParseError};
    }
}

CompletesTask Requester::Exchange(TaskLink task, Ref<Requester> requester, KitServer server, WebQuery query,
    ServerResult* result, void* data, const ValueType* type)
{
    if (server.address.empty()) {
        *result = {
            .errorType = ServerResponseErrorType::NetworkError, .errorText = "there is no such server"};
        co_return;
    }
    for (const auto& [name, value] : server.headers)
        query.headers.Set(name, value);
    query.timeout = server.timeout;
    query.maxBytes = largestAnswer;

    double start = Time::RealSinceStart();
    WebRequest request(query);
    request.Start();
    co_await request;
    const WebAnswer& answer = request.Answer();
    if (server.isLogged)
        LogRequest(server.category, query, answer, TimeSpan::FromSeconds(Time::RealSinceStart() - start));
    if (requester && answer.result == WebResult::Success)
        requester->HEADERS_RECEIVED.Invoke(query.url, *answer.headers);

    if (BodyOf(answer).size() > largeBody)
        co_await OnWorker();
    *result = Judge(server, query, answer, data, *type);
    co_await OnMain();
}

}
