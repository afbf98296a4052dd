#pragma once

#include "base/String.h"
#include "engine/net/WebAnswer.h"

namespace Shared {

// A service refused, or its answer can't be used. Made while another error is handled, it keeps that one as
// its cause.
class ApiException : public std::runtime_error, public std::nested_exception {
public:
    ApiException(std::string_view message, int32_t statusCode, String response, Engine::WebHeaders headers);

    int32_t StatusCode() const { return _statusCode; }
    const String& Response() const { return _response; } // the body, missing when there was none
    const Engine::WebHeaders& Headers() const { return _headers; }

    const char* what() const noexcept override;
    std::string ToString() const; // with the cause

private:
    mutable std::string _text; // made when somebody reads it, because an answer may be long
    int32_t _statusCode;
    String _response;
    Engine::WebHeaders _headers;
};

// A refusal that says why in a record. For clients of services that describe their refusals; ours don't.
template <class T> class ApiResultException : public ApiException {
public:
    ApiResultException(
        std::string_view message, int32_t statusCode, String response, Engine::WebHeaders headers, T result)
        : ApiException(message, statusCode, std::move(response), std::move(headers)),
          _result(std::move(result))
    {}

    const T& Result() const { return _result; }

private:
    T _result;
};

}
