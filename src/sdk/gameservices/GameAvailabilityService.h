#pragma once

#include "base/Event.h"
#include "base/Record.h"
#include "framework/Manager.h"

namespace ZandorraSDK {

class GameSegmentationService;
class RemoteConfigsService;

// A switch in the remote configuration.
struct GameAvailabilityData : Record {
    String Type; // a service of the kit, or whatever the game calls its own features
    bool IsEnabled = false;
    Json CustomField;
    Map<String, Json> Filters; // for whom it is switched on

    FIELDS(Record, FIELD(Type, "type"), FIELD(IsEnabled, "is_enabled"), FIELD(CustomField, "custom_field"),
        FIELD(Filters, "filters"))
};

// Lets the backend's services and the game's features be switched off without a new version. Whatever has no
// switch is available; case doesn't matter in names.
class GameAvailabilityService final : public Manager {
public:
    Event<const std::string&> AVAILABILITY_CHANGED; // of the feature with that name, in lower case

    // Begins to follow the remote configuration.
    void Init();
    void UpdateData();

    bool IsAvailable(std::string_view feature) const;
    const GameAvailabilityData* GetAvailabilityData(std::string_view feature) const; // none: no switch

private:
    bool IsOn(const GameAvailabilityData& data) const;

    Inject<RemoteConfigsService> _configs{this};
    Inject<GameSegmentationService> _segmentation{this};

    Map<String, GameAvailabilityData> _switches;
    Map<String, bool> _lastAnswers; // also of switches that are gone
};

}
