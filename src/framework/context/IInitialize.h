#pragma once

#include "base/Routine.h"
#include "framework/context/Inject.h"
#include "framework/events/OneListener.h"

namespace ZandorraSDK {

class IContext;

// The context initialises these objects once, in the order of installing, and disposes of them in the reverse
// order. Work that takes several frames is best a routine, `Start(Refresh())`, which ends with its object.
class IInitialize : public Tracked, public Injectable, public RoutineHost {
public:
    // True only after Initialize has returned.
    bool Initialized() const { return _isInitialized; }

    // The last call before the object goes, while all others are still there. They may be disposed already.
    // Its routines have ended.
    virtual void Dispose() {}

protected:
    // The injected fields are filled. Overrides call their base first; nobody else calls this.
    virtual void Initialize();

    OneListener<> INITIALIZE; // once, when all overrides are through

private:
    friend class Context;
    void InitializeObject();
    void DisposeObject();

    bool _isInitialized = false;
    bool _isInitializing = false;
};

// Sets other installed objects up, before the first of them is initialised.
class IConfigurable {
public:
    virtual ~IConfigurable() = default;
    virtual void Config(IContext& context) = 0;
};

// An installed object that is shown whatever is installed with it or later.
class IProcessor {
public:
    virtual ~IProcessor() = default;
    virtual void Setup(Tracked& object) {}     // before the first of them is configured
    virtual void Process(Tracked& object) = 0; // when all are initialised
};

}
