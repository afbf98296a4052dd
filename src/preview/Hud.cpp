/*
 * Builds the display around the board and connects its buttons to the town, the board and the
 * windows. BuildHud lays out the view under the names of the HudView slots, and HudMediator gives
 * it behaviour. A roll takes a die from the town and starts the board's turn; the landing comes
 * back through LANDED and pays money into the town, whose CHANGED event refreshes the counters
 * through Show. The bet is kept in the mediator itself.
 */
#include "preview/Hud.h"

#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "preview/AskPopup.h"
#include "preview/BoardView.h"
#include "preview/MissionsWindow.h"
#include "preview/ShopWindow.h"
#include "preview/Town.h"
#include "sdk/account/overlay/ZandorraIdOverlay.h"
#include "ui/windows/WindowsManager.h"

namespace Preview {

using namespace Placement;

namespace {

// --- What is there to see

struct Feature {
    const char* name;
    const char* picture;
    Place place;
    // Shown as a badge when above 0.
    int32_t news = 0;
    // While this is Undefined, a click opens a notice instead of a window.
    WindowId window = WindowId::Undefined;
};

// BuildHud makes one button per entry in this order, and Bind connects them by the same index, so
// a new entry needs no other code.
const Feature features[] = {
    {"Shop", "icon_shop", Corner(Edge::Left, Edge::Top, 32, 340), 0, ShopData::Id},
    {"Daily", "icon_calendar", Corner(Edge::Left, Edge::Top, 32, 530), 1},
    {"Cards", "icon_card", Corner(Edge::Left, Edge::Bottom, 32, 616), 3},
    {"Cup", "icon_tournament", Corner(Edge::Right, Edge::Top, 32, 340)},
    {"Wheel", "icon_wheel", Corner(Edge::Right, Edge::Top, 32, 530), 1},
    {"Friends", "icon_friends", Corner(Edge::Right, Edge::Bottom, 32, 616)},
};

class HudView : public Component {
public:
    SLOT(Button, profile);
    SLOT(Engine::Counter, shields);
    SLOT(Engine::Counter, money);
    SLOT(Button, getMoney);
    SLOT(Button, goal);
    SLOT(ProgressBar, stars);
    SLOTS(Button, features);
    SLOT(Button, build);
    SLOT(Button, roll);
    SLOT(Text, dice);
    SLOT(Button, bet);
    SLOT(Text, factor);
};

void BuildHud(Build& b)
{
    b.Button("profile", Corner(Edge::Left, Edge::Top, 36, 44).Sized(284, 84), Theme::pill, [&] {
        b.Image("avatar", Left(14).Sized(68, 68), "avatar_fox");
        b.Caption("player", Left(104).Sized(90, 60), Theme::counterSize, "Mira");
        b.Panel("level", Right(12).Sized(68, 52), {.color = Theme::azure, .corners = 26},
            [&] { b.Caption("number", Fill(), Theme::counterSize, "12"); });
    });
    b.Counter("shields", Top(44).Moved(70, 0).Sized(160, 84), "icon_shield");
    b.Counter("money", Corner(Edge::Right, Edge::Top, 36, 44).Sized(300, 84), "icon_money",
        [&] { b.PlusButton("getMoney"); });

    b.Button("goal", Top(176).Sized(660, 130), Theme::pictureButton, [&] {
        b.Image("target", Left(28).Sized(84, 84), "icon_event");
        b.Caption("task", Left(136).Moved(0, 26).Sized(260, 40), 36, "Win 60 stars");
        b.Caption("time", Right(144).Moved(0, 26).Sized(120, 40), 36, "1 d 4 h")->SetColor(Theme::softInk);
        b.Progress("stars", Left(136).Moved(0, -24).Sized(380, 44));
        b.Image("prize", Right(28).Sized(92, 92), "icon_chest");
    });

    for (const Feature& feature : features) {
        b.Button("features", feature.place.Sized(124, 130), Theme::pictureButton, [&] {
            b.Image("picture", Size(92, 92), feature.picture);
            if (feature.news > 0)
                b.Badge("news")->Show(feature.news);
            // The negative offset puts the name below the button's lower edge.
            b.Caption("name", Bottom(-54).Sized(200, 40), Theme::smallSize, feature.name);
        });
    }

    b.Button("build", Bottom(76).Moved(-384, 0).Sized(240, 190), Theme::yesButton, [&] {
        b.Image("picture", Top(14).Sized(92, 92), "icon_build");
        b.Caption("caption", Bottom(10).Sized(220, 60), Theme::counterSize, "BUILD");
    });
    b.Button("roll", Bottom(76).Sized(460, 230), Theme::mainButton, [&] {
        b.Caption("caption", Top(24).Sized(400, 110), 110, "ROLL");
        b.Panel("plate", Bottom(12).Sized(240, 52), {.color = Theme::shadow, .corners = 26},
            [&] { b.Caption("dice", Fill(), 40); });
    });
    b.Button("bet", Bottom(76).Moved(384, 0).Sized(240, 190), Theme::goButton, [&] {
        b.Caption("factor", Top(20).Sized(220, 90), 84);
        b.Caption("caption", Bottom(10).Sized(220, 60), Theme::counterSize, "BET");
    });
    b.Caption("hint", Bottom(20).Sized(400, 40), Theme::smallSize, "+5 dice in 12:40");
}

// --- What happens

class HudMediator : public Mediator<HudView> {
    void Bind() override
    {
        _view->profile->CLICKED.Add(this, [this] { Start(ShowAccount()); });
        _view->roll->CLICKED.Add(this, [this] { Start(Roll()); });
        _view->bet->CLICKED.Add(this, &HudMediator::ChangeBet);
        _view->getMoney->CLICKED.Add(this, [this] { _windows->Open(ShopData{}); });
        _view->goal->CLICKED.Add(this, [this] { _windows->Open(MissionsData{}); });
        _view->build->CLICKED.Add(this, [this] { TellLater("icon_build", "City"); });
        // The index is captured by value, because the handler runs long after the loop has ended.
        for (size_t i = 0; i < std::size(features); ++i)
            _view->features[i]->CLICKED.Add(this, [this, i] { Open(features[i]); });

        _view->shields->SetValue(3);
        // Sets the amount at once, so that the CountTo in Show() has nothing to count up from zero
        // when the display appears.
        _view->money->SetValue(_town->Money());
        _view->stars->Show(37, 60);
        _town->CHANGED.Add(this, &HudMediator::Show);
        // The reward depends on the cell and grows with the bet: cell 7 at a bet of 5 pays 500 *
        // (1 + 2) * 5 = 7500.
        _board->LANDED.Add(this, [this](int32_t cell) { _town->Gain(0, 500 * (1 + cell % 5) * _bet); });
        Show();
    }

    // Refreshes whatever can change during play. It runs once from Bind, on each change of the
    // town, and after a change of the bet.
    void Show()
    {
        _view->money->CountTo(_town->Money());
        _view->dice->SetText(Format("🎲 {0} / 50", _town->Dice()));
        _view->factor->SetText(Format("×{0}", _bet));
    }

    // Waits until the visit to the account is over, and opens a popup only if it brought back an
    // error.
    Routine ShowAccount()
    {
        auto visit = co_await _account->Show();
        if (!visit.error.empty())
            _windows->Open(AskData{.Picture = "icon_connection",
                .Title = "Your account",
                .Message = "It can't be reached at the moment."});
    }

    Routine Roll()
    {
        // Must come before a die is taken: BoardView::Play ignores calls during a turn, so the die
        // would be spent for nothing.
        if (_board->IsPlaying())
            co_return;
        if (_town->Dice() > 0) {
            _town->Gain(-1);
            _board->Play();
            co_return;
        }
        // Suspends this routine until the player has answered. A yes adds 50 dice but throws none,
        // so the next roll takes another click.
        AskData answer = co_await _windows->Ask(
            AskData{.Picture = "icon_dice", .Title = "No dice left", .Message = "Take 50 more and go on?"});
        if (answer.IsYes)
            _town->Gain(50);
    }

    void ChangeBet()
    {
        // Goes round from 1 to 5 and back to 1. The town knows nothing of the bet, so Show() has
        // to be called here.
        _bet = _bet == 5 ? 1 : _bet + 1;
        Show();
    }

    // The reference stays valid because the entries live in a static array.
    void Open(const Feature& feature)
    {
        if (feature.window == WindowId::Undefined)
            return TellLater(feature.picture, feature.name);
        _windows->Open(feature.window);
    }

    void TellLater(const char* picture, const char* feature)
    {
        _windows->Open(AskData{
            .Picture = picture, .Title = feature, .Message = "This part of the town is still being built."});
    }

    int32_t _bet = 5;

    // Bind already reads the town and listens to the board, so both have to be available when the
    // display is bound.
    Inject<Town> _town{this};
    Inject<BoardView> _board{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraSDK::ZandorraIdOverlay> _account{this};
};

}

// Registers both halves, the mediator and the view that it drives.
void AddHud(ModuleManager& modules)
{
    modules.Add<HudMediator>();
    Views::Get().Add<ModuleContainer, SafeArea, HudView>("Hud", BuildHud);
}

}
