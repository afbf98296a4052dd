/*
 * Runs the game in which the player throws a die to get away from the police. The results come
 * with the window's data, so the throws only play them out and nothing is decided here. Bind
 * prepares the view and starts Play, which goes through the throws, shows the win or the loss, and
 * closes the window. The view hides the dice, mobs and chest of the board, and brings them back
 * when it is destroyed. The button serves both to throw and to stop the automatic play.
 */
#include "game/cells/PoliceWindow.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/ui/SafeArea.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/MultiplierItem.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/cells/PoliceRace.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// The face that sets the player free. AnyOtherFace must leave it out, or a failed throw would look
// like a win.
constexpr int32_t neededFace = 3;

class PoliceView : public Component {
public:
    SLOT(PoliceRaceView, race);
    SLOT(Text, result);
    SLOT(LayoutRect, panel);
    SLOT(CanvasGroup, speech); // of the officer
    SLOT(Image, prize);
    SLOT(Text, throwsLeft);
    SLOT(Text, reward);
    SLOT(MultiplierItem, multiplier);
    SLOT(Image, ticket);
    SLOT(Button, roll);
    SLOT(LayoutRect, arrow); // lies on the button while the dice throw themselves

    // Leaves nothing but the cells on the board until the window has gone.
    void ClearBoard(const Ref<BoardView>& board)
    {
        _boardView = board;
        _boardView->dice->HideInstantly();
        ShowLifeOnBoard(false);
    }

    // The board is restored here and not in Play, so it comes back however the window ends.
    void OnDestroy() override
    {
        // Empty if ClearBoard was never called, and then there is nothing to restore.
        if (!_boardView)
            return;
        _boardView->dice->Show();
        ShowLifeOnBoard(true);
    }

private:
    void ShowLifeOnBoard(bool isShown)
    {
        _boardView->environment->ShowBoardMobs(isShown);
        SetActive(_boardView->environment->communityChest, isShown);
    }

    Ref<BoardView> _boardView;
};

class PoliceMediator : public WindowMediator<PoliceView, PoliceWindowData> {
    // Play closes the window at its end. Leaving earlier would cut off the result.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        VibrationHelper::TriggerPlay(VibrationTrigger::PoliceWindowAppearing);
        _view->ClearBoard(&*_boardView);
        ShowButton();
        ShowThrowsLeft(_data->ThrowCount);
        // Shows the reward before the bet. Win lets it run up to the full one.
        _view->reward->SetText(PriceFormat::Format(_data->Bet.Before(_data->DiceReward), 20));
        _view->roll->CLICKED.Add(this, &PoliceMediator::OnRollClicked);
        _links->Link(UILinkKey::PoliceWindow_View, _view);
        _links->Link(UILinkKey::PoliceWindow_PlayButton, _view->roll);
        _links->Link(UILinkKey::PoliceWindow_Bubble, _view->speech);
        _links->Link(UILinkKey::PoliceWindow_PanelReward, _view->prize);
        Start(Play());
    }

    void ShowThrowsLeft(int32_t count)
    {
        _view->throwsLeft->SetText(Format("{0} / {1}", count, _data->ThrowCount));
    }

    // Shows the button. As long as the dice throw themselves, a tap stops that.
    void ShowButton()
    {
        _view->roll->SetCaption(_texts->Get(_player->IsAuto() ? "AUTO_STOP" : "ROLL"));
        // By hand, the button is off except while Play waits for a throw. In automatic play it
        // stays on, so that it can be stopped.
        _view->roll->SetInteractable(_player->IsAuto());
        SetActive(_view->arrow, _player->IsAuto());
    }

    void OnRollClicked()
    {
        // Must be read before the automatic play is reset. Otherwise the tap that stops it would
        // count as a throw too.
        _isPressed = !_player->IsAuto();
        _playButton->ResetAutoPlayMode();
        ShowButton();
    }

    // The whole course of the game. It ends with the first success, with the ticket, or when the
    // throws are used up.
    Routine Play()
    {
        PutDieOnBoard();
        // Automatic play leaves a longer pause, in which the player can read the rules or stop it.
        co_await Seconds(_player->IsAuto() ? 1.5 : 0.5);
        bool isFree = false;
        // Keeps the index within the results, even if fewer came than there are throws: 3 throws
        // with 1 result make one round.
        int32_t count = std::min(_data->ThrowCount, _data->Result.Count());
        for (int32_t i = 0; i < count && !isFree; ++i) {
            // Forgets the tap of the last round, which would otherwise start this throw at once.
            _isPressed = false;
            ShowButton(); // the dice may no longer throw themselves
            _view->roll->SetInteractable(true);
            // Passes without a tap in automatic play. By hand it waits as long as the player
            // likes.
            co_await Until([this] { return _isPressed || _player->IsAuto(); });
            // Turns the button off again during a throw by hand, as Play enabled it just before
            // the wait.
            ShowButton();
            Tween::Spin(_view->arrow, {0, 0, -180}, 1.2f).With(Ease::InOutBack);
            // Counts the present throw as used: the first of three shows 2 / 3.
            ShowThrowsLeft(_data->ThrowCount - i - 1);
            isFree = _data->Result[size_t(i)];
            co_await Throw(isFree ? neededFace : AnyOtherFace());
            // The ticket turns the first failed throw into a win, which also ends the loop.
            if (!isFree && _data->HasBooster) {
                co_await UseTicket();
                isFree = true;
            }
        }
        co_await _boardView->policeDie->HideSmoothly(1);
        co_await (isFree ? Win() : Lose());

        // There may be no police cell at the player's position, and then there is no counter to
        // reset.
        if (auto cell = _board->GetCellMediator<PoliceCellMediator>(_board->CurrentPosition()))
            cell->ResetDiceCounter();
        // The panel is 700 high and stands on its lower edge, so at -700 its top has just left the
        // area. The second of waiting gives the half-second tween time to finish.
        Tween::MoveAnchored(_view->panel, Axis::Y, -700, 0.5f).With(Ease::InBack);
        co_await Seconds(1);
        Close();
    }

    void PutDieOnBoard()
    {
        // The die belongs to the board and is made once; later windows find it there and use it
        // again.
        if (!_boardView->policeDie)
            _boardView->policeDie = Assets::Load<ViewTemplate>("police_dice")
                                        ->Instantiate<DiceAnimationController>(_boardView->Object());
        // A die that is left from an earlier game must not be seen before the first throw.
        _boardView->policeDie->HideInstantly();
    }

    static int32_t AnyOtherFace()
    {
        // Draws below 3 stay and the others go up by one: 2 stays 2, 3 becomes 4 and 5 becomes 6.
        // So 3 never comes out.
        int32_t face = LooksRandom::Range(1, 6);
        return face < neededFace ? face : face + 1;
    }

    Task<> Throw(int32_t face)
    {
        VibrationHelper::TriggerPlay(VibrationTrigger::BoardPlayClick);
        AudioHelper::TriggerPlay(AudioTrigger::BoardDiceThrow);
        co_await _boardView->policeDie->HideSmoothly(0.3f); // the die of the last throw
        VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall1, 0.3);
        VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall2, 0.5);
        // The die lands near what the camera looks at, so that the player sees it wherever the
        // board has been moved.
        Vec3 place = BoardHelper::GetPositionInCenterField(_camera->Touch()->LookedAt());
        place *= 0.75f; // away from the shops, which would hide it
        co_await _boardView->policeDie->ThrowDices({face}, place, false);
        co_await Seconds(0.3);
    }

    Task<> UseTicket()
    {
        SetActive(_view->ticket, true);
        Tween::PunchScale(_view->ticket, Vec3(0.3f), 0.6f, 3);
        co_await Seconds(2);
        SetActive(_view->ticket, false);
        // The die is changed only after the ticket has gone, so the player sees what caused it,
        // and has 1.4 seconds to look.
        co_await _boardView->policeDie->SetPoliceDiceWinState();
        co_await Seconds(1.4);
    }

    Task<> Win()
    {
        AudioHelper::TriggerPlay(AudioTrigger::WinMiniGame);
        _view->race->PlayEscape();
        ShowResult("POLICE_WINDOW_WIN_TEXT", Theme::leaf);
        // A tap shortens these pauses, but the steps still come in their order.
        co_await SecondsOrTap(0.5);
        // Without a multiplying bet the reward already stands at its full value, and this step is
        // left out.
        if (_data->Bet.Multiplies()) {
            _view->multiplier->ApplyBet(_data->Bet, _view->reward, _data->DiceReward);
            co_await SecondsOrTap(1);
        }
        co_await SecondsOrTap(0.7);
    }

    Task<> Lose()
    {
        AudioHelper::TriggerPlay(AudioTrigger::PoliceStamp);
        _view->race->PlayLose();
        ShowResult("POLICE_WINDOW_LOSE_TEXT", Theme::coral);
        _view->reward->SetColor(Theme::coral);
        // Counts down from the amount on display, which is the one before the bet, so the number
        // doesn't jump first.
        CountIn(_view->reward, _data->Bet.Before(_data->DiceReward), 0, 1,
            [](int64_t dice) { return PriceFormat::Format(dice, 20); });
        co_await SecondsOrTap(1);
    }

    void ShowResult(const char* key, const Color& color)
    {
        // The view has a slot for the text only, so the banner that was built hidden is reached as
        // its parent.
        Ref<SceneObject> banner = _view->result->Object()->Parent();
        _view->result->SetText(Format(_texts->Get(key), PriceFormat::Format(_data->Penalty, 7)));
        banner->Get<Image>()->SetColor(color);
        banner->SetActive(true);
        Tween::PunchScale(banner, Vec3(0.2f), 0.4f, 3);
    }

    // Set by a tap and read by the wait in Play, which clears it before each throw.
    bool _isPressed = false;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerModel> _player{this};
    Inject<UILinkStorageManager> _links{this};
};

void BuildPoliceWindow(Build& b)
{
    // Both places span the full width and hold on to one edge, so the race stays at the top and
    // the panel at the bottom on screens of any height.
    constexpr Place top{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}};
    constexpr Place bottom{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}};
    b.Panel("curtain", Fill(), Theme::clear); // keeps touches off the board
    b.Box("safe", Fill(), [&] {
         b.Panel("frame", top.Moved(0, -40).Sized(-80, 560), Theme::card, [&] {
             BuildPoliceRace(b, Stretch(20, 20, 20, 20));
             b.Panel("banner", Bottom(-50).Sized(860, 130), Theme::yesButton, [&] {
                  b.Caption("result", Stretch(30, 8, 30, 20), Theme::buttonSize);
              }).Hidden();
         });
         b.Image("ticket", Size(320, 320), "golden_police_ticket").Hidden();
         b.Panel("panel", bottom.Moved(0, -60).Sized(20, 700),
             {.color = Theme::cream, .corners = 60, .shadow = 0}, [&] {
                 b.Group("speech", Top(30).Sized(980, 150), [&] {
                     b.Image("officer", Left(0).Sized(150, 150), "police_officer");
                     b.Panel("bubble", Right(20).Sized(760, 130), Theme::row, [&] {
                         b.Text("rules", Stretch(30, 10, 30, 10), Theme::textSize, "POLICE_WINDOW_ROLL_DICE");
                     });
                 });
                 b.Caption("prizeName", Top(200).Moved(-220, 0).Sized(400, 44), Theme::smallSize,
                     "POLICE_WINDOW_REWARD");
                 b.Caption("triesName", Top(200).Moved(220, 0).Sized(400, 44), Theme::smallSize,
                     "POLICE_WINDOW_THROWS");
                 b.Panel("prize", Top(250).Moved(-220, 0).Sized(400, 110), Theme::well, [&] {
                     b.Image("dice", Left(24).Sized(80, 80), "icon_dice");
                     b.Caption("reward", Stretch(110, 8, 24, 8), Theme::buttonSize);
                     b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -20, -30));
                 });
                 b.Panel("tries", Top(250).Moved(220, 0).Sized(400, 110), Theme::well,
                     [&] { b.Caption("throwsLeft", Fill(), Theme::buttonSize); });
                 b.Button("roll", Top(400).Sized(640, 180), Theme::mainButton, [&] {
                     b.Caption("caption", Stretch(150, 8, 150, 8), 110, "ROLL");
                     // A box of its own lets Play spin the sign without turning the caption.
                     b.Box("arrow", Centre(-220, 0).Sized(100, 100),
                         [&] { b.Caption("sign", Fill(), 110)->SetText("↻"); });
                 });
             });
     }).With<SafeArea>();
}

}

void AddPoliceWindow(ModuleManager& modules)
{
    modules.AddWindow<PoliceMediator>(BuildPoliceWindow);
}

}
