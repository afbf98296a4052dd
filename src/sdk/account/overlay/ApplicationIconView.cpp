#include "sdk/account/overlay/ApplicationIconView.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/views/AvatarDownload.h"
#include "sdk/log/ZandorraDebug.h"

#include <map>

namespace ZandorraSDK {

// None if it can't be had: the game can do without.
static Task<Ref<Sprite>> Download(std::string url)
try {
    co_return co_await DownloadAvatar(url, "icon");
} catch (const std::runtime_error& error) {
    ZandorraDebug::LogWarning("CORE", "{}", error.what());
    co_return nullptr;
}

// Gets an icon, once for all who show it, and again after a failure.
static Task<Ref<Sprite>> LoadIcon(const std::string& url)
{
    static auto& loads = *new std::map<std::string, Task<Ref<Sprite>>>;
    Task<Ref<Sprite>>& load = loads[url];
    bool isOfUse = load && (!load.IsDone() || load.Result());
    if (!isOfUse)
        load = Download(url);
    return load;
}

void ApplicationIconView::SetIconUrl(std::string url)
{
    _url = url;
    SetAlpha(0);
    if (!url.empty())
        Load(std::move(url));
}

void ApplicationIconView::ShowThisGame()
{
    _url.clear();
    SetSprite(Assets::Load<Sprite>("app_icon"));
    SetAlpha(1);
}

Task<> ApplicationIconView::Load(std::string url)
{
    Ref<Sprite> icon = co_await LoadIcon(url);
    if (!icon || url != _url) // it shows another one by now
        co_return;
    SetSprite(icon);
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
