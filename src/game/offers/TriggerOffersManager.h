#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/board/GameStateManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

class AdsManager;
class GameCheckPointsManager;
class GameCityManager;
class OfferFamilies;
class PlayerExperienceManager;
class WindowsManager;
class ZandorraIapManager;

// A placement that holds from one number to another, both included.
RECORD(TriggerOfferDistrictPlacement, Record,
    (int32_t) DistrictFrom,
    (int32_t) DistrictTo,
    (String) Placement);
RECORD(TriggerOfferExperiencePlacement,
    Record,
    (int32_t) ExperienceFrom,
    (int32_t) ExperienceTo,
    (String) Placement);
RECORD(TriggerOfferCheckpointPlacement,
    Record,
    (int32_t) PointsFrom,
    (int32_t) PointsTo,
    (String) Placement,
    (List<String>) EventRootKeys);

// Which placements get new offers at which moments.
RECORD(TriggerOfferPlacementsConfig, Record,
    (String) NoDiceClosed, // when the player has declined the offer
    (String) NoMoneyClosed,
    (List<TriggerOfferDistrictPlacement>) DistrictCompleted, // by the number of the city
    (List<TriggerOfferExperiencePlacement>) Experience,
    (List<TriggerOfferCheckpointPlacement>) Checkpoints);

// Some offers appear at moments of the game, such as a finished city. This manager notices those moments and
// asks for the offers of their placements.
class TriggerOffersManager : public Manager {
protected:
    void Initialize() override;

private:
    void Generate(std::string_view placement);
    void OnPause(InterludeMoment moment);
    void OnWindowClosed(WindowId window);
    void OnPoints();

    std::optional<InterludeMoment> _shortage; // what the player has run out of, until something has helped
    std::set<std::string> _reached;           // the stretches of events that were reached since the start

    RemoteConfig<TriggerOfferPlacementsConfig> _config{
        this, "trigger_offer_placements", {.NoDiceClosed = "Special", .NoMoneyClosed = "Special"}};

    Inject<AdsManager> _ads{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameCityManager> _city{this};
    Inject<GameStateManager> _states{this};
    Inject<OfferFamilies> _families{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
};

}
