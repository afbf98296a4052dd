/*
 * Keeps downloaded bundles on the disk between runs and decides which version of each is shown.
 * Replace takes over a catalogue, Keep stores single files under their checksums, and Show then
 * picks the complete bundles, saves the state and deletes what no bundle names. The choice reaches
 * the rest of the engine through SetDownloadedContent. Has and Keep are static and leave the state
 * alone, so that Keep can run on a worker.
 */
#include "engine/assets/BundleCache.h"

#include "base/ByteText.h"
#include "base/Console.h"
#include "base/Find.h"
#include "base/Hash.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/Renewal.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

#include <filesystem>
#include <set>

namespace Engine {

static std::string StateFile()
{
    return Files::EnginePath() + "/bundles.json";
}

static std::string Folder()
{
    return Files::EnginePath() + "/bundles";
}

static std::string PathOf(const String& checksum)
{
    return fmt::format("{}/{}", Folder(), checksum);
}

static bool IsWhole(const Bundle& bundle)
{
    // A bundle without files counts as whole.
    return std::all_of(bundle.Files.begin(), bundle.Files.end(), &BundleCache::Has);
}

BundleCache::BundleCache()
{
    // If reading fails, the state keeps its defaults and the program goes on with its own content.
    try {
        if (Files::Exists(StateFile()))
            _state = FromJson<State>(Files::Read(StateFile()));
    } catch (const std::exception& error) {
        Console::Warn(fmt::format("the downloaded content is forgotten: {}", error.what()));
    }
    // The checksum becomes empty too, which keeps DeleteUnused from touching the files until a new
    // catalogue has come.
    if (_state.Build != App::Build().version)
        _state = {.Build = App::Build().version}; // it brings newer content of its own
    ChooseShown();
}

static void CheckFile(const BundleFile& file)
{
    constexpr int64_t maxSize = int64_t(256) << 20;
    // The checksum becomes a file name and a part of a web address, so nothing but 64 lowercase
    // hexadecimal digits passes.
    bool isChecksum =
        file.Sha256.size() == 64 && file.Sha256.find_first_not_of("0123456789abcdef") == std::string::npos;
    if (file.Name.empty() || !Files::StaysInFolder(file.Name) || !isChecksum || file.Size < 0 ||
        file.Size > maxSize)
        throw std::runtime_error(fmt::format("the catalogue names '{}', which can't be a file", file.Name));
}

static void Check(ByteView content, const String& checksum)
{
    if (ToHex(Sha256(content)) != checksum)
        throw std::runtime_error("its checksum is another one");
}

void BundleCache::Replace(const String& checksum, const std::string& text)
{
    // All checks come before the first assignment, so that a bad catalogue leaves the old one in
    // force.
    Check(text, checksum);
    auto catalogue = FromJson<BundleCatalogue>(text);
    for (const Bundle& bundle : catalogue.Bundles)
        std::for_each(bundle.Files.begin(), bundle.Files.end(), &CheckFile);
    _state.Checksum = checksum;
    _state.Catalogue = std::move(catalogue);
    Show();
}

bool BundleCache::Has(const BundleFile& file)
{
    return Files::Exists(PathOf(file.Sha256));
}

void BundleCache::Keep(const BundleFile& file, ByteView content)
{
    // Checked before it is written, since Has goes by the file's existence alone.
    Check(content, file.Sha256);
    Files::CreateFolder(Folder());
    Files::Write(PathOf(file.Sha256), content);
}

void BundleCache::Show()
{
    ChooseShown();
    // Saved before anything is deleted: a program killed in between leaves needless files, not a
    // state that names deleted ones.
    Files::Write(StateFile(), ToJson(_state));
    DeleteUnused();
}

void BundleCache::ChooseShown()
{
    List<Bundle> shown;
    for (const Bundle& bundle : _state.Catalogue.Bundles) {
        // This points into the old list, so the new one is built beside it and moved in after the
        // loop. If two of a bundle's three new files have come, its old version stays; a bundle
        // that the catalogue no longer names drops out.
        const Bundle* old = FindBy(_state.Shown, &Bundle::Name, bundle.Name);
        if (IsWhole(bundle))
            shown.push_back(bundle);
        else if (old && IsWhole(*old))
            shown.push_back(*old);
    }
    _state.Shown = std::move(shown);

    // A copy, because SetDownloadedContent overwrites the map behind the reference.
    DownloadedContent old = GetDownloadedContent(), files;
    for (const Bundle& bundle : _state.Shown) {
        for (const BundleFile& file : bundle.Files)
            files[file.Name] = PathOf(file.Sha256);
    }
    SetDownloadedContent(files);

    std::vector<std::pair<std::string, std::string>> changed;
    // Both maps are sorted, as this needs. It yields names that came, went or changed their path;
    // a changed one appears twice, with its old and its new path.
    std::set_symmetric_difference(
        old.begin(), old.end(), files.begin(), files.end(), std::back_inserter(changed));
    for (const auto& [name, path] : changed)
        Assets::Renew(name);
}

void BundleCache::DeleteUnused()
{
    if (_state.Checksum.empty() || !Files::FolderExists(Folder()))
        return; // the first catalogue may name what another build has fetched
    std::set<std::string> used;
    // The shown bundles count as well, since they may be older versions that the catalogue doesn't
    // list.
    for (const List<Bundle>& bundles : {_state.Catalogue.Bundles, _state.Shown}) {
        for (const Bundle& bundle : bundles) {
            for (const BundleFile& file : bundle.Files)
                used.insert(file.Sha256);
        }
    }
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(Folder(), error)) {
        std::string name = entry.path().stem(); // an unfinished file has an extension
        if (!used.contains(name))
            std::filesystem::remove(entry.path(), error);
    }
}

}
