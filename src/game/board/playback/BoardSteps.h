#pragma once

#include "framework/Manager.h"
#include "game/board/playback/GameBoardSubAction.h"

#include <typeindex>
#include <unordered_map>

namespace Game {

// Knows the step that shows an outcome of a throw. Whoever brings a step adds it when it is installed:
//
//     game.Get<BoardSteps>()->Add<ShieldCollectOutputSubAction>();
class BoardSteps : public Manager {
public:
    struct Kind {
        std::shared_ptr<BoardStep> (*Make)(const std::shared_ptr<const Board::Output>& output) = nullptr;
        bool IsGame = false; // fast games leave it out
    };

    BoardSteps();

    template <class Step> void Add(bool isGame = false)
    {
        using T = typename Step::OutputType;
        auto make = [](const std::shared_ptr<const Board::Output>& output) -> std::shared_ptr<BoardStep> {
            auto step = std::make_shared<Step>();
            step->SetOutput(std::static_pointer_cast<const T>(output));
            return step;
        };
        _kinds[typeid(T)] = {make, isGame};
    }
    template <class Step> void AddGame() { Add<Step>(true); }

    // Returns null for an outcome that nobody knows. One that needs no step has a kind that makes none.
    const Kind* Find(const Board::Output& output) const
    {
        auto found = _kinds.find(typeid(output));
        return found == _kinds.end() ? nullptr : &found->second;
    }

private:
    template <class... Outputs> void Skip() { (_kinds.try_emplace(typeid(Outputs)), ...); }

    std::unordered_map<std::type_index, Kind> _kinds;
};

}
