#pragma once

#include "app/audio/AudioHelper.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "framework/application/TimerManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

// Serves a window that sells an offer. Its view has a text `timer` on a plate of its own. The window goes
// when the offer ends, and with a purchase, however that ends. What was bought takes its place for whoever
// waits.
template <class TView, class TData> class OfferMediator : public WindowMediator<TView, TData> {
protected:
    void Bind() override
    {
        AudioHelper::TriggerPlay(AudioTrigger::OfferPurchaseAppear);
        _timer->ONE_SECOND_TICK.Add(this, &OfferMediator::OnSecond);
        OnSecond();
    }

    virtual void OnSecond()
    {
        const std::optional<int64_t>& end = this->_data->Offer.End;
        SetActive(this->_view->timer->Object()->Parent(), end.has_value());
        if (!end)
            return;
        int64_t left = std::max<int64_t>(*end - _clock->GetCurrentUnixTimeInt(), 0);
        this->_view->timer->SetText(Format("{0} {1}", _texts->Get("ENDS_IN"), _times->Format(double(left))));
        if (left > 0 || _isBuying)
            return;
        if (this->_windows->IsOpened(WindowId::InfoCardsChancesPopup)) // of a pack in it
            this->_windows->Close(WindowId::InfoCardsChancesPopup);
        this->Close();
    }

    // Of an offer with several variants, `choice` is its type.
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

    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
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
        if (!result || !IsOwn(ZandorraIapManager::GetPayload(result->Purchase)))
            return;
        result->OnChainFinished = std::exchange(this->_data->OnChainFinished, nullptr);
        this->Close();
    }

    bool _isBuying = false;

    Inject<ITimer> _timer{this};
};

}
