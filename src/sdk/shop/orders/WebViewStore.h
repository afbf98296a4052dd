#pragma once

#include "base/Delay.h"
#include "engine/services/WebView.h"
#include "framework/Manager.h"
#include "sdk/shop/orders/IStore.h"

namespace ZandorraSDK {

class ZandorraSettings;

// Where no phone has a store, the player pays on a web page, which hands over the receipt.
class WebViewStore final : public Manager, public IStore {
public:
    Task<StoreInitResult> Init(std::vector<ProductKey>) override;
    bool IsInitialized() const override { return _isInitialized; }
    std::optional<ProductMeta> GetProduct(const String&) const override { return ProductMeta(); }

    void InitiatePurchase(const PurchaseIntent& intent) override;
    void ConfirmPendingPurchase(const String&) override {} // the page is long gone
    Task<bool> RestoreTransactions() override { co_return false; }

    WebView Page;

protected:
    void Initialize() override;

private:
    void OnMessage(const std::string& message);
    bool IsTrusted(const std::string& address) const;
    void Finish(const char* failure);

    Inject<ZandorraSettings> _settings{this};

    bool _isInitialized = false;
    std::optional<StorePurchaseResult> _payment; // while the page is open
    std::string _pageUrl;
    std::string _address; // where the player is now
    DelayHandle _closing;
};

}
