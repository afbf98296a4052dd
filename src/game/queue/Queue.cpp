/*
 * Installs the window queue's parts in the given context: window search, show history, collection
 * by trigger and the showing itself.
 */
#include "game/queue/Queue.h"

#include "game/queue/Aggregators.h"
#include "game/queue/QueueHistory.h"
#include "game/queue/WindowsQueueAggregator.h"
#include "game/queue/WindowsQueueManager.h"

namespace Game {

void InstallQueue(IContext& game)
{
    game.Install<Aggregators>();
    game.Install<QueueHistory>();
    game.Install<WindowsQueueAggregator>();
    game.Install<WindowsQueueManager>();
}

}
