#pragma once

#include "framework/context/IContext.h"

namespace ZandorraSDK {

// The whole kit. The game starts it when it is ready: `co_await _initializer->Init()`.
class KitExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
