/*
 * While a camera is set, keeps it drawing into a texture as large as the screen and shows that
 * texture in the raw image.
 */
#include "engine/ui/CameraPicture.h"

#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

void CameraPicture::OnLateUpdate()
{
    if (!camera)
        return;
    if (!_picture || Vec2(_picture->Width(), _picture->Height()) != Screen::Area().Size())
        _picture = std::make_unique<RenderTexture>(Screen::Width(), Screen::Height());
    // Handed out anew each time, since a picture remade for a new screen size replaces the one
    // both were using.
    camera->target = _picture.get();
    Object()->Get<RawImage>()->SetTexture(_picture.get());
}

}
