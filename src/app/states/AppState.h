#pragma once

#include "framework/states/State.h"

namespace Game {

// What the application as a whole is doing. A start goes through the first six in order; without services
// there is only `OfflineGame`. From every trouble the way leads through `Restart` back to the beginning.
struct AppState : State {
    using State::State;

    static const AppState ATT; // a look at the device
    static const AppState Zandorra;
    static const AppState ConnectServer;
    static const AppState ConnectServices;
    static const AppState LoadResources;
    static const AppState Lobby;

    static const AppState Restart;
    static const AppState Dispose;
    static const AppState RequirementUpdate;
    static const AppState Maintenance;
    static const AppState ConnectionError;
    static const AppState SettingsUpdate;
    static const AppState ChangeAccount;
    static const AppState OfflineGame;
    static const AppState ExternalAuth; // whoever has signed in outside the game goes on from here
};

inline constexpr AppState AppState::ATT{"att", 1};
inline constexpr AppState AppState::Zandorra{"zandorra", 2};
inline constexpr AppState AppState::ConnectServer{"connectServer", 3};
inline constexpr AppState AppState::ConnectServices{"connectServices", 4};
inline constexpr AppState AppState::LoadResources{"loadResources", 5};
inline constexpr AppState AppState::Lobby{"lobby", 6};
inline constexpr AppState AppState::Restart{"restart", 7};
inline constexpr AppState AppState::Dispose{"dispose", 8};
inline constexpr AppState AppState::RequirementUpdate{"requirementUpdate", 9};
inline constexpr AppState AppState::Maintenance{"maintenance", 10};
inline constexpr AppState AppState::ConnectionError{"connectionError", 11};
inline constexpr AppState AppState::SettingsUpdate{"settingsUpdate", 12};
inline constexpr AppState AppState::ChangeAccount{"changeAccount", 13};
inline constexpr AppState AppState::OfflineGame{"offlineGame", 14};
inline constexpr AppState AppState::ExternalAuth{"externalAuth", 15};

}
