#pragma once

#include "base/Record.h"
#include "server/IFeatures.h"

namespace Game {

ENUM(SettingsService, (Board), (City), (Profile));

ENUM(SettingsSource,
    (BuiltIn),     // comes with the game too, for playing offline
    (AlwaysAsked), // the same, and its service is asked even if the summary shows no change
    (Online)); // missing offline

// A part of the settings that travels by itself.
struct SettingsScope {
    const RecordType* Type;
    std::string_view Name;      // by which the services know it
    std::string_view LocalName; // of its files on the device and among the game's content
    SettingsSource Source;
};

// Scopes that are fetched together, after those before them. Without the feature the game needs none of them.
struct SettingsGroup {
    SettingsService Service;
    FeatureType Feature; // none: always
    std::vector<SettingsScope> Scopes;
};

// The groups in the order in which they are fetched.
const std::vector<SettingsGroup>& SettingsGroups();

}
