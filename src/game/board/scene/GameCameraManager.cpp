/*
 * Keeps the board's camera fitted to the screen and decides when the player may move it. Zooms in
 * the configurations, in _lastZoom and in the callers' options are unstretched;
 * FocusCameraOnTarget, FitScreen and SetZoomRange multiply them by _stretch on the way to the
 * camera, and CurrentCamZoom divides it out again. A tick notices a new screen size, while changes
 * of state, windows and tutorials decide about touch input.
 */
#include "game/board/scene/GameCameraManager.h"

#include "base/Rotation.h"
#include "engine/platform/Screen.h"
#include "framework/application/TimerManager.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Returns the point to look at so that the board lies between the HUD's strip and its buttons. A wide window
// has these in its corners.
Vec3 GameCameraManager::Middle()
{
    return {0, 0, Screen::IsWide() ? 0.6f : -0.95f};
}

CameraConfig CameraConfig::Landscape()
{
    // Fields not named here keep the defaults for high screens, such as CamZoomMinTutorial with 4
    // and CamZoomMeta with 3.
    return {.CamZoomMin = 3,
        .CamZoomMax = 5,
        .mouseWheelSensitivity = 0.2f,
        .CamZoomMaxTutorial = 5,
        .CamZoomSpy = 3,
        .CamZoomOnToken = 4,
        .CamZoomOnBoard = 5,
        .CamZoomOnStar = 4,
        .CamBoundaryTop = 7.7f,
        .CamBoundaryBottom = -6.5f,
        .CamBoundaryLeft = -7.1f,
        .CamBoundaryRight = 7.1f};
}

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

float GameCameraManager::CurrentCamZoom() const
{
    return _boardView->camera->Object()->Get<FocusHelper>()->EndZoom() / _stretch;
}

float GameCameraManager::ButtonsWidth(const Camera& camera)
{
    // Scales 190 by the height of the picture relative to the canvas: a picture half as high gives
    // 95.
    return 190 * camera.PictureSize().y / Canvas::SizeOnScreen().y;
}

float GameCameraManager::CityDistance() const
{
    const CameraConfig& config = CurrentConfig();
    float zoom = std::max(config.MetaZoomMin, std::min(config.CamZoomMeta, config.MetaZoomMax));
    // Divided by the default of 3, so an unchanged configuration gives 1. A CamZoomMeta of 9 would
    // be held at 8 and give about 2.67.
    return zoom / CameraConfig().CamZoomMeta;
}

void GameCameraManager::FitScreen()
{
    Vec2 screen = Canvas::SizeOnScreen();
    if (!_boardView || std::exchange(_screen, screen) == screen)
        return;
    // The order matters: the old zoom is read with the old shape, and CurrentCamZoom must still
    // divide by the old _stretch. From high to wide the change is 4 / 5.2, so a zoom of 7.8
    // becomes 6.
    float before = _configs[std::exchange(_isWide, Screen::IsWide())].CamZoomOnToken;
    float change = CurrentConfig().CamZoomOnToken / before, zoom = CurrentCamZoom() * change;
    _lastZoom *= change;
    // The factor is 1 up to 16:9 on high screens and 5:4 on wide ones. A phone of 1080 by 2400
    // gets 2.22 * 9 / 16 = 1.25.
    _stretch = std::max(1.f, screen.y / screen.x * (_isWide ? 5 / 4.f : 9 / 16.f));
    Touch()->SetZoom(zoom * _stretch);
    SetZoomRange();
}

void GameCameraManager::SetZoomRange()
{
    bool isTutorial = _settings == TouchCameraSettingsType::Tutorial;
    const CameraConfig& config = CurrentConfig();
    Touch()->zoomMin = (isTutorial ? config.CamZoomMinTutorial : config.CamZoomMin) * _stretch;
    Touch()->zoomMax = (isTutorial ? config.CamZoomMaxTutorial : config.CamZoomMax) * _stretch;
    Touch()->wheelSensitivity = config.mouseWheelSensitivity;
    // Only the depth is stretched, and around Middle. With -0.95 and a factor of 1.25, the top
    // 7.55 moves to 9.675 and the bottom -9.45 to -11.575.
    Vec2 middle(0, Middle().z), stretch(1, _stretch);
    Touch()->boundaryMin =
        middle + (Vec2(config.CamBoundaryLeft, config.CamBoundaryBottom) - middle) * stretch;
    Touch()->boundaryMax = middle + (Vec2(config.CamBoundaryRight, config.CamBoundaryTop) - middle) * stretch;
    Touch()->overdragMargin = config.CamOverdragMargin;
    Touch()->RecomputeBoundaries();
}

void GameCameraManager::ApplyCameraSettings(TouchCameraSettingsType settings)
{
    _settings = settings;
    SetZoomRange();
}

void GameCameraManager::UpdateCameraConfig(const CameraConfig& config)
{
    // Replaces the configuration for the present shape of the window; the other one stays.
    _configs[Screen::IsWide()] = config;
    SetZoomRange();
}

void GameCameraManager::OnGameStateChanged(GameState state)
{
    if (!_boardView)
        return;
    // Comes before any focusing, so that ShowWholeBoard already uses the right configuration and
    // _stretch.
    FitScreen();
    SetZoomRange();
    if (state == GameState::Init)
        ShowWholeBoard();
    _boardView->touch->Object()->Get<TouchInput>()->SetEnabled(state.Any(GameState::Idle, GameState::Turn));
    _boardView->touch->onlyMascot = state == GameState::Turn;
    // Has to be done here, because SetMultitouch returns early during a turn. In that state
    // touches still reach the mascot through TouchInput.
    if (state == GameState::Turn)
        Touch()->inputEnabled = false;
    SetMultitouch();
}

// Allows or forbids two fingers. In the middle of a turn nothing changes.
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
    const CameraConfig& config = CurrentConfig();
    FocusCameraOnTarget(Middle(), {.zoom = isTutorial ? config.CamZoomMaxTutorial : config.CamZoomOnBoard,
                                      .seconds = 0,
                                      .rotation = Rotation::FromEuler({45, 0, 0})});
}

void GameCameraManager::ShowBoardBelowSea()
{
    constexpr Vec3 further(0, 0, 3.6f);
    FocusCameraOnTarget(Middle() + further, {.zoom = CurrentConfig().CamZoomOnBoard, .seconds = 0});
}

void GameCameraManager::FocusCameraOnTarget(const Vec3& target, FocusOptions options)
{
    // The options are a copy, so the caller's zoom stays unstretched. Callers must not apply
    // _stretch themselves, or it would count twice.
    if (options.zoom)
        *options.zoom *= _stretch;
    _boardView->camera->Object()->Get<FocusHelper>()->Focus(target, options);
}

void GameCameraManager::FocusCameraOnCell(int32_t cell, const FocusOptions& options)
{
    FocusCameraOnTarget(TokenFollowCamera::PointOf(cell), options);
}

}
