#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Installs the windows, and what else all features use to show themselves. The scene brings its `AppView`
// itself.
class UIExtension : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
