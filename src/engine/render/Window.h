#pragma once

#include "engine/platform/Input.h"
#include "engine/render/Painter.h"

union SDL_Event;

namespace Engine {

// Something that the player did to the window, or to the game through it.
struct WindowEvent {
    enum Kind {
        PointerDown,
        PointerMoved, // the mouse also without a button
        PointerUp,
        Wheel,
        KeyDown,
        KeyUp,
        Text,
        Resized,
        Minimized,
        Restored,
        FocusGained,
        FocusLost,
        LowMemory,
        FileDropped, // its path is the text
        Closed,
    };

    Kind kind;
    int64_t pointer = Touch::mouse; // or the finger's number
    Vec2 position;                  // in pixels from the lower left corner
    float wheel = 0;                // turns; above 0 away from the player
    float sidewaysWheel = 0;        // turns; above 0 to the right
    int32_t key = 0;                // as SDL numbers them
    bool isShortcut = false;        // with Ctrl, or Cmd
    std::string text;
};

// The game's window on a desktop, shaped like its screen. Drawing waits for the screen, so frames keep its
// pace.
class Window {
public:
    // Smaller where the display has no room for it; without a size as large as there is room.
    explicit Window(const std::string& title, Vec2 size = {});
    ~Window();
    Window(const Window&) = delete;

    Painter& GetPainter() const { return *_painter; }
    float Dpi() const;
    Vec2 Size() const { return _size; } // as the player chose it, also while it fills the display
    bool IsMaximized() const;
    void Maximize();
    void Turn(); // makes it upright or wide, unless it fills the display
    void SetIcon(const Texture& picture);
    void BringToFront();

    // What has happened since the last call.
    std::vector<WindowEvent> TakeEvents();

private:
    std::optional<WindowEvent> Translate(const SDL_Event& event);
    Vec2 ToPixels(float x, float y) const;

    SDL_Window* _window;
    std::unique_ptr<Painter> _painter;
    Vec2 _size, _newestSize;
    Vec2 _maximizedSize{}, _sizeBeforeTurn{};
    bool _isForShortcut = false; // what the keyboard writes now
};

}
