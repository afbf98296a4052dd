#pragma once

#include "engine/platform/Screen.h"
#include "engine/scene/TouchCamera.h"
#include "framework/Manager.h"
#include "game/board/GameState.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class BoardView;
class GameStateManager;
class ITutorials;
class WindowsManager;

// How near the board is seen: the larger a zoom, the farther away is the camera. On a phone that is longer
// than others the same zoom shows as much from side to side, and more above and below. Windows wider than
// high have zooms of their own, and those that are nearly square are treated like long phones.
struct CameraConfig {
    float CamZoomMin = 4, CamZoomMax = 8;
    float mouseWheelSensitivity = 0.4f;
    float CamZoomMinTutorial = 4, CamZoomMaxTutorial = 10;
    float CamZoomSpy = 5.2f, CamZoomOnToken = 5.2f, CamZoomOnBoard = 7.8f;
    float CamZoomOnStar = 5.2f, CamZoomTutorialShield = 4;
    float CamZoomSlotMachine = 4, CamZoomPolice = 3.5f;
    float CamZoomMeta = 3, MetaZoomMin = 2, MetaZoomMax = 8; // in the city

    // What may be seen of the ground. Beyond it is little but sea.
    float CamBoundaryTop = 7.55f, CamBoundaryBottom = -9.45f;
    float CamBoundaryLeft = -5.7f, CamBoundaryRight = 5.7f;
    float CamOverdragMargin = 0; // how far beyond a finger may pull the view

    static CameraConfig Landscape();
};

// How far the camera may go: in a game, and while a new player meets the board.
enum class TouchCameraSettingsType { Default, Tutorial };

// The camera above the board. The player can move it while the board waits, and the game does so at other
// times.
class GameCameraManager : public Manager {
public:
    const CameraConfig& CurrentConfig() const { return _configs[Screen::IsWide()]; }
    void UpdateCameraConfig(const CameraConfig& config); // for developers

    void ApplyCameraSettings(TouchCameraSettingsType settings);

    Ref<TouchCamera> Touch() const;
    float CurrentCamZoom() const; // during a flight the one to which it leads

    void ShowWholeBoard();    // without a flight
    void ShowBoardBelowSea(); // moves the board down, so that there is room above it
    void FocusCameraOnTarget(const Vec3& target, FocusOptions options);
    void FocusCameraOnCell(int32_t cell, const FocusOptions& options); // looks a little ahead of the cell

    // How many pixels at each side of the board lie behind the lobby's columns of buttons.
    static float ButtonsWidth(const Camera& camera);

    // How far from the city its own camera is, as a multiple of the distance for which the city is laid out.
    float CityDistance() const;

    void SaveCameraZoom() { _lastZoom = CurrentCamZoom(); }
    float GetSavedZoom() const { return _lastZoom ? _lastZoom : CurrentConfig().CamZoomOnToken; }

protected:
    void Initialize() override;

private:
    static Vec3 Middle();
    void FitScreen();
    void SetZoomRange();
    void OnGameStateChanged(GameState state);
    void SetMultitouch();

    CameraConfig _configs[2]{{}, CameraConfig::Landscape()};
    TouchCameraSettingsType _settings = TouchCameraSettingsType::Default;
    Vec2 _screen{}; // the size of the screen for which the zooms were computed
    bool _isWide = false;
    float _stretch = 1; // the factor by which long phones enlarge each zoom
    float _lastZoom = 0;

    Inject<BoardView> _boardView{this};
    Inject<GameStateManager> _states{this};
    Inject<ITimer> _timer{this};
    Inject<WindowsManager> _windows{this};
    Inject<ITutorials> _tutorials{this};
};

}
