#include "game/board/scene/GameCameraManager.h"

#include "base/Rotation.h"
#include "engine/platform/Screen.h"
#include "game/board/BoardFeatures.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

static constexpr CameraConfig portrait{.CamZoomMin = 4,
    .CamZoomMax = 8,
    .MouseWheelSensitivity = 0.4f,
    .CamBoundary = {8, 12},
    .CamZoomSpy = 5.2f,
    .CamZoomOnToken = 5.2f,
    .CamZoomOnBoard = 7.8f};
static constexpr CameraConfig landscape{.CamZoomMin = 3,
    .CamZoomMax = 5,
    .MouseWheelSensitivity = 0.2f,
    .CamBoundary = {10, 10},
    .CamZoomSpy = 3,
    .CamZoomOnToken = 4,
    .CamZoomOnBoard = 5};

void GameCameraManager::Initialize()
{
    Manager::Initialize();
    OnGameStateChanged(_states->Current());
    _states->CHANGE_STATE.Add(this, &GameCameraManager::OnGameStateChanged);
    _windows->OPEN.Add(this, [this](WindowId, const AnyWindowData&) { SetMultitouch(); });
    _windows->CLOSE.Add(this, [this](WindowId) { SetMultitouch(); });
    if (_tutorials)
        _tutorials->ON_RUN_TUTORIAL.Add(this, [this](TutorialType) { SetMultitouch(); });
}

// In a wide window the game may stand upright between frames.
Vec2 GameCameraManager::ShownPart() const
{
    Vec2 screen = Canvas::SizeOnScreen();
    return min(screen, _layers->GetLayer(UILayer::HUD).GetCanvas()->maxSize) / screen;
}

// How often its width goes into its height.
float GameCameraManager::Shape() const
{
    Vec2 shown = Screen::Area().Size() * ShownPart();
    return shown.y / shown.x;
}

const CameraConfig& GameCameraManager::CurrentConfig() const
{
    return Shape() < 1 ? landscape : portrait;
}

Ref<TouchCamera> GameCameraManager::Touch() const
{
    return _board->camera->Object()->Get<TouchCamera>();
}

void GameCameraManager::OnGameStateChanged(GameState state)
{
    UpdateCameraConfig();
    if (state == GameState::Init)
        FocusCameraOnTarget({}, {.zoom = CurrentConfig().CamZoomOnBoard,
                                    .seconds = 0,
                                    .rotation = Rotation::FromEuler({45, 0, 0})});
    SetTouchLocks(_touchLocks);
    SetMultitouch();
}

void GameCameraManager::UpdateCameraConfig()
{
    const CameraConfig& config = CurrentConfig();
    Ref<TouchCamera> camera = Touch();
    camera->shownPart = ShownPart();
    camera->zoomMin = config.CamZoomMin;
    camera->zoomMax = config.CamZoomMax;
    if (_states->Current() == GameState::City) {
        camera->zoomMin = config.CamZoomMeta < config.CamZoomMin ? config.CamZoomMeta : config.MetaZoomMin;
        camera->zoomMax = config.MetaZoomMax;
    }
    camera->zoomMin *= Stretch();
    camera->zoomMax *= Stretch();
    camera->wheelSensitivity = config.MouseWheelSensitivity;
    camera->boundaryMin = -config.CamBoundary;
    camera->boundaryMax = config.CamBoundary;
    camera->RecomputeBoundaries();
}

void GameCameraManager::SetTouchLocks(int32_t count)
{
    _touchLocks = count;
    _board->touch->Object()->Get<TouchInput>()->SetEnabled(
        count == 0 && _states->Current() == GameState::Idle);
}

// In mid-turn fingers keep what they may.
void GameCameraManager::SetMultitouch()
{
    if (_states->Current() == GameState::Turn)
        return;
    bool isAllowed = _states->Current() == GameState::Idle && _windows->TotalOpened() == 0 &&
                     !(_tutorials && _tutorials->IsActive());
    Input::SetMultiTouch(isAllowed);
    Touch()->inputEnabled = isAllowed;
}

void GameCameraManager::FocusCameraOnTarget(const Vec3& target, FocusOptions options)
{
    if (options.zoom)
        *options.zoom *= Stretch();
    _board->camera->Object()->Get<FocusHelper>()->Focus(target, options);
}

void GameCameraManager::FocusCameraOnCell(int32_t cell, const FocusOptions& options)
{
    FocusCameraOnTarget(TokenFollowCamera::PointOf(cell), options);
}

}
