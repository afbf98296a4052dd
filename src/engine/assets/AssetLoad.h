#pragma once

#include "base/Event.h"
#include "base/Task.h"

namespace Engine {

// A load that ends early in a later frame, also when it finds nothing or fails. Copies stand for the same
// load.
class AssetLoad {
public:
    AssetLoad() = default; // no load at all
    AssetLoad(std::string name, std::function<Ref<Tracked>()> load);

    bool IsValid() const { return _state != nullptr; }
    bool IsDone() const { return !_state || _state->task.IsDone(); }
    float Progress() const;
    Ref<Tracked> Asset() const { return _state ? _state->asset : nullptr; }
    template <class T> Ref<T> Asset() const { return dynamic_cast<T*>(Asset().Get()); }

    // Handlers that come too late are not called.
    Event<>& Completed() const;
    Task<> GetTask() const { return _state ? _state->task.GetTask() : Task<>(); }

    // Forgets the load; the asset stays.
    void Release() { _state = nullptr; }

    // For tests: how many frames longer than necessary loads take from now on.
    inline static int32_t latency = 0;

    // Called by the engine in each frame.
    static void FinishDue();
    static void Reset();

private:
    struct State {
        std::string name; // for the log
        std::function<Ref<Tracked>()> load;
        int64_t firstFrame, lastFrame;
        Ref<Tracked> asset;
        Event<> completed;
        Completion<> task;
    };
    std::shared_ptr<State> _state;
    inline static std::vector<std::shared_ptr<State>> _running;
};

}
