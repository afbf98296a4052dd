/*
 * Downloads the offers database, stores it under a name with its nonce and reads the catalogue
 * from that file. A small record says which nonce is the present one and for which app version. It
 * is written only after the new file has been read, so a failed download or a damaged file leaves
 * the former one in force. File work on the databases runs on workers.
 */
#include "sdk/shop/offers/DbCatalogue.h"

#include "base/Workers.h"
#include "base/Zip.h"
#include "engine/net/Url.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/Files.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/shop/offers/OffersDatabase.h"

namespace ZandorraSDK {

// The first limit holds for the download, the second for what it unpacks to, since a small packed
// file can grow very large.
static constexpr size_t maxPackedSize = 32 << 20;
static constexpr size_t maxSize = 128 << 20;

static const KitFile file{"zandorra/db-offers.data", "zandorra/db-offers-test.data", &KitPasswords::Shop};

// Which database is the present one.
struct OffersDbLocalData : Record {
    String appVersion; // for which it is meant
    int64_t nonce = 0;

    FIELDS(Record, FIELD(appVersion, "v"), FIELD(nonce, "n"))
};

static std::string Folder()
{
    return Files::PersistentPath() + "/zandorra/iap";
}

static std::string PathOf(int64_t nonce)
{
    return fmt::format("{}/offers_db_{}.sqlite", Folder(), nonce);
}

static void WriteFile(const std::string& path, std::vector<uint8_t> bytes)
{
    // Gzip data begins with these two bytes. Anything else is written as it came.
    bool isPacked = bytes.size() > 1 && bytes[0] == 0x1F && bytes[1] == 0x8B;
    if (isPacked) {
        auto unpacked = Decompress(bytes, maxSize);
        if (!unpacked)
            throw std::runtime_error("it is damaged or too large");
        bytes = std::move(*unpacked);
    }
    Files::CreateFolder(Folder());
    Files::Write(path, bytes);
}

// Reads the kept file, or new bytes if there are any, which it then keeps. None where they are no catalogue.
Task<CatalogueRef> DbCatalogue::ReadFile(int64_t nonce, std::vector<uint8_t> bytes)
{
    // Read before the worker starts, so that the settings aren't used from its thread.
    PaymentProvider provider = _settings->GetPlatformSettings().paymentProvider;
    return Workers::Run([=, bytes = std::move(bytes)]() -> CatalogueRef {
        try {
            // Without bytes the file from an earlier run is opened as it is.
            if (!bytes.empty())
                WriteFile(PathOf(nonce), bytes);
            return std::make_shared<const OfferCatalogue>(ReadOffersDatabase(PathOf(nonce), nonce, provider));
        } catch (const std::runtime_error& error) {
            ZandorraDebug::LogError("IAP", "the offers database {} can't be read: {}", nonce, error.what());
            return nullptr;
        }
    });
}

Task<CatalogueRef> DbCatalogue::ReadKept()
{
    auto data = _files->Read<OffersDbLocalData>(file).value_or(OffersDbLocalData());
    CatalogueRef catalogue;
    // A nonce of 0 means that nothing was kept. After an app update the old database isn't opened,
    // and the empty catalogue below takes its place.
    if (data.nonce && data.appVersion == App::Build().version)
        catalogue = co_await ReadFile(data.nonce);
    co_return catalogue ? catalogue : std::make_shared<const OfferCatalogue>();
}

Task<CatalogueRef> DbCatalogue::Read(OfferDbResponseData answer)
{
    bool isOwn = answer.url.starts_with(_settings->Hosts().Shop);
    WebRequest request({.url = answer.url, .maxBytes = maxPackedSize, .httpsOnly = !isOwn});
    request.Start();
    co_await request;
    if (request.Result() != WebResult::Success) {
        // Only the host is logged, not the whole address.
        ZandorraDebug::LogError(
            "IAP", "Can't load db: {} with error:{}", HostOf(answer.url), request.Error());
        co_return nullptr;
    }
    ZandorraDebug::Log("IAP", ZandorraLogType::Info, "Loaded db size:{}", request.Body()->size());
    CatalogueRef catalogue = co_await ReadFile(answer.nonce, *request.Body());
    if (!catalogue)
        co_return nullptr;

    // Must follow the successful read: from here on the next start opens this file.
    _files->Write(file, OffersDbLocalData{.appVersion = App::Build().version, .nonce = answer.nonce});
    // The other files may go only when the record is on the device. Until then the record there
    // may still name one of them, and the next start would find no database.
    if (co_await _files->WriteOut())
        co_await DeleteOthers(answer.nonce);
    co_return catalogue;
}

Task<> DbCatalogue::DeleteOthers(int64_t nonce)
{
    return Workers::Run([kept = PathOf(nonce)] {
        for (const std::string& path : Files::List(Folder(), "offers_db_")) {
            if (path != kept)
                Files::Delete(path);
        }
    });
}

}
