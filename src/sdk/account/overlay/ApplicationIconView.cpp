#include "sdk/account/overlay/ApplicationIconView.h"

#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/views/AvatarDownload.h"

#include <map>

namespace ZandorraSDK {

// Each is fetched once for all who show it, and again after a failure.
static Task<Ref<Sprite>> LoadIcon(const std::string& url)
{
    static auto& loads = *new std::map<std::string, Task<Ref<Sprite>>>;
    Task<Ref<Sprite>>& load = loads[url];
    bool isOfUse = load && (!load.IsDone() || (load.GetOutcome() == Outcome::Done && load.Result()));
    if (!isOfUse)
        load = DownloadAvatar(url, "icon");
    return load;
}

void ApplicationIconView::SetIconUrl(std::string url)
{
    _url = url;
    SetAlpha(0);
    if (!url.empty())
        Load(std::move(url));
}

Task<> ApplicationIconView::Load(std::string url)
{
    Task<Ref<Sprite>> load = LoadIcon(url);
    bool isLoaded = co_await load.Ended();
    if (!isLoaded || url != _url) // it shows another one by now
        co_return;
    SetSprite(load.Result());
    Tween::Fade(this, 1, 0.2f);
}

void BuildIcon(Build& b, const Place& place)
{
    Place whole = place.Sized(120, 120);
    b.Panel("tile", whole, {.color = Theme::sand, .corners = 28},
        [&] { b.Image("picture", Placement::Size(84, 84), "account_game"); });
    b.Image("icon", whole);
}

}
