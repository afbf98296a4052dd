#include "framework/actions/ActionBase.h"

#include "base/Post.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/IContext.h"

namespace ZandorraSDK {

namespace {

// Keeps the first error until everyone has had their turn, so that nobody waits in vain.
class FirstError {
public:
    template <class Step> void Guard(Step step)
    {
        try {
            step();
        } catch (...) {
            if (!_error)
                _error = std::current_exception();
        }
    }
    void Rethrow()
    {
        if (_error)
            std::rethrow_exception(_error);
    }
    explicit operator bool() const { return _error != nullptr; }

private:
    std::exception_ptr _error;
};

}

void ActionBase::Begin(Ref<ActionManager> manager, Ref<IContext> context)
{
    auto keptAlive = shared_from_this();
    _actionManager = manager;
    _context = context;
    _isStarted = true;
    try {
        context->GetInjector().Inject(*this);
        if (_isDone) // before it began
            StartChildren();
        else if (Do())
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
    else if (!std::exchange(_isDone, true) && (_isStarted || _children.empty()))
        StartChildren();
}

void ActionBase::AddAction(std::shared_ptr<ActionBase> child)
{
    if (_isOver && !_actionManager) // called off before it began, or the game is over
        return;
    if (_isOver) {
        Console::Error(
            "[ActionBase][AddAction] An action that is over takes no more: the new one runs on its own.",
            "ActionBase");
        return AddNewQueue(std::move(child));
    }
    child->_parent = this;
    child->COMPLETE.Add(this, &ActionBase::OnChildComplete);
    _children.push_back(std::move(child));
    if (_isDone && _children.size() == 1)
        StartChildren();
}

void ActionBase::AddNewQueue(std::shared_ptr<ActionBase> action)
{
    _actionManager->AddAction(std::move(action));
}

// Starts one after another, up to the first that takes its time. Its end calls this again.
void ActionBase::StartChildren()
{
    if (std::exchange(_isStartingChildren, true)) // the call that is under way goes on with the next child
        return;
    auto keptAlive = shared_from_this();
    FirstError error;
    while (!_isOver && !_children.empty()) {
        auto next = _children.front();
        if (next->_isOver)
            _children.pop_front();
        else if (!next->_isStarted)
            error.Guard([&] { next->Begin(_actionManager, _context); });
        else
            break;
    }
    _isStartingChildren = false;
    if (_children.empty())
        error.Guard([&] { Finish(true); });
    error.Rethrow();
}

void ActionBase::OnChildComplete(bool isSuccess)
{
    if (!isSuccess)
        Finish(false);
    else if (_isDone && !_isOver)
        StartChildren();
}

void ActionBase::Finish(bool isSuccess)
{
    if (std::exchange(_isOver, true))
        return;
    auto keptAlive = shared_from_this();
    _isSuccess = isSuccess;

    FirstError error;
    for (auto& child : std::exchange(_children, {})) {
        if (child->_isStarted)
            error.Guard([&] { child->Complete(false); });
    }
    error.Guard([&] { isSuccess ? SuccessCompleteHandler() : CancelCompleteHandler(); });
    if (_actionManager)
        _actionManager->RemoveAction(*this);
    error.Guard([&] { COMPLETE.Invoke(isSuccess); });
    if (error && _parent) // a handler that threw may have stood before the parent's
        error.Guard([&] { _parent->OnChildComplete(isSuccess); });
    COMPLETE.Clear();
    error.Guard([&] { Leave(); });
    if (_end)
        _end->Set();
    error.Rethrow();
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
