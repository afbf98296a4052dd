#pragma once

#include "sdk/shop/offers/OfferRecords.h"

struct sqlite3;

namespace ZandorraSDK {

// The shop's catalogue as the packed SQLite file that it publishes. More rows can be added in SQL.
class OffersDatabase {
public:
    explicit OffersDatabase(const OfferResponseData& catalogue = {});
    OffersDatabase(const OffersDatabase&) = delete;
    ~OffersDatabase();

    void Run(const std::string& sql);
    std::string Packed() const;

private:
    template <class... Values> void Insert(const char* table, const Values&... values);
    void Add(const OfferData& offer);
    void AddProduct(const Nested<ProductKey>& product);
    void AddEntities(const String& offer, const String& variant, const List<Entity>& entities);

    sqlite3* _database = nullptr;
};

}
