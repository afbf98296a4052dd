/*
 * Compares the size of the screen's area in each update and tells listeners when it has changed,
 * from one object that is kept across scenes.
 */
#include "sdk/overlay/ScreenSizeEventManager.h"

#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace ZandorraSDK {

Ref<ScreenSizeEventManager> ScreenSizeEventManager::Instance()
{
    static Ref<ScreenSizeEventManager> instance;
    if (!instance) {
        instance = SceneObject::Create("ScreenSizeEventManager")->Add<ScreenSizeEventManager>();
        Scenes::KeepAcross(instance->Object());
    }
    return instance;
}

void ScreenSizeEventManager::OnUpdate()
{
    Vec2 size = Screen::Area().Size();
    // The count comes first: without listeners `_size` stays old, and the change is told later.
    if (SCREEN_SIZE_CHANGED.Count() > 0 && std::exchange(_size, size) != size)
        SCREEN_SIZE_CHANGED.Invoke();
}

}
