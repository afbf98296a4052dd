#pragma once

#include "framework/context/IInitialize.h"

namespace ZandorraSDK {

// Base of the services that the game is made of.
class Manager : public IInitialize {
public:
    bool Enabled() const { return _isEnabled; }

protected:
    void SetEnabled(bool isEnabled) { _isEnabled = isEnabled; }

private:
    bool _isEnabled = true;
};

}
