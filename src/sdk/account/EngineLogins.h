#pragma once

#include "sdk/account/SocialLogins.h"

namespace ZandorraSDK {

// The login services that the engine brings.
std::shared_ptr<ILoginProvider> MakeFacebookLogin();
std::shared_ptr<ILoginProvider> MakeAppleLogin();
std::shared_ptr<ILoginProvider> MakeGooglePlayLogin();
// Proves who the phone's local player is, after a login there.
std::shared_ptr<ILoginProvider> MakeGameCenterLogin();

}
