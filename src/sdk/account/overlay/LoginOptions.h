#pragma once

#include "base/Color.h"

namespace ZandorraSDK {

// The ways to sign in without an address, and how their buttons look.
struct LoginOption {
    const char* type;
    const char* name;
    Color color;
};
inline constexpr LoginOption loginOptions[] = {
    {"facebook", "Facebook", Color::Hex(0x3b6fc4)},
    {"google", "Google", Color::Hex(0xd9573f)},
    {"appleid", "Apple", Color::Hex(0x2b3556)},
    {"googleplay", "Google Play", Color::Hex(0x3f9a68)},
    {"huawei", "Huawei", Color::Hex(0xc8354a)},
    {"gamecenter", "Game Center", Color::Hex(0x8a6bc9)},
};

}
