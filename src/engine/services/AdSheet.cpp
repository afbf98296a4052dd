/*
 * Shows a sample notice above the other canvases for two seconds. ShowAdSheet registers the view,
 * makes an instance and destroys it after the wait, so its task ends when the sheet is dismissed.
 */
#include "engine/services/AdSheet.h"

#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/scene/Scenes.h"

namespace Engine {

using namespace Placement;

// Has no behaviour; its type ties the registered view to the instance made from it.
class AdSheet final : public Component {};

static void BuildAdSheet(Build& b)
{
    constexpr int32_t aboveEverything = 1000;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveEverything;
    b.Root()->Get<Canvas>()->overridesOrder = true;
    b.Panel("sheet", Fill(), {.color = Theme::navy});
    b.Image("picture", Centre(0, 160).Sized(260, 260), "icon_ad");
    b.Text("notice", Centre(0, -80).Sized(640, 120), 48, "A sample advertisement. Nothing is sold here.")
        ->SetColor(Colors::white);
}

Task<> ShowAdSheet()
{
    constexpr double seconds = 2;
    Views::Get().Add<AdSheet>("AdSheet", BuildAdSheet);
    Ref<SceneObject> sheet = ViewTemplate("AdSheet").Instantiate<AdSheet>()->Object();
    // Without this a scene change during the wait would destroy the sheet early.
    Scenes::KeepAcross(sheet);
    co_await Seconds(seconds);
    Destroy(sheet);
}

}
