/*
 * Fills the cells' views from the rules and the live state of the game. `Mediate` ties a mediator
 * to one view and its data, then calls `Bind` for what is set up once and `Refresh` for what
 * changes. Subclasses override these two and write into the texts of the view.
 */
#include "game/board/scene/CellMediators.h"

#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "framework/log/Log.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/BoardHelper.h"

namespace Game {

void BaseCellMediator::Mediate(const Ref<BaseCellView>& view, Poly<Board::CellDto> dto)
{
    // View and data must be in place first, since the steps below read them.
    Target = view;
    Dto = std::move(dto);
    ShowName();
    _texts->CHANGED.Add(this, &BaseCellMediator::ShowName);
    Bind();
    Refresh();
}

void BaseCellMediator::ShowName()
{
    Target->textName->SetText(_texts->Get("BOARD_" + Dto->Key));
}

// --- Those that pay

void BribeCellMediator::ShowMoney(int32_t multiplier)
{
    int64_t money = 0;
    // Items are asked for with 1, because the multiplier is applied below: money of 100 and 50 at
    // a multiplier of 3 shows 450.
    for (const ItemDefinition& item : _play->Game().GetCellItems(Target->id, 1)) {
        if (GetItemType(item.Template) == ItemType::Money)
            money += item.Amount;
    }
    Target->textPrice->SetText(PriceFormat::Format(money * multiplier, 7));
}

void BribeCellMediator::Refresh()
{
    ShowMoney(1);
}

void BusinessCellMediator::Bind()
{
    int32_t step = Target->id % BoardHelper::edgeSize;
    const auto& buildings = View().buildings;
    // Spreads the buildings along the side: with five of them, steps 1 to 8 pick 0, 1, 1, 2, 2, 3,
    // 3, 4.
    buildings[size_t(step * buildings.Count() / BoardHelper::edgeSize)]->SetActive(true);
}

void BusinessCellMediator::Refresh()
{
    View().fullLevel = _play->Game().GetConfig().Stars->StarsCount;
    View().SetStarLevel(Board::GetStarLevel(_play->Game().GetLiveState(), Target->id));
    RefreshWithoutStars();
}

// Renews the price alone and leaves the stars as they are shown.
void BusinessCellMediator::RefreshWithoutStars()
{
    ShowMoney(_multiplier->CurrentMultiplier());
}

// --- The police

void PoliceCellMediator::Bind()
{
    const auto* state = FindBy(_play->Game().GetLiveState().CellStates, &Board::CellState::Cell, Target->id);
    const auto* police = state ? state->As<Board::PoliceCellState>() : nullptr;
    if (!police)
        Log::Error(LogChannel::Board, "The police cell {} has no state", Target->id);
    // The counter still gets a text then, with 0 before the maximum.
    UpdateDiceCounter(police ? police->CellMultiplier : 0);
}

void PoliceCellMediator::UpdateDiceCounter(int32_t count)
{
    Target->textPrice->SetText(Format("{0}/{1}", count, Dto.As<Board::PoliceCellDto>()->CellMultiplierMax));
}

void PoliceCellMediator::ResetDiceCounter()
{
    // Shows the default from the rules without changing the state of the game.
    UpdateDiceCounter(Dto.As<Board::PoliceCellDto>()->CellMultiplierDefault);
}

}
