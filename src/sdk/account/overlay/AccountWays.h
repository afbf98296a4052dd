#pragma once

#include "sdk/account/ZandorraIdServer.h"
#include "sdk/overlay/Overlay.h"

namespace Engine {
class Views;
}

// Where the account's overlay can go. Each state has a source of its own, with its window and its template:
//
//     _overlay->Transition(CodeEntering());
namespace ZandorraSDK {

Overlay::Way Loading(); // decides what comes first
Overlay::Way Reinit();  // after the account's token has expired
Overlay::Way Login();   // whichever of the next two suits the screen
Overlay::Way EmailOrFacebook();
Overlay::Way LoginWithEmail(String email = {}, AuthLinkToken linkToken = {});
Overlay::Way CodeEntering(); // of the code request that the device remembers
Overlay::Way SuccessfulConnection();
Overlay::Way MainWindow();
Overlay::Way Settings();
Overlay::Way SignOut();
Overlay::Way AccountSelection();

// These come back to where they were opened.
Overlay::Way DeleteAccount(Overlay::Way previous);
Overlay::Way DeleteAccountCode(int32_t codeId, Overlay::Way previous);
Overlay::Way CancelDeleteAccount(Overlay::Way previous);

// Add the templates of these windows.
void AddLoadingScreen(Views& views);
void AddEmailOrFacebook(Views& views);
void AddLoginWithEmail(Views& views);
void AddCodeEntering(Views& views);
void AddSuccessfulConnection(Views& views);
void AddMainWindow(Views& views);
void AddSettings(Views& views);
void AddSignOut(Views& views);
void AddAccountSelection(Views& views);
void AddDeleteAccount(Views& views);
void AddDeleteAccountCode(Views& views);
void AddCancelDeleteAccount(Views& views);

}
