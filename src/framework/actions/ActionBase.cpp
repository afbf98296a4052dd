#include "framework/actions/ActionBase.h"

#include "base/Post.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/IContext.h"

namespace ZandorraSDK {

void ActionBase::Begin(Ref<ActionManager> manager, Ref<IContext> context)
{
    auto keptAlive = shared_from_this();
    _actionManager = manager;
    _context = context;
    _isStarted = true;
    try {
        context->GetInjector().Inject(*this);
        if (Do())
            Complete(true);
    } catch (...) {
        Complete(false); // nobody shall wait for it
        throw;
    }
}

void ActionBase::Complete(bool isSuccess)
{
    if (!isSuccess)
        Finish(false);
    else if (!std::exchange(_isDone, true))
        StartNextChild();
}

void ActionBase::AddAction(std::shared_ptr<ActionBase> child)
{
    if (_isOver) {
        Console::Error(
            "[ActionBase][AddAction] Не можна додати під-екшн в екшн який вже виконався.", "ActionBase");
        return AddNewQueue(std::move(child));
    }
    child->_parent = this;
    child->COMPLETE.Add(this, &ActionBase::OnChildComplete);
    _children.push_back(std::move(child));
    if (_isDone && _children.size() == 1)
        StartNextChild();
}

void ActionBase::AddNewQueue(std::shared_ptr<ActionBase> action)
{
    _actionManager->AddAction(std::move(action));
}

void ActionBase::StartNextChild()
{
    while (!_children.empty() && _children.front()->_isOver)
        _children.erase(_children.begin());
    if (_children.empty())
        return Finish(true);

    auto next = _children.front();
    if (!next->_isStarted)
        next->Begin(_actionManager, _context);
}

void ActionBase::OnChildComplete(bool isSuccess)
{
    if (!isSuccess)
        Finish(false);
    else if (_isDone && !_isOver)
        StartNextChild();
}

void ActionBase::Finish(bool isSuccess)
{
    if (std::exchange(_isOver, true))
        return;
    auto keptAlive = shared_from_this();
    _isSuccess = isSuccess;

    // The first error reaches the caller, but only when everyone has been told: nobody shall wait in vain.
    std::exception_ptr error;
    auto attempt = [&error](auto step) {
        try {
            step();
        } catch (...) {
            if (!error)
                error = std::current_exception();
        }
    };
    for (auto& child : std::exchange(_children, {})) {
        if (child->_isStarted)
            attempt([&] { child->Complete(false); });
    }
    attempt([&] { isSuccess ? SuccessCompleteHandler() : CancelCompleteHandler(); });
    if (_actionManager)
        _actionManager->RemoveAction(*this);
    attempt([&] { COMPLETE.Invoke(isSuccess); });
    if (error && _parent) // a handler that threw may have stood before the parent's
        attempt([&] { _parent->OnChildComplete(isSuccess); });
    COMPLETE.Clear();
    attempt([&] { Leave(); });
    if (_end)
        _end->Set();
    if (error)
        std::rethrow_exception(error);
}

void ActionBase::Abandon()
{
    if (std::exchange(_isOver, true))
        return;
    for (auto& child : std::exchange(_children, {})) {
        if (child->_isStarted)
            child->Abandon();
    }
    Leave();
    _end.reset();
}

// Whoever ended it may be one of its own methods or routines, so it is freed only when they have returned.
void ActionBase::Leave()
{
    Post([kept = shared_from_this()] {});
    StopAll();
    Dispose();
    Vanish();
}

Task<> ActionBase::WaitForCompletion()
{
    if (_isOver)
        return {};
    if (!_end)
        _end.emplace();
    return _end->GetTask();
}

}
