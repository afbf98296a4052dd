#pragma once

#include "sdk/shop/offers/CatalogueSource.h"

namespace ZandorraSDK {

// The catalogue as the server writes it into its answer.
class JsonCatalogue final : public CatalogueSource<OfferRequestData> {
    Task<CatalogueRef> ReadKept() override;
    Task<CatalogueRef> Read(OfferResponseData answer) override;
};

}
