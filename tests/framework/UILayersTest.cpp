/*
 * Adds a view to one layer and looks for it through a second handle.
 */
#include "framework/views/UILayers.h"

#include "engine/Runtime.h"

using namespace ZandorraSDK;

TEST(UILayers, MakesTheCanvasesThatASceneLacks)
{
    Runtime runtime({.manual = true});
    auto layers = SceneObject::Create("app")->Add<UILayers>();
    UICanvasLayer popups = layers->GetLayer(UILayer::POPUP);
    Ref<SceneObject> view = SceneObject::Create("view");
    popups.Add(view);
    EXPECT_TRUE(popups.Contains(view));
    // Asking again gives a handle to the same canvas, not a new one, so the view is found.
    EXPECT_TRUE(layers->GetLayer(UILayer::POPUP).Contains(view));
    EXPECT_FALSE(layers->GetLayer(UILayer::HUD).Contains(view));
    EXPECT_EQ(popups.GetCanvas()->Object()->Name(), "POPUP");
    EXPECT_GE(layers->GetCanvasHeight(true), 1920);
}
