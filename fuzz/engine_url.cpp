#include "engine/net/Url.h"

using namespace Engine;

// What passes as an address has parts that can't break out of a request, and put together they give the same
// parts again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    auto url = Url::Parse(std::string(reinterpret_cast<const char*>(data), size));
    if (!url)
        return 0;

    auto isUnsafe = [](char c) { return uint8_t(c) <= ' ' || c == 127; };
    if (std::ranges::any_of(url->host + url->target, isUnsafe) ||
        url->host.find_first_of("/@?#\\") != std::string::npos)
        __builtin_trap();

    std::string port = url->port ? ":" + std::to_string(url->port) : "";
    auto again = Url::Parse(url->scheme + "://" + url->host + port + url->target);
    if (!again || again->host != url->host || again->port != url->port || again->target != url->target)
        __builtin_trap();
    return 0;
}
