#pragma once

#include "base/Enum.h"
#include "base/SecureRandom.h"

namespace Game {

class ModuleManager; // the header of each window names it

// `WindowId.h` lists all windows, so whoever includes it is compiled anew for each that is added. Whoever
// knows a window's record needs no more than this:
//
//     if (_windows->IsOpened(CityWindowData::Id()))
enum class WindowId : int32_t;
WindowId WindowNamed(std::string_view name); // throws if the list hasn't got it

ENUM(WindowType, (WINDOW), (POPUP));

constexpr WindowType TypeOf(WindowId id)
{
    return WindowType(int32_t(id) >> 24);
}

// A window's name in that list, as the argument of a template.
struct WindowName {
    template <size_t size> consteval WindowName(const char (&name)[size]) { std::ranges::copy(name, text); }

    char text[40] = {};
};

// The data with which a window is opened, and in which it brings its answer home. Each window has a record of
// its own, derived from the one that names it:
//
//     struct RateUsWindowData : WindowData<"RateUsWindow"> {
//         int32_t Stars = 0; // what the player gave
//     };
//
// `WindowData<>` is what all of them have in common. They stay plain, without constructors and virtual
// functions, so that openers can write `Open(FriendRemovePopupData{.Friend = ada})`.
template <WindowName name = ""> struct WindowData;

template <> struct WindowData<> {
    std::string OpenId = NewGuid(); // of this one opening, for purchases and analytics
    bool AutoShow = false;          // opened by the game, not by the player
    bool AutoStart = false;         // by a check of the windows queue

    // Called when the window and all that it leads to are over. A window that leads to another one hands it
    // on.
    std::function<void()> OnChainFinished;

    // The group of the queue that showed the window.
    std::string Group;
    std::optional<int64_t> GroupPriority, WindowPriority;
};

// What changes around a window while it is open. Its record says so:
//
//     static constexpr WindowTraits Traits{.Music = "mus_police"};
struct WindowTraits {
    std::string_view Music;     // in place of the lobby's
    bool KeepsHud = false;      // which can be seen and used above it
    bool KeepsNewsAway = false; // of what other players have done
};

template <WindowName name> struct WindowData : WindowData<> {
    static constexpr const char* Template = name.text; // of its view
    static WindowId Id() { return WindowNamed(Template); }
    static constexpr WindowTraits Traits{};
};

// The data of windows that only the game itself opens.
template <WindowName name> struct GameWindowData : WindowData<name> {
    GameWindowData() { this->AutoShow = true; }
};

// The record of any window, with its class.
class AnyWindowData {
public:
    AnyWindowData() : AnyWindowData(std::make_shared<WindowData<>>()) {}
    template <class Data>
    AnyWindowData(std::shared_ptr<Data> data) : _data(std::move(data)),
                                                _class(&typeid(Data))
    {
        if constexpr (requires { Data::Id(); })
            _id = Data::Id();
    }
    template <std::derived_from<WindowData<>> Data>
    AnyWindowData(Data data) : AnyWindowData(std::make_shared<Data>(std::move(data)))
    {}

    WindowId Id() const { return _id; }

    WindowData<>& operator*() const { return *_data; }
    WindowData<>* operator->() const { return _data.get(); }

    // None if it is of another class, even if that is derived from this one.
    template <class Data> std::shared_ptr<Data> As() const
    {
        return *_class == typeid(Data) ? std::static_pointer_cast<Data>(_data) : nullptr;
    }

private:
    std::shared_ptr<WindowData<>> _data;
    const std::type_info* _class;
    WindowId _id{};
};

}
