#pragma once

#include "base/Routine.h"
#include "framework/context/Inject.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Stands between a view, which only shows, and the managers. It is made for its view and goes with it, and so
// does all that it listens to, starts or waits for.
class BaseMediator : public Tracked, public Injectable, public RoutineHost {
public:
    ~BaseMediator() override { Vanish(); }

    // Whether the back key may close the window that it belongs to.
    virtual bool CanCloseByEscape() const { return true; }

protected:
    // The view, the window's record and all services are there; nothing is seen yet.
    virtual void Bind() = 0;

private:
    friend class ModuleContainer;
    virtual void Take(Component& view, const AnyWindowData& data) = 0;
};

// Serves a part of a window, of the HUD or of a list:
//
//     class ShieldsMediator : public Mediator<ShieldsView> {
//         void Bind() override { _shields->CHANGED.Add(this, &ShieldsMediator::Show); }
//         void Show() { _view->number->SetText(Format("{0}", _shields->Count())); }
//
//         Inject<ShieldsManager> _shields{this};
//     };
//     ...
//     modules.Add<ShieldsMediator>();
template <class TView> class Mediator : public BaseMediator {
public:
    using View = TView;

protected:
    Ref<View> _view;

    void Take(Component& view, const AnyWindowData&) override { _view = static_cast<View*>(&view); }
};

}
