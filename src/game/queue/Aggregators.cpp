/*
 * Picks the aggregator that collects the waiting windows of one kind. Kinds with a registered
 * maker get their own; the others get one that reads the windows from the queue manager.
 */
#include "game/queue/Aggregators.h"

#include "game/queue/PresentsAggregator.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "ui/windows/WindowId.h"

namespace Game {

namespace {

// Any other window waits here when its feature has announced it.
class AnnouncedAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const AnyWindowData& window : _queue->GetWindowsById(*ParseEnum<WindowId>(Settings().Window)))
            AddWindow(window);
    }

    Inject<WindowsQueueManager> _queue{this};
};

}

Aggregators::Aggregators()
{
    // Chests are registered here, while features add theirs through Add.
    Add<PresentsAggregator<ItemType::Chest>>(OpenChestRewardWindowData::Id());
}

std::shared_ptr<BaseAggregator> Aggregators::Make(WindowId window) const
{
    // A missing entry is a normal case and leads to AnnouncedAggregator.
    auto found = _makers.find(window);
    return found == _makers.end() ? _context->GetInjector().Create<AnnouncedAggregator>()
                                  : found->second(_context->GetInjector());
}

}
