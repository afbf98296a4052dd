/*
 * Asks whether the player would rather attack someone else, and leaves the answer in the window's
 * data. The builder lays out named objects, the view's slots go by the same names, and the
 * mediator fills them and handles the tap. Chosen is set only by the stranger button, so an empty
 * one means that the player stays with the current opponent.
 */
#include "game/attack/SwitchOpponentPopup.h"

#include "engine/assets/Build.h"
#include "game/attack/UIPlayerInfoView.h"
#include "game/board/GameMultiplierManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class SwitchOpponentView : public Component {
public:
    SLOT(UIPlayerInfoView, opponent);
    SLOT(Button, stranger);
};

class SwitchOpponentMediator : public WindowMediator<SwitchOpponentView, SwitchOpponentPopupData> {
    void Bind() override
    {
        _view->opponent->Show(_attack->CurrentOpponentData(), _multiplier->CurrentBet(), *_sprites);
        // The card's own change button would ask the question that this window already asks.
        _view->opponent->SetChangeEnable(false);
        _view->stranger->CLICKED.Add(this, [this] {
            // Stored before Close, so that the answer is there for whoever waits for the window to
            // end.
            _data->Chosen = OtherOpponent();
            Close();
        });
    }

    Inject<GameAttackManager> _attack{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<SpriteManager> _sprites{this};
};

void BuildSwitchOpponentPopup(Build& b)
{
    b.Popup([&] {
        b.Title("WINDOW_ATTACK_SWITCH_TITLE");
        b.CloseButton();
        b.Box("room", Size(1, 20)); // for the title
        b.Use<UIPlayerInfoView>("opponent", Size(0, 134));
        b.Text("question", {}, Theme::textSize, "WINDOW_ATTACK_SWITCH_QUESTION");
        // The picture ends at 36 + 110 = 146, the name runs from 186 to 606, and the arrow begins
        // at 700 - 36 - 30 = 634, so the three don't overlap.
        b.Button("stranger", Size(700, 160), Theme::paperButton, [&] {
            b.Image("picture", Left(36).Sized(110, 110), "attack_random_player_ava");
            b.Caption("name", Left(186).Sized(420, 80), Theme::buttonSize, "WINDOW_ATTACK_RANDOM_PLAYER");
            b.Caption("more", Right(36).Sized(30, 80), Theme::buttonSize, "›");
        });
    });
}

}

void AddSwitchOpponentPopup(ModuleManager& modules)
{
    modules.AddWindow<SwitchOpponentMediator>(BuildSwitchOpponentPopup);
}

}
