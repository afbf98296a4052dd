#include "game/shop/ShopWares.h"

#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/rewards/RewardKind.h"

namespace Game {

using namespace Placement;

// --- ShopWareView

static void PileUp(const SlotList<Image>& pile, const Ref<Sprite>& picture, size_t height)
{
    constexpr Vec2 step(96, 74);
    static const std::vector<int32_t> rows[] = {{1}, {2}, {2, 1}, {3, 2, 1}};
    for (const Ref<Image>& thing : pile)
        SetActive(thing, false);
    auto next = pile.begin();
    float y = 216;
    for (int32_t count : rows[height]) {
        for (int32_t i = 0; i < count; ++i, ++next) {
            SetActive(*next, true);
            (*next)->SetSprite(picture);
            RectOf(**next)->SetAnchoredPosition({(float(i) - float(count - 1) / 2) * step.x, y});
        }
        y += step.y;
    }
}

void ShopWareView::Show(const OfferItemInfo& offer, size_t height)
{
    const ItemDefinition& item = offer.Items[0];
    const RewardKind& kind = *RewardKind::Of(item.Template);
    PileUp(pile, Assets::Load<Sprite>(kind.GetPicture(*_game, item.Template)), height);

    constexpr int32_t inFull = 20;
    int64_t extra = offer.Look.FirstPurchaseBonus;
    amount->SetText(PriceFormat::Format(item.Amount - extra, inFull));
    SetActive(bonus->Object()->Parent(), extra > 0);
    if (extra > 0)
        Start(ExplainBonus("+" + PriceFormat::Format(extra, inFull)));
    SetActive(rays, offer.IsGift());
    price->Show(offer, shopGap);
}

Routine ShopWareView::ExplainBonus(std::string amount)
{
    const std::string words[] = {amount, _texts->Get("SHOP_FIRST_PURCHASE")};
    for (size_t i = 0;; ++i) {
        bonus->SetText(words[i % 2]);
        Tween::Scale(bonus, 1, 0.4f).With(Ease::OutBack);
        co_await Seconds(i % 2 ? 3 : 8);
        co_await Tween::Scale(bonus, 0, 0.3f);
    }
}

// --- ShopShelfView

std::vector<Ref<ShopWareView>> ShopShelfView::Fill(std::span<const OfferItemInfo> offers)
{
    std::vector<Ref<ShopWareView>> wares;
    float step = 1040 / float(offers.size());
    for (const OfferItemInfo& offer : offers) {
        Ref<ShopWareView> next = wares.emplace_back(Clone(ware, Object()));
        RectOf(*next)->SetAnchoredPosition({step * (float(wares.size()) - 0.5f) - 520, 0});
        next->Show(offer, wares.size() + width - 1 - offers.size());
    }
    return wares;
}

// --- ShopBundleView

void ShopBundleView::Show(const OfferItemInfo& offer)
{
    title->SetText(_texts->Get(offer.Look.Title));
    items->SetItems(offer.ToRewards());
    price->Show(offer, shopGap);
}

// --- How they look

void BuildAwning(Build& b, float top, int32_t stripes, Vec2 stripe, const Color& color)
{
    for (int32_t i = -stripes / 2; i <= stripes / 2; ++i) {
        b.Panel("stripe", Top(top).Moved(stripe.x * float(i), 0).Sized(stripe.x, stripe.y),
            {.color = (i + stripes / 2) % 2 ? Theme::cream : color,
                .corners = stripe.x / 2,
                .roundAt = Edge::Bottom,
                .shadow = 14});
    }
}

static void BuildWare(Build& b)
{
    b.Rays("rays", Bottom(60).Sized(440, 440), Colors::white.WithAlpha(0.6f));
    b.Repeat(6, [&] { b.Image("pile", Bottom().Sized(104, 104), "icon_dice"); });
    b.Caption("amount", Bottom(146).Sized(250, 66), 50);
    b.Panel("extra", Bottom(340).Sized(190, 60), Theme::badge, [&] { b.Caption("bonus", Fill(), 36); });
    b.Use<PriceButtonView>("price", Bottom(16).Sized(236, 104));
}

void ShopShelfView::Build(Engine::Build& b)
{
    b.Panel("board", Bottom(140).Sized(2400, 76), {.color = Theme::wood, .edge = 14, .shadow = 26});
    b.Sleeping<ShopWareView>("ware", Bottom().Sized(260, 480), [&] { BuildWare(b); });
}

void ShopBundleView::Build(Engine::Build& b)
{
    b.Panel("back", Fill(), {.color = Theme::grape, .top = Color::Hex(0xb79be0)}).With<Mask>();
    b.Rays("rays", Size(1500, 1500), Colors::white.WithAlpha(0.18f));
    b.Caption("title", Top(64).Sized(860, 90), Theme::titleSize);
    b.Box("room", Top(150).Sized(860, 260), [&] { b.Use<BareRewardCellsView>("items", Size(860, 260)); });
    b.Use<PriceButtonView>("price", Bottom(20).Sized(520, 130));
}

}
