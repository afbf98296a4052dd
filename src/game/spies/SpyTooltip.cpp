#include "game/spies/SpyTooltip.h"

#include "app/audio/IAudioManager.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "game/board/BoardFeatures.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/spies/GameSpyHuntManager.h"
#include "shared/Find.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

// What a spy pays on a shop with so many stars.
struct SpyRewardView : Component {
    SLOT(Text, stars);
    SLOT(Text, reward);
};

struct SpyHuntTooltipView : TooltipView {
    SLOT(Text, business);
    SLOT(Image, avatar);
    SLOT(Text, player);
    SLOT(Text, hint);
    SLOTS(SpyRewardView, rewards);
    SLOT(Text, won);
};

static void BuildTooltip(Build& b)
{
    using namespace Placement;
    TooltipView::BuildBubble(b, [&] {
        b.Caption("business", Size(520, 60));
        b.Image("avatar", Size(110, 110));
        b.Caption("player", Size(520, 50));
        b.Text("hint", Size(520, 90), Theme::smallSize);
        b.Grid("sheet", Size(520, 200), {240, 50}, [&] {
             b.Repeat(BusinessCellView::megaLevel + 1, [&] {
                 b.Group("rewards", {}, [&] {
                     b.Caption("stars", Left().Sized(90, 50), Theme::smallSize);
                     b.Caption("reward", Right().Sized(140, 50), Theme::smallSize);
                 });
             });
         })->SetSpacing({40, 0});
        b.Caption("won", Size(520, 80), Theme::titleSize);
    });
}

void AddSpyTooltip(Views& views)
{
    views.Add<SpyHuntTooltipView>(BuildTooltip);
}

Routine ShowSpyHuntTooltipAction::Run()
{
    bool isMultiplied = _multiplier->CurrentMultiplier() > 1;
    float moveSeconds = isMultiplied ? 0.8f : 0.4f, readSeconds = isMultiplied ? 3 : 2.1f;

    // The cell comes into the lower part of the screen, below the bubble.
    Ref<TouchCamera> eye = _camera->Touch();
    Vec3 before = eye->LookedAt();
    float zoom = _camera->CurrentCamZoom(), near = _camera->CurrentConfig().CamZoomSpy;
    const Ref<Transform>& cell = _board->GetCellView(_output->Cell)->GetTransform();
    _camera->FocusCameraOnTarget(cell->Position() + Vec3(0, 0, near / 2),
        {.zoom = near, .seconds = moveSeconds, .ease = Ease::InOutSine});
    co_await Seconds(moveSeconds);

    if (auto view = _tooltips->ShowTooltip<SpyHuntTooltipView>(
            {.WorldPosition = PlaceOnCanvas(*cell), .Height = 0.7f, .ShowDuration = readSeconds})) {
        _audio->Play("ui_spy_window_open", AudioClipChannel::Sound);
        Fill(*view);
    }
    co_await Seconds(readSeconds);
    _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
    _camera->FocusCameraOnTarget(before, {.zoom = zoom, .seconds = moveSeconds, .ease = Ease::Linear});
    co_await Seconds(moveSeconds);
}

void ShowSpyHuntTooltipAction::Fill(SpyHuntTooltipView& view)
{
    auto moneyOf = [this](const ItemDefinitionList& items) {
        auto converted = _items->Convert(items);
        return converted.empty() ? 0 : converted[0].Amount;
    };
    view.business->SetText(_texts->Get("BOARD_" + _board->GetCellMediator(_output->Cell)->Dto->Key));
    view.hint->SetText(_texts->Get("SPY_PAYS_CUT"));
    view.won->SetText("+" + PriceFormat::Format(moneyOf(_output->Items), 10));
    int32_t level = Board::GetStarLevel(_play->Game().GetLiveState(), _output->Cell);
    for (int32_t stars = 0; stars < view.rewards.Count(); ++stars) {
        view.rewards[stars]->Object()->Get<CanvasGroup>()->SetAlpha(stars == level ? 1 : 0.4f);
        view.rewards[stars]->stars->SetText(Format("⭐{0}", stars));
        view.rewards[stars]->reward->SetText(PriceFormat::Format(moneyOf(_spies->GetCellItems(stars)), 5));
    }

    const GameOpponentData* spy = nullptr;
    if (_opponents)
        spy = FindBy(_opponents->GetSpyHuntOpponents(), &GameOpponentData::CellIndex, _output->Cell);
    SetActive(view.player, spy);
    view.player->SetText(spy ? Harmless(spy->Name) : "");
    _sprites->Show(view.avatar, spy ? std::string(spy->Avatar) : "",
        PlayerInfoHelper::GetPlayerAvatar(spy ? spy->UserId : 0));
}

}
