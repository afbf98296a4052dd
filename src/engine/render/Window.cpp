/*
 * Opens the SDL window, keeps track of its sizes and turns SDL's events into WindowEvents. The
 * constructor starts SDL's video, fits the wished size to the display and then creates the
 * painter; the destructor goes the other way. TakeEvents first measures the window, then empties
 * SDL's queue through Translate, which hands places to ToPixels, pressed keys to KeyOf and window
 * changes to TranslateWindow. The measured sizes and the modifiers of the last key event carry
 * over between calls.
 */
#include "engine/render/Window.h"

#include "base/Numbers.h"
#include "engine/assets/Texture.h"

#include <SDL.h>
#include <glm/common.hpp>

namespace Engine {

static constexpr Vec2 smallestSize(270, 480); // where it can still be read

// Taskbars and the like are left out.
static Vec2 FitDisplay(Vec2 size)
{
    // These numbers stay if SDL cannot tell the bounds; nine tenths of them are about 1280 x 720.
    SDL_Rect display{.w = 1422, .h = 800};
    SDL_GetDisplayUsableBounds(0, &display);
    Vec2 room = 0.9f * Vec2(display.w, display.h); // with the title and some of the desktop around it
    // Without a size it starts at 16000 x 9000, which the last line shrinks to the room, here to
    // about 1280 x 720.
    if (size.x <= 0 || size.y <= 0)
        size = Vec2(16, 9) * 1000.f;
    size = glm::max(size, smallestSize);
    // One factor for both sides keeps the shape, and the 1 keeps a small window from growing.
    return size * std::min({1.f, room.x / size.x, room.y / size.y});
}

static bool FindDisplay()
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    // A driver that was asked for by the hint is taken as it is, even the offscreen one.
    bool isChosen = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (isChosen || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen")
        return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO); // a display that nobody sees is SDL's last resort
    return false;
}

Window::Window(const std::string& title, Vec2 size)
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger is told once
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // else some desktops lose all transparency
    // The 0 keeps a value that the environment already has.
    for (const char* desktop : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
        SDL_setenv(desktop, title.c_str(), 0); // under which its taskbar lists it
    if (!FindDisplay())
        throw std::runtime_error("there is no display; --headless plays without one");

    // Both start equal, so that Size() is right before the first TakeEvents.
    _size = _newestSize = FitDisplay(size);
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
        RoundToInt(_size.x), RoundToInt(_size.y), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_window)
        throw std::runtime_error(fmt::format("No window opens: {}", SDL_GetError()));
    SDL_SetWindowMinimumSize(_window, int(smallestSize.x), int(smallestSize.y));
    _painter = std::make_unique<Painter>(_window);
    SDL_StartTextInput();
}

Window::~Window()
{
    // The painter draws into the window and has to go first; as a member it would otherwise
    // outlive this body.
    _painter.reset();
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

float Window::Dpi() const
{
    float dpi = 0;
    bool isKnown =
        SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(_window), 0), &dpi, nullptr, nullptr) == 0;
    return isKnown && dpi > 0 ? dpi : 96;
}

void Window::SetIcon(const Texture& picture)
{
    // The surface only borrows the picture's pixels, four bytes each. SDL makes its own copy for
    // the icon, so the surface can go on return.
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> icon(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Color32*>(picture.Pixels().data()), picture.Width(),
            picture.Height(), 32, picture.Width() * 4, SDL_PIXELFORMAT_RGBA32),
        &SDL_FreeSurface);
    SDL_SetWindowIcon(_window, icon.get());
}

// SDL forgets it once the window was minimized, and then only its size tells.
bool Window::IsMaximized() const
{
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    // _maximizedSize is 0 x 0 until TakeEvents has seen the window maximized, and no open window
    // has that size.
    return SDL_GetWindowFlags(_window) & SDL_WINDOW_MAXIMIZED || Vec2(width, height) == _maximizedSize;
}

void Window::Maximize()
{
    SDL_MaximizeWindow(_window);
}

void Window::Turn()
{
    if (IsMaximized() || SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN)
        return;
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    Vec2 before = std::exchange(_sizeBeforeTurn, Vec2(width, height));
    // The earlier size counts only if its shape is the opposite of the present one. With room for
    // 1280 x 720, a window of that size becomes 720 x 1280, shrunk to 405 x 720. The next turn
    // finds a wide size saved and an upright window, and goes back to 1280 x 720.
    bool isWayBack = before.x > 0 && (before.x < before.y) == (width > height);
    Vec2 size = isWayBack ? before : FitDisplay(Vec2(height, width));
    SDL_SetWindowSize(_window, RoundToInt(size.x), RoundToInt(size.y));
}

void Window::BringToFront()
{
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED)
        SDL_RestoreWindow(_window);
    SDL_RaiseWindow(_window);
}

std::vector<WindowEvent> Window::TakeEvents()
{
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    // _size lags one call behind _newestSize. If a window of 1280 x 720 has grown to fill the
    // display before its flag is set, _size still receives 1280 x 720, and once the flag is there
    // it is left alone.
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MAXIMIZED)
        _maximizedSize = {width, height};
    else if (!IsMaximized() && !(SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN))
        _size = std::exchange(_newestSize, Vec2(width, height)); // a window grows before it counts as filling
    std::vector<WindowEvent> events;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (auto translated = Translate(event))
            events.push_back(std::move(*translated));
    }
    return events;
}

// What is written on the key. Where that is no Latin letter, it counts as the one that other keyboards have
// there, because shortcuts go by these.
static int32_t KeyOf(const SDL_Keysym& key)
{
    // Keys without a character, such as F1, carry the mask and stay as they are. A key that writes
    // the Cyrillic letter 0x439 in the place of Q becomes SDLK_a + 16, which is q.
    bool isForeign = key.sym >= 0x80 && !(key.sym & SDLK_SCANCODE_MASK);
    bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return isForeign && isLetter ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

static bool IsForShortcut(uint16_t modifiers)
{
    // Ctrl together with Alt is left out, since AltGr arrives as this pair on some systems and
    // writes characters.
    return modifiers & (KMOD_CTRL | KMOD_GUI) && !(modifiers & KMOD_ALT);
}

static std::optional<WindowEvent> TranslateWindow(const SDL_WindowEvent& event)
{
    switch (event.event) {
    // SDL sends this also for sizes that the program sets, as Turn does.
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return WindowEvent{WindowEvent::Resized};
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_MINIMIZED:
        return WindowEvent{WindowEvent::Minimized};
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
        return WindowEvent{WindowEvent::Restored};
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return WindowEvent{WindowEvent::FocusGained};
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return WindowEvent{WindowEvent::FocusLost};
    default:
        return {};
    }
}

std::optional<WindowEvent> Window::Translate(const SDL_Event& event)
{
    auto mouse = [&](WindowEvent::Kind kind, int x, int y) {
        return WindowEvent{.kind = kind, .position = ToPixels(x, y)};
    };
    auto finger = [&](WindowEvent::Kind kind) {
        int width = 0, height = 0; // a finger's place is a part of the window
        SDL_GetWindowSize(_window, &width, &height);
        return WindowEvent{.kind = kind,
            .pointer = event.tfinger.fingerId,
            .position = ToPixels(event.tfinger.x * width, event.tfinger.y * height)};
    };

    // Text events carry no modifiers, so those of the latest key event are kept for SDL_TEXTINPUT
    // below.
    if (event.type == SDL_KEYDOWN || event.type == SDL_KEYUP)
        _isForShortcut = IsForShortcut(event.key.keysym.mod);
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT)
            return {};
        return mouse(event.type == SDL_MOUSEBUTTONDOWN ? WindowEvent::PointerDown : WindowEvent::PointerUp,
            event.button.x, event.button.y);
    case SDL_MOUSEMOTION:
        return mouse(WindowEvent::PointerMoved, event.motion.x, event.motion.y);
    case SDL_FINGERDOWN:
        return finger(WindowEvent::PointerDown);
    case SDL_FINGERMOTION:
        return finger(WindowEvent::PointerMoved);
    case SDL_FINGERUP:
        return finger(WindowEvent::PointerUp);
    case SDL_MOUSEWHEEL:
        return WindowEvent{
            .kind = WindowEvent::Wheel, .wheel = event.wheel.preciseY, .sidewaysWheel = event.wheel.preciseX};
    case SDL_KEYDOWN:
        return WindowEvent{
            .kind = WindowEvent::KeyDown, .key = KeyOf(event.key.keysym), .isShortcut = _isForShortcut};
    case SDL_KEYUP:
        return WindowEvent{.kind = WindowEvent::KeyUp, .key = event.key.keysym.sym};
    case SDL_TEXTINPUT: // with Ctrl, too, where a keyboard has no Latin letters
        if (_isForShortcut)
            return {};
        return WindowEvent{.kind = WindowEvent::Text, .text = event.text.text};
    case SDL_WINDOWEVENT:
        return TranslateWindow(event.window);
    case SDL_APP_LOWMEMORY:
        return WindowEvent{WindowEvent::LowMemory};
    case SDL_DROPFILE: {
        // SDL leaves it to the receiver to free the path; the event's text is a copy made before
        // that.
        std::unique_ptr<char, decltype(&SDL_free)> path(event.drop.file, &SDL_free);
        return WindowEvent{.kind = WindowEvent::FileDropped, .text = path.get()};
    }
    case SDL_QUIT:
        return WindowEvent{WindowEvent::Closed};
    default:
        return {};
    }
}

// Windows are measured in points, which may be several pixels wide.
Vec2 Window::ToPixels(float x, float y) const
{
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    Vec2 pixels = _painter->Size();
    // SDL counts y from the top, the result counts from the bottom. With 1280 x 720 points on 2560
    // x 1440 pixels, (100, 20) becomes (200, 1400).
    return {x * pixels.x / width, pixels.y - y * pixels.y / height};
}

}
