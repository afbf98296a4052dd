#pragma once

#include "app/audio/VibrationManager.h"
#include "framework/actions/ActionBase.h"

namespace Game {

// As long as it runs, the moments of the game can be felt.
class LobbyVibrationAction : public ActionBase {
public:
    bool Do() override
    {
        VibrationHelper::OnTriggerPlay.Add(
            this, [this](VibrationTrigger trigger, double delay) { _vibration->Play(trigger, delay); });
        return false;
    }

private:
    Inject<VibrationManager> _vibration{this};
};

}
