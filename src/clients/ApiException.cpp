#include "clients/ApiException.h"

#include "base/Console.h"
#include "clients/HttpClient.h"

namespace Shared {

ApiException::ApiException(
    std::string_view message, int32_t statusCode, String response, Engine::WebHeaders headers)
    : std::runtime_error(fmt::format("{}\n\nStatus: {}\nResponse: \n{}", message, statusCode,
          response.IsNull() ? "(null)" : WithoutSecrets(response))),
      _statusCode(statusCode),
      _response(std::move(response)),
      _headers(std::move(headers))
{}

std::string ApiException::ToString() const
{
    std::string description = DescribeError(std::make_exception_ptr(*this));
    return fmt::format("HTTP Response: \n\n{}\n\n{}", WithoutSecrets(_response), description);
}

}
