#pragma once

#include "framework/context/IContext.h"

namespace Game {

using InstallFeature = void (*)(IContext& game);

// All that comes on top of the board game. Each can be missing: whoever deletes its folder and its line here has
// deleted all of it.
extern const std::vector<InstallFeature> allFeatures;

class FeaturesExtension final : public IExtension {
public:
    void Extend(IContext& game) override;
};

}
