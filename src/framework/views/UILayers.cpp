/*
 * Finds the canvas of a layer and first makes those still missing, ordered by their place in the
 * enum.
 */
#include "framework/views/UILayers.h"

namespace ZandorraSDK {

UICanvasLayer UILayers::GetLayer(UILayer layer)
{
    // With three of seven present, i runs from 3 to 6.
    for (int32_t i = canvases.Count(); canvases.MissingCount() > 0; ++i) {
        Ref<SceneObject> object = SceneObject::Create(NameOf(UILayer(i)), Object());
        object->Add<Toucher>();
        canvases.Add(object->Get<Canvas>());
        canvases[i]->order = i;
    }
    return UICanvasLayer(canvases[size_t(layer)]);
}

float UILayers::GetCanvasHeight(bool isFullScreenWindow)
{
    return GetLayer(isFullScreenWindow ? UILayer::WINDOWS : UILayer::ROOT).GetCanvas()->Height();
}

}
