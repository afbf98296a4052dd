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

// The mediator of a window gets its view before the window opens.
template <class View> class IWindowMediator : public IMediator<View> {
public:
    virtual void InvokeMediated() = 0; // the target is there and may be shown
};

}
