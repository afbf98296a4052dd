#pragma once

#include "app/states/AppState.h"
#include "app/states/StateManager.h"
#include "game/board/GameState.h"

namespace Game {

class AppStateManager;
class GameActionState;

// The moments at which the board waits for tutorials, windows and others.
ENUM(InterludeMoment,
    (Load),  // before the managers get their states
    (Built), // before the board is shown
    (Login),
    (GoIdle),
    (ReturnBoard), // the player has come back from the city
    (ThrowPlayed), // another throw may follow by itself
    (ThrowHard),   // the turn is over; if somebody does something now, automatic throws end
    (NoDice),
    (NoMoney),       // the player can't pay an upgrade in the city
    (DistrictBuilt), // the safe of the district hasn't opened yet
    (NewDistrict),   // the player has arrived there
    (BankHeist),     // this one and those below come after the game of a cell
    (Attack),
    (ShootingRange),
    (Wheel));

// The guests of an interlude, in their order. Each is asked when the one before has finished.
ENUM(InterludeTurn, (Points), (Offers), (Ads), (Tutorials), (Windows));

// The actions that a guest wants to run in its turn.
struct InterludeActions : std::vector<std::shared_ptr<ActionBase>> {
    bool AreLast = false; // the guests that would follow get no turn
};

// Leads the board from one state to the next, and lets others go first:
//
//     _states->INTERLUDE[InterludeTurn::Ads].Add(this, &AdsManager::OnInterlude);
//
//     void AdsManager::OnInterlude(InterludeMoment moment, InterludeActions& actions)
//     {
//         if (moment == InterludeMoment::ReturnBoard && IsReady())
//             actions.push_back(std::make_shared<ShowInterstitialAction>());
//     }
class GameStateManager final : public StateManager<GameState> {
public:
    GameStateManager();

    // Adds a state that begins only while `mayBegin` says so.
    template <std::derived_from<StateAction> Action>
    void AddState(const GameState& state, std::function<bool()> mayBegin)
    {
        Map<Action>(state);
        _mayBegin[state.Value()] = std::move(mayBegin);
    }

    std::map<InterludeTurn, Event<InterludeMoment, InterludeActions&>> INTERLUDE;

    // Returns when all have had their turns; false if nobody did anything. What they do ends with the present
    // state of the board at the latest.
    Task<bool> Interlude(InterludeMoment moment);

    // Starts an action that ends with the present state at the latest.
    template <std::derived_from<ActionBase> Action, class... Args>
    std::shared_ptr<Action> RunBeside(Args&&... args)
    {
        auto action = std::make_shared<Action>(std::forward<Args>(args)...);
        RunBeside(action);
        return action;
    }
    void RunBeside(std::shared_ptr<ActionBase> action);

protected:
    void Initialize() override;

private:
    friend class GameActionState;

    bool MayFollow(const GameState& next) const override;
    void OnAppStateChanged(AppState state);

    Ref<GameActionState> _running;
    std::map<int32_t, std::function<bool()>> _mayBegin; // by the states' values
    Inject<AppStateManager> _appStates{this};
};

}
