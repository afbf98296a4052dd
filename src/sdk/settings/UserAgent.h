#pragma once

namespace ZandorraSDK {

inline constexpr std::string_view kitVersion = "5.9.0";

// How the kit introduces itself to its servers. Some services add a name of their own.
std::string GetDefaultUserAgentString();

// The same for those that take the system's version as one word.
std::string GetCoreUserAgentString();

}
