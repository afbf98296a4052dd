#pragma once

#include "engine/ui/InputField.h"

namespace ZandorraSDK {

// A field for an e-mail address. Once the player has left it, its border tells whether this can be one.
class EmailInputField : public InputField {
public:
    bool IsTextValid() const;

    void RefreshLabel() override;
    void OnPause(bool isPaused) override;
};

}
