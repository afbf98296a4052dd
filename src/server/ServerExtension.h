#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Installs the road to the services, which needs the kit.
class ServerExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
