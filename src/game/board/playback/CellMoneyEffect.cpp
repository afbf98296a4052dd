/*
 * Shows the money a cell pays or takes as a text that rises over the cell, fades and destroys
 * itself. ShowCellMoneyAction creates the view on the tooltip layer and returns without waiting
 * for the animation.
 */
#include "game/board/playback/CellMoneyEffect.h"

#include "app/helpers/PriceFormat.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/views/UILayers.h"
#include "game/board/scene/BoardView.h"

namespace Game {

using namespace Placement;

void BoardCellMoneyRewardEffectView::Show(int64_t amount, const Ref<Transform>& cell, const Ref<Camera>& eye)
{
    constexpr float riseSeconds = 0.6f, fadeSeconds = 0.2f, height = 260;
    _cell = cell;
    _eye = eye;
    // Zero counts as a gain here: it gets the plus and the green colour.
    money->SetText((amount < 0 ? "" : "+") + PriceFormat::Format(amount));
    money->SetColor(amount < 0 ? Color::Hex(0xFF4B4B) : Color::Hex(0x67F849));

    Object()->Get<CanvasGroup>()->SetAlpha(0);
    Tween::Fade(Object(), 1, fadeSeconds);
    // The text rises inside the view, while OnLateUpdate() moves the view itself, so the two
    // movements add up instead of overwriting each other.
    Tween::MoveLocal(money, Axis::Y, height, riseSeconds);
    // Fading out starts when the rise ends at 0.6 seconds, and the object is gone at about 0.8.
    Tween::Fade(Object(), 0, fadeSeconds).After(riseSeconds).Then(this, [this] { Destroy(Object()); });
}

void BoardCellMoneyRewardEffectView::OnLateUpdate()
{
    if (_cell && _eye)
        GetTransform()->SetPosition(ToUi(*_eye, _cell->Position()));
}

static void BuildEffect(Build& b)
{
    b.Caption("money", Size(500, 100), Theme::titleSize);
}

void AddCellMoneyEffect(Views& views)
{
    views.Add<BoardCellMoneyRewardEffectView>("BoardCellMoneyRewardEffect", BuildEffect);
}

bool ShowCellMoneyAction::Do()
{
    // The cell number is used directly as an index, so it must be within the board's cells.
    Ref<BaseCellView> cell = _board->cells[size_t(_cell)];
    Assets::Load<ViewTemplate>("BoardCellMoneyRewardEffect")
        ->Instantiate<BoardCellMoneyRewardEffectView>(
            _layers->GetLayer(UILayer::TOOLTIP).GetCanvas()->Object())
        ->Show(_amount, cell->GetTransform(), _board->camera->Object()->Get<Camera>());
    // The cell's own effect plays for gains, and not every cell has one.
    if (_amount > 0 && cell->vfx)
        cell->vfx->Restart();
    return true;
}

}
