/*
 * Puts off a load to a later frame and tells those who wait for it when it has ended. All copies
 * of an AssetLoad share one state, which the list of running loads also holds, so a load ends even
 * if everybody has released it.
 */
#include "engine/assets/AssetLoad.h"

#include "base/Console.h"
#include "base/Format.h"
#include "base/Time.h"

namespace Engine {

AssetLoad::AssetLoad(std::string name, std::function<Ref<Tracked>()> load) : _state(std::make_shared<State>())
{
    _state->name = std::move(name);
    _state->load = std::move(load);
    _state->firstFrame = Time::Frame();
    // Begun in frame 10 with a latency of 2, a load ends in frame 13; Progress answers a third in
    // frame 11.
    _state->lastFrame = _state->firstFrame + 1 + latency;
    _running.push_back(_state);
}

float AssetLoad::Progress() const
{
    if (IsDone())
        return 1;
    return static_cast<float>(Time::Frame() - _state->firstFrame) /
           static_cast<float>(_state->lastFrame - _state->firstFrame);
}

Event<>& AssetLoad::Completed() const
{
    if (!_state)
        throw MissingObject(typeid(AssetLoad));
    return _state->completed;
}

void AssetLoad::FinishDue()
{
    std::vector<std::shared_ptr<State>> due;
    std::erase_if(_running, [&](const auto& state) {
        if (state->lastFrame > Time::Frame())
            return false;
        due.push_back(state);
        return true;
    });
    // Runs on a list of its own, because a load or a handler may start further loads, which
    // changes `_running`.
    for (const auto& state : due) {
        try {
            state->asset = state->load();
        } catch (...) {
            Console::CaughtException(fmt::format("load of {}", state->name));
        }
        state->task.Set();
        state->completed.Invoke();
    }
}

void AssetLoad::Reset()
{
    _running.clear();
    latency = 0;
}

}
