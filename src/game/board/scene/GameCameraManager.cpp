#include "game/board/scene/GameCameraManager.h"

#include "base/Rotation.h"
#include "framework/application/TimerManager.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Looked at, it brings the board between the HUD's strip and its buttons.
static constexpr Vec3 middle(0, 0, -0.95f);

void GameCameraManager::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &GameCameraManager::FitScreen);
    _states->CHANGE_STATE.Add(this, &GameCameraManager::OnGameStateChanged);
    _windows->OPEN.Add(this, [this](WindowId, const AnyWindowData&) { SetMultitouch(); });
    _windows->CLOSE.Add(this, [this](WindowId) { SetMultitouch(); });
    if (_tutorials) {
        _tutorials->ON_RUN_TUTORIAL.Add(this, [this](TutorialType) { SetMultitouch(); });
        _tutorials->TUTORIAL_ENDED.Add(this, [this](TutorialType) { SetMultitouch(); });
    }
}

Ref<TouchCamera> GameCameraManager::Touch() const
{
    return _boardView->camera->Object()->Get<TouchCamera>();
}

// In a wide window the game stands upright between frames.
void GameCameraManager::FitScreen()
{
    Vec2 screen = Canvas::SizeOnScreen();
    if (!_boardView || std::exchange(_screen, screen) == screen)
        return;
    Vec2 shown = min(screen, _layers->GetLayer(UILayer::HUD).GetCanvas()->maxSize);
    float zoom = CurrentCamZoom();
    _stretch = std::max(1.f, shown.y / shown.x * 9 / 16);
    Touch()->shownPart = shown / screen;
    Vec2 reach(5.7f, 8.5f * _stretch); // beyond it is little but sea
    Touch()->boundaryMin = Vec2(middle.x, middle.z) - reach;
    Touch()->boundaryMax = Vec2(middle.x, middle.z) + reach;
    Touch()->SetZoom(zoom * _stretch);
    SetZoomRange();
}

void GameCameraManager::SetZoomRange()
{
    bool isTutorial = _settings == TouchCameraSettingsType::Tutorial;
    Touch()->zoomMin = (isTutorial ? _config.CamZoomMinTutorial : _config.CamZoomMin) * _stretch;
    Touch()->zoomMax = (isTutorial ? _config.CamZoomMaxTutorial : _config.CamZoomMax) * _stretch;
    Touch()->RecomputeBoundaries();
}

void GameCameraManager::ApplyCameraSettings(TouchCameraSettingsType settings)
{
    _settings = settings;
    SetZoomRange();
}

void GameCameraManager::UpdateCameraConfig(const CameraConfig& config)
{
    _config = config;
    SetZoomRange();
}

void GameCameraManager::OnGameStateChanged(GameState state)
{
    if (!_boardView)
        return;
    SetZoomRange();
    if (state == GameState::Init)
        ShowWholeBoard();
    _boardView->touch->Object()->Get<TouchInput>()->SetEnabled(state.Any(GameState::Idle, GameState::Turn));
    _boardView->touch->onlyMascot = state == GameState::Turn;
    if (state == GameState::Turn)
        Touch()->inputEnabled = false;
    SetMultitouch();
}

// In mid-turn fingers keep what they may.
void GameCameraManager::SetMultitouch()
{
    if (!_boardView || _states->Current() == GameState::Turn)
        return;
    bool isAllowed = _states->Current() == GameState::Idle && _windows->TotalOpened() == 0 &&
                     !(_tutorials && _tutorials->IsActive());
    Input::SetMultiTouch(isAllowed);
    Touch()->inputEnabled = isAllowed;
}

void GameCameraManager::ShowWholeBoard()
{
    bool isTutorial = _settings == TouchCameraSettingsType::Tutorial;
    FocusCameraOnTarget(middle, {.zoom = isTutorial ? _config.CamZoomMaxTutorial : _config.CamZoomOnBoard,
                                    .seconds = 0,
                                    .rotation = Rotation::FromEuler({45, 0, 0})});
}

void GameCameraManager::ShowBoardBelowSea()
{
    constexpr Vec3 further(0, 0, 3.6f);
    FocusCameraOnTarget(middle + further, {.zoom = _config.CamZoomOnBoard, .seconds = 0});
}

void GameCameraManager::FocusCameraOnTarget(const Vec3& target, FocusOptions options)
{
    if (options.zoom)
        *options.zoom *= _stretch;
    _boardView->camera->Object()->Get<FocusHelper>()->Focus(target, options);
}

void GameCameraManager::FocusCameraOnCell(int32_t cell, const FocusOptions& options)
{
    FocusCameraOnTarget(TokenFollowCamera::PointOf(cell), options);
}

}
