/*
 * Cuts addresses into parts with libcurl's URL parser and refuses some that the parser would
 * accept. Parse checks the raw text first, then reads the parts from the handle and checks host,
 * port and path. FollowRedirect and HostOf build on Parse, so its refusals hold for them as well.
 */
#include "engine/net/Url.h"

#include "base/Text.h"

#include <curl/curl.h>

namespace Engine {

namespace {

using Handle = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

std::string Part(const Handle& url, CURLUPart part)
{
    // Stays null for a missing part, which callers then see as an empty string.
    char* text = nullptr;
    curl_url_get(url.get(), part, &text, 0);
    std::string copy = text ? text : "";
    curl_free(text);
    return copy;
}

// The parser forgives missing and surplus slashes and takes letters from behind percent signs.
bool HasPlainHost(std::string_view text)
{
    std::string_view rest = text.substr(std::min(text.find(':'), text.size()));
    if (!rest.starts_with("://"))
        return false;
    rest.remove_prefix(3);
    std::string_view host = rest.substr(0, rest.find_first_of("/?#"));
    return !host.empty() && host.find('%') == host.npos;
}

// None for a written 0, under which nobody can be reached.
std::optional<uint16_t> PortOf(const std::string& written, std::string_view scheme)
{
    if (!written.empty()) {
        // The parser has accepted only digits up to 65535, so stoi doesn't throw and the cast
        // loses nothing.
        int port = std::stoi(written);
        return port ? std::optional(uint16_t(port)) : std::nullopt;
    }
    if (scheme == "https" || scheme == "wss")
        return 443;
    return scheme == "http" || scheme == "ws" ? 80 : 0;
}

}

std::optional<Url> Url::Parse(const std::string& text)
{
    Handle url(curl_url(), &curl_url_cleanup);
    // c_str() would end at a zero byte and hide what follows from the parser.
    if (text.find('\0') != text.npos || !HasPlainHost(text) ||
        curl_url_set(url.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME | CURLU_DISALLOW_USER))
        return std::nullopt;

    Url parts;
    parts.scheme = ToLower(Part(url, CURLUPART_SCHEME));
    parts.host = ToLower(Part(url, CURLUPART_HOST));
    auto port = PortOf(Part(url, CURLUPART_PORT), parts.scheme);
    parts.target = Part(url, CURLUPART_PATH);
    constexpr std::string_view hostLetters = "abcdefghijklmnopqrstuvwxyz0123456789.-_[:]";
    bool hasHost = !parts.host.empty() && parts.host.find_first_not_of(hostLetters) == std::string::npos;
    if (!hasHost || !port || !parts.target.starts_with('/'))
        return std::nullopt;
    parts.port = *port;
    // The parser returns the query without its question mark; a fragment is left out of the
    // target.
    if (std::string query = Part(url, CURLUPART_QUERY); !query.empty())
        parts.target += "?" + query;
    return parts;
}

std::optional<std::string> FollowRedirect(const std::string& address, const std::string& location)
{
    Handle url(curl_url(), &curl_url_cleanup);
    // The second address is resolved against the first on the same handle: from the path "/c/d",
    // "e" leads to "/c/e".
    if (location.empty() || curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) ||
        curl_url_set(url.get(), CURLUPART_URL, location.c_str(), 0))
        return std::nullopt;
    std::string next = Part(url, CURLUPART_URL);
    auto from = Url::Parse(address);
    auto to = Url::Parse(next);
    if (!from || !to || (from->scheme == "https" && to->scheme != "https"))
        return std::nullopt;
    return next;
}

std::string EscapeUrlData(std::string_view text)
{
    if (text.empty())
        return ""; // the library would look for the end of a text of size 0
    std::unique_ptr<char, decltype(&curl_free)> escaped(
        curl_easy_escape(nullptr, text.data(), int(text.size())), &curl_free);
    return escaped.get();
}

std::string HostOf(const std::string& address)
{
    // Parse refuses an address with a password, so nothing of it shows here.
    auto url = Url::Parse(address);
    return url ? url->host : "(no host)";
}

}
