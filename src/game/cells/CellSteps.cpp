/*
 * Plays the outputs of the board's cells for the player: a Process takes one finished output and
 * shows it by camera moves, a window or an effect. The games take their outcome from _output and
 * their bet from the last play, and hand both to the window or machine that shows them. What a
 * step changes around it, such as the camera's zoom, the lobby or a transition, is put back at the
 * end of Process or in Dispose.
 */
#include "game/cells/CellSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "base/Rotation.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/CameraActions.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/cells/SlotMachine.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/core/Taps.h"
#include "ui/core/TransitionManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Brings the camera to the token's cell, or back. Lowered by some degrees it may see more of the sea.
static Task<> Look(Ref<ActionManager> actions, float zoom, float degrees = 45)
{
    // clampEnd holds only for the usual 45 degrees, so the police step's lowered view of 35 ends
    // unclamped.
    co_await actions
        ->AddAction<FocusCameraOnTokenAction>(FocusOptions{.zoom = zoom,
            .seconds = 0.5f,
            .rotation = Rotation::About({1, 0, 0}, degrees),
            .ease = Ease::InOutSine,
            .clampEnd = degrees == 45})
        ->WaitForCompletion();
}

Routine CasinoOutputSubAction::Process()
{
    const auto* cell = _board->GetCellMediator(_output->Cell)->Dto.As<Board::CasinoCellDto>();
    CasinoGame game{
        .Symbols = cell->ItemTemplates, .Result = _output->Result, .Bet = _multiplier->LastPlayBet()};
    // Only the first item becomes the prize. If nothing was won, game.Prize keeps its default.
    if (auto prize = _items->Convert(_output->Items); !prize.empty())
        game.Prize = prize[0];

    // Read before the camera moves, because the last step returns to it.
    float zoom = _camera->CurrentCamZoom();
    co_await Look(_actionManager, _camera->CurrentConfig().CamZoomSlotMachine);
    co_await PlaySlotMachine(*_layers, game);
    co_await Look(_actionManager, zoom);
}

Routine DarkScamBankHeistOutputSubAction::Process()
{
    const auto* cell = _board->GetCellMediator(_output->Cell)->Dto.As<Board::DarkScamCellDto>();
    BankHeistWindowData heist{.ResultKeys = _output->ResultKeys,
        .RewardsAll = _output->RewardsAll,
        .RewardKey = _output->RewardKey,
        .BankHeist = *cell->BankHeist,
        .Bet = _multiplier->LastPlayBet()};
    if (const auto& opponent = _opponents->BankHeistOpponent()) {
        heist.PlayerName = opponent->Name;
        heist.PlayerAvatar = opponent->Avatar;
        heist.UserId = opponent->UserId;
    }

    co_await _transition->Show(TransitionType::BankHeist, _players->GetMyPlayerInfo());
    co_await SecondsOrTap(0.5);
    // The window is opened while the transition still covers the board, and only then is the
    // transition taken away. Awaiting the window right here would keep it covered until the game
    // was over.
    auto game = _windows->Ask(heist);
    _transition->Hide({.UserId = heist.UserId, .Name = heist.PlayerName, .Avatar = heist.PlayerAvatar});
    co_await game;
    co_await _transition->ShowAndHide(_players->GetMyPlayerInfo());
    // Has to wait until the game is over, as the heist and the transition show the opponent read
    // above.
    _opponents->FetchBankHeistOpponent();
    co_await _states->Interlude(InterludeMoment::BankHeist);
}

void DarkScamBankHeistOutputSubAction::Dispose()
{
    // Clears the screen if Process ends while the transition still covers it.
    _transition->ForceHide();
}

Routine LawOutputSubAction::Process()
{
    co_await _windows->Ask(LawCardPopupData{.Type = _output->Type,
        .Info = *_output->Info,
        .Items = _items->Convert(_output->Items),
        .Bet = _multiplier->LastPlayBet()});
}

Routine PoliceOutputSubAction::Process()
{
    float zoom = _camera->CurrentCamZoom();
    // Process doesn't bring the lobby back, not even at its end; that is left to Dispose.
    _lobby->ShowAll(false);
    co_await Look(_actionManager, _camera->CurrentConfig().CamZoomPolice, 35);
    // Penalty flips the sign of the money in FineItems: -500 there becomes 500.
    co_await _windows->Ask(PoliceWindowData{.Bet = _multiplier->LastPlayBet(),
        .Penalty = -ItemsHelper::GetItemsByType(_output->FineItems, ItemType::Money),
        .ThrowCount = _output->ThrowsCount,
        .Result = _output->Result,
        .DiceReward = int32_t(ItemsHelper::GetItemsByType(_output->RewardItems, ItemType::Dice)),
        .HasBooster = _output->HasBooster});
    co_await Look(_actionManager, zoom);
}

void PoliceOutputSubAction::Dispose()
{
    _lobby->ShowAll(true);
}

Routine ShootingGalleryOutputSubAction::Process()
{
    co_await _windows->Ask(ShootingGalleryWindowData{.InitialBullets = _output->InitialBullets,
        .MoveSpeed = _output->MoveSpeed,
        .Icons = _output->Icons,
        .Results = _output->Results,
        .Bet = _multiplier->LastPlayBet()});
    co_await _states->Interlude(InterludeMoment::ShootingRange);
}

Routine PoliceStateChangedOutputSubAction::Process()
{
    // A cell without a police mediator is passed over.
    if (auto* police = _board->GetCellMediator<PoliceCellMediator>(_output->Cell))
        police->UpdateDiceCounter(_output->CellMultiplier);
    // Nothing above waits, so this is what makes the function a coroutine.
    co_return;
}

void CommunityChestOutputSubAction::Prepare()
{
    // Books the items as owed before anything is shown; PayAll in Process then settles them.
    _payouts.push_back({.Owed = _owed->Add(_output->Items, _output->DebitCount)});
}

Routine CommunityChestOutputSubAction::Process()
{
    PayAll();
    if (const auto& vfx = _board->GetCellView(_output->Cell)->vfx)
        vfx->Restart();
    AudioHelper::TriggerPlay(AudioTrigger::BoardChestMoneyFly);
    co_await Seconds(0.2);
}

}
