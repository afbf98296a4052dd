#pragma once

#include "sdk/overlay/Overlay.h"
#include "sdk/requests/ServerResponse.h"

namespace ZandorraSDK {

// The full-screen interface of the player's account. `Initialize` lists the templates of all its windows.
class ZandorraIdOverlay final : public Overlay {
public:
    ZandorraIdOverlay() : Overlay("Account") {}

    // Whether so many buttons of login services find no room beside the address, and get a page of their own.
    static bool ShouldLoginScreenBeSplitted(int32_t buttonCount);

    // Over the window that is open. These answer when the player has.
    Task<> ShowError(ErrorData error);
    Task<bool> AskToRetry(bool isCancelable);
    Task<bool> AskToContinue(std::string message);

protected:
    void Initialize() override;

private:
    std::string TextOf(std::string_view key, int32_t errorCode) const;
};

}
