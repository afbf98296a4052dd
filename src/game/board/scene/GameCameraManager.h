#pragma once

#include "engine/scene/TouchCamera.h"
#include "framework/Manager.h"
#include "game/board/GameState.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class BoardView;
class GameStateManager;
class ITutorials;
class WindowsManager;

// How near the board is seen, and what of it: the larger a zoom, the farther the eye. On a phone that is
// longer than others the same zoom shows as much from side to side, and more above and below.
struct CameraConfig {
    float CamZoomMin, CamZoomMax;
    float MouseWheelSensitivity;
    Vec2 CamBoundary; // from the board's middle
    float CamZoomSpy, CamZoomOnToken, CamZoomOnBoard;
    float CamZoomSlotMachine = 4, CamZoomPolice = 3.5f, CamZoomMeta = 3;
    float MetaZoomMin = 2, MetaZoomMax = 8;
};

// The eye on the board. The player moves it while the board waits for him, the game at other times.
class GameCameraManager : public Manager {
public:
    const CameraConfig& CurrentConfig() const; // for the way in which the screen is held

    Ref<TouchCamera> Touch() const;
    float CurrentCamZoom() const { return Touch()->Zoom() / Stretch(); }

    // Keeps the player's hands off the board until as many unlocks have followed. Without a lock he may touch
    // it while it waits for him.
    void LockTouch() { SetTouchLocks(_touchLocks + 1); }
    void UnlockTouch() { SetTouchLocks(_touchLocks - 1); }

    void FocusCameraOnTarget(const Vec3& target, FocusOptions options);
    void FocusCameraOnCell(int32_t cell, const FocusOptions& options); // rather on what lies ahead of it

    void SaveCameraZoom() { _lastZoom = CurrentCamZoom(); }
    float GetSavedZoom() const { return _lastZoom ? _lastZoom : CurrentConfig().CamZoomOnToken; }

    void UpdateCameraConfig(); // the screen is held differently, or the city is seen

protected:
    void Initialize() override;

private:
    Vec2 ShownPart() const;
    float Shape() const;
    float Stretch() const { return std::max(1.f, Shape() * 9 / 16); }
    void OnGameStateChanged(GameState state);
    void SetTouchLocks(int32_t count);
    void SetMultitouch();

    int32_t _touchLocks = 0;
    float _lastZoom = 0;

    Inject<BoardView> _board{this};
    Inject<GameStateManager> _states{this};
    Inject<UILayers> _layers{this};
    Inject<WindowsManager> _windows{this};
    Inject<ITutorials> _tutorials{this};
};

}
