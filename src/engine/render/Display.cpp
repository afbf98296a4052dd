/*
 * Joins the window to the rest of the engine. Window events are translated into calls on the
 * input, the screen and the application, and the scene is drawn either into the window or into a
 * painter in memory. Both ways use the same scene painter, so a picture can be taken with no
 * window at all. The window's size and whether it is maximized are read from the preferences at
 * the start and written back at the end.
 */
#include "engine/render/Display.h"

#include "base/Find.h"
#include "base/Numbers.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/StandIns.h"
#include "engine/assets/Texture.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Screen.h"

#include <SDL_keycode.h>

namespace Engine {

static constexpr const char *widthKey = "window.width", *heightKey = "window.height",
                            *maximizedKey = "window.maximized";

// Tells the size of the painter, whereas the preferences hold that of the window, so one must not
// be put in place of the other.
static void TellSize(const Window& window)
{
    Vec2 size = window.GetPainter().Size();
    Screen::Inject(static_cast<int32_t>(size.x), static_cast<int32_t>(size.y), window.Dpi());
}

Display::Display(const std::string& title)
{
    // `_window` stays null then, and the methods that use it check for that.
    if (title.empty())
        return;
    Vec2 size(Preferences::GetInt(widthKey), Preferences::GetInt(heightKey));
    _window = std::make_unique<Window>(title, size);
    if (Ref<Sprite> icon = Assets::Load<Sprite>("app_icon"); icon->texture)
        _window->SetIcon(*icon->texture);
    if (Preferences::GetInt(maximizedKey))
        _window->Maximize();
    // Told after maximizing, because that may change the size. Later changes arrive as Resized
    // events.
    TellSize(*_window);
}

Display::~Display()
{
    if (!_window)
        return;
    Preferences::Set(widthKey, RoundToInt(_window->Size().x));
    Preferences::Set(heightKey, RoundToInt(_window->Size().y));
    Preferences::Set(maximizedKey, int32_t(_window->IsMaximized()));
}

using KeyName = std::pair<int32_t, Key>;

// Several codes may lead to one key: both Shift keys give Key::Shift, so the receiver can't tell
// left from right.
static constexpr KeyName keys[] = {
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_AC_BACK, Key::Escape},
    {SDLK_RETURN, Key::Return},
    {SDLK_KP_ENTER, Key::Return},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_TAB, Key::Tab},
    {SDLK_SPACE, Key::Space},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_LSHIFT, Key::Shift},
    {SDLK_RSHIFT, Key::Shift},
    {SDLK_LCTRL, Key::Control},
    {SDLK_RCTRL, Key::Control},
};
// Searched only when the event is marked as a shortcut, so a plain C does not copy.
static constexpr KeyName shortcuts[] = {
    {SDLK_a, Key::SelectAll},
    {SDLK_c, Key::Copy},
    {SDLK_x, Key::Cut},
    {SDLK_v, Key::Paste},
};

static Key KeyOf(int32_t code, std::span<const KeyName> names = keys)
{
    auto* found = FindBy(names, &KeyName::first, code);
    return found ? found->second : Key::Other;
}

// Ctrl+C arrives as Copy. Ctrl+Left is not among the shortcuts, so it falls through to the
// ordinary table and arrives as Left.
static void PassKeyOn(const WindowEvent& event)
{
    Key shortcut = event.isShortcut ? KeyOf(event.key, shortcuts) : Key::Other;
    if (shortcut == Key::Other)
        return Input::InjectKey(KeyOf(event.key), true);
    Input::InjectKey(shortcut, true);
    // The letter's own KeyUp is looked up in `keys` alone and gives Key::Other, so Copy would stay
    // pressed if it were not lifted here.
    Input::InjectKey(shortcut, false); // Ctrl may be lifted before the letter
}

static void PassOn(const WindowEvent& event, const Window& window)
{
    switch (event.kind) {
    case WindowEvent::PointerDown:
        return Input::InjectTouch(event.pointer, TouchPhase::Began, event.position);
    case WindowEvent::PointerMoved:
        // A mouse move is told twice, as the pointer's position and as a moving touch; a finger's
        // move only as the latter.
        if (event.pointer == Touch::mouse)
            Input::InjectPointer(event.position);
        return Input::InjectTouch(event.pointer, TouchPhase::Moved, event.position);
    case WindowEvent::PointerUp:
        return Input::InjectTouch(event.pointer, TouchPhase::Ended, event.position);
    case WindowEvent::Wheel:
        return Input::InjectWheel(event.wheel, event.sidewaysWheel);
    case WindowEvent::KeyDown:
        return PassKeyOn(event);
    case WindowEvent::KeyUp:
        return Input::InjectKey(KeyOf(event.key), false);
    case WindowEvent::Text:
        return Input::InjectText(event.text);
    case WindowEvent::Resized:
        return TellSize(window);
    case WindowEvent::Minimized:
        for (const Touch& touch : Input::Touches()) // nobody tells when a finger is lifted now
            Input::InjectTouch(touch.finger, TouchPhase::Cancelled, touch.position);
        return App::InjectPause(true);
    case WindowEvent::Restored:
        return App::InjectPause(false);
    case WindowEvent::FocusGained:
        return App::InjectFocus(true);
    case WindowEvent::FocusLost:
        return App::InjectFocus(false);
    case WindowEvent::LowMemory:
        return App::InjectLowMemory();
    case WindowEvent::FileDropped:
        return App::InjectFile(event.text);
    case WindowEvent::Closed:
        return App::Quit();
    }
}

void Display::PassEventsOn()
{
    // Comes before the check for a window, because without one a turn means telling the screen its
    // sides swapped: 1920 by 1080 becomes 1080 by 1920.
    if (Screen::TakeTurn()) {
        if (_window)
            _window->Turn();
        else
            Screen::Inject(Screen::Height(), Screen::Width(), Screen::Dpi());
    }
    if (!_window)
        return;
    for (const WindowEvent& event : _window->TakeEvents())
        PassOn(event, *_window);
}

void Display::BringToFront()
{
    if (_window)
        _window->BringToFront();
}

void Display::ShowFrame()
{
    if (!_window)
        return;
    _scene.Draw(_window->GetPainter());
    StandIns::Get().PrepareNext(); // while the screen is waited for
    _window->GetPainter().EndFrame();
}

Texture Display::TakePicture()
{
    // The painter is kept from one picture to the next and made anew only when the screen's size
    // has changed.
    if (!_memory || _memory->Size() != Screen::Area().Size())
        _memory = std::make_unique<Painter>(Screen::Width(), Screen::Height());
    _scene.Draw(*_memory);
    return _memory->TakePicture();
}

}
