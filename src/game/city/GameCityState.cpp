#include "game/city/GameCityState.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "base/Waits.h"
#include "game/ITutorials.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStarsManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/city/CityWindow.h"
#include "game/city/GameMetaStateManager.h"
#include "game/city/MapWindow.h"
#include "game/city/NewCityWindow.h"
#include "game/city/scene/CityParade.h"
#include "game/lobby/LobbyView.h"
#include "game/places/GameCityVisualManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/core/Taps.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

static constexpr float flySeconds = 0.9f;

Routine GameCityState::Run()
{
    _play->ON_EXTERNAL_OUTPUT.Add(this, [this](const Board::Output& output) {
        if (!_news)
            _news = std::make_shared<GameBoardAction>();
        _news->Add(output.shared_from_this(), *_context);
    });
    co_await GoThere();
    co_await Build();
    co_await GoBack();
    _states->SwitchToState(GameState::GoIdle, true);
}

Task<> GameCityState::GoThere()
{
    _way->SwitchToState(MetaState::Init);
    _stars->ClearHudStars();
    _camera->SaveCameraZoom();
    AudioHelper::TriggerPlay(AudioTrigger::OpenCityScene);
    ShowStreet();

    _way->SwitchToState(MetaState::GoToCity);
    _lobby->SwitchToCity();
    const bool* isAtOnce = Argument<bool>();
    co_await _scene->eye->FlyIn(isAtOnce && *isAtOnce ? 0 : flySeconds);
}

void GameCityState::ShowStreet()
{
    if (_scene)
        DestroyNow(_scene->Object()); // its camera must be gone before the next one begins
    _scene = CityScene::Make<CityParade>(_visuals->GetCityInfo(_player->City()), "parade");
    _scene->Bind(*_modules);
}

// Lets the player build, and ends when the player leaves or has built everything.
Task<> GameCityState::Build()
{
    _way->SwitchToState(MetaState::City);
    while (_scene) {
        if (!_city->IsCompleted())
            co_await _windows->Ask(CityWindowData{});
        if (!_city->IsCompleted())
            co_return;
        co_await FinishDistrict();
    }
}

// The last building may have brought a level, which is celebrated first. Then the party has the screen to
// itself until the map opens.
Task<> GameCityState::FinishDistrict()
{
    co_await Until([this] { return !_queue->HaveActiveShowingQueue(); });
    if (!_city->IsCompleted()) // others have damaged it meanwhile
        co_return;
    Log::Info(LogChannel::City, "[CityCompletedAction] Run action");
    AudioHelper::TriggerPlay(AudioTrigger::MetaDistrictComplete);
    _lobby->ShowHud(false);
    _scene->Celebrate();
    co_await SecondsOrTap(1.5);
    co_await _states->Interlude(InterludeMoment::DistrictBuilt);

    int32_t city = _player->City();
    auto safe = _city->CompleteCity();
    if (!safe) { // others have just damaged it
        _lobby->ShowHud(true);
        co_return ShowStreet();
    }
    _board->ShowSurroundings();
    _isNewLocation =
        _visuals->GetCityInfo(city).LocationId != _visuals->GetCityInfo(_player->City()).LocationId;
    MapWindowData finished{.FinishedCity = city, .Safe = *safe};
    finished.AutoShow = true;
    auto map = _windows->Ask(std::move(finished));
    co_await Seconds(0.5); // after this time the map hides everything
    Destroy(_scene->Object());
    _lobby->ShowHud(true);
    co_await map;
}

Task<> GameCityState::GoBack()
{
    _way->SwitchToState(MetaState::ReturnToBoard);
    _board->RefreshBoard(false, true); // new stars are yet to come
    if (_news)
        _camera->ShowWholeBoard();
    else if (HasLearned(_tutorials.Get(), TutorialType::Main)) // else the token isn't there yet
        LookAtToken(0);
    if (_scene) {
        co_await _scene->eye->FlyOut(flySeconds);
        Destroy(_scene->Object());
    } else if (_news && !_isNewLocation) {
        co_await Seconds(1); // in which the player finds the board again
    }
    if (_isNewLocation) {
        _lobby->ShowHud(false);
        _camera->ShowBoardBelowSea();
        co_await Seconds(1); // in which nothing hides the new surroundings
        co_await _windows->Ask(NewCityWindowData{.CityId = _player->City()});
        _lobby->ShowHud(true);
        _camera->ShowWholeBoard();
    }
    if (_news) {
        _states->RunBeside(_news);
        co_await _news->WaitForCompletion();
        if (IsComplete()) // the game has broken off
            co_return;
        co_await SecondsOrTap(1.3); // until the last star has landed
    } else if (!_isNewLocation) {
        co_return;
    }
    LookAtToken(0.7f);
}

// Brings the board as near as the player had it before.
void GameCityState::LookAtToken(float seconds)
{
    _camera->FocusCameraOnCell(
        _board->CurrentPosition(), {.zoom = _camera->GetSavedZoom(), .seconds = seconds, .clampEnd = true});
}

void GameCityState::Dispose()
{
    GameActionState::Dispose();
    if (_scene)
        Destroy(_scene->Object());
    bool isGreeted = _tutorials && _tutorials->IsActive() && !_tutorials->IsFinished(TutorialType::Main);
    if (_lobby && isGreeted)
        _lobby->gameHud->SwitchHudMode(HudMode::Game); // then there is nothing but the board
    else if (_lobby)
        _lobby->SwitchToBoard();
    if (_way && !_way->Current().Any(MetaState::ReturnToBoard, MetaState::Dispose)) // it has broken off
        _way->SwitchToState(MetaState::Dispose);
}

}
