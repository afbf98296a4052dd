/*
 * Installs the timer, task, prefab and state extensions during construction, so they are in place
 * before the game adds its own services.
 */
#include "framework/GameContext.h"

#include "framework/application/TimerManager.h"
#include "framework/states/StateDispatcher.h"
#include "framework/tasks/TaskScheduler.h"
#include "framework/views/PrefabManager.h"

namespace ZandorraSDK {

GameContext::GameContext(Ref<IContext> parent) : Context(parent)
{
    Install<TimerExtension>();
    Install<TaskExtension>();
    Install<PrefabManagerExtension>();
    Install<StateExtensions>();
}

}
