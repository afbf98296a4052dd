/*
 * Holds one catalogue and asks the server, by that catalogue's nonce, whether there is another.
 * Load first fills it through ReadKept, and an answer with a different nonce goes through Read,
 * which the subclass supplies for its form. The held catalogue is replaced only after a successful
 * read.
 */
#pragma once

#include "engine/platform/App.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/shop/IAPAnalytics.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/offers/OfferCatalogue.h"

namespace ZandorraSDK {

using CatalogueRef = std::shared_ptr<const OfferCatalogue>;

// Gets the catalogue in one of its forms: from the server when it has changed, else from the device.
template <class Request> class CatalogueSource : public Manager {
public:
    // None: it can't be had now.
    Task<CatalogueRef> Load()
    {
        // ReadKept must not give none, as the result is used at once for its nonce.
        if (!_catalogue)
            _catalogue = co_await ReadKept();
        Request request;
        request.nonce = _catalogue->Nonce();
        ZandorraDebug::LogDebug("IAP", "{} nonce: {}",
            Request::path == OfferDbRequestData::path ? "LoadDbOffers" : "LoadOffers", request.nonce);
        request.appVersion = App::Build().version;
        request.paymentProvider = _settings->GetPlatformSettings().paymentProvider;
        request.flags = OfferFlags(_settings->IsDisableOffersRewards);
        auto answer = co_await _iap->Ask(request);
        // An answer without a nonce counts as failed, too. The caller gets none, but the held
        // catalogue stays for the next Load.
        if (answer.IsError() || !answer.data.nonce) {
            _analytics->SendError({"Offers", answer.errorText, answer.httpStatusCode});
            co_return nullptr;
        }
        if (answer.data.nonce != request.nonce) {
            CatalogueRef read = co_await Read(std::move(answer.data));
            // The old nonce stays in use, so the next Load asks for the new catalogue again.
            if (!read)
                co_return nullptr;
            _catalogue = read;
        }
        co_return _catalogue;
    }

    // Sets an empty catalogue and not a null one; otherwise the next Load would bring back the
    // kept one.
    void Forget() { _catalogue = std::make_shared<const OfferCatalogue>(); }

protected:
    virtual Task<CatalogueRef> ReadKept() = 0; // an empty one where nothing was kept
    virtual Task<CatalogueRef> Read(typename Request::Answer answer) = 0; // keeps it, too

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};

private:
    Inject<IapService> _iap{this};
    Inject<IAPAnalytics> _analytics{this};

    CatalogueRef _catalogue;
};

}
