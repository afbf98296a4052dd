/*
 * Loads pictures from the web through a map of tasks by address, so that those who ask for the
 * same one share its task, and turns a picture from the player's device into a JPEG to send. The
 * kept variant first looks for a file named after the hash of the address, and writes one after a
 * download. The time of those files' last change stands for their last use, by which a worker
 * deletes old ones. A failed download ends as a null picture, while picking one can throw.
 */
#include "sdk/support/SupportPictures.h"

#include "base/Hash.h"
#include "engine/net/WebAnswer.h"
#include "engine/platform/Files.h"
#include "engine/services/DeviceServices.h"
#include "framework/views/AvatarDownload.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/support/SupportServer.h"

#include <filesystem>

namespace ZandorraSDK {

namespace fs = std::filesystem;

static fs::file_time_type Now()
{
    return fs::file_time_type::clock::now();
}

static constexpr int32_t maxSide = 2048; // of any picture, so that a phone's screenshot can be read

// --- From the web

Task<Picture> SupportPictures::Load(const std::string& url, Source source)
{
    Task<Picture>& load = _loads[url];
    // The result may be asked for only once the task is done and went well, hence the order. A
    // null picture is what a failed download leaves, so the next call tries again.
    bool isOfUse = load && (!load.IsDone() || (load.GetOutcome() == Outcome::Done && load.Result()));
    if (!isOfUse)
        load = (this->*source)(url);
    return load;
}

Task<Picture> SupportPictures::Download(std::string url)
try {
    WebQuery query = _server->ImageQuery(url);
    query.timeout = 60;
    query.maxBytes = 16 << 20; // screenshots are large
    co_return std::make_shared<Texture>(co_await DownloadPicture(std::move(query), maxSide));
} catch (const std::exception& error) {
    ZandorraDebug::LogWarning("SUPPORT", "Image load error! {}", error.what());
    co_return nullptr;
}

static constexpr std::string_view folder = "Support/Images";

Task<Picture> SupportPictures::ReadOrDownload(std::string url)
{
    // An address may hold characters that a file name can't. The hash has 32 bytes, which gives 64
    // hex digits.
    KitFile file{.name = fmt::format("{}/{:02x}.png", folder, fmt::join(Sha256(url), ""))};
    if (auto content = _files->ReadText(file)) {
        std::error_code error;
        // Marks the file as used now, since `DeleteUnused` goes by this time. An error is ignored:
        // the picture can be shown all the same.
        fs::last_write_time(fmt::format("{}/{}", Files::PersistentPath(), file.name), Now(), error);
        // A file that can't be decoded isn't the end: the download below follows and its picture
        // is written in place of it.
        if (auto texture = Texture::Decode(*content))
            co_return std::make_shared<Texture>(std::move(*texture));
    }
    Picture picture = co_await Download(url);
    if (picture) {
        // The lambda shares in owning the picture, which therefore lives until it is encoded.
        _files->WriteText(file, [picture] {
            std::vector<uint8_t> png = picture->EncodePng();
            return std::string(png.begin(), png.end());
        });
    }
    co_return picture;
}

static void DeleteUnused()
{
    constexpr auto patience = std::chrono::days(30);
    std::string path = fmt::format("{}/{}", Files::PersistentPath(), folder);
    for (const std::string& picture :
        Files::FolderExists(path) ? Files::List(path) : std::vector<std::string>()) {
        std::error_code error;
        auto lastUse = fs::last_write_time(picture, error);
        // A file whose time can't be read stays.
        if (!error && Now() - lastUse > patience)
            Files::Delete(picture);
    }
}

void SupportPictures::Forget()
{
    _loads.clear();
    Workers::Run(DeleteUnused);
}

// --- From the player

// Writes the picture anew, because the player's file may tell where the photo was taken.
static PickedPicture Prepare(const std::string& path)
{
    constexpr int64_t maxPixels = 64 << 20; // photos are large
    auto photo = Texture::Decode(Files::Read(path), maxPixels);
    if (!photo)
        throw std::runtime_error("this is no picture");
    auto picture = std::make_shared<Texture>(Shrink(std::move(*photo), maxSide));
    return {fs::path(path).stem().string(), picture, picture->EncodeJpeg()};
}

Task<std::optional<PickedPicture>> SupportPictures::Pick(std::string title)
{
    ServiceAnswer answer = co_await DeviceServices::PickPicture(std::move(title));
    if (!answer.IsSuccess()) {
        ZandorraDebug::LogDebug("SUPPORT", "OnPickFailed message: {}", answer.text);
        co_return std::nullopt;
    }
    // Decoding and encoding would hold up the caller, so a worker does them. The path is copied
    // into the lambda.
    co_return co_await Workers::Run([path = answer.text] { return Prepare(path); });
}

}
