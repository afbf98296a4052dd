/*
 * Fills a HUD button with the player reserved for the next bank heist, the largest money prize at
 * the current bet, and the bet itself. A change of the opponent, the multiplier, the dice or the
 * rules leads to the same refresh, which reads everything anew from the managers, so the button
 * keeps no state that could go stale. While no opponent is known, the refresh and the tap do
 * nothing.
 */
#include "game/attack/BankHeistHudItem.h"

#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Theme.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

void BankHeistHudItem::Bind()
{
    _links->Link(UILinkKey::BankHeist_Next_Target, _view->button);
    _opponents->CHANGE_BANK_HEIST.Add(this, &BankHeistHudItem::Show);
    _multiplier->CHANGE_STATE.Add(this, [this](int32_t, bool) { Show(); });
    _dices->CHANGE_STATE.Add(this, &BankHeistHudItem::Show); // more of them bring higher bets within reach
    _play->RULES_CHANGED.Add(this, &BankHeistHudItem::Show);
    Show();
}

void BankHeistHudItem::Show()
{
    const auto& opponent = _opponents->BankHeistOpponent();
    // The opponents manager empties this while it looks for the next one. Until then the button
    // keeps the last face and prize.
    if (!opponent)
        return;
    _sprites->Show(_view->picture, opponent->Avatar, PlayerInfoHelper::GetPlayerAvatar(opponent->UserId));
    _view->SetTitle(Harmless(opponent->Name));
    _view->SetWords(PriceFormat::Format(GetLargestPrize(), 4));
    int32_t bet = _multiplier->CurrentMultiplier();
    // A bet of 1 is passed as 0, while a bet of 5 goes through as 5.
    _view->news->Show(bet > 1 ? bet : 0);
    _view->news->number->SetText(Format("×{0}", bet));
    _view->news->Object()->Get<Image>()->SetColor( // like the button of the bet
        _multiplier->IsMaxMultiplier() ? Theme::grape : Theme::azure);
}

int64_t BankHeistHudItem::GetLargestPrize() const
{
    const Board::GameManager& game = _play->Game();
    int64_t largest = 0;
    for (int32_t i = 0; i < game.GetConfig().Cells.Count(); ++i) {
        if (game.GetConfig().Cells[size_t(i)].Is<Board::DarkScamCellDto>()) {
            // The multiplier goes into the call, so the amounts compared below already contain the
            // bet. A board without such cells leaves the result at 0.
            auto items =
                game.GetCellItems(i, _multiplier->CurrentMultiplier(), Board::DarkScamGameType::BankHeist);
            largest = std::max(largest, ItemsHelper::GetItemsByType(items, ItemType::Money));
        }
    }
    return largest;
}

void BankHeistHudItem::OnClick()
{
    if (const auto& opponent = _opponents->BankHeistOpponent())
        _tooltips->ShowTooltip({.Target = _view->Object()},
            Format(_texts->Get("WINDOW_NEXT_HEIST_TARGET"), Harmless(opponent->Name)));
}

}
