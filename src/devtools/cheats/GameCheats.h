/*
 * Declares a manager that offers its commands to the outside as one list of Cheat rows, through
 * GetCheats. AddServers, AddCamera and AddLogs take such a list by reference, so they can append
 * to it in place. The other private methods are actions or small queries. They can reach the rest
 * of the game through the injected members, and the state kept in the class itself is a map of log
 * channels.
 */
#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "framework/log/LogChannel.h"

namespace ZandorraSDK {
// Forward declarations are enough to declare the Inject members below. Code that calls into one of
// these classes has to include its header.
class GamesManagementService;
class IapService;
class INtpTimer;
class OfferTaskChainService;
class RemoteConfigsService;
struct CheckContext;
}

namespace Game {

class AdsManager;
class AppStateManager;
class ConnectionErrorGameManager;
class GameCameraManager;
class GameCheckPointsManager;
class GameFriendsManager;
class GameJournalManager;
class GamePlayManager;
class GameStorageManager;
class OwedItems;
class LocalizationManager;
class PlayerModel;
class RateUsManager;
class RpcManager;
class SettingsManager;
class VibrationManager;
class ZandorraSegmentationManager;

// How the program runs, and what comes to it from outside.
class GameCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

protected:
    void Initialize() override;

private:
    void BeginAnew();
    void Restart();
    CheatChoice ChooseLanguage();
    void SetFastGame(bool isFast);
    std::string DescribeCheckPoints() const;
    void Rate(int32_t stars);
    void NotifyOfShield(double seconds, int64_t opponent, bool isOn);
    void NotifyOfHeist();
    void AddServers(std::vector<Cheat>& cheats);
    // Takes the edit as a function by reference, so code that wants to run it after this call has
    // returned must keep a copy.
    void ChangeServer(const std::function<void()>& change);
    void AddCamera(std::vector<Cheat>& cheats);
    void AddLogs(std::vector<Cheat>& cheats);
    bool IsWanted(LogChannel channel) const;
    void SaveLogs();

    // IsWanted is const, so it can't read this map with operator[], which would also add an entry
    // for a channel that nobody has touched.
    std::map<LogChannel, bool> _channels; // that somebody has switched on or off

    Inject<AdsManager> _ads{this};
    Inject<AppStateManager> _appStates{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<GameJournalManager> _journal{this};
    Inject<GamePlayManager> _play{this};
    Inject<GamesManagementService> _services{this};
    Inject<GameStorageManager> _storage{this};
    Inject<IapService> _shop{this};
    Inject<INtpTimer> _clock{this};
    Inject<OwedItems> _owed{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<PlayerModel> _player{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<RpcManager> _rpc{this};
    Inject<SettingsManager> _settings{this};
    Inject<VibrationManager> _vibration{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
