#pragma once

#include "base/Routine.h"
#include "framework/context/Inject.h"
#include "framework/events/OneListener.h"

#include <deque>

namespace ZandorraSDK {

class ActionManager;
class IContext;

// Something that happens over several frames. It does its own work first, then its children one after
// another, each with all of its own children. If one fails, the rest is dropped and the parent fails too.
//
// Work that waits is best written as a `Flow`.
class ActionBase : public Tracked,
                   public Injectable,
                   public RoutineHost,
                   public std::enable_shared_from_this<ActionBase> {
public:
    ~ActionBase() override { Vanish(); } // before its routines end

    // Raised once: true for success, false if it failed or was cancelled.
    OneListener<bool> COMPLETE;

    // Starts the action's own work, with all injected fields filled. True: it is done already. Else the
    // action calls Complete later.
    virtual bool Do() { return true; }

    // Ends the action's own work; false ends everything, running children included.
    void Complete(bool isSuccess);

    // Has its turn after the action's own work, which therefore can't wait for it, and after the children
    // that were added before. Once everything is over it runs on its own.
    void AddAction(std::shared_ptr<ActionBase> child);
    template <std::derived_from<ActionBase> Action, class... Args>
    std::shared_ptr<Action> AddAction(Args&&... args)
    {
        auto child = std::make_shared<Action>(std::forward<Args>(args)...);
        AddAction(child);
        return child;
    }
    void AddActions(const std::vector<std::shared_ptr<ActionBase>>& children)
    {
        for (const auto& child : children)
            AddAction(child);
    }

    bool IsDid() const { return _isStarted; }
    bool IsComplete() const { return _isOver; } // its children too
    bool IsSuccess() const { return _isSuccess; }

    template <class Action> int32_t GetCountUncompletedSubaction() const
    {
        return std::ranges::count_if(_children, [](const std::shared_ptr<ActionBase>& child) {
            return !child->IsComplete() && dynamic_cast<Action*>(child.get());
        });
    }

    // Ends with the action, however it ends.
    Task<> WaitForCompletion();

protected:
    // Starts an action that runs beside this one.
    void AddNewQueue(std::shared_ptr<ActionBase> action);

    virtual void SuccessCompleteHandler() {}
    virtual void CancelCompleteHandler() {}

    // The last call, for letting go of what the action holds. Its routines have ended.
    virtual void Dispose() {}

    Ref<ActionManager> _actionManager;
    Ref<IContext> _context;

private:
    friend class ActionManager;

    void Begin(Ref<ActionManager> manager, Ref<IContext> context);
    void StartChildren();
    void OnChildComplete(bool isSuccess);
    void Finish(bool isSuccess);
    void Abandon(); // ends it without a word
    void Leave();

    Ref<ActionBase> _parent;
    std::deque<std::shared_ptr<ActionBase>> _children; // those not over yet, the running one first
    std::optional<Completion<>> _end;                  // for those who wait
    bool _isStarted = false;
    bool _isStartingChildren = false;
    bool _isDone = false; // whether its own work is over
    bool _isOver = false;
    bool _isSuccess = true;
};

inline const std::type_info& TypeOf(const ActionBase& action)
{
    return typeid(action);
}

}
