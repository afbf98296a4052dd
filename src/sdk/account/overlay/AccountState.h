#pragma once

#include "sdk/account/ZandorraIdAnalytics.h"
#include "sdk/account/overlay/ZandorraIdOverlay.h"

namespace ZandorraSDK {

// A state of the account's overlay.
class AccountState : public OverlayState {
protected:
    using ErrorHandler = std::function<void(const ServerResult& result)>;

    // Sends a request and lets the player deal with its outcome: read what the server refuses, and try again
    // what did not get through. Then it answers.
    //
    //     auto answer = co_await Send([this] { return _account->SubmitCode(_window->code->GetCode()); });
    //
    // All that ends with the state, so what an answer changes in the account belongs into the request itself.
    // The handler is told of an error before the player has read it.
    template <class Request> std::invoke_result_t<Request&> Send(Request request, ErrorHandler onError = {})
    {
        for (;;) {
            auto response = co_await request();
            if (!co_await SettleError(response, onError))
                co_return response;
        }
    }

    // The account is fetched anew, unless whoever has asked goes elsewhere.
    virtual void OnTokenExpired();

    // Whether the player may give up while an answer is on its way.
    virtual bool MayLeave() const { return true; }

    // Tells the analytics what went wrong.
    ErrorHandler Track(std::string action, String serviceType = {});

    Inject<ZandorraIdOverlay> _overlay{this};
    Inject<ZandorraIdAnalytics> _analytics{this};

private:
    // Tells the player what is wrong, if anything is. True: the request shall be sent again.
    Task<bool> SettleError(ServerResult result, ErrorHandler onError);
};

}
