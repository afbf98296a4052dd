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

// Their templates.
void AddLoadingScreen(Views& views);
void AddEmailOrFacebook(Views& views);
void AddLoginWithEmail(Views& views);
void AddCodeEntering(Views& views);
void AddSuccessfulConnection(Views& views);
void AddMainWindow(Views& views);

}
