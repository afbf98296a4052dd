#pragma once

#include "app/audio/AudioHelper.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

// Serves a window that sells an offer. The window closes when a purchase has ended in any way. Whoever waits
// for the window then waits for the one that hands over what was bought.
template <class TView, class TData> class OfferMediator : public TimedMediator<TView, TData> {
public:
    ~OfferMediator() override { AudioHelper::TriggerPlay(AudioTrigger::OfferWindowsDisappear); }

protected:
    void Bind() override
    {
        AudioHelper::TriggerPlay(AudioTrigger::OfferPurchaseAppear);
        this->ShowTimeUntil(this->_data->Offer.End);
        _gameOffers->OFFERS_CHANGED.Add(this, [this] { // it may be bought, late or on another device
            if (!_isBuying && !_gameOffers->IsStillSold(this->_data->Offer.Offer))
                this->Close();
        });
    }

    // Says how many are left, if anybody counts them.
    std::string DescribeStock(const OfferItemInfo& offer) const
    {
        if (offer.Offer.IsTriggered() || offer.State.isCountless)
            return "";
        return Format(
            "{0} {1}/{2}", this->_texts->Get("AVAILABLE"), offer.State.countLeft, offer.State.countMax);
    }

    // `choice` is the type of the chosen variant if the offer has several.
    void Buy(const OfferItemInfo& offer, OfferType choice = OfferType::Default)
    {
        if (std::exchange(_isBuying, true))
            return;
        AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
        _iap->COMPLETED.Add(this, [this](const PurchaseResult& result) {
            if (result.status != PurchaseStatus::Success)
                this->Close();
        });
        _iap->TIMEOUT.Add(this, [this] { this->Close(); });
        _iap->PURCHASED.Add(this, &OfferMediator::OnPurchased);
        this->_windows->OPEN.Add(this, &OfferMediator::OnWindowOpened);

        IapPayload payload = MakePayload(offer.Offer, this->_data->From, this->_data->OpenId);
        payload.OfferType = choice;
        if (choice != OfferType::Default)
            payload.ChainKey = offer.Key();
        _iap->Buy(offer.Offer, payload);
    }

    bool IsBusy() const override { return _isBuying; }

    Inject<GameOffers> _gameOffers{this};
    Inject<ZandorraIapManager> _iap{this};

private:
    bool IsOwn(const IapPayload& payload) const { return payload.OpenId == this->_data->OpenId; }

    void OnPurchased(const Profile::PurchaseDto& purchase, const IapPayload& payload)
    {
        if (payload.IsFree && IsOwn(payload))
            this->LeadTo(RewardWindowData{.Items = _iap->CompletePurchase(purchase)});
    }

    void OnWindowOpened(WindowId, const AnyWindowData& window)
    {
        auto result = window.As<ShopPurchaseResultPopupData>();
        if (!result)
            return;
        IapPayload payload = ZandorraIapManager::GetPayload(result->Purchase);
        if (!IsOwn(payload) && !payload.OpenId.empty()) // a service may lose what was sent along
            return;
        result->AlsoCall(std::exchange(this->_data->OnChainFinished, nullptr));
        this->Close();
    }

    bool _isBuying = false;
};

}
