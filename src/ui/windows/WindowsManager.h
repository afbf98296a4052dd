#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

class IAudioManager;
class PlayerModel;

// Opens, stacks and closes the game's windows:
//
//     _windows->Open(FriendRemovePopupData{.Friend = ada});
//     RateUsWindowData rating = co_await _windows->Ask(RateUsWindowData{}); // when it has closed
//
// A window is there when `Open` returns, and no longer counts as open when `Close` returns; nobody waits for
// its motions. Handlers and mediators may open and close windows as they like.
class WindowsManager : public Manager {
public:
    // An opening raises SHOW, then OPEN; a closing raises HIDE, then CLOSE.
    Event<WindowId> SHOW;
    Event<WindowId, const AnyWindowData&> OPEN; // `data.As<ShopData>()` is none for other windows
    Event<WindowId> HIDE;
    Event<WindowId> CLOSE;

    // While this window is open already, the new one never comes, and whoever waits for its chain goes on.
    template <std::derived_from<WindowData<>> Data> void Open(Data data)
    {
        Open(Data::Id(), std::make_shared<Data>(std::move(data)));
    }
    void Open(WindowId id, AnyWindowData data = {});

    // Opens the window, and answers its record as the window has left it.
    template <std::derived_from<WindowData<>> Data> Task<Data> Ask(Data question)
    {
        auto data = std::make_shared<Data>(std::move(question));
        Open(Data::Id(), data);
        co_await WhenClosed(*data);
        co_return *data;
    }

    // Ends when the window and all that it leads to have closed. If it is open already, it is shown anew
    // after that.
    Task<> ShowChain(AnyWindowData data);

    void Close(WindowId id);
    void CloseAll();

    // While the dice throw themselves, a window presses this button by itself. A bar that runs out says so.
    void PressInAutoPlay(const Ref<Button>& button) const;

    // The back key: closes the topmost window if it agrees.
    void SendEscapeClick();

    bool IsOpened(WindowId id) const { return Find(id) != nullptr; }
    WindowId OpenerOf(WindowId id) const; // the one that was the newest when it came
    int32_t TotalOpened() const { return static_cast<int32_t>(_stack.size()); }
    // The topmost window of its type.
    WindowId CurrentWindowId() const { return Topmost(WindowType::WINDOW); }
    WindowId CurrentPopupId() const { return Topmost(WindowType::POPUP); }

    // These two say what the open windows leave of the lobby.
    std::string_view Music() const; // of the latest that has one; empty: the lobby's own
    bool IsHudInView() const;
    bool AllowsNews() const;

private:
    struct Entry {
        WindowId id;
        AnyWindowData data;
        Ref<WindowView> view;
        Completion<> closed;
        bool isOpening = true;
        bool closesNext = false; // asked for while it was opening
    };

    std::shared_ptr<Entry> Find(WindowId id) const;
    Task<> WhenClosed(const WindowData<>& data) const;
    Ref<WindowView> MakeView(const Entry& entry);
    void GiveUp(std::shared_ptr<Entry> entry);
    static void FinishChain(WindowData<>& data);
    void Close(std::shared_ptr<Entry> entry);
    void ShowOneVeil();
    WindowId Topmost(WindowType type) const;
    const WindowTraits& TraitsOf(const Entry& entry) const { return _modules->TraitsOf(entry.id); }

    std::vector<std::shared_ptr<Entry>> _stack; // the topmost last

    Inject<IPrefabManager> _prefabs{this};
    Inject<ModuleManager> _modules{this};
    Inject<UILayers> _layers{this};
    Inject<IAudioManager> _audio{this};
    Inject<PlayerModel> _player{this};
};

}
