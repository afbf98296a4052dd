/*
 * Declares the action that explains a caught spy, and the function that registers its view. The
 * view must be registered before the action runs, as the action asks the tooltip manager for it by
 * type.
 */
#pragma once

#include "framework/actions/Flow.h"
#include "shared/board/SpyHunts.h"

namespace Engine {
class Views;
}

namespace Game {

class GameBoardManager;
class GameCameraManager;
class GameItemsManager;
class GameMultiplierManager;
class GameOpponentsManager;
class GameSpyHuntManager;
class GameTooltipsManager;
class IAudioManager;
class LocalizationManager;
class PlayerModel;
class SpriteManager;
// Defined beside its layout in the source file; a reference in Fill needs no more than this
// declaration.
struct SpyHuntTooltipView;

// Brings the camera near, and shows who has spied on the player and what it pays to catch the spy.
class ShowSpyHuntTooltipAction : public Flow {
public:
    explicit ShowSpyHuntTooltipAction(std::shared_ptr<const Board::SpyHuntCollectOutput> output)
        : _output(std::move(output))
    {}

private:
    Routine Run() override;
    void Fill(SpyHuntTooltipView& view);

    // Shared, so that the output stays alive while Run waits for the camera and the reader.
    std::shared_ptr<const Board::SpyHuntCollectOutput> _output;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<IAudioManager> _audio{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GameSpyHuntManager> _spies{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerModel> _player{this};
    Inject<SpriteManager> _sprites{this};
};
void AddSpyTooltip(Views& views);

}
