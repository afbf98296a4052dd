#pragma once

#include "sdk/files/KitFiles.h"

namespace Game {

class RpcManager;

// The parts of the player's progress, each with a file of its own.
ENUM(StateFile, (Game), (City), (Player), (Profile), (Dices), (CommunityChest), (Inventory), (Cards), (Tutorial),
    (Missions), (Calendar), (CheckPoints), (Chest));

// Keeps the player's progress on the device. Whoever owns a state writes it after every change:
//
//     _storage->Write(StateFile::Dices, _dices.GetState());
class GameStorageManager : public Manager {
public:
    template <class State> void Write(StateFile file, const State& state)
    {
        _files->Write(KitFileOf(file), state);
    }

    // Without services a new player begins with what comes with the game.
    template <class State> std::optional<State> Read(StateFile file)
    {
        if (auto state = _files->Read<State>(KitFileOf(file)))
            return state;
        return FromJson<std::optional<State>>(FirstState(file));
    }

    void DeleteAllStates();

private:
    static const KitFile& KitFileOf(StateFile file);
    std::string_view FirstState(StateFile file) const;

    Inject<KitFiles> _files{this};
    Inject<RpcManager> _rpc{this};
};

}
