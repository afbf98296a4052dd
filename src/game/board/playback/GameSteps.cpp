/*
 * Plays two games of the cells as coroutines that wait for a window. The heist collects what the
 * window needs, asks, then pauses the game state. The police game hides the lobby and moves the
 * camera before it asks, and moves it back afterwards; Dispose brings the lobby back.
 */
#include "game/board/playback/GameSteps.h"

#include "app/helpers/ItemsHelper.h"
#include "base/Rotation.h"
#include "game/board/BoardFeatures.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/hud/LobbyView.h"
#include "game/board/scene/CameraActions.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/minigames/BankHeistWindow.h"
#include "game/minigames/PoliceWindow.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

Routine DarkScamBankHeistOutputSubAction::Process(const Board::DarkScamBankHeistOutput& output)
{
    const auto* cell = _board->GetCellMediator(output.Cell)->Dto.As<Board::DarkScamCellDto>();
    BankHeistWindowData heist{.ResultKeys = output.ResultKeys,
        .RewardsAll = output.RewardsAll,
        .RewardKey = output.RewardKey,
        .BankHeist = *cell->BankHeist,
        .Multiplier = _multiplier->CurrentMultiplier()};
    // Without opponents, or without one for the heist, the name, avatar and id keep their
    // defaults.
    if (const auto* opponent = _opponents ? _opponents->GetBankHeistOpponent() : nullptr) {
        heist.PlayerName = opponent->Name;
        heist.PlayerAvatar = opponent->Avatar;
        heist.UserId = opponent->UserId;
    }
    co_await _windows->Ask(heist);
    co_await _states->Pause(PauseMoment::BankHeist);
}

Routine PoliceOutputSubAction::Process(const Board::PoliceOutput& output)
{
    auto look = [this](float zoom, float degrees) {
        return _actionManager->AddAction<FocusCameraOnTokenAction>(FocusOptions{.zoom = zoom,
            .seconds = 0.5f,
            .rotation = Rotation::About({1, 0, 0}, degrees),
            .ease = Ease::InOutSine});
    };
    // Read before the first look changes it, since the last look returns to this zoom.
    float zoom = _camera->CurrentCamZoom();
    _lobby->ShowAll(false);
    co_await look(_camera->CurrentConfig().CamZoomPolice, 35)->WaitForCompletion();
    // The sign of the fine is turned: -500 money in FineItems becomes a penalty of 500.
    co_await _windows->Ask(PoliceWindowData{.Multiplier = _multiplier->CurrentMultiplier(),
        .Penalty = -ItemsHelper::GetItemsByType(output.FineItems, ItemType::Money),
        .ThrowCount = output.ThrowsCount,
        .Result = output.Result,
        .DiceReward = int32_t(ItemsHelper::GetItemsByType(output.RewardItems, ItemType::Dice)),
        .HasBooster = output.HasBooster});
    co_await look(zoom, 45)->WaitForCompletion();
}

// Undoes the hiding from outside Process, so that this does not depend on Process reaching its
// last line.
void PoliceOutputSubAction::Dispose()
{
    _lobby->ShowAll(true);
}

}
