/*
 * Leads from the first picture to the lobby through a chain of states: ATT, Zandorra,
 * ConnectServer, ConnectServices, LoadResources. Each of them writes only Pass, a task that does
 * the work and names the state to follow; the base class runs it, catches what it throws and makes
 * the switch. A step can also turn off towards maintenance, a required update or a connection
 * error, or end the game when nothing can be saved. The order counts, because later steps build on
 * earlier ones: segments, for example, are chosen only after the profile and the dice stats have
 * arrived.
 */
#include "app/kit/ZandorraManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "app/services/BundleContentHelper.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "game/board/GameDiceStats.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/settings/RateUsManager.h"
#include "sdk/files/KitFiles.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/profiles/ProfilesService.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/ConnectServer.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"
#include "ui/core/PreloaderManager.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// The shift by 20 turns bytes into whole megabytes and rounds down: 104857600 bytes are 100 and
// suffice, one byte less makes 99 and doesn't. A negative size counts as room, so that a device
// which can't tell its free space doesn't keep the player out.
bool HasRoom()
{
    constexpr int64_t neededMegabytes = 100;
    int64_t free = Device::FreeStorage();
    Log::Info(LogChannel::Game, "[CheckAvailableFreeSpace] free_space = {}", free >> 20);
    return free < 0 || free >> 20 >= neededMegabytes;
}

struct NextState {
    // Not explicit on purpose of use: a step can write `co_return AppState::Lobby`, or add an
    // argument in braces for the state that follows.
    NextState(AppState state, std::any argument = {}) : State(state), Argument(std::move(argument)) {}

    AppState State;
    std::any Argument;
};

// A step on the way to the lobby. Whatever goes wrong in it, the player hears of it and can try again.
class StartingState : public StateAction {
protected:
    // May throw. GoOn turns that into a connection error, so a step needs no handling of its own
    // for it.
    virtual Task<NextState> Pass() = 0;

    // Ends the start, because nobody may play whose account can't be saved.
    Task<NextState> EndUnsaved()
    {
        // The game quits only after the player has answered, or else the reason could not be read.
        // The task still has to name a state, even though the game is ending.
        co_await _windows->Ask(NothingIsSaved(*_texts, _files->Trouble()));
        App::Quit();
        co_return AppState::Dispose;
    }

    Inject<KitFiles> _files{this};
    Inject<PreloaderManager> _preloader{this};
    Inject<LocalizationManager> _texts{this};

private:
    // Final, so that no step can go round GoOn and its handling of exceptions.
    bool Do() final
    {
        Start(GoOn());
        return false;
    }

    Routine GoOn()
    {
        // Set before the attempt, so that it still holds when Pass throws. It carries no argument,
        // which AppConnectionErrorState shows as a server that can't be reached.
        NextState next = AppState::ConnectionError;
        try {
            next = co_await Pass();
        } catch (...) {
            Log::Exception(LogChannel::Game);
        }
        if (!IsComplete()) // else somebody else has decided already
            _appStates->SwitchToState(next.State, next.Argument);
    }

    Inject<AppStateManager> _appStates{this};
    Inject<WindowsManager> _windows{this};
};

class AppATTState : public StartingState {
    Task<NextState> Pass() override
    {
        _preloader->Show();
        _preloader->SetProgress(0, 0);
        // Asked before any other work of the start. The popup asks HasRoom once more and so names
        // the full device, unless an unreadable file comes first.
        if (!HasRoom())
            co_return co_await EndUnsaved();
        // The game begins anew when a device wakes up, which needs some seconds to find its network.
        if (_services->IsInitialized())
            co_await UntilOrLate([] { return Device::GetReachability() != Reachability::None; }, 8);
        // Also reached when eight seconds have passed without a network; the next step then has to
        // deal with that.
        co_return AppState::Zandorra;
    }

    Inject<GamesManagementService> _services{this}; // which outlives the game
};

class AppZandorraState : public StartingState {
    Task<NextState> Pass() override
    {
        _preloader->SetProgress(0.5f, 0.5f);
        if (co_await _zandorra->InitCore())
            co_return AppState::ConnectServer;
        // The core didn't start, and this tells two causes apart. If the files can't be written,
        // the account would be lost and the game ends; otherwise the network is blamed, and the
        // argument makes the popup say so.
        if (!co_await _files->WriteOut())
            co_return co_await EndUnsaved();
        co_return {AppState::ConnectionError, RpcNetworkState::NetworkNotReachable};
    }

    Inject<ZandorraManager> _zandorra{this};
};

// Leads straight back to the step before the server, so that InitCore runs once more.
class AppExternalAuthState : public StartingState {
    Task<NextState> Pass() override { co_return AppState::Zandorra; }
};

class AppConnectServerState : public StartingState {
    Task<NextState> Pass() override
    {
        // Comes before the question of the version: a player to whom both apply hears of the
        // maintenance, not of an update.
        if (_maintenance->IsMaintenanceEnabled())
            co_return AppState::Maintenance;
        if (_maintenance->ShouldUpdateVersion())
            co_return AppState::RequirementUpdate;

        _preloader->SetProgress(0.8f, 0.5f);
        // Kept here as well as handed over, because its success is asked for after it has run to
        // its end.
        auto connect = std::make_shared<ConnectServer>();
        RunBeside(connect);
        co_await connect->WaitForCompletion();
        co_return connect->IsSuccess() ? AppState::ConnectServices : AppState::ConnectionError;
    }

    Inject<MaintenanceManager> _maintenance{this};
};

class AppConnectServicesState : public StartingState {
    Task<NextState> Pass() override
    {
        _preloader->SetProgress(1, 0.5f);
        // After a restart the services may be initialized already, and Init is then left out. The
        // profiles below are asked separately and in that case loaded anew.
        if (!_services->IsInitialized())
            _services->Init();
        _serviceFilters->SetCheckContextService(&*_segmentation);
        _notify->Init();
        // Not awaited here but just before TellSegments, so that the profile doesn't have to wait
        // for it.
        auto diceStats = _diceStats->Fetch(); // which the choice of segments needs
        if (!(co_await (_profiles->IsInitialized() ? _profiles->ForceReinit() : _profiles->Init())).Success)
            co_return AppState::ConnectionError;
        if (!co_await _playerInfo->GetMyPlayerInfoAsync())
            co_return AppState::ConnectionError;
        // Needs the profile, so it can't move above the initialization that was checked before.
        ZandorraDebug::SetSettings(_profiles->UserProfile()->Core->Debug);
        // Nobody awaits this answer, so the start doesn't depend on it.
        _rateUs->GetInfoAsync();
        // Awaited from left to right: without the dice stats no service is told a segment. A
        // failure on either side leads to the two lines at the end.
        if (co_await diceStats && co_await TellSegments())
            co_return AppState::LoadResources;
        _rpc->GiveUp();
        co_return AppState::ConnectionError;
    }

    // Tells each service by which settings this player plays.
    Task<bool> TellSegments()
    {
        // A player may have no segment for a service. The pointer is then null, and a default
        // String is sent in place of its key.
        auto keyOf = [](const auto* segment) { return segment ? segment->Key : String(); };
        // Has to come before the three getters, which read what is chosen here.
        _segments->InitSegments();
        auto isTold = co_await WhenAll(_boardServer->SetSegment(keyOf(_segments->GetBoardSegment())),
            _cityServer->SetSegment(keyOf(_segments->GetCitySegment())),
            _profileServer->SetSegment(keyOf(_segments->GetProfileSegment())));
        // There is one answer for each service, and a single refusal spoils the whole: true,
        // false, true gives a count of 1 and so false.
        co_return std::ranges::count(isTold, false) == 0;
    }

    Inject<GamesManagementService> _services{this};
    Inject<GameSegmentationService> _serviceFilters{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<PlayerInfoManager> _playerInfo{this};
    Inject<ProfilesService> _profiles{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<GameDiceStats> _diceStats{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
};

class AppLoadResourcesState : public StartingState {
    Task<NextState> Pass() override
    {
        auto config = _zandorra->ReadConfig<BundleCatalogVersionConfig>("addressables_version");
        co_await BundleContentHelper::UpdateCatalog(config.Version);
        // Follows the update of the catalog, so that texts which came with it are read. The
        // language is set after that, on the new texts.
        _texts->ReadAgain();
        _texts->SetLanguage(_settings->Language()); // which the game may offer by now
        co_return AppState::Lobby;
    }

    Inject<ZandorraManager> _zandorra{this};
    Inject<SettingsManager> _settings{this};
};

}

// The causes are tried from the most exact to the most general. An unreadable file wins over a
// full device, and the given reason is shown only if neither applies. The full device is the one
// case that also replaces the title.
SystemPopupData NothingIsSaved(const LocalizationManager& texts, const std::string& reason)
{
    SystemPopupData popup{.Picture = "system_banner_not_saved",
        .TitleText = texts.Get("ERROR_UNSAVED"),
        .ConfirmText = texts.Get("OK")};
    if (auto unreadable = Files::Unreadable()) {
        popup.DescriptionText = Format(
            texts.Get("ERROR_UNREADABLE_DESC"), unreadable->path, unreadable->reason, unreadable->root);
    } else if (!HasRoom()) {
        popup.TitleText = texts.Get("ERROR_NO_STORAGE");
        popup.DescriptionText = texts.Get("ERROR_NO_STORAGE_TITLE_DESC");
    } else {
        popup.DescriptionText = Format(texts.Get("ERROR_UNSAVED_DESC"), Files::PersistentPath(), reason);
    }
    return popup;
}

// The steps also switch to the lobby and to the trouble states, so the start relies on
// AddPlayingStates and AddTroubleStates as well.
void AddStartingStates(AppStateManager& states)
{
    states.Map<AppATTState>(AppState::ATT);
    states.Map<AppZandorraState>(AppState::Zandorra);
    states.Map<AppExternalAuthState>(AppState::ExternalAuth);
    states.Map<AppConnectServerState>(AppState::ConnectServer);
    states.Map<AppConnectServicesState>(AppState::ConnectServices);
    states.Map<AppLoadResourcesState>(AppState::LoadResources);
}

}
