#include "ui/core/EventTransitionManager.h"

#include "engine/assets/Views.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"
#include "ui/core/TransitionView.h"

namespace Game {

using namespace Placement;

static void BuildEventTransition(Build& b)
{
    TransitionView::BuildSides(b, Color::Hex(0x9bd3d0), [&] {
        for (float y = -1150; y <= 1150; y += 230)
            b.Image("cloud", Centre(std::sin(y) * 120, y).Sized(460, 460), "transition_cloud");
    });
}

void AddEventTransition(Views& views)
{
    views.Add<TransitionView>("EventTransitionScreen", BuildEventTransition);
}

Task<> EventTransitionManager::Show()
{
    if (!_view) {
        Ref<SceneObject> layer = _layers->GetLayer(UILayer::OVERLAYS).GetCanvas()->Object();
        _view = _prefabs->Get("EventTransitionScreen", true)->Instantiate<TransitionView>(layer);
    }
    co_await _view->Show();
}

Task<> EventTransitionManager::Hide()
{
    if (_view)
        co_await _view->Hide();
}

}
