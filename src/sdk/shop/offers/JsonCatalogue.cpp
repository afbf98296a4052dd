/*
 * Builds the catalogue straight from the server's answer and keeps that answer as text, together
 * with the app version. Kept data and new answers both go through Build, which runs on a worker
 * and turns a runtime_error into none. A new catalogue is used even if parts of it can't be read,
 * but only a whole one is written to the device.
 */
#include "sdk/shop/offers/JsonCatalogue.h"

#include "base/Workers.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/EndlessChain.h"
#include "sdk/shop/logics/OfferProgressChain.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "sdk/shop/logics/Stamps.h"

namespace ZandorraSDK {

static const KitFile file{"zandorra/offers-v2.data", "zandorra/offers-test-v2.data", &KitPasswords::Shop};

struct OffersLocalData : OfferResponseData {
    String appVersion; // for which it is meant

    FIELDS(OfferResponseData, FIELD(appVersion, "v"))
};

// Answers none for a catalogue that is too large.
static Task<CatalogueRef> Build(std::shared_ptr<const OffersLocalData> data)
{
    // The worker shares the data, which is const, because the caller may still need it for
    // writing.
    return Workers::Run([data]() -> CatalogueRef {
        try {
            return std::make_shared<const OfferCatalogue>(*data);
        } catch (const std::runtime_error& error) {
            ZandorraDebug::LogError("IAP", "the catalogue {} isn't taken: {}", data->nonce, error.what());
            return nullptr;
        }
    });
}

template <class... Configs> static bool CanReadLogics(const OfferCatalogue& catalogue)
{
    // Compares, kind by kind, the logics that come out as their config with those that the
    // catalogue counts. One that got lost in reading makes the numbers differ, and the fold stops
    // at the first such kind.
    return (
        (catalogue.GetLogics<OfferLogic<Configs>>().Count() == catalogue.CountLogics(Configs::type)) && ...);
}

// Only a whole one is kept. The server may have erred once, and so the next start asks for it again.
static bool IsWhole(const OfferCatalogue& catalogue)
{
    return catalogue.Count() > 0 && !catalogue.IsDamaged() &&
           CanReadLogics<EndlessChain, OfferTaskChain, OfferProgressChain, BattlePass, Stamps>(catalogue);
}

Task<CatalogueRef> JsonCatalogue::ReadKept()
{
    auto data = (co_await _files->ReadLater<OffersLocalData>(file)).value_or(OffersLocalData());
    // Data from another app version is dropped; the blank record then gives a catalogue without
    // offers.
    if (data.appVersion != App::Build().version)
        data = {};
    CatalogueRef kept = co_await Build(std::make_shared<const OffersLocalData>(std::move(data)));
    // Load relies on getting a catalogue here, so a failed build gives an empty one.
    co_return kept ? kept : std::make_shared<const OfferCatalogue>();
}

Task<CatalogueRef> JsonCatalogue::Read(OfferResponseData answer)
{
    auto data =
        std::make_shared<const OffersLocalData>(OffersLocalData{std::move(answer), App::Build().version});
    CatalogueRef catalogue = co_await Build(data);
    if (!catalogue)
        co_return nullptr;
    // If it isn't whole, the file from before stays with its older nonce, and this run still uses
    // the new catalogue. The check reads all logics, hence the worker.
    if (co_await Workers::Run([catalogue] { return IsWhole(*catalogue); }))
        _files->WriteText(file, [data] { return ToJson(*data); });
    co_return catalogue;
}

}
