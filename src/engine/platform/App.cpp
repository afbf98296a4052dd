/*
 * Holds the program's state in one record and tells the rest of the game about changes through the
 * events. The window or a test injects pause and focus, which are stored first and announced
 * second, so a listener that asks back finds the new value. Requests such as quitting or opening
 * an address go the other way, from the game to the device. The record has no lock of its own.
 * Reset brings back the defaults and drops the listeners.
 */
#include "engine/platform/App.h"

#include "base/Text.h"
#include "engine/assets/ContentFolder.h"
#include "engine/net/Url.h"
#include "engine/platform/Files.h"

#include <SDL.h>

namespace Engine::App {

namespace {

struct State {
    BuildInfo build;
    Culture culture;
    FramePace pace;
    bool isPaused = false;
    bool hasFocus = true;
    std::optional<int32_t> exitCode; // once it is quitting
    std::string lastLink;
    std::string installReferrer;
    std::string settingsFile;
    std::vector<std::string> openedUrls;
    std::string clipboard;
};
State state;

bool HasWindow()
{
    return SDL_WasInit(SDL_INIT_VIDEO);
}

// What the device is asked to show. None: the address is refused.
std::optional<std::string> ToOpen(const std::string& address)
{
    static constexpr std::string_view allowed[] = {"http", "https", "market", "itms-apps"};
    auto url = Url::Parse(address);
    if (!url)
        return {};
    if (std::ranges::find(allowed, url->scheme) != std::end(allowed))
        return address;
    std::string page = url->host + url->target + ".html";
    if (url->scheme != "content" || !Files::IsFileName(ContentFolder(), page) ||
        !Files::Exists(ContentFolder() + "/" + page))
        return {};
    // Escaping also turns the slashes of the path into %2F, so they are put back to keep it a
    // path.
    return "file://" + Replace(EscapeUrlData(ContentFolder() + "/" + page), "%2F", "/");
}

}

BuildInfo& Build()
{
    return state.build;
}

Culture& GetCulture()
{
    return state.culture;
}

FramePace& Pace()
{
    return state.pace;
}

void InjectPause(bool isPaused)
{
    // The exchange returns the old value: a second InjectPause(true) finds true and tells nobody.
    if (std::exchange(state.isPaused, isPaused) != isPaused)
        PAUSE.Invoke(isPaused);
}

void InjectFocus(bool hasFocus)
{
    if (std::exchange(state.hasFocus, hasFocus) != hasFocus)
        FOCUS.Invoke(hasFocus);
}

void InjectLowMemory()
{
    LOW_MEMORY.Invoke();
}

void InjectFile(const std::string& path)
{
    FILE_DROPPED.Invoke(path);
}

void InjectQuit()
{
    QUIT.Invoke();
}

bool IsPaused()
{
    return state.isPaused;
}

bool HasFocus()
{
    return state.hasFocus;
}

void Quit(int32_t exitCode)
{
    // After Quit(2), a later Quit(0) leaves the code at 2.
    if (!state.exitCode)
        state.exitCode = exitCode;
}

bool IsQuitting()
{
    return state.exitCode.has_value();
}

int32_t ExitCode()
{
    return state.exitCode.value_or(0);
}

void ActivateLink(const std::string& link)
{
    state.lastLink = link;
    LINK_ACTIVATED.Invoke(link);
}

std::string& LastLink()
{
    return state.lastLink;
}

std::string& InstallReferrer()
{
    return state.installReferrer;
}

std::string& SettingsFile()
{
    return state.settingsFile;
}

bool OpenUrl(const std::string& address)
{
    auto opened = ToOpen(address);
    if (!opened) {
        // Only the host goes into the log, not the rest of the address.
        Console::Warn(fmt::format("an address was not opened, host {}", HostOf(address)));
        return false;
    }
    // Notes the address as it was asked for, not the file address that a content page becomes.
    state.openedUrls.push_back(address);
    return !HasWindow() || SDL_OpenURL(opened->c_str()) == 0;
}

const std::vector<std::string>& OpenedUrls()
{
    return state.openedUrls;
}

std::string Clipboard()
{
    if (!HasWindow())
        return state.clipboard;
    // SDL hands over text that the caller must release with SDL_free; the returned string is a
    // copy made before that.
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void SetClipboard(const std::string& text)
{
    state.clipboard = text;
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
}

void Reset()
{
    state = {};
    PAUSE.Clear();
    SLEPT.Clear();
    FOCUS.Clear();
    QUIT.Clear();
    LOW_MEMORY.Clear();
    TRACKING_ANSWERED.Clear();
    LINK_ACTIVATED.Clear();
    FILE_DROPPED.Clear();
}

}
