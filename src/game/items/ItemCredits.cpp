/*
 * Keeps callbacks that give the player what was won, under rising ids, until Pay runs them. A
 * pause of the app and Dispose pay all that are left.
 */
#include "game/items/ItemCredits.h"

#include "engine/platform/App.h"
#include "framework/log/Log.h"

namespace Game {

void ItemCredits::Initialize()
{
    Manager::Initialize();
    App::PAUSE.Add(this, [this](bool isPaused) {
        if (isPaused)
            PayAll();
    });
}

ItemCredits::Id ItemCredits::Add(std::function<void()> credit, ItemDefinition item)
{
    _credits[++_last] = {std::move(credit), std::move(item)};
    return _last;
}

void ItemCredits::Pay(Id id)
{
    // The credit leaves the map before it runs, so it can't run twice, and PayAll comes to an end
    // even if one throws.
    if (auto credit = _credits.extract(id))
        credit.mapped().pay();
}

int64_t ItemCredits::CountOwed(const Item& item) const
{
    int64_t count = 0;
    // A credit that was added without an item has no template and counts as 0.
    for (const auto& [id, credit] : _credits)
        count += credit.item.Template && Match(credit.item.Template, item) ? credit.item.Amount : 0;
    return count;
}

void ItemCredits::PayAll()
{
    while (!_credits.empty()) {
        try {
            Pay(_credits.begin()->first);
        } catch (...) { // the others don't suffer for it
            Log::Exception(LogChannel::Inventory);
        }
    }
}

void ItemCredits::Dispose()
{
    PayAll();
    Manager::Dispose();
}

}
