#pragma once

#include "app/audio/VibrationHelper.h"
#include "base/List.h"
#include "base/Record.h"
#include "framework/Manager.h"

#include <map>

namespace Game {

class SettingsManager;
class ZandorraManager;

ENUM(VibrationType, (ImpactLight), (ImpactMedium), (ImpactHeavy), (ImpactRigid), (ImpactSoft), (NotifyError),
    (NotifySuccess), (NotifyWarn), (SelChanged), (Pop), (Peek), (Nope));

RECORD(VibrationRemoteData, Record, (VibrationTrigger) Trigger, (VibrationType) Type);
RECORD(VibrationRemoteConfig, Record, (bool) DefaultValue, (List<VibrationRemoteData>) OverrideData);

// Lets the device vibrate if the player likes that. Designers may change what a moment feels like.
class VibrationManager : public Manager {
public:
    void Play(VibrationType type);
    // Plays it after `delay` seconds, or after those that the moment itself wants if they are more.
    void Play(VibrationTrigger trigger, double delay = 0);

protected:
    void Initialize() override;

private:
    void OnZandorraInited(bool isReady);

    Inject<SettingsManager> _settings{this};
    Inject<ZandorraManager> _zandorra{this};

    std::map<VibrationTrigger, VibrationType> _overrides;
};

}
