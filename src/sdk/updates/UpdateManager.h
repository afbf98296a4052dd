#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {

// Names one periodic task, for taking it away again.
struct UpdateTaskToken {
    uint32_t id = 0;
};

// What the kit's services do again and again while the game is played:
//
//     _updates->AddTask(this, 60, [this] { LoadFriends(); });
class UpdateManager final : public Manager {
public:
    // Runs the action at once, then each time so many seconds of real time have passed, as long as its owner
    // lives.
    UpdateTaskToken AddTask(const OwnerRef& owner, double interval, std::function<void()> action);
    void RemoveTask(UpdateTaskToken token);

    // While the game is in the background all tasks rest, and when it comes back they run at once.
    void SetBackgroundMode(bool isInBackground);

private:
    struct UpdateTask {
        uint32_t id;
        double interval;
        std::function<void()> action;
        Life owner;
    };

    Routine Run(std::shared_ptr<const UpdateTask> task);
    bool IsWanted(const std::shared_ptr<const UpdateTask>& task);

    std::vector<std::shared_ptr<const UpdateTask>> _tasks;
    uint32_t _lastId = 0;
    bool _isInBackground = false;
};

}
