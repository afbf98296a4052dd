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

ItemCredits::Id ItemCredits::Add(std::function<void()> credit)
{
    _credits[++_last] = std::move(credit);
    return _last;
}

void ItemCredits::Pay(Id id)
{
    if (auto credit = _credits.extract(id))
        credit.mapped()();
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
