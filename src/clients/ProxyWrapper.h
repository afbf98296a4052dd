#pragma once

#include "base/Console.h"
#include "clients/ApiException.h"
#include "clients/ServiceClient.h"

namespace Shared {

// The result of a call: its record, or the reason why the service gave none.
template <class T> class ResponseValue {
public:
    ResponseValue(T body) : _body(std::move(body)) {}
    ResponseValue(ApiException exception) : _exception(std::move(exception)) {}

    explicit operator bool() const { return !_exception; }
    const T& Body() const { return _body.value(); } // throws std::bad_optional_access after a failure
    const std::optional<ApiException>& Exception() const { return _exception; }

private:
    std::optional<T> _body;
    std::optional<ApiException> _exception;
};

// Owns a client, or all clients of a service, for callers who want a refusal as a value. No feature uses it;
// for operations of the game's services use a `GameServer`.
//
//   ProxyWrapper<Board::GameV1Client> wrapper({url, transport, hooks});
//   auto state = co_await wrapper.CallAsync([](auto& game) { return game.StateAsync(); });
template <class Proxy> class ProxyWrapper {
public:
    explicit ProxyWrapper(ServiceAccess access) : _proxy(std::move(access)) {}

    // `callback` gets the record before the caller does. It may be a coroutine, and a refusal that it lets
    // pass counts as the call's.
    template <class Call, class Callback> auto CallAsync(Call call, Callback callback)
    {
        return Finish(call(_proxy), std::move(callback));
    }
    template <class Call> auto CallAsync(Call call)
    {
        return CallAsync(std::move(call), [](const auto&) {});
    }

    // Nobody waits for the outcome, so a failure goes to the log.
    template <class... Arguments> void CallAndForget(Arguments... arguments)
    {
        LogFailure(CallAsync(std::move(arguments)...));
    }

private:
    template <class T, class Callback> static Task<ResponseValue<T>> Finish(Task<T> answer, Callback callback)
    {
        try {
            T body = co_await std::move(answer);
            if constexpr (std::is_void_v<decltype(callback(body))>)
                callback(body);
            else
                co_await callback(body);
            co_return body;
        } catch (const ApiException& exception) {
            co_return exception;
        }
    }

    template <class T> static Task<> LogFailure(Task<ResponseValue<T>> call)
    {
        ResponseValue<T> outcome = co_await std::move(call);
        if (!outcome)
            Console::Error(outcome.Exception()->ToString(), TypeName<T>());
    }

    Proxy _proxy;
};

}
