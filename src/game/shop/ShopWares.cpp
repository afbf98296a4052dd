/*
 * Builds and fills the goods of the shop window. `ShopShelfView::Fill` clones a ware for each
 * offer, spreads the clones over the shelf and calls `ShopWareView::Show`, which heaps up pictures
 * with `PileUp` and sets amount, bonus and price. `ShopBundleView` shows all items of an offer as
 * cells, in one of four coloured templates. Many sizes come from `Tall`, which gets one value for
 * shorter phones and one for long ones.
 */
#include "game/shop/ShopWares.h"

#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/rewards/RewardKind.h"

namespace Game {

using namespace Placement;

// --- ShopWareView

static float TopOfShelf()
{
    // `PileUp` stands the heap at this height and `BuildWare` cuts off the rays there, so both
    // must take it from here.
    return Tall(212, 254);
}

// Piles up so many things. A long phone has room for larger ones where there are few. Flat things fill only
// the middle of their picture, so they lie closer. The widest pile keeps away from the edge of the screen.
static void PileUp(
    const SlotList<Image>& pile, const Ref<Sprite>& picture, size_t height, float width, bool isFlat)
{
    struct Heap {
        std::vector<int32_t> rows;
        float size, step;
    };
    // `height` is an index into this table and must be 0 to 3, which gives 1, 2, 3 or 6 things.
    // `rows` begins with the lowest row.
    static const Heap heaps[] = {{{1}, 200, 0}, {{2}, 146, 114}, {{2, 1}, 140, 112}, {{3, 2, 1}, 122, 84}};
    const Heap& heap = heaps[height];
    // A quarter of the shelf is 260 wide and leaves the sizes as they are; a third is about 347
    // and makes them 1.33 times as large. Only the heap with three in its lowest row is limited by
    // `width`; 1080 is too wide to limit the others.
    float room = std::clamp(width / 260, 1.f, 1.4f), widest = heap.rows[0] == 3 ? width - 32 : 1080;
    float largest = std::min(heap.size * room, widest / 2), size = Tall(104, largest);
    Vec2 step(Tall(96, heap.step * room), Tall(74, (isFlat ? 0.63f : 0.7f) * largest));
    // A row of three takes two steps and one size. In a part 260 wide it may fill 228: on a long
    // phone the size is 114, so the step shrinks to 57, and 2 * 57 + 114 = 228.
    step.x = std::min(step.x, (widest - size) / 2);
    // Switches off all of them first, so that nothing stays from a larger heap shown before.
    for (const Ref<Image>& thing : pile)
        SetActive(thing, false);
    auto next = pile.begin();
    // A flat thing has more empty space below it in its picture, so it is moved further down to
    // touch the shelf.
    float y = TopOfShelf() - (isFlat ? 0.21f : 0.05f) * size;
    for (int32_t count : heap.rows) {
        for (int32_t i = 0; i < count; ++i, ++next) {
            SetActive(*next, true);
            (*next)->SetSprite(picture);
            RectOf(**next)->SetSize(Vec2(size));
            // Centres the row: two things lie at -0.5 and 0.5 steps, three at -1, 0 and 1.
            RectOf(**next)->SetAnchoredPosition({(float(i) - float(count - 1) / 2) * step.x, y});
        }
        y += step.y;
    }
}

void ShopWareView::Show(const OfferItemInfo& offer, size_t height, float width)
{
    // Only the first item is shown, so the offer must have at least one.
    const ItemDefinition& item = offer.Items[0];
    const RewardKind& kind = *RewardKind::Of(item.Template);
    std::string picture = ChoosePicture({offer.Look.Image, kind.GetPicture(*_game, item.Template)});
    PileUp(pile, Assets::Load<Sprite>(picture), height, width, GetItemType(item.Template) == ItemType::Money);

    constexpr int32_t inFull = 20;
    // The item's amount includes the bonus. With 1200 and a bonus of 200, the shelf says 1000 and
    // the plate above says +200.
    int64_t extra = offer.Look.FirstPurchaseBonus;
    amount->SetText(PriceFormat::Format(item.Amount - extra, inFull));
    SetActive(bonus->Object()->Parent(), extra > 0);
    if (extra > 0)
        Start(ExplainBonus("+" + PriceFormat::Format(extra, inFull)));
    SetActive(rays, offer.IsGift());
    price->Show(offer, shopGap);
}

// Runs without end, with the amount on even turns for 8 seconds and the words on odd ones for 3.
// The growing isn't awaited, so it is part of that time; the shrinking is, so the text changes
// while it can't be seen.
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
        // `wares` already counts the new one, hence the half step back to the middle of its part.
        // Four offers have steps of 260 and lie at -390, -130, 130 and 390.
        RectOf(*next)->SetAnchoredPosition({step * (float(wares.size()) - 0.5f) - 520, 0});
        // The last ware always gets the largest heap: four offers get heights 0 to 3, two get 2
        // and 3. More than `width` offers would take the first below 0, so the caller must not
        // pass them.
        next->Show(offer, wares.size() + width - 1 - offers.size(), step);
    }
    title->Object()->SetSiblingIndex(Object()->ChildCount()); // before the rays
    return wares;
}

// --- ShopBundleView

void ShopBundleView::Show(const OfferItemInfo& offer)
{
    title->SetText(_texts->Get(offer.Look.Title));
    ShowLook(offer.Look, {.title = title, .ground = ground, .picture = seller});
    items->SetItems(offer.ToRewards());
    price->Show(offer, shopGap);
}

// --- How they look

void BuildAwning(Build& b, float top, int32_t stripes, Vec2 stripe, const Color& color)
{
    // Halving in integers makes the number odd: 5 runs from -2 to 2, and so does 4. The colours
    // alternate from the left, so both outer stripes have `color`.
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
    const float light = Tall(440, 600);
    b.Mask("air", Bottom(TopOfShelf()).Sized(light, light), [&] { // the shelf and its numbers stay clear
        // The rays start 0.36 of their size below the shelf, which puts their centre 0.14 above
        // it, behind the heap.
        b.Rays("rays", Bottom(-0.36f * light).Sized(light, light), Colors::white.WithAlpha(0.6f));
    });
    // Six images are what the largest heap needs, 3 + 2 + 1. A larger one in `PileUp` needs more
    // here.
    b.Repeat(6, [&] { b.Image("pile", Bottom().Sized(104, 104), "icon_dice"); });
    b.Caption("amount", Bottom(Tall(146, 176)).Sized(250, Tall(66, 76)), Tall(50, 58));
    b.Panel("extra", Bottom(Tall(340, 420)).Sized(190, 60), Theme::badge,
        [&] { b.Caption("bonus", Fill(), Tall(36, 41)); });
    b.Use<PriceButtonView>("price", Bottom(Tall(16, 24)).Sized(Tall(236, 246), Tall(104, 126)));
}

void ShopShelfView::Build(Engine::Build& b)
{
    b.Panel("board", Bottom(Tall(140, 168)).Sized(5000, Tall(76, 90)),
        {.color = Theme::wood, .edge = 14, .shadow = 26});
    b.Caption("title", Corner(Edge::Left, Edge::Top, 40, 4).Sized(400, Tall(64, 76)), Tall(52, 64))
        ->SetColor(Theme::ink);
    // The pattern that `Fill` clones; it stays asleep itself. Its width is the part of one ware
    // when four share the shelf.
    b.Sleeping<ShopWareView>("ware", Bottom().Sized(260, Tall(480, 640)), [&] { BuildWare(b); });
}

static void BuildBundle(Build& b, const Color& back, const Color& light)
{
    // The mask keeps the rays inside the panel, as they are 1500 wide and the bundle only 940.
    b.Panel("back", Fill(), {.color = back, .top = light}).With<Mask>();
    b.Image("ground", Fill()).Hidden();
    b.Rays("rays", Size(1500, 1500), Colors::white.WithAlpha(0.18f));
    b.Box("seller", Corner(Edge::Left, Edge::Bottom, 20, 10).Sized(180, 180),
        [&] { OfferPictureView::Build(b); });
    b.Caption("title", Top(Tall(64, 76)).Sized(860, Tall(90, 100)), Tall(Theme::titleSize, 82));
    const float width = Tall(860, 880), height = Tall(260, 330);
    b.Box("room", Top(Tall(150, 190)).Sized(width, height),
        [&] { b.Use<BareRewardCellsView>("items", Size(width, height)); });
    b.Use<PriceButtonView>("price", Bottom(Tall(20, 26)).Sized(Tall(520, 580), Tall(130, 150)));
}

float ShopBundleView::Height()
{
    return Tall(560, 700);
}

void AddBundleViews(Views& views)
{
    struct Ground {
        const char* name;
        Color back, light;
    };
    // All four build the same view type and differ only in name and colours, so another look needs
    // just one more row here.
    static const Ground grounds[] = {
        {"ShopBundleView", Theme::grape, Color::Hex(0xb79be0)},
        {"ShopBundleGold", Theme::orange, Theme::light},
        {"ShopBundleSea", Theme::azure, Color::Hex(0x9fd0ee)},
        {"ShopBundleRose", Theme::coral, Color::Hex(0xf7b7a8)},
    };
    for (const Ground& ground : grounds)
        views.Add<ShopBundleView>(
            ground.name, [ground](Build& b) { BuildBundle(b, ground.back, ground.light); });
}

}
