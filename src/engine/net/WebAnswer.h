#pragma once

#include "base/ByteView.h"

namespace Engine {

// The headers in the order in which they came. Names are compared without regard to case.
class WebHeaders {
public:
    WebHeaders() = default;
    WebHeaders(std::initializer_list<std::pair<std::string, std::string>> headers);

    // Replaces an earlier value. Throws std::invalid_argument for what could smuggle in another header.
    void Set(std::string_view name, std::string_view value);

    // For received ones: the name gets its usual capitals, as in "Content-Encoding", and a repeated header is
    // joined to the first one by a comma.
    void Receive(std::string_view name, std::string_view value);

    const std::string* Find(std::string_view name) const;

    auto begin() const { return _headers.begin(); }
    auto end() const { return _headers.end(); }

private:
    size_t IndexOf(std::string_view name) const; // the number of headers when there is none of that name

    std::vector<std::pair<std::string, std::string>> _headers;
};

struct WebQuery {
    std::string method = "GET";
    std::string url;
    WebHeaders headers;
    std::vector<uint8_t> body;
    int32_t timeout = 0;                   // in seconds; 0: a minute, because nothing waits for ever
    int64_t maxBytes = int64_t(256) << 20; // of the answer, unpacked
    bool httpsOnly = false;
    bool allowsFiles = false;
};

enum class WebResult {
    InProgress,
    Success,
    ConnectionError, // no complete answer, also within the time
    ProtocolError,   // a status from 400 on
    DataError,       // an answer that can't be used: damaged or too large
};

struct WebAnswer {
    WebResult result = WebResult::ConnectionError;
    int64_t status = 0; // 0 without an answer
    std::string error;
    std::optional<WebHeaders> headers;        // absent without an answer
    std::optional<std::vector<uint8_t>> body; // absent also where the answer says "not modified"

    // A complete answer; the status decides on the result.
    static WebAnswer Of(int64_t status, ByteView body = {}, WebHeaders headers = {});
    static WebAnswer Failed(WebResult result, std::string error);
};

}
