/*
 * Adds each part to the list that CheatManager asks for rows, and gives the parts helpers for
 * window rows, sample prizes and times.
 */
#include "devtools/cheats/Cheats.h"

#include "game/items/GameItemsManager.h"
#include "sdk/time/INtpTimer.h"
#include "shared/Items.h"

namespace Game {

void Cheats::Initialize()
{
    Manager::Initialize();
    // A part that overrides Initialize has to call this one, or its rows never appear.
    _panel->Parts.push_back(this);
}

Cheat Cheats::OpenRow(std::string label, CheatPlace place, std::function<void()> open)
{
    return {CheatCategory::Windows, place, std::move(label), CheatButton{[=, this] {
                _panel->Close();
                open();
            }}};
}

Rewards Cheats::Prizes() const
{
    return _items->ToRewards({{DiceItem(), 100}, {MoneyItem(), 100'000}});
}

DateTime Cheats::After(double seconds) const
{
    return _clock->GetTime().dateTime + TimeSpan::FromSeconds(seconds);
}

}
