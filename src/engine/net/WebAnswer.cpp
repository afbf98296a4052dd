/*
 * Keeps web headers as a list of pairs and builds the answers with which requests end. Set checks
 * its input and replaces an earlier value, while Receive takes what came and joins repeats. Both
 * look for an earlier header through IndexOf, so a name occurs once whatever its case.
 */
#include "engine/net/WebAnswer.h"

#include "base/Text.h"

namespace Engine {

static std::string WithCapitals(std::string_view name)
{
    std::string capitals(name);
    for (size_t i = 0; i < name.size(); ++i) {
        // Only raises letters: "content-encoding" becomes "Content-Encoding", but "ETAG" stays as
        // it is.
        if ((i == 0 || name[i - 1] == '-') && name[i] >= 'a' && name[i] <= 'z')
            capitals[i] = char(name[i] - 'a' + 'A');
    }
    return capitals;
}

WebHeaders::WebHeaders(std::initializer_list<std::pair<std::string, std::string>> headers)
{
    for (const auto& [name, value] : headers)
        Set(name, value);
}

void WebHeaders::Set(std::string_view name, std::string_view value)
{
    // The length is given because the literal would otherwise end at its zero byte.
    constexpr std::string_view breaks("\r\n\0", 3);
    if (name.empty() || name.find(':') != name.npos || name.find_first_of(breaks) != name.npos ||
        value.find_first_of(breaks) != value.npos)
        throw std::invalid_argument("a web header has a line break in it, or no proper name");

    if (size_t i = IndexOf(name); i < _headers.size())
        _headers[i].second = value;
    else
        _headers.emplace_back(name, value);
}

void WebHeaders::Receive(std::string_view name, std::string_view value)
{
    // A first value "a" and a second "b" become "a,b" under the first one's name.
    if (size_t i = IndexOf(name); i < _headers.size())
        _headers[i].second.append(",").append(value);
    else
        _headers.emplace_back(WithCapitals(name), value);
}

size_t WebHeaders::IndexOf(std::string_view name) const
{
    auto isSought = [&](const auto& header) { return EqualsIgnoringCase(header.first, name); };
    return std::ranges::find_if(_headers, isSought) - _headers.begin();
}

// The pointer leads into the list, so adding a header may leave it dangling.
const std::string* WebHeaders::Find(std::string_view name) const
{
    size_t i = IndexOf(name);
    return i < _headers.size() ? &_headers[i].second : nullptr;
}

WebAnswer WebAnswer::Of(int64_t status, ByteView body, WebHeaders headers)
{
    // Redirects count as success too: 302 is below 400.
    WebAnswer answer{.result = status < 400 ? WebResult::Success : WebResult::ProtocolError,
        .status = status,
        .headers = std::move(headers)};
    if (status >= 400)
        answer.error = fmt::format("the server answered with status {}", status);
    // A 200 without bytes has an empty body, a 304 has none.
    if (status != 304)
        answer.body.emplace(body.begin(), body.end());
    return answer;
}

WebAnswer WebAnswer::Failed(WebResult result, std::string error)
{
    return {.result = result, .error = std::move(error)};
}

}
