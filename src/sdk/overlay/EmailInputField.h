#pragma once

#include "engine/ui/InputField.h"

namespace ZandorraSDK {

// Its border tells, once the player has left it, whether this can be an address.
class EmailInputField : public InputField {
public:
    bool IsTextValid() const;

    void RefreshLabel() override;
    void OnPause(bool isPaused) override;
};

}
