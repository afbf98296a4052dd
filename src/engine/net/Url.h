#pragma once

#include "base/Namespaces.h"

namespace Engine {

// An absolute address in its parts, cut exactly as the transport cuts it.
struct Url {
    std::string scheme; // lower case
    std::string host;   // lower case; IPv6 in brackets
    uint16_t port = 0;  // the scheme's own when none is written; 0 for schemes that are not known here
    std::string target; // path and query, at least "/"

    // None for what names no host, and for what carries a user's name or password.
    static std::optional<Url> Parse(const std::string& text);
};

// The address to which a redirect leads from another one; `location` may be relative to that. None for what is
// no address, and for the way out of https, on which anybody could read along.
std::optional<std::string> FollowRedirect(const std::string& address, const std::string& location);

// A name or value as it stands in a query: everything but letters, digits and "-._~" is encoded.
std::string EscapeUrlData(std::string_view text);

// For log lines and errors: the only part of an address that may stand there.
std::string HostOf(const std::string& address);

}
