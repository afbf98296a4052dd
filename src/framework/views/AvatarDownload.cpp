/*
 * Fetches pictures over the web, following redirects by hand so that each new address is checked
 * before it is asked. Decoding and shrinking happen on a worker. DownloadAvatar sets the limits,
 * tries again after a failure, and keeps the texture and its sprite as assets.
 */
#include "framework/views/AvatarDownload.h"

#include "base/Workers.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Sprite.h"
#include "engine/net/Url.h"
#include "engine/net/WebRequest.h"

namespace ZandorraSDK {

static constexpr int32_t maxAttempts = 2;
static constexpr int32_t maxRedirects = 5;

Texture Shrink(Texture picture, int32_t maxSide)
{
    int64_t longer = std::max(picture.Width(), picture.Height());
    // With a maxSide of 512, 2048 x 1024 becomes 512 x 256. A very thin picture such as 2000 x 3
    // would get a height of 0, hence the lower bound of 1. The 64-bit side keeps the product from
    // overflowing.
    auto shrunk = [=](int64_t side) { return std::max(int32_t(side * maxSide / longer), 1); };
    return longer > maxSide ? picture.Resized(shrunk(picture.Width()), shrunk(picture.Height())) : picture;
}

Task<Texture> DownloadPicture(WebQuery query, int32_t maxSide, int64_t maxPixels)
{
    // Counting from 0 to 5 allows six requests, so five redirects are followed and a sixth ends in
    // the error below.
    for (int32_t redirects = 0; redirects <= maxRedirects; ++redirects) {
        WebRequest request(query);
        request.Start();
        co_await request;
        if (request.Result() != WebResult::Success)
            throw std::runtime_error(request.Error());

        // Without a Location header the answer goes on to the decoding, whatever its status.
        bool isElsewhere = request.Status() >= 300 && request.Headers();
        if (const std::string* location = isElsewhere ? request.Headers()->Find("Location") : nullptr) {
            auto next = FollowRedirect(query.url, *location);
            if (!next)
                throw std::runtime_error("the redirect leads nowhere safe");
            // The limits on time and size hold anew for each request, not for the whole chain.
            query = {.url = std::move(*next),
                .timeout = query.timeout,
                .maxBytes = query.maxBytes,
                .httpsOnly = true};
            continue;
        }
        // A missing body is decoded as an empty file. The limits are captured by value, since the
        // work runs on another thread.
        auto picture = co_await Workers::Run([=, file = request.Body().value_or(std::vector<uint8_t>())] {
            auto decoded = Texture::Decode(file, maxPixels);
            return decoded ? std::optional(Shrink(std::move(*decoded), maxSide)) : std::nullopt;
        });
        if (picture)
            co_return std::move(*picture);
        throw std::runtime_error("the answer is no picture of a fitting size");
    }
    throw std::runtime_error("there are too many redirects");
}

Task<Ref<Sprite>> DownloadAvatar(std::string url, std::string name)
{
    constexpr int32_t maxSide = 512; // none is shown any larger, and there are many
    constexpr int64_t maxPixels = 2048 * 2048;
    const WebQuery query{.url = url, .timeout = 20, .maxBytes = 4 << 20, .httpsOnly = true};
    // Each try begins at the original address, because redirects change only the callee's copy of
    // the query. The second follows without a pause; errors of other types than runtime_error
    // aren't retried.
    for (int32_t attempt = 1;; ++attempt) {
        try {
            Texture picture = co_await DownloadPicture(query, maxSide, maxPixels);
            Ref<Texture> texture = Assets::Keep(std::make_unique<Texture>(std::move(picture)));
            co_return Assets::Keep(std::make_unique<Sprite>(name, texture));
        } catch (const std::runtime_error& error) {
            if (attempt == maxAttempts)
                throw std::runtime_error(
                    fmt::format("Download FB avatar error: {}. Could not load: {}", error.what(), name));
        }
    }
}

}
