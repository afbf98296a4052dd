#pragma once

#include "base/Ref.h"

namespace ZandorraSDK {

// Stands between a view and the managers. It outlives its views and has one at a time.
template <class View> class IMediator {
public:
    virtual ~IMediator() = default;

    Ref<View> Target;

    virtual void Mediate() = 0;   // the target is there
    virtual void UnMediate() = 0; // it is about to go
};

// Hears when its view comes to sight and goes, which may happen many times between the two above.
template <class View> class IHUDMediator : public IMediator<View> {
public:
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// The mediator of a window gets its view before the window opens.
template <class View> class IWindowMediator : public IMediator<View> {
public:
    virtual void InvokeMediated() = 0; // the target is there and may be shown
};

}
