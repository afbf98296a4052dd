/*
 * Deals with a failed request on behalf of Send, which repeats the request for as long as
 * SettleError answers true.
 */
#include "sdk/account/overlay/AccountState.h"

#include "base/Post.h"
#include "sdk/account/overlay/AccountWays.h"

namespace ZandorraSDK {

Task<bool> AccountState::SettleError(ServerResult result, ErrorHandler onError)
{
    if (!result.IsError())
        co_return false;
    // A code other than 0 counts as a refusal, which is not offered for another try. With 0 the
    // player is asked first, and a retry returns before onError, so the analytics hear just of a
    // failure that is not repeated.
    bool isRefused = result.internalClientError.Code != 0;
    if (!isRefused && co_await _overlay->AskToRetry(MayLeave()))
        co_return true;
    if (onError)
        onError(result);
    // A resend that came too early is not shown as an error; the caller still gets it in the
    // answer.
    if (isRefused && !result.IsTooEarlyResendError())
        co_await _overlay->ShowError(result.internalClientError);
    if (result.IsTokenExpiredError())
        OnTokenExpired();
    co_return false;
}

void AccountState::OnTokenExpired()
{
    // Posted, so that whoever awaits Send gets the answer first. If that has led to another state
    // and this one is gone, the reference is empty and nothing happens.
    Post([self = Ref(this)] {
        if (self)
            self->_overlay->Transition(Reinit());
    });
}

AccountState::ErrorHandler AccountState::Track(std::string action, String serviceType)
{
    // The action and the service type are copied, as the handler is called after this method has
    // returned.
    return [=, this](const ServerResult& result) { _analytics->Track(result, action, serviceType); };
}

}
