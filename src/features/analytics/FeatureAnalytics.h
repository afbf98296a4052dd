#pragma once

#include "app/settings/SettingsManager.h"
#include "server/Opponents.h"
#include "shared/profile/Missions.h"

namespace Game {

class BackOffice;
class FacebookManager;
class GameFriendsManager;
class GameMissionsManager;
class ITutorials;
class PlayerInfoManager;
class PushNotificationsManager;
class RateUsManager;

// Reports what features announce by events of their own, such as settings, tasks and friends.
class FeatureAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void ListenToFriends();
    void OnMission(const Profile::DailyMissionState& mission);
    void TellMission(const Profile::DailyMissionState& mission, bool isCompleted);
    void OnSettingChanged(Setting setting);

    std::optional<PlayerInfo> _profile; // none until a service has told it

    Inject<BackOffice> _backOffice{this};
    Inject<FacebookManager> _facebook{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<GameMissionsManager> _missions{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SettingsManager> _settings{this};
    Inject<ITutorials> _tutorials{this};
};

// The mission's number among today's tasks, from 1. 0 for any other mission.
int32_t GetTaskNumber(const Profile::MissionsState& missions, const Profile::DailyMissionState& mission);

}
