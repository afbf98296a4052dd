#pragma once

#include "app/settings/SettingsManager.h"
#include "server/Opponents.h"

namespace Game {

class BackOffice;
class ITutorials;
class PlayerInfoManager;
class PushNotificationsManager;
class RateUsManager;

// Reports what features announce by events of their own, such as settings and tutorials.
class FeatureAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnSettingChanged(Setting setting);

    std::optional<PlayerInfo> _profile; // none until a service has told it

    Inject<BackOffice> _backOffice{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SettingsManager> _settings{this};
    Inject<ITutorials> _tutorials{this};
};

}
