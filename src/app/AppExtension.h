#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What every feature uses. It stands on the kit and on the road to the services.
class AppExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
