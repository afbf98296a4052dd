#pragma once

#include "sdk/shop/offers/CatalogueSource.h"

namespace ZandorraSDK {

// The catalogue as a database, which lies at an address of its own. The device keeps the file.
class DbCatalogue final : public CatalogueSource<OfferDbRequestData> {
    Task<CatalogueRef> ReadKept() override;
    Task<CatalogueRef> Read(OfferDbResponseData answer) override;

    Task<CatalogueRef> ReadFile(int64_t nonce, std::vector<uint8_t> bytes = {});
    static Task<> DeleteOthers(int64_t nonce);
};

}
