/*
 * Lets the player pay on a web page and turns what the page does into the events of a store.
 * `InitiatePurchase` remembers the payment and opens the page, `OnMessage` takes the receipt out
 * of the page's messages and raises `RECEIPT_TAKEN`, and `Finish` ends the payment with
 * `PURCHASE_FINISHED`. They share `_payment`, which holds one payment at a time and is empty when
 * none is under way. `_pageUrl` and `_address` decide whether a receipt is taken.
 */
#include "sdk/shop/orders/WebViewStore.h"

#include "base/ByteText.h"
#include "engine/net/Url.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/web/WebViewContainer.h"

namespace ZandorraSDK {

static constexpr std::string_view receiptPrefix = "receipt:";

// The message of the page when the money is there.
struct WebViewReceiptMessage : Record {
    Secret receipt;
    String currency;
    std::optional<float> price;
    float close = 0; // seconds until the page goes; below 0 the player closes it

    FIELDS(Record, FIELD(receipt), FIELD(currency), FIELD(price), FIELD(close))
};

void WebViewStore::Initialize()
{
    Manager::Initialize();
    Page.ADDRESS_CHANGED.Add(this, [this](const std::string& address) {
        ZandorraDebug::LogDebug("IAP", "Purchase WebView UrlChanged {}", HostOf(address));
        _address = address;
    });
    Page.MESSAGE.Add(this, &WebViewStore::OnMessage);
    Page.FAILED.Add(this, [this] {
        ZandorraDebug::LogDebug("IAP", "Purchase WebView Page Load Failed");
        Finish("LoadFailed");
    });
    Page.CLOSE_REQUESTED.Add(this, [this] {
        ZandorraDebug::LogDebug("IAP", "Purchase WebView Close Requested");
        Finish("Cancelled");
    });
}

// The product keys aren't looked at, as `GetProduct` has an answer for any key. Only the setting
// decides whether this store can be used.
Task<StoreInitResult> WebViewStore::Init(std::vector<ProductKey>)
{
    _isInitialized = _settings->IsWebViewPluginEnabled;
    if (!_isInitialized)
        co_return {.failReason = "this build shows no web pages"};
    co_return {.result = true};
}

void WebViewStore::InitiatePurchase(const PurchaseIntent& intent)
{
    // Has to come before `_payment` is overwritten, or the listeners would never hear how the
    // earlier payment ended. If that one already has its receipt, it ends without a reject reason.
    Finish("Cancelled"); // a payment that was under way
    _payment = StorePurchaseResult{.productKey = intent.productKey, .orderId = intent.orderId};
    _pageUrl = intent.pageUrl;
    // The last page's address must not vouch for messages of this one.
    _address.clear();
    // `_payment` is already set here, so `Finish` can report the refusal like any other failed
    // load.
    if (!IsTrusted(_pageUrl)) {
        ZandorraDebug::LogError("IAP", "the payment page on {} isn't opened", HostOf(_pageUrl));
        return Finish("LoadFailed");
    }
    auto container = WebViewContainer::DefaultInstance();
    container->WebViewCreated(&Page);
    Page.Open(_pageUrl, container->webViewRoot->Object());
}

// Whether the page may send a receipt: any page that the player comes to can send a message. The first one,
// too, needs https.
bool WebViewStore::IsTrusted(const std::string& address) const
{
    auto url = Url::Parse(address);
    // Reads `url` unchecked, so it may only run after the `url &&` below. Hosts must be equal: a
    // subdomain of a known host doesn't pass.
    auto isOn = [&](const std::string& page) {
        auto known = Url::Parse(page);
        return known && url->host == known->host;
    };
    return url && url->scheme == "https" && (isOn(_pageUrl) || isOn(_settings->Hosts().Content));
}

void WebViewStore::OnMessage(const std::string& message)
{
    ZandorraDebug::LogDebug("IAP", "Purchase WebView MessageEmitted: {} letters", message.size());
    // Only the first receipt of a payment counts; once it is stored, further messages are ignored.
    if (!_payment || !_payment->receipt.empty() || !message.starts_with(receiptPrefix))
        return;
    if (!IsTrusted(_address))
        return ZandorraDebug::LogError("IAP", "a receipt from {} is not taken", HostOf(_address));
    // Text that isn't Base64 becomes an empty text here. The result is read into a local record,
    // so a message that can't be read leaves `_payment` as it was and the page can send another.
    auto bytes = FromBase64(std::string_view(message).substr(receiptPrefix.size()));
    WebViewReceiptMessage receipt;
    try {
        receipt = FromJson<WebViewReceiptMessage>(ByteView(bytes.value_or(std::vector<uint8_t>())).Text());
    } catch (const JsonError& error) {
        return ZandorraDebug::LogError("IAP", "the page's receipt can't be read: {}", error.what());
    }
    _payment->receipt = receipt.receipt;
    _payment->localCurrencyCode = receipt.currency;
    _payment->localPrice = receipt.price;
    RECEIPT_TAKEN.Invoke(*_payment);
    // For example, 0 closes the page at once, 2.5 closes it after two and a half seconds, and -1
    // sets no timer.
    if (receipt.close == 0)
        Page.Close();
    else if (receipt.close > 0)
        _closing = DelayReal(this, receipt.close, [this] { Page.Close(); });
}

void WebViewStore::Finish(const char* failure)
{
    // Emptied before the listeners are called, so a second call does nothing and a listener can
    // begin a new purchase.
    auto payment = std::exchange(_payment, std::nullopt);
    if (!payment)
        return;
    // A timer left over from this payment could otherwise close the page of the next one.
    _closing.Cancel();
    WebViewContainer::DefaultInstance()->WebViewDestroyed();
    // With a receipt the money is there, so a player who closes the page afterwards hasn't
    // cancelled anything.
    if (payment->receipt.empty())
        payment->rejectReason = failure;
    PURCHASE_FINISHED.Invoke(*payment);
}

}
