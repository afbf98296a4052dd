/*
 * Builds the board from the rules' configuration and keeps its views in step with the game.
 * Entering Init rebuilds everything: surroundings, cells with their mediators, numbers, dice and
 * token, and then BUILT tells the listeners. Later changes of the multiplier or the rules only
 * refresh the mediators that exist. Views and mediators lie in two arrays with the same index, the
 * cell's id, so both must be replaced together.
 */
#include "game/board/scene/GameBoardManager.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "framework/context/IContext.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/places/GameCityVisualManager.h"
#include "game/places/Locations.h"

namespace Game {

using Board::CellType;

void GameBoardManager::Initialize()
{
    Manager::Initialize();
    _states->CHANGE_STATE.Add(this, &GameBoardManager::OnStateChanged);
    // A new multiplier refreshes the stars too, while new rules leave them as they are. Neither
    // touches the mobs.
    _multiplier->CHANGE_STATE.Add(this, [this](int32_t, bool) { RefreshBoard(true, false); });
    _play->RULES_CHANGED.Add(this, [this] { RefreshBoard(false, false); });
}

int32_t GameBoardManager::CurrentPosition() const
{
    return _play->Game().GetLiveState().Cell;
}

Ref<BaseCellView> GameBoardManager::GetCellView(int32_t id) const
{
    // A negative id becomes a huge size_t, so this one comparison rejects it as well as an id
    // beyond the end.
    return size_t(id) < _boardView->cells.size() ? _boardView->cells[size_t(id)] : nullptr;
}

void GameBoardManager::OnStateChanged(GameState state)
{
    if (state == GameState::Init)
        GenerateBoard();
    // Not updated in other states, so during a turn the cell where it began is still known.
    if (state == GameState::Init || state == GameState::Idle)
        _prevPosition = CurrentPosition();
}

void GameBoardManager::ShowSurroundings()
{
    std::string name = PartOfLocation(_visuals->GetCityInfo(_player->City()).LocationId, "board_env");
    // Stores the new name and compares the old one in one step. If the location is the same, its
    // surroundings stay and nothing is loaded.
    if (std::exchange(_surroundings, name) == name)
        return;
    if (_boardView->environment)
        DestroyNow(_boardView->environment->Object());
    _boardView->environment =
        Assets::Load<ViewTemplate>(name)->Instantiate<BoardEnvironment>(_boardView->Object());
    _boardView->environment->Bind(*_modules);
}

void GameBoardManager::GenerateBoard()
{
    ShowSurroundings();
    const auto& cells = _play->Game().GetConfig().Cells;
    for (int32_t id = 0; id < BoardHelper::boardSize; ++id) {
        // The manager lets go of the old mediator before the view it served is destroyed. An id
        // without a cell in the configuration keeps an empty mediator, which RefreshBoard skips.
        _cells[size_t(id)] = nullptr;
        if (const Ref<BaseCellView>& old = _boardView->cells[size_t(id)])
            DestroyNow(old->Object());
        if (size_t(id) < cells.size() && cells[size_t(id)])
            AddCell(id, cells[size_t(id)]);
    }
    RefreshBoard(true, true);
    _boardView->dice->HideInstantly();
    if (_boardView->policeDie)
        _boardView->policeDie->HideInstantly();
    // The token needs the view of its cell, so it is placed after the loop. BUILT comes last, when
    // cells, numbers and token are all in place.
    MoveTokenToPosition(CurrentPosition(), true, false);
    BUILT.Invoke();
}

static std::string TemplateOf(CellType type, int32_t id)
{
    switch (type) {
    case CellType::Start:
        return "01_cell_start";
    case CellType::Business:
        // Businesses have a template for each edge: ids below edgeSize get number 1, the next
        // edgeSize ids get 2, and so on.
        return Format("02_cell_business_{0}", id / BoardHelper::edgeSize + 1);
    case CellType::Bribe:
        return "03_cell_bribe";
    case CellType::Casino:
        return "04_cell_casino";
    case CellType::Police:
        return "05_cell_police";
    case CellType::Law:
        return "06_cell_law";
    case CellType::ShootingGallery:
        return "07_cell_shooting_gallery";
    case CellType::DarkScam:
        return "08_dark_scam";
    case CellType::CommunityChest:
        return "09_community_chest";
    }
    return {};
}

static std::shared_ptr<BaseCellMediator> MakeMediator(CellType type, Injector& injector)
{
    switch (type) {
    case CellType::Business:
        return injector.Create<BusinessCellMediator>();
    case CellType::Bribe:
        return injector.Create<BribeCellMediator>();
    case CellType::Police:
        return injector.Create<PoliceCellMediator>();
    // Kinds without a mediator of their own share the base one, so GetCellMediator finds them only
    // as BaseCellMediator.
    default:
        return injector.Create<BaseCellMediator>();
    }
}

void GameBoardManager::AddCell(int32_t id, const Poly<Board::CellDto>& dto)
{
    CellType type = Board::GetCellType(dto);
    auto cell = Assets::Load<ViewTemplate>(TemplateOf(type, id))
                    ->Instantiate<BaseCellView>(_boardView->cellPlaceHolders[size_t(id)]->Object());
    cell->id = id;
    cell->type = type;
    _boardView->cells[size_t(id)] = cell;
    _cells[size_t(id)] = MakeMediator(type, _context->GetInjector());
    _cells[size_t(id)]->Mediate(cell, dto);
}

void GameBoardManager::RefreshBoard(bool withStars, bool refreshBoardMobs)
{
    // Needs the environment, which GenerateBoard has loaded by then through ShowSurroundings.
    if (refreshBoardMobs)
        _boardView->environment->ShowBoardMobs(true);
    for (const auto& cell : _cells) {
        if (cell)
            withStars ? cell->Refresh() : cell->RefreshWithoutStars();
    }
}

void GameBoardManager::MoveTokenToPosition(int32_t id, bool instantly, bool isLastCell)
{
    // The id must belong to a cell that exists, because the view is used without a check.
    const BaseCellView& cell = *GetCellView(id);
    if (instantly)
        return _boardView->token->MoveInstantly(cell);

    // The type is copied, so the sounds don't depend on the view still being there when the token
    // arrives. They add up: a move that ends on the police cell triggers BoardFigureMoveEnd,
    // BoardFigureMovePolice and BoardFigureMove.
    _boardView->token->MoveSmoothly(cell).Then(this, [type = cell.type, isLastCell] {
        if (isLastCell)
            AudioHelper::TriggerPlay(AudioTrigger::BoardFigureMoveEnd);
        if (type == CellType::Police)
            AudioHelper::TriggerPlay(AudioTrigger::BoardFigureMovePolice);
        if (type == CellType::Start)
            AudioHelper::TriggerPlay(AudioTrigger::BoardFigureMoveBegin);
        AudioHelper::TriggerPlay(AudioTrigger::BoardFigureMove);
    });
}

}
