/*
 * Decides when a tutorial begins, keeps the running ones and stores how far the player has come in
 * each. Game states, interludes and opened windows arrive as moments, OnMoment looks for rows that
 * begin at them, and TryRun makes, checks and starts the tutorial. The newest one stands last in
 * _running and is the one that speaks, while earlier ones may wait for the board. When one
 * completes, it leaves the list before listeners hear of it, and whether it is finished depends on
 * the saved progress alone.
 */
#include "features/tutorial/TutorialManager.h"

#include "app/kit/FeatureManager.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "features/tutorial/BoardTutorials.h"
#include "features/tutorial/Greeting.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialHint.h"
#include "features/tutorial/WindowTutorials.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/IContext.h"
#include "game/board/GameStarsManager.h"
#include "game/city/CityWindow.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "server/ProfileServer.h"
#include "ui/windows/WindowId.h"

namespace Game {

// --- What there is to explain

static const std::vector<TutorialRow> rows = {
    {TutorialType::Main, 9, Tell<Greeting>, {GameState::Init}},
    {TutorialType::BankHeist, 2, Tell<HeistTutorial>, {WindowId::BankHeistWindow, GameState::Idle}},
    {TutorialType::Attack, 1, Tell<AttackTutorial>, {WindowId::AttackWindow}},
    {TutorialType::Shields, 1, Tell<ShieldsTutorial>, {GameState::Idle}},
    {TutorialType::NewDistrict, 1, Tell<DistrictTutorial>, {InterludeMoment::DistrictBuilt}},
    {TutorialType::Police, 1, Tell<PoliceTutorial>, {WindowId::PoliceWindow}},
    {TutorialType::Multiplier, 1, Tell<BetTutorial>, {GameState::Idle}, FeatureType::Multiplier},
    {TutorialType::Stars, 1, Tell<StarsTutorial>},
    {TutorialType::GoMeta, 1, Tell<BuildTutorial>, {InterludeMoment::NoDice, GameState::Idle}},
    {TutorialType::Wheel, 1, Tell<WheelTutorial>, {WindowId::WheelOfFortuneWindow}},
    {TutorialType::ShootingRange, 1, Tell<GalleryTutorial>, {WindowId::ShootingGalleryWindow}},
    {TutorialType::CommunityChest, 1, Tell<ChestTutorial>, {InterludeMoment::ThrowPlayed}},
};

TutorialManager::TutorialManager() : _rows(rows) {}

void TutorialManager::Add(TutorialRow row)
{
    // The search needs rows sorted by type, and inserting here keeps them so. The order counts,
    // because OnMoment starts the first row that it can.
    _rows.insert(std::ranges::upper_bound(_rows, row.Type, {}, &TutorialRow::Type), std::move(row));
}

// Returns none for a tutorial of a feature that is missing.
const TutorialRow* TutorialManager::FindRow(TutorialType type) const
{
    return FindBy(_rows, &TutorialRow::Type, type);
}

void TutorialManager::OverrideTutorial(TutorialType type, int32_t steps, std::shared_ptr<Tutorial> (*make)())
{
    // Only the steps and the maker change. When the tutorial begins and which feature it needs
    // stay as they were, and an unknown type is ignored.
    if (TutorialRow* row = FindBy(_rows, &TutorialRow::Type, type)) {
        row->Steps = steps;
        row->Make = make;
    }
}

void TutorialManager::OnAbTest(const AbConfig& test)
{
    if (test.key != "TUTORIAL")
        return;
    // Data that can't be parsed leaves the former settings in force.
    if (auto data = test.TryParseData<TutorialAbData>())
        _abData = *data;
    else
        Log::Warning(LogChannel::AbTesting, "Can't parse tutorial config");
}

// --- When it begins

void TutorialManager::Initialize()
{
    StateKeeper::Initialize();
    _zandorra->AB_CHANGED.Add(this, &TutorialManager::OnAbTest);
    _replay->ENDED.Add(this, [this](TutorialType game) { // some have waited for it since the game began
        TUTORIAL_ENDED.Invoke(game);
    });
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        if (!state.Any(AppState::Lobby, AppState::OfflineGame))
            Stop();
    });
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state == GameState::Init)
            FinishKnown();
    });
    _states->START_STATE.Add(this, [this](GameState state) {
        // A replay that is due takes this idle moment for itself, and no row is tried until the
        // next one.
        if (state == GameState::Idle && _replay->IsDue())
            _replay->Play();
        else
            OnMoment(state);
    });
    _states->INTERLUDE[InterludeTurn::Tutorials].Add(this, &TutorialManager::OnInterlude);
    _windows->OPEN.Add(this, &TutorialManager::OnWindowOpened);
    _experience->CHANGE_STATE.Add(this, [this] {
        bool isInCity = _windows->IsOpened(WindowId::CityWindow) && !_city->IsCompleted();
        if (isInCity && _experience->GetExperience() >= _config->ExperienceForStarsTutorial)
            TryRun(TutorialType::Stars);
    });
}

template <class Moment> void TutorialManager::OnMoment(const Moment& moment)
{
    for (const TutorialRow& row : _rows) {
        // A row that can't start doesn't use up the moment. If the shields are already explained,
        // the multiplier can still begin at the same idle state.
        if (row.BeginsAt(moment) && TryRun(row.Type))
            return;
    }
}

// Lets the board wait for a tutorial that begins in an interlude. It doesn't wait for the one that players
// without dice get, because that one goes on when the board is idle.
void TutorialManager::OnInterlude(InterludeMoment moment, InterludeActions& actions)
{
    if (moment == InterludeMoment::DistrictBuilt && !IsFinished(TutorialType::NewDistrict))
        Stop(); // this moment comes only once, so it ends other tutorials
    OnMoment(moment);
    // A tutorial that is running for another reason doesn't hold up the board. The row is there,
    // because TryRun starts nothing without one.
    if (_running.empty() || !FindRow(_running.back()->Type)->BeginsAt(moment))
        return;
    struct Companion : Flow {
        Companion(std::shared_ptr<Tutorial> tutorial) : _tutorial(std::move(tutorial)) {}
        Routine Run() override
        {
            // Without a tutorial, as for NoDice, this action lasts just a frame and then lets the
            // board go on.
            if (_tutorial)
                co_await _tutorial->WaitForCompletion();
            co_await NextFrame(); // whatever has ended it may be ending the board, too
        }
        std::shared_ptr<Tutorial> _tutorial;
    };
    bool isLater = moment == InterludeMoment::NoDice;
    actions.push_back(std::make_shared<Companion>(isLater ? nullptr : _running.back()));
    actions.AreLast = isLater; // no window shall hide what it is about
}

// A player who leaves the city with the first stars learns what they are for.
void TutorialManager::OnWindowOpened(WindowId window, const AnyWindowData& data)
{
    _latestWindow = data;
    if (auto city = data.As<CityWindowData>())
        city->CanCloseFunction = [this] {
            // With stars in hand, the first try to leave starts the tutorial, so TryRun returns
            // true and the city stays open. At the next try the tutorial is running or finished,
            // TryRun returns false, and the city may close.
            return _stars->GetHudStars() == 0 || !TryRun(TutorialType::Stars);
        };
    OnMoment(window);
}

void TutorialManager::FinishKnown()
{
    for (const TutorialRow& row : _rows) {
        if (IsFinished(row.Type))
            continue;
        // Made only to be asked, and never run. Its Type isn't set here, so IsKnown must not rely
        // on Progress or Save.
        auto tutorial = row.Make();
        _context->GetInjector().Inject(*tutorial);
        if (tutorial->IsKnown()) {
            Save(row.Type, row.Steps);
            TUTORIAL_FINISHED.Invoke(row.Type);
        }
    }
}

bool TutorialManager::TryRun(TutorialType type)
{
    const TutorialRow* row = FindRow(type);
    auto isSame = [type](const auto& running) { return running->Type == type; };
    if (!row || std::ranges::any_of(_running, isSame) || IsFinished(type))
        return false;
    auto tutorial = row->Make();
    tutorial->Type = type;
    _context->GetInjector().Inject(*tutorial);
    // IsDue may use injected managers, so it has to be asked after the injection. A refused
    // tutorial is simply dropped, and a fresh one is made at the next occasion.
    if (!tutorial->IsDue())
        return false;
    if (_features->IsFeatureAvailable(row->Feature) != FeatureStatus::Available) {
        Log::Info(LogChannel::Tutorial, "Can't start {} because feature is not available", NameOf(type));
        return false;
    }
    // Another tutorial may begin only if those running wait for the board and a turn is being
    // played. One that waits while the board is idle still blocks, as it is about to go on itself.
    auto isInTheWay = [this](const auto& running) {
        return !running->WaitsForBoard() || _states->Current() != GameState::Turn;
    };
    if (auto other = std::ranges::find_if(_running, isInTheWay); other != _running.end()) {
        Log::Warning(LogChannel::Tutorial, "Can't start tutorial {}, because another one is running : {}",
            NameOf(type), NameOf((*other)->Type));
        return false;
    }

    Log::Info(LogChannel::Tutorial, "Start tutorial {}, step {}", NameOf(type), GetProgress(type));
    // Listed before it is announced and run, because its first Idle asks IsTelling, which looks at
    // the end of this list.
    _running.push_back(tutorial);
    tutorial->COMPLETE.Add(this, [this, type](bool) {
        Log::Info(LogChannel::Tutorial, "End tutorial {}, step {}", NameOf(type), GetProgress(type));
        // Taken out before the events, so that a listener can start the next tutorial without this
        // one being in the way.
        std::erase_if(_running, [type](const auto& running) { return running->Type == type; });
        // One that was broken off before its last step is only reported as ended, and can begin
        // again at its next occasion.
        if (IsFinished(type))
            TUTORIAL_FINISHED.Invoke(type);
        TUTORIAL_ENDED.Invoke(type);
    });
    ON_RUN_TUTORIAL.Invoke(type);
    _actions->AddAction(tutorial);
    return true;
}

void TutorialManager::Stop()
{
    // Works on a copy, because completing a tutorial erases it from _running in the handler set by
    // TryRun.
    for (const auto& tutorial : std::vector(_running))
        tutorial->Complete(false);
}

// --- How far the player has come

bool TutorialManager::IsFinished(TutorialType type) const
{
    const TutorialRow* row = FindRow(type);
    // A missing row, or tutorials switched off remotely, count as finished, so that nothing waits
    // for a tutorial that can't come.
    return !row || GetProgress(type) >= row->Steps ||
           !_features->IsFeatureAvailableRemote(FeatureType::Tutorial);
}

bool TutorialManager::IsTalking() const
{
    // With none running, the second part is false, because all_of is true for an empty list.
    return _replay->IsDue() || !std::ranges::all_of(_running, &Tutorial::WaitsForBoard);
}

bool TutorialManager::IsTelling(const Tutorial& tutorial) const
{
    return !_running.empty() && _running.back().get() == &tutorial;
}

int32_t TutorialManager::GetProgress(TutorialType type) const
{
    int32_t step = 0;
    for (const Profile::TutorialStateProgressItem& item : _state.Progress) {
        // The last entry of a type wins, even if it is lower: steps 3 and then 1 give 1. A
        // negative step counts as 0.
        if (item.Type == int32_t(type))
            step = std::max(item.Step, 0); // a service may list them all, the newest last
    }
    return step;
}

Task<bool> TutorialManager::Save(TutorialType type, int32_t progress)
{
    // Removing the old entries leaves one per type. The new number replaces the old even if it is
    // lower.
    _state.Progress.RemoveWhere([&](const auto& item) { return item.Type == int32_t(type); });
    _state.Progress.push_back({.Type = int32_t(type), .Step = progress});
    Changed();
    // The local state has changed by now, so GetProgress gives the new step without waiting for
    // the server.
    return _profileServer->SetTutorialStep(int32_t(type), progress);
}

Task<> TutorialManager::FinishAll()
{
    // Running tutorials are stopped first, so they can't save a lower step over the final one.
    Stop();
    std::vector<Task<bool>> saved;
    for (const TutorialRow& row : _rows)
        saved.push_back(Save(row.Type, row.Steps));
    // By now Save has been called for each row, so they count as finished here before the first
    // answer arrives. Whether the server accepted a step isn't passed on.
    for (const Task<bool>& step : saved)
        co_await step;
}

}
