#pragma once

#include "devtools/cheats/CheatManager.h"
#include "game/items/Reward.h"
#include "sdk/remoteconfigs/JsonSchemaGenerator.h"
#include "ui/windows/WindowsManager.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class GameItemsManager;

// The shortcuts through one part of the game. They lie in a file of its own, which `DeveloperTools.cpp`
// names:
//
//     class GiftsCheats : public Cheats {
//         void Initialize() override
//         {
//             Cheats::Initialize();
//             AddWindow([this] { return GiftLetterWindowData{.Gift = {.FinishAt = After(hour)}}; });
//             AddConfig<GiftRemoteConfig>("reward_params");
//         }
//     };
class Cheats : public Manager {
public:
    virtual std::vector<Cheat> GetRows() { return {}; } // asked anew whenever the panel opens

protected:
    static constexpr double hour = 3600;

    void Initialize() override;

    // Lets the panel open a window with the record that `make` returns. That may be none, if there is nothing
    // to show.
    template <class Make> void AddWindow(Make make, CheatPlace place = CheatPlace::Everywhere)
    {
        using Data = typename decltype(std::optional(make()))::value_type;
        _panel->Openers[Data::Id()] = {place, [=, this] {
                                           if (std::optional data = make())
                                               _windows->Open(std::move(*data));
                                       }};
    }

    // Describes a remote configuration to those who write it.
    template <class Config> void AddConfig(const char* name)
    {
        _panel->Schemas[name] = [] { return JsonSchemaGenerator().GetSchema<Config>(); };
    }

    // Makes a row for the tab with the windows. The panel closes before `open` is called.
    Cheat OpenRow(std::string label, CheatPlace place, std::function<void()> open);

    Rewards Prizes() const; // only to be looked at: nothing of it is paid
    DateTime After(double seconds) const;

    Inject<CheatManager> _panel{this};
    Inject<GameItemsManager> _items{this};
    Inject<INtpTimer> _clock{this};
    Inject<WindowsManager> _windows{this};
};

// Calls `make` with the first thing, if there is one.
template <class Things, class Make>
auto OfFirst(const Things& things, const Make& make) -> std::optional<decltype(make(things[0]))>
{
    if (things.empty())
        return {};
    return make(things[0]);
}

}
