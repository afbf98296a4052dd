#pragma once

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

    void Close() { _windows->Close(Data::Id); }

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
