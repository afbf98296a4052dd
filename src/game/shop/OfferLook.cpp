/*
 * Puts the pictures and colours that designers chose onto the parts of a window, and builds the
 * layers of an offer's picture. ShowLook gives ShowPicture the candidate names for each part; that
 * picks one through ChoosePicture and touches the part only if the content knows it.
 */
#include "game/shop/OfferLook.h"

#include "app/helpers/StringExtension.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

std::string ChoosePicture(std::initializer_list<std::string_view> names)
{
    // The list needs at least one name, or the fallback has nothing to step back to.
    auto known = std::ranges::find_if(names, &Assets::Knows);
    return std::string(known != names.end() ? *known : *std::prev(names.end()));
}

static void ShowPicture(const Ref<Image>& part, std::initializer_list<std::string_view> names)
{
    std::string name = ChoosePicture(names);
    if (!part || !Assets::Knows(name))
        return;
    part->SetSprite(Assets::Load<Sprite>(name));
    SetActive(part, true);
}

void ShowLook(const OfferLook& look, const OfferParts& parts)
{
    // A colour that doesn't parse leaves the title as it was built.
    if (auto color = StringExtension::TryParseColor(look.TitleColor); color && parts.title)
        parts.title->SetColor(*color);
    if (auto color = StringExtension::TryParseColor(look.TitleColorStroke); color && parts.title)
        parts.title->SetOutline({.width = 6, .color = *color});
    if (parts.picture) {
        ShowPicture(parts.picture->behind, {look.BackImage, look.HeaderBackImage});
        // Earlier names win: if Image and BannerImage are both known, Image is shown.
        ShowPicture(parts.picture->picture, {look.Image, look.BannerImage, look.HeaderImage});
        ShowPicture(parts.picture->before, {look.HeaderAdditionalImageName});
    }
    ShowPicture(parts.ground, {look.OfferBackImage});
    ShowPicture(parts.icon, {look.IconImage});
    ShowPicture(parts.iconFrame, {look.IconFrameImage});
}

void OfferPictureView::Build(Engine::Build& b, const std::string& sprite)
{
    // This layer and `before` stay hidden until ShowPicture finds a sprite for them.
    auto behind = b.Image("behind", Fill().Scaled(1.4f)).Hidden();
    auto picture = b.Image("picture", Fill(), sprite);
    auto before =
        b.Image("before", Place{.anchorMin = {0.55f, 0}, .anchorMax = {1, 0.45f}}.Sized(0, 0)).Hidden();
    picture.Object()->SetActive(!sprite.empty());
    for (const auto& layer : {behind, picture, before})
        layer->receivesTouches = false; // they may hang over a button
}

}
