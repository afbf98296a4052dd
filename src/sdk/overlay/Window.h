#pragma once

#include "base/Task.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"

namespace ZandorraSDK {

// Where on the canvas a window lies.
enum class WindowType : uint8_t {
    Default, // below the header
    Header,
    Service, // over all others
};

// A window of an overlay. Closed, it keeps what it shows until it is opened and filled again.
//
// Its template may bring clips for "OpenWindow" and "CloseWindow", other ones for an upright screen with
// "Portrait" behind their names, and "Idle" for the time between.
class Window : public Component {
public:
    using Needs = CanvasGroup;
    static constexpr WindowType type = WindowType::Default;

    OPTIONAL(LayoutRect, card); // grows when the window opens

    // The one that was opened last lies on top. Both answer when the motion is over, or when something else
    // has taken its place.
    Task<> Open();
    Task<> Close();
    void ForceClose() { SetActive(Object(), false); }

    bool IsOpen() const { return _isOpen; }

    // The back key, of which a window hears that lies over the others.
    virtual void OnEscape() {}

    void OnDisable() override;

private:
    Task<> Arrive();
    Task<> Leave();
    Task<bool> Play(std::string clip, float from, float to);

    bool _isOpen = false;
    int64_t _openedAt = 0; // the frame
    Task<> _motion;
};

}
