/*
 * Builds and runs the window in which the tokens stand side by side on a shelf, with a tick on the
 * chosen one. A tap on a token only opens its popup; the choice is made there. GameSkinsManager
 * then raises CHANGED, and this window moves the tick.
 */
#include "game/profile/SkinCollectionWindow.h"

#include "engine/assets/Build.h"
#include "game/profile/GameSkinsManager.h"
#include "game/profile/SkinPopups.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// The slots carry the same names as the elements inside each "places" box in
// BuildSkinCollectionWindow.
class SkinPlaceItemView : public Component {
public:
    SLOT(Button, button);
    SLOT(Transform, figure);
    SLOT(Text, tick);
};

class SkinCollectionWindowView : public Component {
public:
    SLOT(Button, info);
    SLOTS(SkinPlaceItemView, places);
};

class SkinCollectionWindowMediator
    : public WindowMediator<SkinCollectionWindowView, SkinCollectionWindowData> {
    void Bind() override
    {
        _view->info->CLICKED.Add(this, [this] { _windows->Open(SkinInfoPopupData{}); });
        // The number of a place is also the index of its skin, because the builder makes one place
        // for each entry of Skins(), in that order.
        for (int32_t skin = 0; skin < _view->places.Count(); ++skin) {
            const SkinPlaceItemView& place = *_view->places[skin];
            GameSkinsManager::Show(skin, place.figure);
            // The index is captured by value, so each button keeps its own number after the loop
            // has moved on.
            place.button->CLICKED.Add(
                this, [this, skin] { _windows->Open(SkinOpenPopupData{.Skin = skin}); });
        }
        _skins->CHANGED.Add(this, &SkinCollectionWindowMediator::ShowChosen);
        ShowChosen();
    }

    void ShowChosen()
    {
        for (int32_t skin = 0; skin < _view->places.Count(); ++skin)
            SetActive(_view->places[skin]->tick, skin == _skins->Chosen());
    }

    Inject<GameSkinsManager> _skins{this};
};

void BuildSkinCollectionWindow(Build& b)
{
    constexpr float height = 420; // of the shelf
    b.Window(Size(960, 600), [&] {
        b.Title("SKINS_TITLE");
        b.CloseButton();
        b.InfoButton();
        b.Box("shelf", Top(110).Sized(860, height), [&] {
            b.Panel("board", Bottom().Sized(860, 50),
                {.color = Theme::wood, .corners = 16, .edge = 12, .shadow = 8});
            // Two places stand at -205 and 205. Each is 380 wide, which leaves a gap of 30 between
            // them and 35 at either end of the 860 wide shelf. A third would stand at 615, beyond
            // the shelf's edge at 430, so another skin needs new numbers here.
            float x = -205;
            for (const TokenSkin& skin : GameSkinsManager::Skins()) {
                b.Box("places", Centre(x, 0).Sized(380, height), [&] {
                    // The button fills the whole place and is clear, so a tap anywhere on the
                    // token or its name counts.
                    b.Button("button", Fill(), Theme::clear, [&] {
                        b.Spot("figure", {0, -150, 0}, 0).With<Transform>([](Transform& figure) {
                            figure.SetLocalEulerAngles({-14, 0, 0});
                            figure.SetLocalScale(Vec3(430));
                        });
                        b.Caption("tick", Corner(Edge::Right, Edge::Top, 50, 60).Sized(90, 90), 80, "✅");
                        b.Caption("name", Bottom(-2).Sized(360, 50), 38, skin.name)->SetColor(Colors::white);
                    });
                });
                x += 410;
            }
        });
    });
}

}

void AddSkinCollectionWindow(ModuleManager& modules)
{
    modules.AddWindow<SkinCollectionWindowMediator>(BuildSkinCollectionWindow);
}

}
