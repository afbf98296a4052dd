/*
 * Fetches content from a server and loads assets by address, with one shared state behind all
 * functions. Open has to come first, as the others use the cache it creates; Initialize then sets
 * where the catalogue is. CheckCatalogues learns the newest checksum, UpdateCatalogues fetches the
 * catalogue of that checksum, and Download gets the files that an address still lacks and has the
 * cache show them. A failed update or download is told to the error handler and not thrown to the
 * caller.
 */
#include "engine/assets/Bundles.h"

#include "base/Find.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "base/Workers.h"
#include "engine/assets/BundleCache.h"
#include "engine/assets/ContentFolder.h"
#include "engine/net/WebRequest.h"

#include <filesystem>

namespace Engine {

namespace {

struct State {
    std::optional<BundleCache> cache; // none before `Open`
    std::string catalogue;
    std::function<void(const std::exception&)> onError;
    std::function<std::string(const std::string&)> transform;
    Bundles::FileCheck check;
};

State& GetState()
{
    // Created once and not destroyed at the program's end, so that work still running then can use
    // it.
    static auto& state = *new State;
    return state;
}

std::string Transform(const std::string& address)
{
    const State& state = GetState();
    return state.transform ? state.transform(address) : address;
}

void Report(const std::string& problem)
{
    if (GetState().onError)
        GetState().onError(std::runtime_error(problem));
}

bool Holds(const Bundle& bundle, const std::string& address)
{
    // The folder and the last extension don't count: "pictures/icon_dice.png" is found as
    // "icon_dice", but not as "icon_dice.png".
    auto isMeant = [&](const BundleFile& file) {
        return std::filesystem::path(std::string_view(file.Name)).stem() == address;
    };
    return bundle.Name == address || FindFirst(bundle.Files, isMeant);
}

// Copies, since the catalogue may change while they are downloaded.
std::vector<BundleFile> MissingFiles(const std::string& address)
{
    std::vector<BundleFile> files;
    for (const Bundle& bundle : GetState().cache->Catalogue().Bundles) {
        if (Holds(bundle, address))
            std::copy_if(bundle.Files.begin(), bundle.Files.end(), std::back_inserter(files),
                std::not_fn(&BundleCache::Has));
    }
    return files;
}

// Fetches a text. It fails if the answer is larger or takes longer.
Task<std::string> Ask(std::string address, int64_t maxBytes, int64_t seconds)
{
    // The address is a parameter by value, because the coroutine needs it to last beyond the
    // caller's call.
    WebRequest request("GET", std::move(address));
    request.SetMaxBytes(maxBytes);
    request.SetTimeout(static_cast<int32_t>(seconds));
    request.Start();
    co_await request;
    if (request.Result() != WebResult::Success)
        throw std::runtime_error(request.Error());
    // A success without a body gives an empty text.
    co_return std::string(ByteView(request.Body().value_or(std::vector<uint8_t>())).Text());
}

Task<std::string> AskForFile(std::string checksum, int64_t maxBytes, int64_t seconds)
{
    const std::string& catalogue = GetState().catalogue;
    // The files lie beside the catalogue's address: "a/b/latest" leads to "a/b/files/" and the
    // checksum.
    std::string folder = catalogue.substr(0, catalogue.rfind('/'));
    return Ask(fmt::format("{}/files/{}", folder, checksum), maxBytes, seconds);
}

}

void Bundles::Open()
{
    // Calling it again replaces the cache with one read afresh from the disk.
    GetState().cache.emplace();
}

Task<> Bundles::Initialize(std::string catalogue)
{
    GetState().catalogue = std::move(catalogue);
    GetState().cache->DeleteUnused(); // the last run may have been killed before it came to that
    co_await NextFrame();
}

static AssetLoad LoadWith(const std::string& address, std::function<Ref<Tracked>(const std::string&)> load)
{
    // The address is transformed when the load runs, not when it is made, so a transform set in
    // between still counts. The report names the address as the caller gave it.
    return {address, [address, load = std::move(load)] {
                Ref<Tracked> asset = load(Transform(address));
                if (!asset)
                    Report(fmt::format("there is no content at {}", address));
                return asset;
            }};
}

AssetLoad Bundles::LoadAsync(const std::string& address)
{
    return LoadWith(address, [](const std::string& path) { return Assets::Load(path); });
}

AssetLoad Bundles::LoadAsync(const std::string& address, const AssetKind& kind)
{
    // The kind is captured by reference and has to outlive the load.
    return LoadWith(address, [&kind](const std::string& path) { return Assets::Load(path, kind); });
}

Task<int64_t> Bundles::DownloadSize(std::string address)
{
    co_await NextFrame();
    int64_t size = 0;
    for (const BundleFile& file : MissingFiles(address))
        size += file.Size;
    co_return size;
}

Task<> Bundles::Download(std::string address)
{
    std::vector<BundleFile> files = MissingFiles(address);
    if (files.empty())
        co_return;
    // Each file gets 10 seconds and one more for every 10,000 bytes: 500,000 bytes may take 60
    // seconds.
    constexpr int64_t patience = 10, leastBytesPerSecond = 10'000;
    // Declared outside the try block, so that the report can name the file that failed.
    String current;
    try {
        for (const BundleFile& file : files) {
            current = file.Name;
            int64_t seconds = patience + file.Size / leastBytesPerSecond;
            std::string content = co_await AskForFile(file.Sha256, file.Size, seconds);
            // Hashing and writing would hold up the frame, so a worker does them. It gets its own
            // copies, including the check, and needn't touch the shared state. The check comes
            // before Keep, so that a file it refuses isn't stored.
            co_await Workers::Run([file, content = std::move(content), check = GetState().check] {
                if (check)
                    check(std::string(file.Name), content);
                BundleCache::Keep(file, content);
            });
        }
        // Reached only when every file has come. After a failure the files already kept stay on
        // the disk, and the next call asks for the rest alone.
        GetState().cache->Show();
    } catch (const std::exception& error) {
        Report(fmt::format("{}: {}: {}", address, current, error.what()));
    }
}

Task<std::vector<std::string>> Bundles::CheckCatalogues()
{
    std::vector<std::string> news;
    if (GetState().catalogue.empty())
        co_return news;
    // A checksum has 64 digits, so 100 bytes leave room for white space around it, which is
    // trimmed.
    constexpr int64_t maxBytes = 100, patience = 5;
    try {
        std::string answer = co_await Ask(Transform(GetState().catalogue), maxBytes, patience);
        std::string checksum(Trim(answer));
        // Without a catalogue the cache's checksum is empty, so the first one published counts as
        // news.
        if (checksum != GetState().cache->Checksum())
            news.push_back(checksum);
    } catch (const std::exception&) {
        // Nobody has published anything, or there is no connection.
    }
    co_return news;
}

Task<> Bundles::UpdateCatalogues(std::vector<std::string> catalogues)
{
    constexpr int64_t maxBytes = 1 << 20, patience = 15;
    for (const std::string& checksum : catalogues) {
        // Inside the loop, so that one failure doesn't stop the others. Each success replaces the
        // whole catalogue, so the last one stays.
        try {
            std::string text = co_await AskForFile(checksum, maxBytes, patience);
            GetState().cache->Replace(checksum, text);
        } catch (const std::exception& error) {
            Report(fmt::format("the catalogue {}: {}", checksum, error.what()));
        }
    }
}

void Bundles::SetErrorHandler(std::function<void(const std::exception&)> handler)
{
    GetState().onError = std::move(handler);
}

void Bundles::SetFileCheck(FileCheck check)
{
    GetState().check = std::move(check);
}

void Bundles::SetAddressTransform(std::function<std::string(const std::string&)> transform)
{
    GetState().transform = std::move(transform);
}

void Bundles::Reset()
{
    // Content is read from the program's own folder again, but the files on the disk stay. The
    // cache goes with the state, so Open is needed before further use.
    SetDownloadedContent({});
    GetState() = {};
}

}
