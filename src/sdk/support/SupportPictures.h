#pragma once

#include "engine/assets/Texture.h"
#include "sdk/files/KitFiles.h"

namespace ZandorraSDK {

class SupportServer;

// None: it can't be had.
using Picture = std::shared_ptr<const Texture>;

// A picture that the player brings along, ready to be sent.
struct PickedPicture {
    std::string name;
    Picture picture;
    std::vector<uint8_t> jpeg;

    bool operator==(const PickedPicture&) const = default;
};

class SupportPictures final : public Manager {
public:
    // Loads a picture from the web, once for all who show it, and again after a failure.
    Task<Picture> Load(const std::string& url) { return Load(url, &SupportPictures::Download); }
    // The same for answers to questions, whose pictures stay on the device.
    Task<Picture> LoadAndKeep(const std::string& url) { return Load(url, &SupportPictures::ReadOrDownload); }

    // Lets go of pictures that nobody shows any more. What wasn't used for a month leaves the device, too.
    void Forget();

    // None when the player doesn't want to. Throws for what is no picture.
    static Task<std::optional<PickedPicture>> Pick(std::string title);

private:
    using Source = Task<Picture> (SupportPictures::*)(std::string url);
    Task<Picture> Load(const std::string& url, Source source);
    Task<Picture> Download(std::string url);
    Task<Picture> ReadOrDownload(std::string url);

    Inject<SupportServer> _server{this};
    Inject<KitFiles> _files{this};

    std::map<std::string, Task<Picture>> _loads;
};

}
