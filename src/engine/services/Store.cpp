/*
 * Plays the store: a purchase is asked of the recorder and, unless scripted, of the player, then
 * written to disk, and only after that reported to the listener. It stays in the file until
 * Confirm removes it, by the listener's answer or a later call, and until then it is reported
 * again whenever the store opens or payments are restored. Open must have succeeded before
 * anything can be sold, as it fills `state.products` from the offers and sets the listener.
 */
#include "engine/services/Store.h"

#include "base/Console.h"
#include "base/SecureRandom.h"
#include "engine/platform/Files.h"
#include "engine/services/DeviceCard.h"
#include "engine/services/Recorder.h"

namespace Engine::Store {

namespace {

RECORD(Payment, Record, (String) Product, (String) Receipt, (String) Payload);

struct State {
    std::map<std::string, StoreProduct> offers;   // as tests want them
    std::map<std::string, StoreProduct> products; // of a ready store
    Ref<StoreListener> listener;
};
State state;

std::string PaymentsFile()
{
    return Files::EnginePath() + "/unconfirmed-payments";
}

void Keep(const List<Payment>& payments)
{
    Files::Write(PaymentsFile(), ToJson(payments));
}

List<Payment> UnconfirmedPayments()
{
    auto text = Files::ReadSaved(PaymentsFile());
    if (!text)
        return {};
    try {
        return FromJson<List<Payment>>(*text);
    } catch (const JsonError&) {
        Console::CaughtException("the unconfirmed payments can't be read and are set aside");
        // Copied before the list is emptied, so that a failed write here leaves the original as it
        // was.
        Files::Write(PaymentsFile() + ".damaged", *text);
        Keep({});
        return {};
    }
}

struct Refusal {
    PaymentFailure reason;
    std::string message;
};

// Keeps the payment. Answers why it can't, or none once it is safe on the disk.
std::optional<Refusal> Take(const Payment& payment)
{
    try {
        List<Payment> payments = UnconfirmedPayments();
        // One open payment per product, as Confirm knows them by the product's id alone.
        if (std::ranges::find(payments, payment.Product, &Payment::Product) != payments.end())
            return Refusal{
                PaymentFailure::ExistingPurchasePending, "the last payment for it is not confirmed"};
        payments.push_back(payment);
        Keep(payments);
        return {};
    } catch (const FileError& error) {
        return Refusal{PaymentFailure::Unknown, error.what()};
    }
}

// Without a listener the payment simply stays in the file. A listener that answers Pending has to
// call Confirm later.
void Report(const Payment& payment)
{
    if (!state.listener)
        return;
    // The price is blanked, or a product that isn't found would show the default of 0.99.
    StoreProduct product{.id = payment.Product, .price = {}, .priceText = {}, .currency = {}};
    if (const StoreProduct* known = Find(payment.Product)) // else it was paid before it went off the shelf
        product = *known;
    product.receipt = payment.Receipt;
    product.payload = payment.Payload;
    if (state.listener->OnPaid(product) == PaymentState::Complete)
        Confirm(product.id);
}

void ReportUnconfirmed()
{
    // Goes through a list read beforehand, so that Confirm may rewrite the file meanwhile.
    for (const Payment& payment : UnconfirmedPayments()) {
        try {
            Report(payment);
        } catch (...) {
            Console::CaughtException(fmt::format("payment for {}", payment.Product));
        }
    }
}

Task<void> Open(std::map<std::string, ProductType> products, Ref<StoreListener> listener)
{
    ServiceAnswer answer = co_await Recorder::AskLater("store.initialize");
    if (!answer.IsSuccess()) {
        listener->OnStoreFailed(StoreFailure(answer.code), answer.text);
        co_return;
    }
    state.listener = listener;
    for (const auto& [id, type] : products) {
        // A copy, so a later Offer changes nothing until the next Initialize. An id that was never
        // offered gets the default product, and id and type are then the caller's.
        StoreProduct& product = state.products[id] = state.offers[id];
        product.id = id;
        product.type = type;
    }
    // What the listener throws must not keep the unconfirmed payments from being reported.
    try {
        listener->OnStoreReady();
    } catch (...) {
        Console::CaughtException("a listener of the store");
    }
    ReportUnconfirmed();
}

void Fail(const StoreProduct& product, const Refusal& refusal)
{
    if (state.listener)
        state.listener->OnPaymentFailed(product, refusal.reason, refusal.message);
}

void TakeAndReport(const StoreProduct& product)
{
    TestReceipt receipt{.Store = testStore, .Product = product.id, .Number = NewGuid()};
    Payment payment{.Product = product.id, .Receipt = ToJson(receipt), .Payload = product.payload};
    if (auto refusal = Take(payment))
        Fail(product, *refusal);
    else
        Report(payment);
}

Task<void> Pay(StoreProduct product)
{
    ServiceAnswer answer = co_await Recorder::AskLater("store.buy", {product.id, product.payload});
    if (!answer.IsSuccess())
        co_return Fail(product, {PaymentFailure(answer.code), answer.text});
    if (!answer.isScripted && !co_await AskForPayment(product))
        co_return Fail(product, {PaymentFailure::UserCancelled, "the player has changed his mind"});
    TakeAndReport(product);
}

// The product as whoever pays for it sees it; none that the store doesn't know.
std::optional<StoreProduct> FindWith(const std::string& id, const std::string& payload)
{
    const StoreProduct* known = Find(id);
    if (!known)
        return {};
    StoreProduct product = *known;
    product.payload = payload;
    return product;
}

Task<void> RestorePayments(std::function<void(bool)> callback)
{
    ServiceAnswer answer = co_await Recorder::AskLater("store.restore");
    // The payments are reported before the callback hears that it is over.
    if (answer.IsSuccess())
        ReportUnconfirmed();
    if (callback)
        callback(answer.IsSuccess());
}

}

void Initialize(const std::map<std::string, ProductType>& products, Ref<StoreListener> listener)
{
    Open(products, listener);
}

// Points into the map, so it ends with Reset, and a later Initialize or Describe changes the
// product behind it.
const StoreProduct* Find(const std::string& id)
{
    auto found = state.products.find(id);
    return found == state.products.end() ? nullptr : &found->second;
}

void Buy(const std::string& id, const std::string& payload)
{
    if (auto product = FindWith(id, payload))
        Pay(*product);
}

void Confirm(const std::string& id)
{
    Recorder::Ask("store.confirm", {id});
    try {
        List<Payment> payments = UnconfirmedPayments();
        // Written only if something was removed, so a second Confirm leaves the file alone.
        if (payments.RemoveWhere([&](const Payment& payment) { return payment.Product == id; }))
            Keep(payments);
    } catch (const FileError&) {
        Console::CaughtException(fmt::format("payment for {} comes back with the next start", id));
    }
}

void Restore(std::function<void(bool)> callback)
{
    RestorePayments(std::move(callback));
}

void Offer(StoreProduct product)
{
    // The move only happens in the assignment, after the id has been used to find the place.
    state.offers[product.id] = std::move(product);
}

void Describe(const std::string& id, const std::string& goods)
{
    if (auto found = state.products.find(id); found != state.products.end())
        found->second.description = goods;
}

void Defer(const std::string& id, const std::string& payload)
{
    // A known product implies that Open has set the listener, as Reset clears both together.
    if (auto product = FindWith(id, payload))
        state.listener->OnPaymentDeferred(*product);
}

void Approve(const std::string& id, const std::string& payload)
{
    if (auto product = FindWith(id, payload))
        TakeAndReport(*product);
}

void Reset()
{
    // The file is left alone, so unconfirmed payments come back with the next Initialize.
    state = {};
}

}
