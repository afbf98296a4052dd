/*
 * Reads a catalogue from an SQLite file into the same records that the JSON form yields, and
 * builds an `OfferCatalogue` of them. `Database::ForEach` walks a table and hands each row that
 * fits the app's version to a callback, which reads columns by name through `Row`. Parents are
 * read before the rows that refer to them: products before offers, offers before their variants,
 * variants before their items. A JsonError costs one row, whereas an SQLite error or too large a
 * catalogue ends the whole reading with a std::runtime_error.
 */
#include "sdk/shop/offers/OffersDatabase.h"

#include "base/Find.h"
#include "base/Version.h"
#include "engine/platform/App.h"
#include "sdk/log/ZandorraDebug.h"

#include <sqlite3.h>

namespace ZandorraSDK {

namespace {

// A value where the row has one under this name.
class Row {
public:
    // A view of the statement's current row. The next step puts another row in its place, so it
    // must not be kept beyond the callback.
    explicit Row(sqlite3_stmt* statement) : _statement(statement) {}

    String Text(std::string_view column) const
    {
        // A missing column and an SQL NULL both give a null pointer here, so callers can't tell
        // them apart.
        int place = Find(column);
        return place < 0 ? nullptr : reinterpret_cast<const char*>(sqlite3_column_text(_statement, place));
    }
    int32_t Int(std::string_view column) const
    {
        int place = Find(column);
        return place < 0 ? 0 : sqlite3_column_int(_statement, place);
    }
    float Float(std::string_view column) const
    {
        int place = Find(column);
        return place < 0 ? 0 : float(sqlite3_column_double(_statement, place));
    }
    uint32_t Amount() const
    {
        int place = Find("amount");
        int64_t amount = place < 0 ? 0 : sqlite3_column_int64(_statement, place);
        // The cast changes whatever doesn't fit into 32 bits without a sign: -1 becomes 4294967295
        // and 4294967296 becomes 0. Either differs from the amount, and the row is left out.
        if (amount != uint32_t(amount))
            throw JsonError("amount", "a possible amount is expected");
        return uint32_t(amount);
    }
    // JSON; a default value without any.
    template <class T> T Read(std::string_view column) const
    {
        String text = Text(column);
        return text.empty() ? T() : FromJson<T>(text);
    }

    bool IsFor(const std::string& version) const
    {
        // Both limits are inclusive: a row with 2.5.0 as minimum and maximum is for version 2.5.0.
        // A table without these columns has rows for every version.
        return !IsBefore(version, Text("version_min")) && !IsBefore(Text("version_max"), version);
    }

private:
    // A text without a point is no version, and limits nothing.
    static bool IsBefore(const std::string& version, const std::string& other)
    {
        if (version.find('.') == version.npos || other.find('.') == other.npos)
            return false;
        auto parts = ReadVersion(version), otherParts = ReadVersion(other);
        // A text with a point that still can't be read costs the row, rather than counting as no
        // limit.
        if (!parts || !otherParts)
            throw JsonError("version_min, version_max", "a version is expected");
        return parts < otherParts;
    }

    int Find(std::string_view column) const
    {
        // Runs down to -1 when there is no such column, which the getters turn into a null text or
        // 0.
        int place = sqlite3_column_count(_statement) - 1;
        while (place >= 0 && column != sqlite3_column_name(_statement, place))
            --place;
        return place;
    }

    sqlite3_stmt* _statement;
};

// A file that comes from outside: it is only read, and nothing runs that it may bring along.
class Database {
public:
    explicit Database(const std::string& path)
    {
        sqlite3* database = nullptr;
        // Opened for reading only, a missing file is an error and isn't created.
        int state = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
        _database.reset(database); // also one that could not be opened has to be closed
        // Follows the reset, because `Check` takes its message from the stored handle.
        Check(state);
        // 1 << 20 is 1,048,576 bytes. A longer value makes the step fail, which ends the whole
        // reading and not just that row.
        sqlite3_limit(database, SQLITE_LIMIT_LENGTH, 1 << 20); // of a value, which may be computed
        // Set before the first query, so that it holds for all of them. With views disabled, a
        // view under the name of an expected table makes the query fail instead of running its own
        // SQL.
        for (auto [option, value] : {std::pair(SQLITE_DBCONFIG_DEFENSIVE, 1),
                 {SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0}, {SQLITE_DBCONFIG_ENABLE_VIEW, 0}})
            Check(sqlite3_db_config(database, option, value, nullptr));
    }

    void ForEach(const char* table, const std::function<void(const Row& row)>& take)
    {
        sqlite3_stmt* statement = nullptr;
        // SQL can't bind the name of a table as a parameter, so it becomes part of the query. Pass
        // only fixed names, as the callers here do.
        std::string query = fmt::format("SELECT * FROM {}", table);
        Check(sqlite3_prepare_v2(_database.get(), query.c_str(), -1, &statement, nullptr));
        // Finalizes the statement also when something below throws. `sqlite3_close` refuses to
        // close a connection that still has open statements.
        std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> owner(statement, &sqlite3_finalize);
        int state, others = 0;
        while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
            int64_t bytes = 0; // columns may be computed
            for (int i = 0; i < sqlite3_column_count(statement); ++i)
                bytes += sqlite3_column_bytes(statement, i);
            // Stands outside the try block, so that its exception ends the reading. Rows for other
            // versions use up room too, as they are counted before the version is looked at.
            _room.Take(1, bytes);
            try {
                if (Row row(statement); row.IsFor(App::Build().version))
                    take(row);
                else
                    ++others;
            } catch (const JsonError& error) {
                ZandorraDebug::LogError("IAP", "a row of {} is left out: {}", table, error.what());
            }
        }
        // The loop also stops on an error, such as a damaged page. Without this check, a table cut
        // short would pass for a whole one.
        if (state != SQLITE_DONE)
            Check(state);
        if (others > 0)
            ZandorraDebug::Log(
                "IAP", ZandorraLogType::Info, "Version control {} rows deleted from table {}", others, table);
    }

private:
    void Check(int state)
    {
        // The message is that of the latest call on this connection, so check a state before
        // making another call.
        if (state != SQLITE_OK)
            throw std::runtime_error(sqlite3_errmsg(_database.get()));
    }

    // One for the whole file: the limit holds for all tables together.
    CatalogueRoom _room;
    std::unique_ptr<sqlite3, decltype(&sqlite3_close)> _database{nullptr, &sqlite3_close};
};

}

// Reads the products by the catalogue's names. Where the game is paid elsewhere, the store has no names and
// no prices.
static Map<String, ProductKey> ReadProducts(Database& database, PaymentProvider provider)
{
    std::string store = provider == PaymentProvider::GooglePlay ? "googleplay"
                        : provider == PaymentProvider::AppStore ? "appstore"
                                                                : "";
    Map<String, ProductKey> products;
    database.ForEach("productkeys", [&](const Row& row) {
        ProductKey product{.key = store.empty() ? String("") : row.Text(store + "_key"),
            .id = row.Text("key"),
            .usdPrice = row.Float(store + "_price"),
            .flags = ProductKeyFlags(row.Int("flags"))};
        PurchaseType type = product.ProductType();
        // A null key means that this store doesn't sell the product, which is then left out. With
        // "appstore", a row whose appstore_key is NULL stays only if it is free or an
        // advertisement, as these need no store.
        bool needsNoStore = type == PurchaseType::Free || type == PurchaseType::Ad;
        bool isSold = needsNoStore || !product.key.IsNull();
        if (isSold && !product.id.IsNull() && !products.Contains(product.id))
            products[product.id] = product;
    });
    return products;
}

template <class T> static List<T> ValuesOf(Map<String, T>& map)
{
    List<T> values;
    // Moves the values out, so the map is of no use afterwards.
    for (auto& [key, value] : map)
        values.push_back(std::move(value));
    return values;
}

static List<EntityPack> ReadPacks(Database& database)
{
    Map<String, EntityPack> packs;
    database.ForEach("packs", [&](const Row& row) {
        if (String key = row.Text("key"); !packs.Contains(key))
            packs[key] = {.key = key, .slotsCount = row.Int("slots")};
    });
    auto forPack = [&](const char* table,
                       const std::function<void(EntityPack & pack, const Row& row)>& take) {
        database.ForEach(table, [&](const Row& row) {
            // Rows whose pack is unknown, or was left out for its version, are dropped without a
            // message.
            if (EntityPack* pack = packs.Find(row.Text("pack")))
                take(*pack, row);
        });
    };
    forPack("pack_entities", [](EntityPack& pack, const Row& row) {
        pack.entities.push_back({.id = row.Text("entity"), .count = row.Amount()});
    });
    forPack("pack_slots", [](EntityPack& pack, const Row& row) {
        pack.slots.push_back({.index = row.Int("slot"), .id = row.Text("entity"), .count = row.Amount()});
    });
    return ValuesOf(packs);
}

// Gathers the rows of a logic as the other form of the catalogue has them, so that one reader serves both.
struct DbLogicConverter : ConditionalLogic<Json> {
    // Not among the FIELDS below, so it stays out of the JSON that `Convert` makes of this object.
    // `Convert` copies it and puts that JSON into its `data`.
    CustomLogicData logic;
    List<String> placements;

    FIELDS(ConditionalLogic<Json>, FIELD(hash, "hash"), FIELD(placements, "pla"))

    CustomLogicData Convert() const
    {
        CustomLogicData converted = logic;
        converted.data = Json::Of(*this);
        converted.isIndexed = true;
        return converted;
    }
};

static List<CustomLogicData> ReadLogics(Database& database)
{
    Map<String, DbLogicConverter> logics;
    database.ForEach("logic", [&](const Row& row) {
        String key = row.Text("key");
        if (logics.Contains(key))
            return;
        DbLogicConverter logic;
        logic.logic = {.type = CustomLogicType(row.Int("type")), .key = key, .version = row.Int("version")};
        logic.defaultConfig = row.Read<Json>("config");
        logic.hash = row.Text("hash");
        // Stored only after everything has been read. A config that can't be parsed thus leaves no
        // half-filled logic behind, and the variants and placements under its key find nothing to
        // join unless another row supplies the logic.
        logics[key] = logic;
    });
    database.ForEach("logic_conditionals", [&](const Row& row) {
        Conditional<Json> variant;
        variant.key = row.Text("key");
        variant.filters = row.Read<Map<String, Json>>("filter");
        variant.config = row.Read<Json>("config");
        if (DbLogicConverter* logic = logics.Find(row.Text("logic")))
            logic->conditionals.push_back(variant);
    });
    database.ForEach("logic_placements", [&](const Row& row) {
        if (DbLogicConverter* logic = logics.Find(row.Text("logic")))
            logic->placements.push_back(row.Text("placement"));
    });

    List<CustomLogicData> converted;
    // Converted last, since the JSON has to contain the variants and placements from the other two
    // tables.
    for (const auto& [key, logic] : logics)
        converted.push_back(logic.Convert());
    return converted;
}

OfferCatalogue ReadOffersDatabase(const std::string& path, int64_t nonce, PaymentProvider provider)
{
    Database database(path);
    Map<String, ProductKey> products = ReadProducts(database, provider);
    auto productOf = [&](const Row& row, const char* column) {
        const ProductKey* product = products.Find(row.Text(column));
        // For a discount an unknown product simply means none, so the offer stays without it.
        return product ? Nested(*product) : Nested<ProductKey>();
    };
    // Finds the offer's product. Without one the offer would be free.
    auto soldAs = [&](const Row& row) {
        Nested<ProductKey> product = productOf(row, "product_key");
        // Tells a missing reference from a broken one: an offer without a product key is free, but
        // one that names a product which `ReadProducts` left out is dropped, or it would be given
        // away.
        if (!product && !row.Text("product_key").empty())
            throw JsonError("product_key", "a product is expected that this store sells");
        return product;
    };

    Map<String, OfferData> offers;
    database.ForEach("offers", [&](const Row& row) {
        String key = row.Text("key");
        if (offers.Contains(key))
            return;
        OfferData offer{.key = key,
            .productKey = soldAs(row),
            .priority = row.Int("priority"),
            .throttle = row.Int("throttle"),
            .throttleCount = row.Int("throttle_n"),
            .packKey = row.Text("pack"),
            .schedule = row.Text("schedule"),
            .duration = row.Int("duration"),
            .isLocalTime = row.Int("is_local_time") != 0,
            .discountProductKey = productOf(row, "discount_pk"),
            .discountText = row.Text("discount_text"),
            .filters = row.Read<Map<String, Json>>("filters"),
            .additional = row.Read<Json>("additional"),
            .nonce = row.Text("nonce"),
            .trigger = OfferTrigger(row.Int("trigger"))};
        // Reached only when no column has thrown, so an offer is either stored with all its values
        // or not at all.
        offers[key] = offer;
    });

    auto forOffer = [&](const char* table,
                        const std::function<void(OfferData & offer, const Row& row)>& take) {
        database.ForEach(table, [&](const Row& row) {
            if (OfferData* offer = offers.Find(row.Text("offer")))
                take(*offer, row);
        });
    };
    forOffer("offer_placements", [](OfferData& offer, const Row& row) {
        // The catalogue adds the offer once for each name in this list, so a repeated name would
        // show it twice in one place.
        if (String placement = row.Text("placement"); !offer.placements.Contains(placement))
            offer.placements.push_back(placement);
    });
    // Has to run before the items are read, because they look up their variant by its suffix.
    forOffer("offer_conditionals", [&](OfferData& offer, const Row& row) {
        offer.conditionals.push_back({.suffix = row.Text("key"),
            .filters = row.Read<Map<String, Json>>("filters"),
            .productKey = soldAs(row),
            .discountProductKey = productOf(row, "discount_pk"),
            .discountText = row.Text("discount_text"),
            .additional = row.Read<Json>("additional"),
            .packId = row.Text("pack_id")});
    });
    forOffer("offer_entities", [](OfferData& offer, const Row& row) {
        Entity entity{.id = row.Text("entity"), .count = row.Amount()};
        String suffix = row.Text("conditional");
        if (suffix.IsNull())
            return offer.entities.push_back(entity);
        // Items of a variant that was left out are dropped; they must not fall to the offer
        // itself.
        if (auto* variant = FindBy(offer.conditionals, &ConditionalData::suffix, suffix))
            variant->entities.push_back(entity);
    });

    // The packs and logics come from tables of their own, so it doesn't matter in which order the
    // arguments are evaluated. Offers refer to packs by key, and the catalogue's constructor joins
    // the two.
    return OfferCatalogue(nonce, ValuesOf(offers), ReadPacks(database), ReadLogics(database));
}

}
