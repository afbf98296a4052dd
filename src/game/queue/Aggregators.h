#pragma once

#include "game/queue/BaseAggregator.h"

namespace Game {

// Knows the aggregator of each window that opens by itself. A feature adds those of its own windows when it
// is installed:
//
//     game.Get<Aggregators>()->Add<CalendarAggregator>(CalendarWindowData::Id());
class Aggregators : public Manager {
public:
    Aggregators();

    template <std::derived_from<BaseAggregator> Aggregator> void Add(WindowId window)
    {
        _makers[window] = [](Injector& injector) -> std::shared_ptr<BaseAggregator> {
            return injector.Create<Aggregator>();
        };
    }

    std::shared_ptr<BaseAggregator> Make(WindowId window) const;

private:
    std::map<WindowId, std::shared_ptr<BaseAggregator> (*)(Injector& injector)> _makers;

    Inject<IContext> _context{this};
};

}
