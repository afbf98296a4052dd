#pragma once

#include "engine/assets/Texture.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Image.h"

namespace Engine {

// Shows what a camera sees in the raw image beside it, which covers the screen. So the scene becomes a part
// of its canvas.
class CameraPicture : public Component {
public:
    using Needs = RawImage;

    Ref<Camera> camera; // it draws on the screen again once this component is gone

    void OnLateUpdate() override;

private:
    std::unique_ptr<RenderTexture> _picture;
};

}
