#pragma once

#include "sdk/account/Account.h"

namespace ZandorraSDK {

bool IsAppInstalled(const UserApplicationData& app);

// Opens the game, or its page in the store if it isn't installed.
void OpenApp(const UserApplicationData& app);

}
