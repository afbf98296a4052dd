/*
 * Lays a graphic over what shouldn't be touched yet, and has it destroyed after a moment.
 */
#include "engine/ui/QuickTaps.h"

#include "engine/platform/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Engine {

void CatchQuickTaps()
{
    Ref<SceneObject> top = SceneObject::Create("quick taps");
    top->Add<Toucher>();
    // The highest order there is, so that no other canvas has a higher one.
    top->Get<Canvas>()->order = std::numeric_limits<int32_t>::max();
    Ref<Graphic> shield = SceneObject::Create("shield", top)->Add<Graphic>();
    // Reaches 75 to each side of the touched point, as the pivot is in the middle by default.
    RectOf(*shield)->SetSize(Vec2(150));
    shield->GetTransform()->SetPosition(ScreenToUi(Input::PrimaryPointer().position));
    Destroy(top, 0.3f);
}

void CatchBlindTaps(const Ref<SceneObject>& newcomer, float seconds)
{
    constexpr float beyondAnyScreen = 10000;
    Ref<Graphic> shield = SceneObject::Create("blind taps", newcomer)->Add<Graphic>();
    RectOf(*shield)->SetSize(Vec2(beyondAnyScreen));
    Destroy(shield->Object(), seconds);
}

}
