#pragma once

#include "base/Enum.h"
#include "engine/assets/Views.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Canvas.h"

namespace ZandorraSDK {

// The layers, from the lowest to the highest.
ENUM(UILayer, (ROOT), (TOOLTIP), (HUD), (WINDOWS), (OVERLAYS), (POPUP), (NOTIFICATION));

// A canvas as a place for views:  _layers->GetLayer(UILayer::POPUP).Add(view->Object());
class UICanvasLayer {
public:
    UICanvasLayer() = default;
    explicit UICanvasLayer(Ref<Canvas> canvas) : _canvas(canvas) {}

    const Ref<Canvas>& GetCanvas() const { return _canvas; }

    // Puts the view on top of what is there.
    void Add(const Ref<SceneObject>& view) const { view->SetParent(_canvas->Object()); }
    bool Contains(const Ref<SceneObject>& view) const { return view && view->Parent() == _canvas->Object(); }
    int32_t Count() const { return _canvas->Object()->ChildCount(); }

    void SetEnabled(bool isEnabled) const { _canvas->Object()->SetActive(isEnabled); }

private:
    Ref<Canvas> _canvas;
};

// The canvases of the user interface. A scene may bring its own; missing ones are made.
class UILayers : public Component {
public:
    UICanvasLayer GetLayer(UILayer layer);

    // Makes a view and puts it on top of the layer:  _layers->Show<RisingTextView>(UILayer::NOTIFICATION)
    template <class View> Ref<View> Show(UILayer layer)
    {
        return Views::Make<View>(GetLayer(layer).GetCanvas()->Object());
    }

    float GetCanvasHeight(bool isFullScreenWindow);

protected:
    SLOTS(Canvas, canvases, 7);
};

}
