#pragma once

#include "base/Record.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {
class Build;
}

namespace Game {

// How designers want an offer, a chain or a pass to look. Titles are keys, images the names of pictures, and
// colours have six digits: "ffcc00".
RECORD(OfferLook, Record,
    (String) Title,
    (String) TitleColor,
    (String) TitleColorStroke,
    (String) Description,
    (String) Image, // also called BannerImage or HeaderImage
    (String) BannerImage,
    (String) HeaderImage,
    (String) BackImage, // behind it; also called HeaderBackImage
    (String) HeaderBackImage,
    (String) HeaderAdditionalImageName, // before it
    (String) OfferBackImage,            // behind everything
    (String) IconTitle,
    (String) IconImage,
    (String) IconFrameImage);

// The picture of an offer, and places for what designers put behind it and before it.
class OfferPictureView : public Component {
public:
    SLOT(Image, behind);
    SLOT(Image, picture);
    SLOT(Image, before);

    static void Build(Engine::Build& b, const std::string& sprite = {}); // without one it is hidden
};

// The parts of a window, a card or a button that designers can change.
struct OfferParts {
    Ref<Text> title;
    Ref<Image> ground;
    Ref<OfferPictureView> picture;
    Ref<Image> icon;
    Ref<Image> iconFrame;
};

// Gives them the pictures and colours that designers have chosen. The others stay as they are.
void ShowLook(const OfferLook& look, const OfferParts& parts);

// The first one that the content knows, else the last one.
std::string ChoosePicture(std::initializer_list<std::string_view> names);

}
