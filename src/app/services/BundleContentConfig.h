#pragma once

#include "base/Namespaces.h"

// Where this build of the game finds newer content.
namespace Game::BundleContentConfig {

// A build that needs other content gets another first number; the second one counts updates.
inline constexpr std::string_view CatalogVersion = "20.0";

// The web address of a file there; none without a content server.
std::string RemotePath(std::string_view file);

}
