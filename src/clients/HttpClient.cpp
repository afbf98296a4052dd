#include "clients/HttpClient.h"

#include "base/Text.h"
#include "engine/net/WebRequest.h"

namespace Shared {

using namespace Engine;

Task<WebAnswer> DotNetHttpClient::SendAsync(WebQuery query, CancelToken token)
{
    WebRequest request(std::move(query));
    request.Start();
    co_await Unless(std::move(token), request);
    if (request.Result() == WebResult::ConnectionError || request.Result() == WebResult::DataError)
        throw std::runtime_error(request.Error());
    co_return request.Answer();
}

// Behind the closing quote of the text that begins at `start`.
static size_t EndOfText(std::string_view json, size_t start)
{
    size_t end = start + 1;
    while (end < json.size() && json[end] != '"')
        end += json[end] == '\\' ? 2 : 1;
    return std::min(end + 1, json.size());
}

static bool IsSecretKey(std::string_view text)
{
    return EqualsIgnoringCase(text, "\"Signature\"") || EqualsIgnoringCase(text, "\"OfferJwt\"");
}

// Works on the bare text, because answers are logged before anybody knows whether they can be read.
std::string WithoutSecrets(ByteView body)
{
    std::string_view json = body.Text();
    std::string masked;
    bool isSecret = false; // the next text
    for (size_t i = 0; i < json.size();) {
        if (json[i] == '"') {
            std::string_view text = json.substr(i, EndOfText(json, i) - i);
            masked += isSecret ? "\"***\"" : text;
            isSecret = !isSecret && IsSecretKey(text);
            i += text.size();
        } else {
            isSecret = isSecret && (json[i] == ':' || json[i] <= ' ');
            masked += json[i++];
        }
    }
    return masked;
}

}
