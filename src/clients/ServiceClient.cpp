/*
 * Turns endpoint calls into HTTP requests and their answers into records. SendGet and SendPost
 * build the whole request at once; Exchange then lets the handler prepare it, sends it, shows the
 * handler the answer and refuses any status but 200. ReadAnswer waits for that and fills the
 * task's result from the JSON body. Refusals and unreadable answers become ApiExceptions, while an
 * error thrown by the transport passes through as it is.
 */
#include "clients/ServiceClient.h"

#include "base/Map.h"
#include "base/Text.h"
#include "base/ValueAccess.h"
#include "base/Waits.h"
#include "clients/ApiException.h"
#include "engine/net/Url.h"

namespace Shared {

using namespace Engine;

// Whatever is neither text nor bool is loaded as an integer, so AppendQuery has to unwrap holders
// and lists first.
static std::string TextOf(const void* value, const ValueType& type)
{
    if (type.kind == ValueKind::Text)
        return As<String>(value);
    if (type.kind == ValueKind::Bool)
        return As<bool>(value) ? "true" : "false";
    return fmt::to_string(LoadInteger(value, type));
}

// Adds the value as pairs of name and value, one for each item of a list.
static void AppendQuery(std::string& url, std::string_view name, const void* value, const ValueType& type)
{
    // Recursion brings holders' contents and list items through here, so a null among them is left
    // out, too.
    if (IsNull(value, type))
        return;
    if (type.kind == ValueKind::Holder) {
        const auto& holder = Details<HolderDetails>(type);
        return AppendQuery(url, name, holder.get(value), *holder.content);
    }
    if (type.kind == ValueKind::List) {
        const auto& list = Details<ListDetails>(type);
        ListItems items = list.items(value);
        // A list of 7 and 30 named "days" gives ?days=7&days=30, and an empty list adds nothing.
        for (size_t i = 0; i < items.count; ++i)
            AppendQuery(url, name, items[i], *list.item);
        return;
    }
    url += url.find('?') == url.npos ? '?' : '&';
    url += EscapeUrlData(name) + "=" + EscapeUrlData(TextOf(value, type));
}

static ApiException Refuse(std::string_view message, const WebAnswer& response, String body = "")
{
    return {message, int32_t(response.status), std::move(body), response.headers.value_or(WebHeaders())};
}

// Takes its parameters by value, because the coroutine's frame must own them across the wait. The
// request is copied into SendAsync, as ProcessResponse still needs it afterwards.
static Task<WebAnswer> Exchange(ServiceAccess access, ServiceQuery request, CancelToken token)
{
    request.headers.Set("Accept", "text/plain");
    access.HttpHandler->PrepareRequest(request);
    OwnerRef handler = dynamic_cast<const Tracked*>(access.HttpHandler.Get());
    WebAnswer response = co_await During(handler, access.HttpClient->SendAsync(request, std::move(token)));
    access.HttpHandler->ProcessResponse(request, response);
    if (response.status == 200)
        co_return response;

    throw Refuse(fmt::format("The HTTP status code of the response was not expected ({}).", response.status),
        response, response.body ? String(ByteView(*response.body).Text()) : nullptr);
}

std::string ServiceClient::UrlOf(std::string_view path) const
{
    std::string_view base = _access.BaseUrl;
    // Trailing slashes go, so the address has exactly one before "api".
    base = base.substr(0, base.find_last_not_of('/') + 1);
    return fmt::format("{}/api/v1/{}", base, path);
}

static std::pair<std::string_view, std::string_view> Cut(std::string_view text, char separator)
{
    size_t end = std::min(text.find(separator), text.size());
    return {text.substr(0, end), text.substr(std::min(end + 1, text.size()))};
}

Task<WebAnswer> ServiceClient::SendGet(
    std::string_view path, std::initializer_list<Value> query, CancelToken token) const
{
    // No coroutine: path and query are used up before it returns. SendGetSettings relies on this,
    // since it passes a temporary string.
    auto [place, names] = Cut(path, '?');
    std::string url = UrlOf(place);
    // Names and values are paired by position. A null value adds nothing but still uses up its
    // name, so the later ones stay in step.
    for (const Value& value : query) {
        auto [name, rest] = Cut(names, '&');
        AppendQuery(url, name, value.value, *value.type);
        names = rest;
    }
    return Exchange(_access, {{.url = std::move(url)}}, std::move(token));
}

Task<WebAnswer> ServiceClient::SendGetSettings(
    std::string_view scope, const String& hash, CancelToken token) const
{
    return SendGet(fmt::format("Settings/{}?hash", scope), {{&hash, &valueType<String>}}, std::move(token));
}

Task<WebAnswer> ServiceClient::SendPost(
    const Endpoint& endpoint, RequestKind kind, Value body, CancelToken token) const
{
    // Written out at once, so the caller's record needn't outlive the call.
    std::string text = WriteJson(body.value, *body.type, JsonLayout::Compact);
    ServiceQuery request{{.method = "POST", .url = UrlOf(endpoint.Path), .body = {text.begin(), text.end()}},
        kind, endpoint.Choice};
    request.headers.Set("Content-Type", "application/json");
    return Exchange(_access, std::move(request), std::move(token));
}

// A scope may leave out its content. But a null would count as read, and its hash would hide it until the
// next change.
static void CheckSettings(const void* answer, const RecordType& type, std::string_view body)
{
    for (const Field& field : type.fields) {
        // After reading, a missing field and an explicit null look the same. Only then is the body
        // parsed again to tell them apart.
        bool isNull =
            field.key == "settings" && IsNull(static_cast<const char*>(answer) + field.offset, *field.type);
        if (isNull && FromJson<Map<String, Json>>(body).Find("settings"))
            throw JsonError("settings", "null is not allowed here");
    }
}

CompletesTask ServiceClient::ReadAnswer(TaskLink task, Task<WebAnswer> sending, void* answer,
    const ValueType* type, const std::type_info* name, bool keepsText)
{
    WebAnswer response = co_await std::move(sending);
    std::string_view body = response.body ? Trim(ByteView(*response.body).Text()) : "";
    if (body.empty() || body == "null")
        throw Refuse("Response was null which was not expected.", response);
    try {
        ReadJson(body, answer, *type);
        CheckSettings(answer, Details<RecordType>(*type), body);
    } catch (const JsonError&) {
        // Made inside the handler, so the ApiException keeps the JsonError as its cause.
        throw Refuse(fmt::format("Could not deserialize the response body {} as {}.",
                         keepsText ? "string" : "stream", TypeName(*name)),
            response, keepsText ? String(body) : "");
    }
}

}
