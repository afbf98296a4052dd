#include "engine/ui/QuickTaps.h"

#include "engine/platform/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace Engine {

void CatchQuickTaps(const Canvas& top, float seconds)
{
    Ref<Graphic> shield = SceneObject::Create("shield", top.Object())->Add<Graphic>();
    RectOf(*shield)->SetSize(Vec2(150));
    shield->GetTransform()->SetPosition(ScreenToUi(Input::PrimaryPointer().position));
    Destroy(shield->Object(), seconds);
}

}
