#pragma once

#include "framework/Manager.h"
#include "game/board/GameState.h"
#include "game/board/scene/BoardHelper.h"
#include "game/board/scene/CellMediators.h"

namespace Game {

class BoardView;
class GameCityVisualManager;
class GameStateManager;
class ModuleManager;
class PlayerModel;

// Puts on the board what the rules say: its cells, their numbers, and the token.
class GameBoardManager : public Manager {
public:
    Event<> BUILT; // the cells are new; whoever puts things on them does so now

    int32_t CurrentPosition() const;
    int32_t PrewPosition() const { return _prevPosition; } // the token's cell when the turn began

    Ref<BaseCellView> GetCellView(int32_t id) const;
    Ref<BaseCellView> CurrentCellView() const { return GetCellView(CurrentPosition()); }

    // None if the cell is of another kind, or doesn't exist.
    template <std::derived_from<BaseCellMediator> Mediator = BaseCellMediator>
    Mediator* GetCellMediator(int32_t id) const
    {
        return size_t(id) < _cells.size() ? dynamic_cast<Mediator*>(_cells[size_t(id)].get()) : nullptr;
    }

    // Call it when the numbers on the cells have changed.
    void RefreshBoard(bool withStars, bool refreshBoardMobs);

    void ShowSurroundings(); // shows the location where the player builds

    void MoveTokenToPosition(int32_t id, bool instantly, bool isLastCell);

protected:
    void Initialize() override;

private:
    void OnStateChanged(GameState state);
    void GenerateBoard();
    void AddCell(int32_t id, const Poly<Board::CellDto>& dto);

    std::array<std::shared_ptr<BaseCellMediator>, BoardHelper::boardSize> _cells; // by their ids
    int32_t _prevPosition = 0;
    std::string _surroundings; // the template of what surrounds the board

    Inject<BoardView> _boardView{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GamePlayManager> _play{this};
    Inject<ModuleManager> _modules{this};
    Inject<PlayerModel> _player{this};
    Inject<GameStateManager> _states{this};
    Inject<IContext> _context{this};
};

}
