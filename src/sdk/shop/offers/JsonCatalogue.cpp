#include "sdk/shop/offers/JsonCatalogue.h"

#include "base/Workers.h"

namespace ZandorraSDK {

static const KitFile file{"zandorra/offers-v2.data", "zandorra/offers-test-v2.data", &KitPasswords::Shop};

struct OffersLocalData : OfferResponseData {
    String appVersion; // for which it is meant

    FIELDS(OfferResponseData, FIELD(appVersion, "v"))
};

static Task<CatalogueRef> Build(std::shared_ptr<const OffersLocalData> data)
{
    return Workers::Run([data] { return CatalogueRef(std::make_shared<const OfferCatalogue>(*data)); });
}

Task<CatalogueRef> JsonCatalogue::ReadKept()
{
    auto data = (co_await _files->ReadLater<OffersLocalData>(file)).value_or(OffersLocalData());
    if (data.appVersion != App::Build().version)
        data = {};
    co_return co_await Build(std::make_shared<const OffersLocalData>(std::move(data)));
}

Task<CatalogueRef> JsonCatalogue::Read(OfferResponseData answer)
{
    OffersLocalData data{std::move(answer), App::Build().version};
    _files->Write(file, data);
    co_return co_await Build(std::make_shared<const OffersLocalData>(std::move(data)));
}

}
