#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"

namespace Engine {
class Views;
}

namespace Game {

// A picture with something around it. Configurations choose one by the name of its template.
class PictureFrame : public Component {
public:
    SLOT(Image, picture);
};

// "MedalFrame", "PortholeFrame" and "PosterFrame".
void AddPictureFrames(Views& views);

// Gives the picture a frame in its own place. It stays as it is if there is no such frame.
void FramePicture(const Ref<Image>& picture, const std::string& frame);

}
