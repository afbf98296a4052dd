#pragma once

#include "base/Enum.h"
#include "base/String.h"

namespace Game {

ENUM(PlayerNameState, (Normal), (ToLong), (ToShort), (ContainsForbiddenSymbols));

// Names and pictures of players.
namespace PlayerInfoHelper {

// The name of a player who has chosen none. Everybody sees the same for the same player.
std::string GetPlayerName(int64_t userId);
std::string GetPlayerAvatar(int64_t userId);
// Whether the two go together, as a fox does with "SlyFox".
bool IsFaceSuited(int64_t userId);

// The player chooses among these.
std::span<const std::string> GetAvailableAvatars();

// Fills in a missing name or picture, and gives pictures from earlier versions their present names.
void FillDefaults(int64_t userId, String& name, String& avatar);

// Takes out of the name what may not be in it, which is all but Latin letters and digits.
PlayerNameState CheckName(std::string& name);

}

}
