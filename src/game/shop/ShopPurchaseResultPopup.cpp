/*
 * Completes a purchase and shows what it brought. `Bind` completes the order before it shows
 * anything, then closes, hands a pass to `Unlock`, or celebrates the items, with a note if event
 * tokens came too late. `AlsoCall` chains functions in `OnChainFinished`, so that several callers
 * can wait for the same end.
 */
#include "game/shop/ShopPurchaseResultPopup.h"

#include "base/Find.h"
#include "base/Format.h"
#include "clients/profile/SettingsScopes.h"
#include "game/rewards/CollectMediator.h"
#include "game/shop/GameOffers.h"
#include "game/shop/IPassWords.h"
#include "game/shop/ZandorraIapManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Placement;
using Profile::PurchaseDto;

// The latest function runs first: after adding A, B and C, they run as C, B, A, and then whatever
// was there before. The old function is moved into the new one, so none is lost, and empty ones
// are skipped.
void ShopPurchaseResultPopupData::AlsoCall(std::function<void()> finish)
{
    OnChainFinished = [finish = std::move(finish), others = std::move(OnChainFinished)] {
        for (const auto& call : {finish, others}) {
            if (call)
                call();
        }
    };
}

namespace {

class ShopPurchaseResultView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Image, lock); // of a pass
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

class ShopPurchaseResultMediator
    : public CollectMediator<ShopPurchaseResultView, ShopPurchaseResultPopupData> {
    void Bind() override
    {
        const PurchaseDto& purchase = _data->Purchase;
        // Looked up before `CompletePurchase`, so that it tells whether the order was still in the
        // list when the popup opened.
        bool isNew = FindBy(_iap->GetPurchases(), &PurchaseDto::OrderId, purchase.OrderId);
        // Without `_passWords` there is no text for a pass, and it is treated like other
        // purchases.
        bool isPass = _passWords && !ZandorraIapManager::GetPayload(purchase).BattlePassKey.empty();
        Rewards items = _iap->CompletePurchase(purchase);
        // A pass is worth showing even without items. Anything else that brought nothing closes
        // the popup, though the order has been completed by then.
        if (!isNew || (items.empty() && !isPass))
            return Close();
        if (isPass)
            return Unlock(items, _passWords->WordsForBoughtPass());
        Celebrate("WINDOW_STORE_PURCHASE_SUCCESSFUL",
            _data->IsDeferredPurchase ? "WINDOW_STORE_PURCHASE_DEFERRED" : "WINDOW_STORE_PURCHASE_THANKS",
            items);
        // Comes after `Celebrate`, so that this text stands in place of the thanks.
        if (IsTooLate(purchase, items))
            _view->description->SetText(
                Format(_texts->Get("THIMBLES_ENDED"), RewardKind::Of(ItemType::EventResource)->Sign));
    }

    // Returns whether the tokens of an event were bought that was over when they came.
    bool IsTooLate(const PurchaseDto& purchase, const Rewards& items) const
    {
        auto isToken = [](const ItemDefinition& item) {
            return GetItemType(item.Template) == ItemType::EventResource;
        };
        // Tokens among the items did arrive, so nothing was late.
        if (std::ranges::any_of(items, isToken, &Reward::Item))
            return false;
        // No tokens came, so look at what was paid for. If the settings of a bought container list
        // a token in their first event definition, but the items hold only dice, the answer is
        // true. A container that is unknown or has no definitions doesn't count.
        return std::ranges::any_of(purchase.Items, [&](const ItemDefinition& item) {
            const auto* container = item.Template.As<EventContainerItemTemplate>();
            const auto& known = _settings->Get<Profile::EventContainerScopeDto>().Items;
            const auto* settings =
                container ? FindBy(known, &Profile::EventContainerDto::Key, container->ContainerKey)
                          : nullptr;
            return settings && !settings->EventDefinitions.empty() &&
                   std::ranges::any_of(settings->EventDefinitions[0].EventItems, isToken);
        });
    }

    // The pass itself is what was bought, whatever else comes with it.
    void Unlock(const Rewards& items, const PassWords& words)
    {
        Celebrate(words.Title, words.Description, items);
        if (items.empty())
            _view->collect->SetCaption(_texts->Get("CONTINUE"));
        // The offer may not be found; then an empty name stands first, and the picture from the
        // pass's words comes second.
        auto offer = _gameOffers->GetOffer(ZandorraIapManager::GetPayload(_data->Purchase).OfferKey, true);
        _view->picture->SetSprite(
            Assets::Load<Sprite>(ChoosePicture({offer ? offer->Look.HeaderImage : String(), words.Picture})));
        SetActive(_view->lock, true);
        // The lock shakes for 0.7 seconds while still closed. Only then does it get the open
        // picture, so that the player sees it open.
        Tween::PunchRotation(_view->lock, {0, 0, 20}, 0.7f).Then(this, [this] {
            _view->lock->SetSprite(Assets::Load<Sprite>("icon_lock_open"));
            Tween::PunchScale(_view->lock, Vec3(0.4f), 0.4f, 4);
        });
    }

    Inject<GameOffers> _gameOffers{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IPassWords> _passWords{this};
    Inject<ZandorraIapManager> _iap{this};
};

void BuildShopPurchaseResultPopup(Build& b)
{
    BuildRewardStage(b, [&] {
        b.Image("picture", Fill(), "icon_shop");
        // Hidden from the start, because only `Unlock` shows it.
        b.Image("lock", Corner(Edge::Right, Edge::Bottom, -30, -10).Sized(190, 190), "icon_lock").Hidden();
    });
}

}

void AddShopPurchaseResultPopup(ModuleManager& modules)
{
    modules.AddWindow<ShopPurchaseResultMediator>(BuildShopPurchaseResultPopup);
}

}
