#pragma once

#include "features/tournament/TourneysManager.h"
#include "framework/actions/Flow.h"
#include "framework/views/UILayers.h"
#include "game/rewards/RewardTrack.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

class BoardView;
class HudItemView;
class LobbyView;
class OwedItems;
class WindowsManager;

// A bar that slides out of the tourney's button and shows how far the player has come. It fades as the button
// leaves.
class TourneyHudCheckpointsView : public ModuleContainer {
public:
    SLOT(LayoutRect, panel); // slides
    SLOT(RewardTrackView, steps);

    void LieBeside(const HudItemView& button);
    Routine MoveTo(RewardTrack track, int64_t before);

    void OnLateUpdate() override;

private:
    Ref<LayoutRect> _button; // slides
};

// Lets the waiting points fly to their buttons, one tourney after the other. Claims the steps that they
// reach, and lets the player collect the rewards.
class CollectTourneyPointsAction : public Flow {
    Routine Run() override;
    void Dispose() override;
    Routine ShowPoints(TourneyVisualInfo tourney, int64_t before, int64_t after);

    Ref<SceneObject> _bar;

    Inject<BoardView> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<LobbyView> _lobby{this};
    Inject<OwedItems> _owed{this};
    Inject<ModuleManager> _modules{this};
    Inject<TourneyPointsProcessor> _points{this};
    Inject<TourneysManager> _tourneys{this};
    Inject<UILayers> _layers{this};
    Inject<WindowsManager> _windows{this};
};

// The tourney's steps and the player's points.
RewardTrack GetTrack(const TourneyVisualInfo& tourney, int64_t points, const GameItemsManager& items);

void AddTourneyHudCheckpoints(Views& views);

}
