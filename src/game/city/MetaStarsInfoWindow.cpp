/*
 * Shows a popup with a star and a fixed text that explains the stars; the mediator has no state
 * and just closes it on OK.
 */
#include "game/city/MetaStarsInfoWindow.h"

#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class MetaStarsInfoView : public Component {
public:
    SLOT(Button, ok);
};

class MetaStarsInfoMediator : public WindowMediator<MetaStarsInfoView, MetaStarsInfoWindowData> {
    void Bind() override { _view->ok->CLICKED.Add(this, &MetaStarsInfoMediator::Close); }
};

void BuildMetaStarsInfoWindow(Build& b)
{
    // The close button comes from the builder, so the mediator connects just ok, whose name
    // matches the slot in the view.
    b.Popup([&] {
        b.CloseButton();
        b.Image("picture", Size(200, 200), "icon_star");
        b.Text("description", {}, Theme::textSize, "CITY_STARS_DESCRIPTION");
        b.Answers([&] { b.Button("ok", {}, "OK", Theme::yesButton); });
    });
}

}

void AddMetaStarsInfoWindow(ModuleManager& modules)
{
    modules.AddWindow<MetaStarsInfoMediator>(BuildMetaStarsInfoWindow);
}

}
