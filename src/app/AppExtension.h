#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Installs what every feature uses. The kit and the road to the services must be there before.
class AppExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
