#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Windows, and what else every feature shows itself with. The scene's AppView is installed beside it.
class UIExtension : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
