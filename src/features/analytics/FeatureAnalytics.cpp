#include "features/analytics/FeatureAnalytics.h"

#include "app/kit/PushNotificationsManager.h"
#include "base/Find.h"
#include "engine/services/Notifications.h"
#include "features/analytics/BackOffice.h"
#include "features/friends/GameFriendsManager.h"
#include "features/missions/GameMissionsManager.h"
#include "game/ITutorials.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/settings/RateUsManager.h"

namespace Game {

using namespace Profile;

void FeatureAnalytics::Initialize()
{
    Manager::Initialize();
    if (_missions)
        _missions->CHANGE_MISSION_STATE.Add(this, &FeatureAnalytics::OnMission);
    if (_tutorials) {
        _tutorials->TUTORIAL_ANALYTICS_STEP.Add(
            this, [this](TutorialType tutorial, int32_t step, const std::string& name) {
                _backOffice->Send(TutorialEvent{.StepName = name,
                    .StepId = int64_t(tutorial) * 100 + step,
                    .StepCategory = NameOf(tutorial)});
            });
        _tutorials->LEGAL_PAGE_OPENED.Add(this, [this](const std::string& page) {
            _backOffice->Send(
                BtnClickEvent{.Btn = page.ends_with("/terms") ? "TermsConditions" : "PrivacyPolicy"});
        });
    }
    _settings->CHANGED.Add(this, &FeatureAnalytics::OnSettingChanged);
    _players->PROFILE_CHANGED.Add(this, [this] {
        std::optional<PlayerInfo> before = std::exchange(_profile, _players->GetMyPlayerInfo());
        if (before && *before != *_profile)
            _backOffice->Send(
                UserprofileChangedEvent{.NewAvatar = _profile->Avatar, .NewName = _profile->Name});
    });
    if (_friends)
        ListenToFriends();
    _rateUs->RESULT.Add(this, [this](const RateUsResult& result) {
        _backOffice->Send(RateUsEvent{
            .Stars = result.Stars, .Native = result.NativeOpened, .Support = result.SupportOpened});
    });
    _push->INITIALIZED.Add(
        this, [this] { _backOffice->Send(PushStatusEvent{.System_os = Notifications::IsPermitted()}); });
}

void FeatureAnalytics::ListenToFriends()
{
    auto tellFriends = [this](FriendOperationType operation, std::optional<int64_t> userId) {
        _backOffice->Send(FriendsStatusEvent{.FriendZandorraUID = userId,
            .Status = int64_t(operation),
            .Friends = std::max<int64_t>(_friends->FriendsCount(), 0)});
    };
    _friends->FRIENDS_CHANGED.Add(this, tellFriends);
    _facebook->FB_TRY_CONNECT.Add(
        this, [tellFriends](FriendOperationType placement) { tellFriends(placement, {}); });
    _friends->FRIENDS_FOR_ATTACK_REQUESTED.Add(this, [this](const std::string& openId, int64_t count) {
        _backOffice->Send(AttackDetailsEvent{
            .OpenID = openId, .FriendsAmount = count, .FBStatus = _facebook->IsLoggedIn()});
    });
}

// --- Tasks

int32_t GetTaskNumber(const MissionsState& missions, const DailyMissionState& mission)
{
    const auto& today = missions.DailyMissions;
    const auto* found = FindBy(today, &DailyMissionState::MissionKey, mission.MissionKey);
    return found ? int32_t(found - today.data()) + 1 : 0;
}

// The last step counts like all others, then comes the task's end.
void FeatureAnalytics::OnMission(const DailyMissionState& mission)
{
    if (mission.Completed && !mission.Rewarded)
        TellMission(mission, false);
    TellMission(mission, mission.Completed);
}

void FeatureAnalytics::TellMission(const DailyMissionState& mission, bool isCompleted)
{
    using enum DailyTaskStatus;
    const MissionsState& missions = *_missions->GetState();
    auto get = [&](size_t index) {
        return index < missions.DailyMissions.size() ? missions.DailyMissions[index] : DailyMissionState();
    };
    _backOffice->Send(DailyTasksEvent{.TaskType = int64_t(mission.ActionType),
        .TaskNumber = GetTaskNumber(missions, mission),
        .TargetAmount = mission.TargetAmount,
        .TaskType1 = int64_t(get(0).ActionType),
        .TargetAmount1 = get(0).TargetAmount,
        .TaskType2 = int64_t(get(1).ActionType),
        .TargetAmount2 = get(1).TargetAmount,
        .TaskType3 = int64_t(get(2).ActionType),
        .TargetAmount3 = get(2).TargetAmount,
        .PointsAmount = mission.ProgressCounter,
        .CheckpointPoints = missions.WeeklyScore,
        .Status = !isCompleted       ? InProgress
                  : mission.Rewarded ? Rewarded
                                     : Completed});
}

// --- Settings

void FeatureAnalytics::OnSettingChanged(Setting setting)
{
    if (setting == Setting::Language)
        _backOffice->Send(SettingsChangedEvent{
            .Btn = int64_t(setting), .Value = true, .ValueStr = LanguageToIso6391(_settings->Language())});
    else if (setting != Setting::Notifications && setting != Setting::NightNotifications)
        _backOffice->Send(SettingsChangedEvent{.Btn = int64_t(setting), .Value = _settings->IsOn(setting)});
}

}
