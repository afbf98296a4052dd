#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The whole road to the services, after the kit.
class ServerExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
