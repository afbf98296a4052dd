#pragma once

#include "base/Enum.h"

namespace Game {

ENUM(PlayerNameState, (Normal), (ToLong), (ToShort), (ContainsForbiddenSymbols));

// Names and pictures of players.
namespace PlayerInfoHelper {

// For those who have chosen none. Everybody sees the same for the same player.
std::string GetPlayerName(int64_t userId);
std::string GetPlayerAvatar(int64_t userId);

// Those to choose from.
std::span<const std::string> GetAvailableAvatars();

// What a picture from earlier versions is called now.
std::optional<std::string> FindNewAvatar(std::string_view oldAvatar);

// Takes out of the name what may not be in it, which is all but Latin letters and digits.
PlayerNameState CheckName(std::string& name);

}

}
