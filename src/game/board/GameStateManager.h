#pragma once

#include "app/states/AppState.h"
#include "app/states/StateManager.h"
#include "game/board/GameState.h"

namespace Game {

class AppStateManager;
class GameActionState;
class GameCityManager;

// When the board waits for others.
ENUM(InterludeMoment,
    (Load),  // for what else must be there before the managers get their states
    (Built), // before the board is shown
    (Login),
    (GoIdle),
    (ReturnBoard), // from the city
    (ThrowPlayed), // whatever comes next
    (ThrowHard),   // the turn is over; if anybody comes now, no other one follows by itself
    (NoDice),
    (NoMoney),       // for an upgrade in the city
    (DistrictBuilt), // before its safe opens
    (NewDistrict),   // when the player is there
    (BankHeist), // these: after a game of the cells
    (Attack),
    (ShootingRange),
    (Wheel));

// Who may do something then, one after another. Each is asked when the one before has finished.
ENUM(InterludeTurn, (Points), (Offers), (Ads), (Tutorials), (Windows));

// What somebody does in his turn.
struct InterludeActions : std::vector<std::shared_ptr<ActionBase>> {
    bool AreLast = false; // nobody after him gets a turn
};

// Leads the board from one state to the next, and lets others go first:
//
//     _states->INTERLUDE[InterludeTurn::Ads].Add(this, &AdsManager::OnPause);
//
//     void AdsManager::OnPause(InterludeMoment moment, InterludeActions& actions)
//     {
//         if (moment == InterludeMoment::ReturnBoard && IsReady())
//             actions.push_back(std::make_shared<ShowInterstitialAction>());
//     }
class GameStateManager final : public StateManager<GameState> {
public:
    GameStateManager();

    std::map<InterludeTurn, Event<InterludeMoment, InterludeActions&>> INTERLUDE;

    // Ends when all have had their turns: at once, and with false, if nobody does anything. For what belongs
    // to the state, since that ends them all.
    Task<bool> Interlude(InterludeMoment moment);

    // Starts what shall end with the state.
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
    Inject<AppStateManager> _appStates{this};
    Inject<GameCityManager> _city{this};
};

}
