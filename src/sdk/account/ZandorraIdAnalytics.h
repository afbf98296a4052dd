#pragma once

#include "framework/Manager.h"
#include "sdk/account/Account.h"
#include "sdk/account/SocialTokenResponse.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/requests/ServerResponse.h"

namespace ZandorraSDK {

class CoreStorage;
class INtpTimer;

ENUM(AnalyticsWindowType, (GameWindow), (LoginWindow), (ProfileWindow), (SettingsWindow), (SignOutWindow),
    (ApproveWindow));

ENUM(ErrorEventType, (InitRequired, 1), (NetworkError), (InternalServerError), (ThirdPartySdkError),
    (InternalSdkError), (ServiceNotLinkedToAnyAccount), (ResponseParseError));

// Tells the analytics who plays, and which way players take through the account's windows. A trigger is what
// was pressed: the type of a login service, or "email", "submitCode" and the like.
class ZandorraIdAnalytics final : public Manager {
public:
    // Null: there is none.
    void UpdateAccount(const Nested<Account>& account, const String& countryCode);

    // Between these two the game's own events are refused, because nobody knows whose they are.
    void OnOperationStart();
    void OnOperationEnd();

    void OnClick() { SendOfAccount({"gameWindow", "click", "ZID"}); }
    void OnOverlayOpen() { Send({"gameWindow", "open", "window"}); }
    void OnConnectWindowAction(const String& trigger) { SendOfAccount({"loginWindow", "click", trigger}); }
    void OnSignInCompleted(const String& trigger, bool isSuccess);
    void OnWindowClickAction(AnalyticsWindowType window, const String& trigger, const String& gameName = {});
    void OnSignOutCompleted(AnalyticsWindowType window, bool isSuccess);

    void OnLinkClickAction(const String& trigger) { Send({"settingsWindow", "link", trigger}); }
    void OnUnlinkClickAction(const String& trigger) { Send({"settingsWindow", "unlink", trigger}); }
    void OnLinkCompleted(const String& trigger, bool isSuccess)
    {
        Send({"settingsWindow", "linked", trigger, {}, isSuccess});
    }
    void OnUnlinkCompleted(const String& trigger, bool isSuccess)
    {
        Send({"settingsWindow", "unlinked", trigger, {}, isSuccess});
    }

    void OnDeleteAccountRequestEvent(bool isFullDelete, bool isRegistered);
    void OnDeleteAccountCodeEvent(bool isFullDelete);

    // Reports an error with the action that has failed. A success has neither an error nor a text.
    void Track(const ServerResult& result, std::string_view action, const String& serviceType = {});
    void Track(const SocialTokenResponse& response, std::string_view action, const String& serviceType);
    void OnError(std::string_view action, ErrorEventType type, const String& serviceType = {},
        int32_t serverCode = 0, int64_t serviceCode = 0);

private:
    struct FunnelEvent {
        String place;
        String action;
        String triggerId;
        String triggerSource;
        std::optional<bool> result;
    };
    void Send(const FunnelEvent& event, std::optional<bool> isRegistered = {});
    void SendOfAccount(const FunnelEvent& event);
    void TellCore(const Account& account);

    Inject<IAnalyticsService> _analytics{this};
    Inject<CoreStorage> _core{this};
    Inject<INtpTimer> _clock{this};

    Nested<Account> _account;
    int64_t _previousUserId = 0; // who played before the operation that is under way
};

}
