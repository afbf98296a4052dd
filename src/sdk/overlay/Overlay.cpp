/*
 * Runs an overlay as a chain of states, one at a time, and makes their windows on demand.
 * Transition sends the present state through Leave and Exit, and Enter waits for that exit before
 * it makes the next one. `_turns` counts the departures, so an Enter that was overtaken while it
 * waited gives up. Open must come first, since Transition does nothing while the overlay is
 * closed.
 */
#include "sdk/overlay/Overlay.h"

#include "base/Post.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scenes.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

void Overlay::Initialize()
{
    Manager::Initialize();
    Views::Get().Add<CanvasWindow>(_name + "Canvas", BuildCanvas);
    _texts->LANGUAGE_CHANGED.Add(this, [this](const std::string&) { ShowTexts(); });
}

Overlay::~Overlay()
{
    for (const auto& [name, window] : _windows)
        Destroy(window);
}

Task<> Overlay::Run(Way first)
{
    Open();
    Transition(std::move(first));
    co_await Until([this] { return !IsOpen(); });
    co_await Close().Ended();
}

void Overlay::Open()
{
    if (_isOpen)
        return;
    // Part of the key in Find. A screen that turns while the overlay is open changes nothing until
    // it is closed and opened again.
    _isUpright = Screen::Width() < Screen::Height();
    Canvas()->Open();
    _isOpen = true;
}

Task<> Overlay::Close()
{
    if (std::exchange(_isOpen, false)) {
        Leave();
        for (SceneObject* window : Canvas()->services->Object()->Children())
            window->SetActive(false);
        _closing = Canvas()->Close();
    }
    return _closing;
}

// --- States

void Overlay::Transition(Way next)
{
    if (!_isOpen)
        return;
    Leave();
    Enter(std::move(next));
}

void Overlay::Leave()
{
    ++_turns;
    // Without a state `_exit` stays as it is: going from A to B to C while A still ends, C waits
    // for A, and B is never made.
    if (_state)
        _exit = Exit(std::exchange(_state, nullptr));
}

Task<> Overlay::Exit(std::shared_ptr<OverlayState> state)
{
    co_await state->OnExitState().Ended();
    state->StopAll();
    state->Vanish();
    Post([state] {}); // keeps it until the next frame: one of its own methods may have asked for this
}

Task<> Overlay::Enter(Way next)
{
    int32_t turn = _turns;
    co_await _exit.Ended();
    if (turn != _turns) // it has gone elsewhere meanwhile
        co_return;
    _here = next;
    _state = next(_context->GetInjector());
    try {
        _state->OnEnterState();
    } catch (const std::exception& error) {
        ZandorraDebug::LogError("OVERLAY", "{}", error.what());
        // Closes before the event, so a listener finds IsOpen false and may open it again.
        Close();
        FAILED.Invoke(error.what());
    }
}

// --- Windows

Ref<SceneObject> Overlay::Find(std::string_view window, const Ref<SceneObject>& parent)
{
    // If Make throws, the entry stays empty and the next call tries again.
    Ref<SceneObject>& found = _windows[{_isUpright, std::string(window)}];
    if (!found)
        found = Make(_name + std::string(window), parent);
    return found;
}

Ref<SceneObject> Overlay::Make(const std::string& window, const Ref<SceneObject>& parent)
{
    std::string upright = window + " Portrait";
    const std::string& name = _isUpright && Views::Get().Find(upright) ? upright : window;
    if (!Views::Get().Find(name))
        throw std::runtime_error("Window didn`t loaded! Name: " + name);

    Ref<SceneObject> made = ViewTemplate(name).Instantiate(parent);
    made->SetActive(false);
    if (!parent)
        Scenes::KeepAcross(made);
    for (const Ref<Text>& text : made->FindAllBelow<Text>()) {
        // The key is kept apart because ShowTexts overwrites the caption, and a change of language
        // needs the key again.
        if (text->GetText().starts_with('#'))
            _captions.emplace_back(text, text->GetText().substr(1));
    }
    ShowTexts();
    return made;
}

void Overlay::ShowTexts()
{
    for (const auto& [text, key] : _captions) {
        if (text)
            text->SetText(_texts->GetText(key, _textSheet));
    }
}

}
