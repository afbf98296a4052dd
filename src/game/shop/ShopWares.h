#pragma once

#include "game/rewards/RewardCells.h"
#include "game/shop/PriceButton.h"

namespace Engine {
class Build;
}

namespace Game {

inline constexpr std::string_view shopGap = "\u00a0"; // in its prices, which don't break

// An odd number of stripes, each of this size, that hang down from so far below the upper edge.
void BuildAwning(Engine::Build& b, float top, int32_t stripes, Vec2 stripe, const Color& color);

// A heap of one thing on a shelf, with its amount on the shelf's edge.
class ShopWareView : public Component, public Injectable {
public:
    SLOTS(Image, pile);
    SLOT(Text, amount);
    SLOT(Text, bonus); // that comes with the first purchase
    SLOT(Rays, rays);
    SLOT(PriceButtonView, price);

    // The pile is so high, below `ShopShelfView::width`, and its part of the shelf so wide.
    void Show(const OfferItemInfo& offer, size_t height, float width);

private:
    Routine ExplainBonus(std::string amount);

    Inject<IContext> _game{this};
    Inject<LocalizationManager> _texts{this};
};

// As wide as the screen. Its wares lie beside each other.
class ShopShelfView : public Component {
public:
    TEMPLATE(ShopWareView, ware);

    static constexpr size_t width = 4; // so many wares at most

    static void Build(Engine::Build& b); // 1080 wide, and 480 to 640 high
    std::vector<Ref<ShopWareView>> Fill(std::span<const OfferItemInfo> offers);
};

// Several things for one price, in the shop window.
class ShopBundleView : public Component, public Injectable {
public:
    SLOT(Text, title);
    SLOT(Image, ground);
    SLOT(OfferPictureView, seller);
    SLOT(BareRewardCellsView, items);
    SLOT(PriceButtonView, price);

    static void Build(Engine::Build& b); // 940 wide, and 560 to 700 high
    void Show(const OfferItemInfo& offer);

private:
    Inject<LocalizationManager> _texts{this};
};

}
