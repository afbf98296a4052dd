/*
 * Declares the lobby button of a single tourney. From the data it is built with, it passes on just
 * the picture and the tourney's id, which becomes the Key. Its methods find the current data by
 * that id, so the button holds no copy that could grow old.
 */
#pragma once

#include "features/tournament/TourneysManager.h"
#include "game/lobby/HudItems.h"

namespace Game {

class LocalizationManager;
class TimeManager;
class TourneyPointsProcessor;
class WindowsManager;

// A button with the player's place and the time that is left.
class TourneyHudItem : public HudItem {
public:
    explicit TourneyHudItem(const TourneyVisualInfo& tourney)
        : HudItem({.Picture = tourney.CustomData.IconBtnImage,
              .Priority = 1,
              .Feature = FeatureType::Tourneys,
              .Key = tourney.Item.Id})
    {}

private:
    void Bind() override;
    void ShowPicture();
    void ShowTime();
    void ShowPlace(int64_t place);
    Routine AskForPlace();
    void OnClick() override;

    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
    Inject<TourneyPointsProcessor> _points{this};
    Inject<TourneysManager> _tourneys{this};
    Inject<WindowsManager> _windows{this};
};

}
