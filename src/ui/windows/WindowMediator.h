#pragma once

#include "base/Waits.h"
#include "framework/actions/ActionBase.h"
#include "ui/windows/Mediator.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Serves the view of a window. View, mediator and template share one source; its header holds what openers
// need: the record, and the function that adds the window.
template <class TView, std::derived_from<WindowData<>> TData> class WindowMediator : public Mediator<TView> {
public:
    using Data = TData;

protected:
    std::shared_ptr<Data> _data; // the opener's own, or a new one if it brought none

    void Close() { _windows->Close(Data::Id()); }

    // Closes an explanation together with the window over which it was opened. For `Bind`.
    void CloseWithOpener()
    {
        _windows->CLOSE.Add(this, [this, opener = _windows->OpenerOf(Data::Id())](WindowId id) {
            if (id == opener)
                Close();
        });
    }

    // Closes it and shows the next one, for which whoever waits for all that follows will wait, too.
    template <std::derived_from<WindowData<>> Next> void LeadTo(Next next)
    {
        next.OnChainFinished = std::exchange(_data->OnChainFinished, nullptr);
        Close();
        _windows->ShowChain(std::move(next));
    }

    // Lets whoever waits for all that follows the window wait for this action or task. The action mustn't
    // have begun. The window may stay open meanwhile.
    void HandChainTo(ActionBase& next)
    {
        if (auto finish = std::exchange(_data->OnChainFinished, nullptr))
            next.COMPLETE.Add(_windows.Get(), [finish](bool) { finish(); });
    }
    void HandChainTo(Task<> next)
    {
        if (auto finish = std::exchange(_data->OnChainFinished, nullptr))
            Spawn([next, finish, windows = Ref(_windows.Get())]() -> Task<> {
                co_await During(windows, next.Ended());
                finish();
            });
    }

    Inject<WindowsManager> _windows{this};

private:
    void Take(Component& view, const AnyWindowData& data) override
    {
        Mediator<TView>::Take(view, data);
        _data = data.As<Data>();
        if (!_data)
            _data = std::make_shared<Data>();
    }
};

}
