/*
 * Leads a new player from the first house to the first throw, and goes on at the last saved step
 * after a restart. Progress is 1 after the greeting, 2 to 4 after the levels, 5 after the way out
 * of the city, 6 to 8 while the board and the token appear, and 9 after the throw. Run picks city
 * or board by that number, and the steps compare it before they play and save it when they are
 * done. Dispose brings back the token, the camera settings and, outside the city, the lobby.
 */
#include "features/tutorial/Greeting.h"

#include "base/Waits.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/city/CityWindow.h"
#include "game/city/GameCityManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/LobbyView.h"
#include "ui/core/PreloaderManager.h"
#include "ui/widgets/UIOpenHyperlink.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

constexpr int32_t levels = 3;               // that the player builds
// Gives 5. The board's steps go on with the plain numbers 6 to 9, so a change of `levels` has to
// move those too.
constexpr int32_t stepsInCity = levels + 2; // the greeting, the levels, and the way out

Routine Greeting::Run()
{
    if (Progress() < stepsInCity)
        _states->SwitchToState(GameState::City, true);
    if (_states->Current() == GameState::City) {
        // The loading screen stays until the city window is open, so the player doesn't see the
        // change of state.
        co_await Until([this] { return _windows->IsOpened(CityWindowData::Id()); });
        _preloader->Hide();
        co_await MeetCity();
    } else {
        // Comes before the loading screen goes, so nobody sees the HUD and the token vanish.
        ClearBoard();
        _states->SwitchToState(GameState::GoIdle);
        _preloader->Hide();
    }
    co_await MeetBoard();
}

// --- In the city

Task<> Greeting::MeetCity()
{
    Hide({UILinkKey::GameHud_ExperiencePanel, UILinkKey::GameHud_MoneyAddButton,
        UILinkKey::GameHud_StarsPanel, UILinkKey::GameHud_SettingsButton, UILinkKey::CityWindow_SliderPanel,
        UILinkKey::CityWindow_CloseButton});
    // Greet shows the money again when it ends, so a game that resumes after it must not hide the
    // panel.
    if (Progress() < 1)
        Hide({UILinkKey::GameHud_MoneyPanel});
    // The guide can hold back taps for up to 2 seconds, which is longer than the pause below.
    Guide().Rest();
    co_await Seconds(0.5); // until the loading screen's die has flown past
    if (Progress() < 1)
        co_await Greet();
    // After the greeting Progress is 1, and the rounds save 2, 3 and 4, which ends the loop. A
    // game that resumes at 3 builds only the last level.
    while (Progress() <= levels)
        co_await BuildHouse();
    co_await LeaveCity();
}

Task<> Greeting::Greet()
{
    Report(10, "Step_01_started");
    Say("TUTORIAL_STEP_01");
    ShowLegalPages();
    co_await Listen();
    Save(1);
    ShowAgain(UILinkKey::GameHud_MoneyPanel);
}

void Greeting::ShowLegalPages()
{
    Guide().ShowLegalPages();
    Guide().legal->Object()->Get<UIOpenHyperlink>()->onHyperlinkOpen.Add(
        this, [this](const std::string& page) { _manager->ReportLegalPage(page); });
}

Task<> Greeting::BuildHouse()
{
    // Runs from 2 to 4, which reports 14, 16 and 18, between the 10 of Greet and the 20 of
    // LeaveCity. Step 4 has no sentence of its own.
    int32_t step = Progress() + 1;
    Report(10 + 2 * step, fmt::format("Step_0{}_started", step));
    if (step == 2)
        Say("TUTORIAL_STEP_02");
    if (step == 3)
        Say("TUTORIAL_STEP_03");
    // Without this check the lesson would wait for a tap that can't build anything.
    if (CanBuild(1))
        co_await Tap(UILinkKey::CityWindow_Slot_2);
    // Saved before the pause, so a game that ends while the house grows doesn't ask for the same
    // level again.
    Save(step);
    co_await Seconds(0.7); // for the house to grow
}

// If nothing can be built, an earlier game has done it, and ended before it could say so.
bool Greeting::CanBuild(int32_t house) const
{
    CityItemInfo item = _city->GetCityItemsInfoList().at(size_t(house));
    return !item.IsFinished() && item.UpgradeCost <= _inventory->GetItemAmount(MoneyItem());
}

Task<> Greeting::LeaveCity()
{
    Report(20, "Step_05_started");
    Say("TUTORIAL_STEP_05");
    ShowAgain(UILinkKey::CityWindow_CloseButton);
    co_await Tap(UILinkKey::CityWindow_CloseButton);
    Report(30, "Step_05_clicked");
    Save(stepsInCity);
    ClearBoard();
}

// --- On the board

void Greeting::ClearBoard()
{
    _lobby->ShowHud(false, true);
    _lobby->ShowTopCenter(false, true);
    _lobby->ShowItems(false, true);
    _lobby->ShowMenu(false, true);
    SetActive(_boardView->token, false);
    // From step 8 on the token has had its entrance, so the camera keeps its usual settings.
    if (Progress() < 8) { // the token isn't on the board yet
        _camera->ApplyCameraSettings(TouchCameraSettingsType::Tutorial);
        _camera->ShowWholeBoard();
    }
}

Task<> Greeting::MeetBoard()
{
    co_await Appear();
    co_await Throw();
}

Task<> Greeting::Appear()
{
    co_await Idle();
    ShowAgain(); // while the whole HUD is hidden, so nobody sees it
    // Each block saves its own number at its end. After a restart the finished ones are skipped
    // and the one that was cut off plays again.
    if (Progress() < 6) {
        for (const Ref<BaseCellView>& cell : _boardView->cells) { // a wave goes round
            cell->Shine();
            co_await Seconds(0.02);
        }
        co_await Seconds(0.3);
        Save(6);
    }
    if (Progress() < 7) {
        Report(32, "2_Step_01_started");
        Say("TUTORIAL_BLOCK_2_STEP_01");
        co_await Listen();
        Report(36, "2_Step_01_clicked");
        Save(7);
    }
    if (Progress() < 8) {
        constexpr float seconds = 0.6f;
        _camera->FocusCameraOnCell(_board->CurrentPosition(),
            {.zoom = _camera->CurrentConfig().CamZoomOnToken, .seconds = seconds, .clampEnd = true});
        co_await Seconds(seconds);
        // The tutorial's camera settings from ClearBoard stay until the move has had its time.
        _camera->ApplyCameraSettings(TouchCameraSettingsType::Default);
        _board->CurrentCellView()->AnimateReactPlayerAppear();
        co_await _boardView->token->Appear(*_board->CurrentCellView());
        Save(8);
        co_await Seconds(0.3);
    }
}

Task<> Greeting::Throw()
{
    // ClearBoard hid the token. If the game resumes at step 8, Appear doesn't bring it back, so it
    // has to happen here.
    SetActive(_boardView->token, true);
    Report(38, "2_Step_02_started");
    for (const Ref<MenuButtonView>& button : _lobby->gameMenu->buttons)
        Hide(button->news);
    Hide(_lobby->gameHud->news);
    Guide().Rest(); // ROLL waits for its sentence
    _lobby->ShowHud(true);
    _lobby->ShowMenu(true);
    // The button is pointed out only when the panels have come to rest.
    co_await Until([this] { return !_lobby->IsSliding(); });
    Say("TUTORIAL_STEP_03_01");
    co_await Tap(UILinkKey::Board_PlayButton);
    Report(40, "2_Step_02_clicked");
    Save(9);
}

// Also runs for a greeting that was cut off, so it restores things whatever step was reached. In
// the city the lobby is left as it is.
void Greeting::Dispose()
{
    Tutorial::Dispose();
    if (_boardView) {
        SetActive(_boardView->token, true);
        _camera->ApplyCameraSettings(TouchCameraSettingsType::Default);
    }
    if (_lobby && _states->Current() != GameState::City)
        _lobby->ShowAll(true);
}

}
