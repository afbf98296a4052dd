/*
 * Builds the texts of a refused call, with the response body passed through WithoutSecrets in both
 * of them.
 */
#include "clients/ApiException.h"

#include "base/Console.h"
#include "base/WithoutSecrets.h"

namespace Shared {

ApiException::ApiException(
    std::string_view message, int32_t statusCode, String response, Engine::WebHeaders headers)
    : std::runtime_error(std::string(message)),
      _statusCode(statusCode),
      _response(std::move(response)),
      _headers(std::move(headers))
{}

const char* ApiException::what() const noexcept
{
    std::string_view response = _response.IsNull() ? "(null)" : std::string_view(_response);
    // Kept in the object, because the returned pointer must stay valid after the call.
    if (_text.empty())
        _text = fmt::format("{}\n\nStatus: {}\nResponse: \n{}", std::runtime_error::what(), _statusCode,
            WithoutSecrets(response));
    return _text.c_str();
}

std::string ApiException::ToString() const
{
    // The copy takes the nested cause along, so DescribeError receives both.
    std::string description = DescribeError(std::make_exception_ptr(*this));
    return fmt::format("HTTP Response: \n\n{}\n\n{}", WithoutSecrets(_response), description);
}

}
