#pragma once

#include "base/Event.h"
#include "framework/context/IInitialize.h"
#include "sdk/files/KitFiles.h"

#include <set>

namespace ZandorraSDK {
class DevicePrefsFile;
class IapService;
class PlayerPrefsFile;
}

namespace Game {

class RpcManager;

// The parts of the player's progress, each with a file of its own, in the order in which they begin.
ENUM(StateFile,
    (Player),
    (Inventory),
    (Profile),
    (Boosters),
    (FreeThrows),
    (CheckPoints),
    (Game),
    (City),
    (CommunityChest),
    (Dices),
    (Cards),
    (Missions),
    (Calendar),
    (Chest),
    (Tutorial),
    (Owed),
    (Thimbles), // after what is owed: it may be of an event that ends now
    (Gifts),
    (Challenges),
    (Purchases),
    (Replay));

// A part of the progress as its storage sees it. `StateKeeper` does all this for the managers.
class IStoredState {
public:
    virtual ~IStoredState() = default;
    virtual StateFile File() const = 0;
    virtual void Restore() = 0;                            // goes back to what lies on the device
    virtual void Begin() = 0;                              // begins with the newest state that it was given
    virtual std::function<std::string()> Text() const = 0; // of the present one, for a worker to make
};

// Keeps the player's progress on the device. What changes within one frame belongs together: the next start
// finds all of it or nothing, whenever the game ends.
class GameStorageManager : public Manager, public IProcessor {
public:
    Event<> NO_ROOM; // nothing can be stored now

    // From now on the device reads and keeps what belongs to this player: the progress, the preferences and
    // all other files that are a player's. 0: whoever plays without services.
    void TakePlayer(int64_t userId);

    void Restore(); // gives the managers what lies on the device, for the offline game
    void Begin();   // lets all managers begin; one that can't doesn't stop the others

    void Store(const IStoredState& changed);

    // Without services a new player begins with what comes with the game.
    template <class State> std::optional<State> Read(StateFile file)
    {
        WriteChanges();
        if (auto state = _files->Read<State>(KitFileOf(file)))
            return state;
        return FromJson<std::optional<State>>(FirstState(file));
    }

    void DeleteAllStates();

    void Dispose() override { WriteChanges(); }

private:
    void Setup(Tracked& object) override;
    void Process(Tracked& object) override {}

    bool IsFirstPlayer(int64_t userId);
    static const KitFile& KitFileOf(StateFile file);
    std::string_view FirstState(StateFile file) const;
    Routine WriteAfterFrame();
    void WriteChanges();

    std::map<StateFile, Ref<IStoredState>> _states;
    std::set<StateFile> _changed;

    Inject<DevicePrefsFile> _device{this};
    Inject<KitFiles> _files{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<RpcManager> _rpc{this};
    Inject<IapService> _shop{this};
};

}
