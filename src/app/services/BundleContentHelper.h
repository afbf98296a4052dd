#pragma once

#include "base/Task.h"

// Content that is downloaded while the game starts.
namespace Game::BundleContentHelper {

// Fetches what this update of the build's own content brings, and the bundle that every player needs. Without
// an answer the old content stays.
Task<> UpdateCatalog(int32_t updateVersion);

inline constexpr const char* startBundle = "start"; // the others wait until somebody needs them

// The address of a catalogue in this update: ".../catalog_20.0.hash" becomes ".../catalog_20.3.hash".
std::string GetUpdateCatalogPath(std::string path, int32_t updateVersion);

}
