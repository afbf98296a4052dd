#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The managers of the turn and of what it pays, after the application's own.
class BoardExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
