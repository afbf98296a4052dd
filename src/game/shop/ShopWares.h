#pragma once

#include "game/rewards/RewardCells.h"
#include "game/shop/PriceButton.h"

namespace Engine {
class Build;
class Views;
}

namespace Game {

// Between price and currency, so that no line breaks there.
inline constexpr std::string_view shopGap = "\u00a0";

// Builds an awning with an odd number of stripes of this size, `top` below the upper edge.
void BuildAwning(Engine::Build& b, float top, int32_t stripes, Vec2 stripe, const Color& color);

// A heap of one thing on a shelf, with its amount on the shelf's edge.
class ShopWareView : public Component, public Injectable {
public:
    SLOTS(Image, pile);
    SLOT(Text, amount);
    SLOT(Text, bonus); // the part that only the first purchase brings
    SLOT(Rays, rays);
    SLOT(PriceButtonView, price);

    // `height` counts the things in the pile and is below `ShopShelfView::width`. `width` is that of the
    // ware's part of the shelf.
    void Show(const OfferItemInfo& offer, size_t height, float width);

private:
    Routine ExplainBonus(std::string amount);

    Inject<IContext> _game{this};
    Inject<LocalizationManager> _texts{this};
};

// A shelf as wide as the screen, with wares side by side.
class ShopShelfView : public Component {
public:
    SLOT(Text, title);
    TEMPLATE(ShopWareView, ware);

    static constexpr size_t width = 4; // how many wares fit

    static void Build(Engine::Build& b); // 1080 wide, and 480 to 640 high
    std::vector<Ref<ShopWareView>> Fill(std::span<const OfferItemInfo> offers);
};

// Several things for one price, in the shop window. Designers choose among several templates.
class ShopBundleView : public Component, public Injectable {
public:
    SLOT(Text, title);
    SLOT(Image, ground);
    SLOT(OfferPictureView, seller);
    SLOT(BareRewardCellsView, items);
    SLOT(PriceButtonView, price);

    static constexpr float width = 940;
    static float Height();
    void Show(const OfferItemInfo& offer);

private:
    Inject<LocalizationManager> _texts{this};
};

// "ShopBundleView", which is the usual one, "ShopBundleGold", "ShopBundleSea" and "ShopBundleRose".
void AddBundleViews(Views& views);

}
