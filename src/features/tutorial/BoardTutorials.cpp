/*
 * Scripted lessons about the bet, shields, stars, building, the van and a finished district. Each
 * Run is a coroutine that puts up a sentence, waits for the player's answer, and reports and saves
 * its progress on the way. Lessons about a thing on the board move the camera with LookAt and
 * return with LookBack, which needs the zoom that LookAt stored. The finders choose the cell to
 * talk about from the live state of the game, and a lesson leaves out its camera part if they find
 * none.
 */
#include "features/tutorial/BoardTutorials.h"

#include "base/Find.h"
#include "base/Waits.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/CommunityChestView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/lobby/LobbyView.h"
#include "game/shields/GameShieldsManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// --- The bet

Routine BetTutorial::Run()
{
    co_await Idle();
    Report(0, "Multiplier_started");
    // Saved before the tap, so the progress stays even if the game ends while the button waits.
    Save(1);
    _lobby->multiplier->FadeIn();
    Say("TUTORIAL_MULTIPLIER");
    co_await Tap(UILinkKey::Board_MultiplierButton);
    Report(10, "Multiplier_clicked");
}

// --- Things on the board

Task<> SightTutorial::LookAt(Vec3 place, float zoom, float seconds)
{
    // Has to be read before the camera moves. A second LookAt without a LookBack between them
    // would store the close-up's zoom instead of the player's.
    _zoom = _camera->CurrentCamZoom();
    _camera->FocusCameraOnTarget(place, {.zoom = zoom, .seconds = seconds});
    // The camera call isn't awaited, so this pause of the same length keeps the caller from
    // speaking during the move.
    co_await Seconds(seconds);
}

// Returns to the token's cell, not to the place that was in view before. Unlike LookAt it doesn't
// wait, so the caller goes on while the camera moves.
void SightTutorial::LookBack(float seconds)
{
    _camera->FocusCameraOnCell(
        _board->CurrentPosition(), {.zoom = _zoom, .seconds = seconds, .clampEnd = true});
}

// --- Shields

bool ShieldsTutorial::IsDue()
{
    return _manager->IsFinished(TutorialType::Attack);
}

Routine ShieldsTutorial::Run()
{
    co_await Idle();
    Report(0, "Shield_started");
    // Without a shield on the board the lesson goes straight to the play button.
    if (auto cell = FindShield()) {
        _shields->ShowShields(_play->Game().GetLiveState().Shields->Cells);
        co_await LookAt(_board->GetCellView(*cell)->GetTransform()->Position(),
            _camera->CurrentConfig().CamZoomTutorialShield, 0.5f);
        Report(2, "Shield_01");
        Say("TUTORIAL_SHIELD_02");
        co_await Listen(_board->GetCellView(*cell));
        LookBack(0.5f);
    }
    Report(4, "Shield_02");
    Say("TUTORIAL_SHIELD_01");
    co_await Tap(UILinkKey::Board_PlayButton);
    // Saved only after the tap, unlike in the lessons that save at their start. A game that ends
    // earlier hasn't recorded this step.
    Save(1);
    Report(6, "Shield_03");

    // The play button has set the game going, so the last sentence waits until it is idle again.
    co_await Idle();
    Report(8, "Shield_show");
    Say("TUTORIAL_SHIELD");
    co_await Listen(UILinkKey::GameHud_ShieldsPanel);
    Report(10, "Shield_clicked");
}

// Finds the next shield that the player can reach, unless the designers name another one that is there.
std::optional<int32_t> ShieldsTutorial::FindShield() const
{
    const List<int32_t>& cells = _play->Game().GetLiveState().Shields->Cells;
    // The configured cell counts only while a shield really stands there. Otherwise the search
    // below decides.
    if (auto named = _manager->Config().CellIdWithShield; named && cells.Contains(*named))
        return named;
    auto distance = [this](int32_t cell) {
        return BoardHelper::GetCellsCount(_board->CurrentPosition() + 2, cell); // two dice show at least 2
    };
    // An empty list gives end(), which becomes "none". With equal distances the first cell in the
    // list wins.
    auto nearest = std::ranges::min_element(cells, {}, distance);
    return nearest == cells.end() ? std::nullopt : std::optional(*nearest);
}

// --- Stars

Routine StarsTutorial::Run()
{
    // Saved before the first sentence, so a lesson that is cut off has still left its mark.
    Save(1);
    Report(0, "StarBusiness_started");
    Say("TUTORIAL_STARS_01");
    co_await Listen(UILinkKey::GameHud_StarsPanel);
    Report(20, "Dialog_started_2");
    Say("TUTORIAL_STARS_02");
    co_await Listen(UILinkKey::GameHud_StarsPanel);
    if (co_await ShowStar())
        Report(70, "Dialog_started_4");
}

// Leaves the city, finds a star, and lights all shops of its group while the player listens. The
// shops are kept in `_shops` because Dispose must be able to switch their glow off if the lesson
// ends during the wait.
Task<bool> StarsTutorial::ShowStar()
{
    if (_windows->IsOpened(WindowId::CityWindow))
        _windows->Close(WindowId::CityWindow);
    co_await Idle();
    auto cell = FindStar();
    if (!cell)
        co_return false;
    // Never empty: the list is either a group that contains the cell or the cell alone. So front()
    // and back() exist.
    _shops = FindShopsLike(*cell);
    Vec3 first = _shops.front()->GetTransform()->Position(), last = _shops.back()->GetTransform()->Position();
    // Aims halfway between the first and the last shop of the group, so the view isn't centred on
    // the star's own cell.
    co_await LookAt(Mix(first, last, 0.5f), _camera->CurrentConfig().CamZoomOnStar, 1);
    Report(40, "Dialog_started_3");
    // The guide joins these with the cell that it points at into one lit area, so the light takes
    // in the whole group.
    Guide().companions.assign(_shops.begin(), _shops.end());
    Guide().thingSize = 190;
    MarkShops(true);
    Say("TUTORIAL_STARS_03");
    co_await Listen(_board->GetCellView(*cell));
    MarkShops(false);
    LookBack(1);
    co_return true;
}

// Does nothing while `_shops` is still empty, as when Dispose comes before a star was found.
void StarsTutorial::MarkShops(bool areMarked)
{
    for (const Ref<BaseCellView>& shop : _shops) {
        if (shop)
            shop->glow->SetActive(areMarked);
    }
}

// Switches the glow off again even if ShowStar already has, which changes nothing.
void StarsTutorial::Dispose()
{
    MarkShops(false);
    SightTutorial::Dispose();
}

// Finds the star that the rules had planned, else the nearest one on either side of the token.
std::optional<int32_t> StarsTutorial::FindStar() const
{
    const Board::GameManager& game = _play->Game();
    std::set<int32_t> cells;
    for (const auto& group : game.GetLiveState().Stars->Groups) {
        for (const auto& [cell, level] : group.CellLevels) {
            if (level > 0)
                cells.insert(cell);
        }
    }
    int32_t token = _board->CurrentPosition();
    // Only the first planned entry is looked at. It is passed over if the token stands on it or if
    // no star is there now.
    const auto& planned = game.GetConfig().Predefined->StarPosition;
    if (!planned.empty() && planned.begin()->second != token && cells.contains(planned.begin()->second))
        return planned.begin()->second;
    // Widens the search by one cell at a time and tries the cell ahead before the one behind.
    // Going back i cells is written as going on by boardSize - i: on a board of 40 cells, 3 back
    // is 37 on. The token's own cell is never tried, and half the board on each side covers all
    // others.
    for (int32_t i = 1; i <= BoardHelper::boardSize / 2; ++i) {
        for (int32_t cell : {BoardHelper::GetCellsSum(token, i),
                 BoardHelper::GetCellsSum(token, BoardHelper::boardSize - i)}) {
            if (cells.contains(cell))
                return cell;
        }
    }
    return {};
}

// Finds the shops of the cell's colour that win a spin together.
std::vector<Ref<BaseCellView>> StarsTutorial::FindShopsLike(int32_t cell) const
{
    const auto& groups = _play->Game().GetConfig().Stars->Groups;
    const auto* group =
        FindFirst(groups, [cell](const Board::StarsGroupDto& group) { return group.Cells.Contains(cell); });
    std::vector<Ref<BaseCellView>> shops;
    // A cell that belongs to no group stands for itself, so the caller still gets one shop to
    // show.
    for (int32_t shop : group ? group->Cells : List<int32_t>{cell})
        shops.push_back(_board->GetCellView(shop));
    return shops;
}

// --- Out of dice

bool BuildTutorial::IsDue()
{
    // All three must hold: no dice left, something in the city that can be upgraded, and
    // experience still below the configured limit.
    return _dices->Amount() == 0 && _city->GetCountOfPossibleUpgrades() > 0 &&
           _experience->GetExperience() < _manager->Config().TutorialMetaExperience;
}

bool BuildTutorial::IsKnown()
{
    return _experience->GetExperience() > _manager->Config().TutorialMetaExperience;
}

Routine BuildTutorial::Run()
{
    co_await Idle();
    Report(0, "GoMeta_started");
    Say("TUTORIAL_ENOUGH_CASH");
    co_await Tap(UILinkKey::GameMenu_CityButton);
    // Recorded only once the player has really tapped the way to the city.
    Save(1);
    Report(10, "GoMeta_clicked");
}

// --- The van

bool ChestTutorial::IsDue()
{
    return _chest->GetState()->DebitCount > 0;
}

bool ChestTutorial::IsKnown()
{
    return _chest->GetState()->AvailableAt > 0;
}

Routine ChestTutorial::Run()
{
    co_await Seconds(1);
    Save(1);
    auto van = _links->GetComponent<CommunityChestView>(UILinkKey::Board_CommunityChest);
    co_await LookAt(van->GetTransform()->Position(), 4, 0.6f);
    // The open sign is lit together with the van, as one area.
    Guide().companions = {van->openSign->GetTransform()};
    Report(10, "Common_Treasury_01");
    Say("TUTORIAL_COMMON_TREASURY_01");
    co_await Listen(van);
    Report(20, "Common_Treasury_02");
    Say("TUTORIAL_COMMON_TREASURY_02");
    co_await Listen(van);
    Report(30, "Common_Treasury_finished");
    LookBack(0.6f);
}

// --- A district that is complete

Routine DistrictTutorial::Run()
{
    Report(0, "District_started");
    Save(1);
    // The guide lays its paper over this speech and leaves out the fox's head. It has to be set
    // before the sentence is shown, because the size of the words depends on it.
    Guide().covered = _links->GetComponent(UILinkKey::CityParty_Speech);
    Say("TUTORIAL_DISTRICT");
    Guide().ThrowConfetti();
    co_await Listen();
    Report(10, "District_clicked");
}

}
