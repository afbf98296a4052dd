/*
 * Turns a catalogue of offers into an SQLite database in memory and hands it out gzipped. The
 * constructor makes the tables and fills them record by record: Insert builds each row as SQL
 * text, with Quoted for the values, and Run carries it out. Rows of different tables belong
 * together by their keys, which no constraint checks. Packed only reads, so it can be called more
 * than once.
 */
#include "services/OffersDatabase.h"

#include "base/Text.h"
#include "base/Zip.h"
#include "sdk/shop/logics/CustomLogic.h"

#include <sqlite3.h>

namespace ZandorraSDK {

OffersDatabase::OffersDatabase(const OfferResponseData& catalogue)
{
    sqlite3_open(":memory:", &_database);
    // sqlite3_exec runs all statements of a text, so one call makes all the tables. An Insert that
    // names no columns relies on their order here.
    Run(R"(
        CREATE TABLE offers(key, product_key, priority INT, throttle INT, throttle_n INT, pack, trigger INT,
            schedule, duration INT, is_local_time INT, filters, additional, nonce, version_min, version_max);
        CREATE TABLE offer_placements(offer, placement);
        CREATE TABLE offer_conditionals(offer, key, filters, additional, pack_id, product_key, discount_pk,
            discount_text);
        CREATE TABLE offer_entities(offer, conditional, entity, amount INT);
        CREATE TABLE productkeys(key, flags INT, googleplay_key, googleplay_price REAL);
        CREATE TABLE packs(key, slots INT, version_max);
        CREATE TABLE pack_entities(pack, entity, amount INT);
        CREATE TABLE pack_slots(pack, slot INT, entity, amount INT);
        CREATE TABLE logic(key, type INT, version INT, config, hash);
        CREATE TABLE logic_conditionals(logic, key, filter, config);
        CREATE TABLE logic_placements(logic, placement);)");
    for (const Json& offer : catalogue.offers)
        Add(offer.As<OfferData>());
    for (const Json& record : catalogue.entityPacks) {
        auto pack = record.As<EntityPack>();
        Insert("packs(key, slots)", pack.key, pack.slotsCount);
        for (const Entity& entity : pack.entities)
            Insert("pack_entities", pack.key, entity.id, entity.count);
    }
    for (const Json& record : catalogue.customLogicDatas) {
        auto logic = record.As<CustomLogicData>();
        Insert("logic", logic.key, int32_t(logic.type), logic.version, logic.data["def"],
            logic.data["hash"].As<String>());
        for (const auto& variant : logic.data["con"].As<List<Conditional<Json>>>())
            Insert("logic_conditionals", logic.key, variant.key, variant.filters, variant.config);
    }
}

// The database is only in memory and ends here, so Packed has to be called before.
OffersDatabase::~OffersDatabase()
{
    sqlite3_close(_database);
}

// Throws with SQLite's own message, so a row that doesn't fit its table stops the constructor.
void OffersDatabase::Run(const std::string& sql)
{
    char* error = nullptr;
    if (sqlite3_exec(_database, sql.c_str(), nullptr, nullptr, &error) != SQLITE_OK)
        throw std::runtime_error(error);
}

std::string OffersDatabase::Packed() const
{
    sqlite3_int64 size = 0;
    // SQLite allocates these bytes and leaves it to the caller to free them, which has to wait
    // until they are compressed.
    uint8_t* bytes = sqlite3_serialize(_database, "main", &size, 0);
    auto packed = Compress(std::span<const uint8_t>(bytes, size_t(size)), ZipFormat::Gzip);
    sqlite3_free(bytes);
    return {packed.begin(), packed.end()};
}

// A null string becomes NULL, and a quote inside a string is doubled: it's becomes 'it''s'.
// Numbers stand bare, and anything else is stored as its JSON text. Enums aren't arithmetic in
// C++, so callers turn them into int32_t first.
template <class T> static std::string Quoted(const T& value)
{
    if constexpr (std::is_same_v<T, String>)
        return value.IsNull() ? "NULL" : "'" + Replace(value, "'", "''") + "'";
    else if constexpr (std::is_arithmetic_v<T>)
        return fmt::to_string(value);
    else
        return Quoted(String(ToJson(value)));
}

// The table's name can bring a list of columns, as in "packs(key, slots)"; those it leaves out
// stay NULL.
template <class... Values> void OffersDatabase::Insert(const char* table, const Values&... values)
{
    Run(fmt::format("INSERT INTO {} VALUES ({})", table, Join(std::vector{Quoted(values)...}, ",")));
}

void OffersDatabase::Add(const OfferData& offer)
{
    AddProduct(offer.productKey);
    Insert("offers(key, product_key, priority, throttle, throttle_n, pack, trigger, schedule, duration, "
           "filters, additional, nonce)",
        offer.key, offer.productKey->id, offer.priority, offer.throttle, offer.throttleCount, offer.packKey,
        int32_t(offer.trigger), offer.schedule, offer.duration, offer.filters, offer.additional, offer.nonce);
    for (const String& placement : offer.placements)
        Insert("offer_placements", offer.key, placement);
    // The offer's own entities go in without a variant's name, those of each variant below with
    // its suffix.
    AddEntities(offer.key, {}, offer.entities);
    for (const ConditionalData& variant : offer.conditionals) {
        AddProduct(variant.productKey);
        Insert("offer_conditionals(offer, key, filters, additional, pack_id, product_key)", offer.key,
            variant.suffix, variant.filters, variant.additional, variant.packId, variant.productKey->id);
        AddEntities(offer.key, variant.suffix, variant.entities);
    }
}

// An empty product adds no row. One that several offers share gets a row for each of them.
void OffersDatabase::AddProduct(const Nested<ProductKey>& product)
{
    if (product)
        Insert("productkeys", product->id, int32_t(product->flags), product->key, product->usdPrice);
}

void OffersDatabase::AddEntities(const String& offer, const String& variant, const List<Entity>& entities)
{
    for (const Entity& entity : entities)
        Insert("offer_entities", offer, variant, entity.id, entity.count);
}

}
