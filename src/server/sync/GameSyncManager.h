#pragma once

#include "clients/city/GameRecords.h"
#include "framework/context/IContext.h"
#include "server/RpcManager.h"
#include "server/states/IStateKeeper.h"
#include "server/sync/Comparison.h"
#include "shared/board/Output.h"

#include <map>

namespace Game {

class BoardServer;
class CityServer;

// The game plays ahead of its services. Each answer to a move is compared with what the game has computed, by
// the keepers' states. If the two disagree, the road to the services is closed, and nothing else changes.
// After a move that a service doesn't have, there is nothing to compare until the next start.
class GameSyncManager : public Manager {
public:
    GameSyncManager();

    Event<const GameSyncErrorData&> ERROR;

    // Takes the outputs of the newest throw, before it is sent. The log compares those of the service with
    // them.
    void SetOutputs(const Board::OutputList& outputs);

    // Compares a service's state with the game's own. True when there is nothing to compare with, or not yet.
    template <class State>
    bool Check(GameSyncErrorType type, const Nested<State>& server, StateSource source = StateSource::Answer)
    {
        auto* keeper = Keeper<State>();
        if (!keeper || !keeper->IsSettled() || IsAhead(type))
            return true;
        Comparison comparison(type);
        comparison.Source = source;
        comparison.IsCompleted = keeper->IsCompleted();
        if (server)
            Compare(comparison, *server, *keeper->GetState());
        else
            comparison.Tell("The service has sent no state");
        return Finish(type, comparison);
    }

protected:
    void Initialize() override;

private:
    struct AnswerCheck {
        std::vector<GameSyncErrorType> Types; // the states that the move changes
        std::function<bool(const Record& answer)> Check;
    };

    // None for a keeper without a state.
    template <class State> IStateKeeper<State>* Keeper() const
    {
        auto* keeper = _context->Get<IStateKeeper<State>>();
        return keeper && keeper->HasBegun() && keeper->GetState() ? keeper : nullptr;
    }

    template <class Request, class Function> void On(std::vector<GameSyncErrorType> types, Function check);
    void AwaitAnswer(const RpcMove& move, int64_t number);
    void OnAnswered(const RpcMove& move);

    bool IsAhead(GameSyncErrorType type); // the service hasn't answered the player's newest move yet
    void CompareOutputs(const List<String>& server);
    bool CheckCity(int32_t cityIndex, const List<City::CityItemState>& items);
    bool Finish(GameSyncErrorType type, const Comparison& comparison);

    Inject<IContext> _context{this};
    Inject<RpcManager> _rpc{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};

    std::map<const RecordType*, AnswerCheck> _checks; // by request
    std::map<GameSyncErrorType, int64_t> _awaited;    // the newest move that changes each of them
    List<String> _outputs;
};

}
