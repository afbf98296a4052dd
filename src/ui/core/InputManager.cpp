/*
 * Decides whether the player's input counts, and reports touches that do. The wish from SetActive
 * and the number of locks are stored separately, and Apply joins them: with two locks, input stays
 * off even if it is wanted.
 */
#include "ui/core/InputManager.h"

#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"

namespace Game {

void InputManager::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &InputManager::OnTick);
}

bool InputManager::IsActive() const
{
    Ref<EventSystem> events = EventSystem::Current();
    return events && events->IsEnabled();
}

void InputManager::SetActive(bool isActive)
{
    Log::Info(LogChannel::Game, "Set input active: {}", isActive ? "True" : "False");
    _isActive = isActive;
    Apply();
}

void InputManager::SetLocks(int32_t count)
{
    _locks = count;
    Apply();
}

void InputManager::Apply()
{
    if (Ref<EventSystem> events = EventSystem::Current())
        events->SetEnabled(_isActive && _locks == 0);
}

void InputManager::OnTick()
{
    // A second finger is not reported while the first one is down, because there are two touches
    // then.
    if (Input::PrimaryPointer().wentDown && Input::Touches().size() <= 1 && IsActive())
        ON_INPUT_TOUCH_BY_VIEW.Invoke();
}

}
