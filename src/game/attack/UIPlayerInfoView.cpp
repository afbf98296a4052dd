/*
 * Shows an opponent as a card in one row: picture, name, the bet's factor and a button for another
 * opponent. BuildPlayerInfo makes the objects once per card, Show fills them, and SetChangeEnable
 * decides about the button and the padding that goes with it.
 */
#include "game/attack/UIPlayerInfoView.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/ui/Fitters.h"
#include "server/Opponents.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

void UIPlayerInfoView::Show(const GameOpponentData& player, const ThrowBet& bet, SpriteManager& sprites)
{
    sprites.Show(avatar, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UserId));
    playerName->SetText(Harmless(player.Name));
    // The badge has no slot and is reached as the parent of the factor's text. If the text moves
    // into another container, that one would be hidden and coloured instead, and it needs an
    // Image.
    Ref<SceneObject> badge = factor->Object()->Parent();
    badge->SetActive(bet.Multiplies());
    badge->Get<Image>()->SetColor(bet.IsHighest ? Theme::grape : Theme::orange);
    factor->SetText(Format("×{0}", bet.Factor));
}

void UIPlayerInfoView::SetChangeEnable(bool isEnabled)
{
    SetActive(change, isEnabled);
    // The button is 110 high in a card of 134, which leaves 12 above and below it, and 12 at its
    // right matches that. Without the button both sides get 36.
    Object()->Get<Row>()->SetPadding({.left = 36, .right = isEnabled ? 12.f : 36});
}

static void BuildPlayerInfo(Build& b)
{
    b.Lie(Size(620, 134)); // it fits its content as soon as that is known
    b.Root()->Add<Image>()->SetPlate({.color = Theme::cream, .corners = Theme::round, .shadow = 8});
    Ref<Row> row = b.Root()->Add<Row>();
    row->SetSpacing(36);
    row->SetChildAlignment(Alignment::MiddleLeft);
    b.Root()->Add<SizeFitter>()->SetFit(Axis::X, SizeFitter::Fit::Preferred);
    b.Image("avatar", Size(90, 90));
    b.Caption("playerName", Size(0, 80), Theme::buttonSize).With<SizeFitter>([](SizeFitter& fitter) {
        fitter.SetFit(Axis::X, SizeFitter::Fit::Preferred);
        // A longer name doesn't widen the card any further. With badge and button it reaches at
        // most 36 + 90 + 36 + 420 + 36 + 110 + 36 + 110 + 12 = 886.
        fitter.SetMaximum(Axis::X, 420);
    });
    b.Panel("badge", Size(110, 78), {.color = Theme::orange, .corners = Theme::round},
        [&] { b.Caption("factor", Fill(), 54); });
    b.Button("change", Size(110, 110), "⇄",
        {.color = Theme::azure, .corners = Theme::round, .edge = 10, .shadow = 4});
}

void AddPlayerInfo(Views& views)
{
    views.Add<UIPlayerInfoView>(BuildPlayerInfo);
}

}
