#pragma once

#include "sdk/account/IAccountOverlay.h"
#include "sdk/overlay/Overlay.h"

namespace ZandorraSDK {

class EventBase;
class ZandorraIdAnalytics;
class ZandorraIdService;

// The result of opening the overlay.
struct OverlayResult {
    bool isAccountSwitched = false; // another player is here now
    std::string error;              // why it has closed by itself
};

// The full-screen interface of the player's account. `Initialize` lists the templates of all its windows, and
// AccountWays.h its states.
class ZandorraIdOverlay final : public Overlay, public IAccountOverlay {
public:
    ZandorraIdOverlay() : Overlay("Account") {}

    // Answers when it has closed. While it is open already, nothing happens.
    Task<OverlayResult> Show();
    Task<bool> ShowFastAuth(AuthLinkToken linkToken) override;
    bool IsOpen() const override { return Overlay::IsOpen(); }
    void CloseDueNetworkError();

    // Opened only for signing in by e-mail, which ends it.
    bool IsFastAuth() const { return _isFastAuth; }
    void NoteSignIn() { _isSignedIn = true; }

    // Whether so many buttons of login services find no room beside the address, and get a page of their own.
    static bool ShouldLoginScreenBeSplitted(int32_t buttonCount);

    // These open over the present window, and end when the player has answered.
    Task<> ShowError(ErrorData error);
    Task<bool> AskToRetry() override { return AskToRetry(true); }
    Task<bool> AskToRetry(bool canRefuse);
    Task<bool> AskToContinue(std::string message) override;
    Task<bool> AskToSync(SyncAccountData data) override;
    Task<bool> WaitUnlessTapped(TaskEnd login) override;

protected:
    void Initialize() override;

private:
    Task<> Run(Way first);
    std::string TextOf(std::string_view key, int32_t errorCode) const;

    Inject<ZandorraIdService> _account{this};
    Inject<ZandorraIdAnalytics> _analytics{this};
    Inject<EventBase> _events{this};

    bool _isShown = false; // until the last of it has gone
    bool _isFastAuth = false;
    bool _isSignedIn = false;
    OverlayResult _result;
};

}
