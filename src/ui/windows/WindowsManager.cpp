/*
 * Keeps the stack of open windows and takes an entry through its life: `Open` pushes it, makes its
 * view and raises the events, and `Close` takes it off, lets the view leave and wakes those who
 * wait. Waiting comes in two kinds: `closed` ends with the window itself, while `OnChainFinished`
 * in the record can be handed on to a following window and ends with the last of them. What the
 * lobby may play and show is worked out from the stack at each call.
 */
#include "ui/windows/WindowsManager.h"

#include "app/PlayerModel.h"
#include "app/audio/IAudioManager.h"
#include "base/Delay.h"
#include "base/Find.h"
#include "engine/platform/Input.h"
#include "engine/ui/QuickTaps.h"
#include "framework/log/Log.h"
#include "ui/windows/AutoPress.h"
#include "ui/windows/WindowId.h"

namespace Game {

void WindowsManager::Open(WindowId id, AnyWindowData data)
{
    if (IsOpened(id)) {
        Log::Warning(LogChannel::UI, "Window with type:{} is already opened", NameOf(id));
        // The new record never gets an entry, so its chain is ended here, once `Open` has
        // returned.
        Delay(this, 0, [data] { FinishChain(*data); });
        return;
    }

    auto entry = std::make_shared<Entry>(id, std::move(data));
    // Pushed before the view is made, since a mediator may ask in `Bind` for its opener, which is
    // the entry below.
    _stack.push_back(entry);
    try {
        entry->view = MakeView(*entry);
    } catch (...) {
        Log::Exception(LogChannel::UI);
        return GiveUp(entry);
    }

    CatchBlindTaps(entry->view->Object());
    _audio->Play("ui_common_window_open", AudioClipChannel::Sound);
    ShowOneVeil();
    SHOW.Invoke(id);
    OPEN.Invoke(id, entry->data);
    Log::Info(LogChannel::UI, "Open window with type:{}", NameOf(id));
    entry->isOpening = false;
    // A `Close` that came from a mediator or handler during the steps above only left this mark.
    if (entry->closesNext)
        Close(id);
}

Ref<WindowView> WindowsManager::MakeView(const Entry& entry)
{
    if (!_modules->HasWindow(entry.id))
        throw std::runtime_error(fmt::format("The game has no {}", NameOf(entry.id)));
    auto layer = _layers->GetLayer(TypeOf(entry.id) == WindowType::POPUP ? UILayer::POPUP : UILayer::WINDOWS);
    auto view = _prefabs->Get(NameOf(entry.id), true)->Instantiate<WindowView>(layer.GetCanvas()->Object());
    try {
        view->Bind(*_modules, entry.data);
    } catch (...) {
        // The half-bound view must not stay on the screen when `Open` gives the entry up.
        Destroy(view->Object());
        throw;
    }
    if (!view->close)
        return view;

    view->close->isSilent = true;
    view->close->CLICKED.Add(this, [this, id = entry.id] {
        _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
        Close(id);
    });
    // Reached only with a close button; without one the veil gets no button here either.
    if (view->veil) {
        Ref<Button> surroundings = view->veil->Object()->Add<Button>();
        surroundings->isSilent = true;
        surroundings->CLICKED.Add(view->close.Get(), &Button::Click);
    }
    return view;
}

// However many windows are open, the screen is only darkened once.
void WindowsManager::ShowOneVeil()
{
    // The first veil found from the top, popups before windows, turns dark and the others fade
    // out. With a window, a popup and another window opened in this order, the popup's is the dark
    // one.
    bool isDark = false;
    for (WindowType type : {WindowType::POPUP, WindowType::WINDOW}) {
        for (auto entry = _stack.rbegin(); entry != _stack.rend(); ++entry) {
            const Ref<WindowView>& view = (*entry)->view;
            if (TypeOf((*entry)->id) == type && view && view->veil)
                view->ShowVeil(!std::exchange(isDark, true));
        }
    }
}

// Whoever waits for the window goes on, but not before `Open` has returned.
void WindowsManager::GiveUp(std::shared_ptr<Entry> entry)
{
    std::erase(_stack, entry);
    Delay(this, 0, [this, entry] {
        CLOSE.Invoke(entry->id);
        entry->closed.Set();
        FinishChain(*entry->data);
    });
}

void WindowsManager::Close(WindowId id)
{
    auto entry = Find(id);
    if (!entry)
        return Log::Warning(LogChannel::UI, "Window with type:{} is not opened", NameOf(id));
    Close(entry);
}

void WindowsManager::Close(std::shared_ptr<Entry> entry)
{
    if (entry->isOpening) {
        entry->closesNext = true;
        return;
    }
    if (!_player->IsAuto() || Input::PrimaryPointer().wentUp) // else STOP would be deaf after each window
        CatchQuickTaps();
    // Off the stack before the events, so that handlers find it closed and may open the same id
    // again.
    std::erase(_stack, entry);
    entry->view->Leave();
    ShowOneVeil();
    HIDE.Invoke(entry->id);
    CLOSE.Invoke(entry->id);
    Log::Info(LogChannel::UI, "Close window with type:{}", NameOf(entry->id));
    entry->closed.Set();
    FinishChain(*entry->data);
}

void WindowsManager::FinishChain(WindowData<>& data)
{
    // Emptied before the call, so that it runs once at most. `LeadTo` empties it too, and then
    // closing the window doesn't end the chain.
    if (auto finish = std::exchange(data.OnChainFinished, nullptr))
        finish();
}

Task<> WindowsManager::ShowChain(AnyWindowData data)
{
    // Looked up again after each wait, as another window with this id may have opened meanwhile.
    while (auto entry = Find(data.Id()))
        co_await entry->closed.GetTask();
    auto end = std::make_shared<Completion<>>();
    data->OnChainFinished = [end, others = std::move(data->OnChainFinished)] {
        if (others)
            others();
        end->Set();
    };
    Open(data.Id(), data);
    co_await end->GetTask();
}

// Closes those that are open now, but not what handlers open meanwhile.
void WindowsManager::CloseAll()
{
    auto open = _stack;
    for (auto entry = open.rbegin(); entry != open.rend(); ++entry) {
        // A handler may have closed it already, or opened a new one with the same id, which stays.
        if (Find((*entry)->id) == *entry)
            Close(*entry);
    }
}

void WindowsManager::PressInAutoPlay(const Ref<Button>& button) const
{
    if (_player->IsAuto())
        PressSoon(button);
}

void WindowsManager::SendEscapeClick()
{
    // A popup goes before a window even if the window came later. If it refuses, nothing beneath
    // it is tried.
    WindowId popup = CurrentPopupId();
    auto topmost = Find(popup != WindowId::Undefined ? popup : CurrentWindowId());
    if (!topmost || !topmost->view->CanCloseByEscape())
        return;
    _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
    Close(topmost);
}

Task<> WindowsManager::WhenClosed(const WindowData<>& data) const
{
    for (const auto& entry : _stack) {
        // Compared by address, for the open window with this id may belong to another record.
        if (&*entry->data == &data)
            return entry->closed.GetTask();
    }
    return {};
}

std::shared_ptr<WindowsManager::Entry> WindowsManager::Find(WindowId id) const
{
    auto* found = FindBy(_stack, &Entry::id, id);
    return found ? *found : nullptr;
}

WindowId WindowsManager::OpenerOf(WindowId id) const
{
    auto entry = std::ranges::find(_stack, id, &Entry::id);
    return entry == _stack.begin() || entry == _stack.end() ? WindowId::Undefined : (*std::prev(entry))->id;
}

WindowId WindowsManager::Topmost(WindowType type) const
{
    for (auto entry = _stack.rbegin(); entry != _stack.rend(); ++entry) {
        if (TypeOf((*entry)->id) == type)
            return (*entry)->id;
    }
    return WindowId::Undefined;
}

std::string_view WindowsManager::Music() const
{
    for (auto entry = _stack.rbegin(); entry != _stack.rend(); ++entry) {
        if (auto music = TraitsOf(**entry).Music; !music.empty())
            return music;
    }
    return {};
}

bool WindowsManager::IsHudInView() const
{
    // With no window open, both this and `AllowsNews` are true.
    return std::ranges::all_of(_stack, [this](const auto& entry) { return TraitsOf(*entry).KeepsHud; });
}

bool WindowsManager::AllowsNews() const
{
    return std::ranges::none_of(_stack, [this](const auto& entry) { return TraitsOf(*entry).KeepsNewsAway; });
}

}
