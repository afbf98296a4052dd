#include "game/city/MapWindow.h"

#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

namespace {

class MapView : public Component {};

class MapMediator : public WindowMediator<MapView, MapWindowData> {
    void Bind() override {}
};

void BuildMapWindow(Build& b)
{
    b.Page(Theme::sea, [&] { b.CloseButton(); });
}

}

void AddMapWindow(ModuleManager& modules)
{
    modules.AddWindow<MapMediator>(BuildMapWindow);
}

}
