/*
 * Runs the two states in which the player is at the board, one reached with the services and one
 * that makes do with the device. Both call LoadBoard, which subscribes to the board's own states
 * and then lets them begin; once loading has finished, OnBoardLoaded begins the storage, the
 * interface and the actions that run beside the lobby. The lobby state wraps that step with what
 * concerns the services, such as lost throws, a sign-out and maintenance. The offline state has to
 * fill settings, shop and storage by itself before it loads the board.
 */
#include "app/audio/LobbyVibrationAction.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "engine/platform/App.h"
#include "framework/application/TimerManager.h"
#include "framework/application/Version.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbySounds.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/LobbyIapAction.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/notifications/NotificationsService.h"
#include "sdk/shop/IapService.h"
#include "server/BoardServer.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "shared/board/GameManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"
#include "ui/core/PreloaderManager.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// A state in which the player is at the board.
class PlayingState : public StateAction {
protected:
    void LoadBoard()
    {
        // When Load is reported as finished, the board is expected to have moved on to Init. If it
        // is in any other state by then, nothing is begun.
        _states->FINISH_STATE.Add(this, [this](GameState state) {
            if (state == GameState::Load && _states->Current() == GameState::Init) // the player may have left
                OnBoardLoaded();
        });
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            if (state == GameState::Show)
                _preloader->Hide();
        });
        // The exchange gives back the old value: the first report finds false and shows the popup,
        // later ones find true and stay silent.
        _storage->NO_ROOM.Add(this, [this] {
            if (!std::exchange(_knowsOfNoRoom, true))
                _windows->ShowChain(NothingIsSaved(*_texts, _files->Trouble()));
        });
        // Comes last, because a state that finishes at once would otherwise be missed by the
        // listeners above.
        _states->SwitchToState(GameState::Load);
    }

    // Called when all managers have been given their states.
    virtual void OnBoardLoaded()
    {
        _storage->Begin();
        _ui->InitGameUI();
        _push->Init();
        RunBeside(std::make_shared<LobbyMusicAction>());
        RunBeside(std::make_shared<LobbySoundAction>());
        RunBeside(std::make_shared<LobbyIapAction>());
    }

    Inject<GameStorageManager> _storage{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PreloaderManager> _preloader{this};
    Inject<GameStateManager> _states{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<WindowsManager> _windows{this};

private:
    bool _knowsOfNoRoom = false;

    // Asked only for its trouble, which the popup names if neither an unreadable file nor a full
    // device explains why nothing is saved.
    Inject<KitFiles> _files{this};
    Inject<GameUIManager> _ui{this};
};

class AppLobbyState : public PlayingState {
    bool Do() override
    {
        Log::Info(LogChannel::Game, "ApplicationVersion: {}", GetVersion());
        LoadBoard();
        return false;
    }

    void OnBoardLoaded() override
    {
        // Has to be read before the base method begins the storage, as the file may change after
        // that. With 57 throws in it and 55 in the state that was loaded, the player is told; with
        // equal counts, or with no file, nothing is said.
        auto lastSeen = _storage->Read<Board::BoardState>(StateFile::Game);
        PlayingState::OnBoardLoaded();
        if (lastSeen && lastSeen->ThrowsCount > _play->GetState()->ThrowsCount)
            TellOfLostThrows();
        if (_account->IsSignedOut())
            Start(TellOfSignOut());
        RunBeside(std::make_shared<LobbyVibrationAction>());
        // Maintenance can begin while somebody plays, so it isn't enough that the state which
        // connects to the server asks for it once.
        _timer->ONE_SECOND_TICK.Add(this, [this] {
            if (_maintenance->IsMaintenanceEnabled())
                _appStates->SwitchToState(AppState::Maintenance);
        });
        Start(AskWhetherToRemind());
        if (App::Build().stage != ReleaseStage::Production)
            CompareRules();
    }

    // Tells of throws that the service never heard of: the connection was lost, or the game ended too early.
    void TellOfLostThrows()
    {
        _windows->ShowChain(SystemPopupData{.TitleText = _texts->Get("LOST_THROWS_TITLE"),
            .DescriptionText = _texts->Get("LOST_THROWS_DESCRIPTION"),
            .ConfirmText = _texts->Get("OK")});
    }

    // Tells a player who was signed out elsewhere why this is the town of a guest.
    Routine TellOfSignOut()
    {
        co_await _windows->ShowChain(SystemPopupData{.TitleText = _texts->Get("SIGNED_OUT_TITLE"),
            .DescriptionText = _texts->Get("SIGNED_OUT_DESCRIPTION"),
            .ConfirmText = _texts->Get("OK")});
        // Stands after the wait, so that a sign-out counts as told only when the popup has closed.
        _account->ForgetSignOut();
    }

    // Shows the phone's own question, once the player may be reminded and is busy with nothing else.
    Routine AskWhetherToRemind()
    {
        // The push manager was told to start in OnBoardLoaded and may not be ready yet. Both
        // conditions have to hold at the same moment, so a quiet queue that came too early doesn't
        // count.
        co_await Until([this] { return _push->IsInited() && _queue->MayDisturb(Peace::Rest); });
        co_await _notifications->RequestPermission();
    }

    // Warns developers, who may work on one side only, that the service has other rules.
    void CompareRules()
    {
        int64_t served = _boardServer->EngineVersion();
        // Zero or less is taken as no answer, and there is nothing to compare. If this side has 12
        // and the service 13, the log and the popup both say "client=12, server=13".
        if (served <= 0 || served == Board::GameManagerVersion::Version)
            return;
        std::string difference =
            fmt::format("EngineVersion: client={}, server={}", Board::GameManagerVersion::Version, served);
        Log::Warning(LogChannel::Game, difference);
        _windows->Open(SystemPopupData{.TitleText = "Warning",
            .DescriptionText = difference + ". May be sync errors",
            .ConfirmText = "Ok"});
    }

    Inject<AppStateManager> _appStates{this};
    Inject<BoardServer> _boardServer{this};
    Inject<ZandorraIdService> _account{this};
    Inject<GamePlayManager> _play{this};
    Inject<ITimer> _timer{this};
    Inject<MaintenanceManager> _maintenance{this};
    Inject<NotificationsService> _notifications{this};
    Inject<WindowsQueueManager> _queue{this};
};

// Without services the player's progress lies on the device, or begins with what comes with the game.
class AppOfflineGameState : public PlayingState {
    bool Do() override
    {
        Start(Load());
        return false;
    }

    // Whatever the board reads has to be in place before LoadBoard, which therefore comes last.
    // The storage is told its player before it restores anything.
    Routine Load()
    {
        _preloader->Show();
        _preloader->SetProgress(1, 1);
        co_await Seconds(1);
        _settings->ReadLocal();
        _shop->StartSampleShop();
        _storage->TakePlayer(0);
        _storage->Restore();
        // On the way to the lobby AppLoadResourcesState does this; here the state has to do it for
        // itself.
        _texts->SetLanguage(_choices->Language());
        LoadBoard();
    }

    Inject<GameSettingsManager> _settings{this};
    Inject<IapService> _shop{this};
    Inject<SettingsManager> _choices{this};
};

}

// The classes can't be named outside this file, so this mapping is the way to reach them: others
// switch to an AppState and need not know who handles it.
void AddPlayingStates(AppStateManager& states)
{
    states.Map<AppLobbyState>(AppState::Lobby);
    states.Map<AppOfflineGameState>(AppState::OfflineGame);
}

}
