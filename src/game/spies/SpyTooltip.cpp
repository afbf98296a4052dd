/*
 * Explains a caught spy in a bubble over its cell. BuildTooltip lays out the parts, Run moves the
 * camera there and back around the reading time, and Fill writes the shop, the pay for each star
 * level, the sum won and the spy's owner. Run remembers where the camera was before it moves, and
 * a multiplied bet gives all of it more time, so that the sum can be seen to grow.
 */
#include "game/spies/SpyTooltip.h"

#include "app/PlayerModel.h"
#include "app/audio/IAudioManager.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Delay.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "framework/actions/ActionManager.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/MultiplierItem.h"
#include "game/board/scene/BoardHelper.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LockUIAction.h"
#include "game/places/Models.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/spies/GameSpyHuntManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

// Shows what a shop with so many stars pays.
struct SpyLevelView : Component {
    SLOT(Image, plate);
    SLOT(Text, stars);
    SLOT(Text, sum);
};

// The slots bear the names used in BuildTooltip, so a part has to be renamed in both places. The
// six levels match the six repeated boxes there and stand for 0 to 5 stars.
struct SpyHuntTooltipView : TooltipView {
    SLOT(Image, sign);
    SLOT(Text, business);
    SLOT(Image, avatar);
    SLOT(Text, player);
    SLOT(Text, hint);
    SLOTS(SpyLevelView, levels, 6);
    SLOT(Text, won);
    SLOT(MultiplierItem, multiplier);
};

static void BuildTooltip(Build& b)
{
    using namespace Placement;
    TooltipView::BuildBubble(b, [&] {
        auto sign = b.Panel(
            "sign", Size(520, 76), {.corners = 28}, [&] { b.Caption("business", Stretch(20, 4, 20, 4)); });
        sign.With<LayoutElement>([](LayoutElement& element) { element.SetPreferred(Axis::X, 520); });
        b.Image("avatar", Size(110, 110));
        b.Caption("player", Size(520, 50));
        b.Text("hint", Size(520, 90), Theme::smallSize);
        b.Text("heading", Size(520, 50), Theme::smallSize, "SPY_SHOP_PAYS_BY_STARS");
        // Six boxes of 86 and five gaps of 6 make 516 + 30 = 546, the width of the row. A change
        // to one of these numbers calls for the others.
        b.Row("all levels", Size(546, 100), [&] {
             b.Repeat(6, [&] {
                 b.Box("levels", Size(86, 100), [&] {
                     b.Panel("plate", Fill(), {.color = Theme::sand, .corners = 20});
                     b.Caption("stars", Top(8).Sized(80, 42), Theme::smallSize)->SetColor(Theme::ink);
                     b.Caption("sum", Bottom(8).Sized(80, 42), Theme::smallSize)->SetColor(Theme::ink);
                 });
             });
         })->SetSpacing(6);
        auto prize = b.Box("prize", Size(520, 90), [&] {
            b.Caption("won", Fill(), Theme::titleSize);
            b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -10, -30));
        });
        prize.With<LayoutElement>([](LayoutElement& element) { element.SetPreferred(Axis::X, 520); });
    });
}

void AddSpyTooltip(Views& views)
{
    views.Add<SpyHuntTooltipView>(BuildTooltip);
}

Routine ShowSpyHuntTooltipAction::Run()
{
    // A multiplied bet gets 0.8 seconds for each camera move and 3 for reading, others 0.4 and
    // 2.1.
    bool isMultiplied = _multiplier->LastPlayBet().Multiplies();
    float moveSeconds = isMultiplied ? 0.8f : 0.4f, readSeconds = isMultiplied ? 3 : 2.1f;
    if (!_player->IsAuto()) // else STOP would be deaf
        _actionManager->AddAction<LockUIAction>(2 * moveSeconds + readSeconds);

    // Moves the cell into the lower part of the screen, below the bubble.
    Ref<TouchCamera> eye = _camera->Touch();
    // Place and zoom must be read before the camera is moved, because the way back at the end
    // needs them.
    Vec3 before = eye->LookedAt();
    float zoom = _camera->CurrentCamZoom(), near = _camera->CurrentConfig().CamZoomSpy;
    const Ref<Transform>& cell = _board->GetCellView(_output->Cell)->GetTransform();
    // The camera looks at a point half the zoom further along Z than the cell. With a zoom of 8
    // that would be 4 units.
    _camera->FocusCameraOnTarget(cell->Position() + Vec3(0, 0, near / 2),
        {.zoom = near, .seconds = moveSeconds, .ease = Ease::InOutSine});
    co_await Seconds(moveSeconds);

    // If no tooltip can be shown, its sound and contents are left out, but the camera keeps the
    // same timing.
    if (auto view = _tooltips->ShowTooltip<SpyHuntTooltipView>(
            {.WorldPosition = PlaceOnCanvas(*cell), .Height = 0.7f, .ShowDuration = readSeconds})) {
        _audio->Play("ui_spy_window_open", AudioClipChannel::Sound);
        Fill(*view);
    }
    co_await SecondsOrTap(readSeconds);
    _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
    _camera->FocusCameraOnTarget(before, {.zoom = zoom, .seconds = moveSeconds, .ease = Ease::Linear});
    co_await Seconds(moveSeconds);
}

void ShowSpyHuntTooltipAction::Fill(SpyHuntTooltipView& view)
{
    view.business->SetText(_texts->Get("BOARD_" + _board->GetCellMediator(_output->Cell)->Dto->Key));
    // Whole-number division gives the side of the board. If an edge had 10 cells, cell 23 would
    // lie on side 2 and take the third colour.
    view.sign->SetColor(Paints::sides[_output->Cell / BoardHelper::edgeSize]);
    view.hint->SetText(_texts->Get("SPY_PAYS_CUT"));

    // The index of each box is its number of stars, and GetCellItems is asked for each one. Only
    // the level at which the spy was caught turns amber.
    for (int32_t stars = 0; stars < view.levels.Count(); ++stars) {
        const SpyLevelView& level = *view.levels[stars];
        int64_t sum = ItemsHelper::GetItemsByType(_spies->GetCellItems(stars), ItemType::Money);
        level.stars->SetText(Format("⭐{0}", stars));
        level.sum->SetText(PriceFormat::Format(sum, 4));
        if (stars == _output->StarLevel)
            level.plate->SetColor(Theme::amber);
    }

    int64_t won = ItemsHelper::GetItemsByType(_items->Convert(_output->Items), ItemType::Money);
    ThrowBet bet = _multiplier->LastPlayBet();
    Delay(this, 0.9, [this] { _audio->Play("ui_spy_window_shrink", AudioClipChannel::Sound); });
    // Has to be set before the next line, which uses it to write the first sum.
    view.multiplier->write = [](int64_t sum) { return "+" + PriceFormat::Format(sum, 10); };
    // The text starts with the sum before the bet; if the bet multiplies, ApplyBet receives the
    // full sum 0.9 seconds later, together with the sound.
    view.won->SetText(view.multiplier->write(bet.Before(won)));
    // By then Fill has returned, so the bet and the sum are copied. The view is only referred to,
    // which is why the delay is given the view and not this action.
    if (bet.Multiplies())
        Delay(&view, 0.9, [=, &view] { view.multiplier->ApplyBet(bet, view.won, won); });

    // Null when no known opponent has a spy on this cell. Then the name is hidden and a general
    // spy icon takes the place of the avatar.
    const GameOpponentData* spy =
        FindBy(_opponents->SpyHuntOpponents(), &GameOpponentData::CellIndex, _output->Cell);
    SetActive(view.player, spy);
    view.player->SetText(spy ? Harmless(spy->Name) : "");
    _sprites->Show(view.avatar, spy ? std::string(spy->Avatar) : "",
        spy ? PlayerInfoHelper::GetPlayerAvatar(spy->UserId) : "icon_spy");
}

}
