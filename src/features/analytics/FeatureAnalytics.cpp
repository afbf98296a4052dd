/*
 * Subscribes to the events of tutorials, settings, the player's profile, rating and push
 * notifications, and turns them into analytics events. Most handlers just translate the data. The
 * profile is the exception: it is compared with the last one seen, which is kept between calls.
 */
#include "features/analytics/FeatureAnalytics.h"

#include "app/kit/PushNotificationsManager.h"
#include "engine/services/Notifications.h"
#include "features/analytics/BackOffice.h"
#include "game/ITutorials.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/settings/RateUsManager.h"

namespace Game {

void FeatureAnalytics::Initialize()
{
    Manager::Initialize();
    // Tutorials may be absent, and the other subscriptions work without them.
    if (_tutorials) {
        _tutorials->TUTORIAL_ANALYTICS_STEP.Add(
            this, [this](TutorialType tutorial, int32_t step, const std::string& name) {
                _backOffice->Send(TutorialEvent{.StepName = name,
                    .StepId = int64_t(tutorial) * 100 + step,
                    .StepCategory = NameOf(tutorial)});
            });
        _tutorials->LEGAL_PAGE_OPENED.Add(this, [this](const std::string& page) {
            // A page that doesn't end in "/terms" counts as the privacy policy.
            _backOffice->Send(
                BtnClickEvent{.Btn = page.ends_with("/terms") ? "TermsConditions" : "PrivacyPolicy"});
        });
    }
    _settings->CHANGED.Add(this, &FeatureAnalytics::OnSettingChanged);
    _players->PROFILE_CHANGED.Add(this, [this] {
        // The first profile only sets the base for comparison and isn't a change. Later ones are
        // sent if they differ from the one before.
        std::optional<PlayerInfo> before = std::exchange(_profile, _players->GetMyPlayerInfo());
        if (before && *before != *_profile)
            _backOffice->Send(
                UserprofileChangedEvent{.NewAvatar = _profile->Avatar, .NewName = _profile->Name});
    });
    _rateUs->RESULT.Add(this, [this](const RateUsResult& result) {
        _backOffice->Send(RateUsEvent{
            .Stars = result.Stars, .Native = result.NativeOpened, .Support = result.SupportOpened});
    });
    _push->INITIALIZED.Add(
        this, [this] { _backOffice->Send(PushStatusEvent{.System_os = Notifications::IsPermitted()}); });
}

void FeatureAnalytics::OnSettingChanged(Setting setting)
{
    // The language is a choice and not a switch, so its code goes into the text value and the flag
    // is simply true. The two notification settings aren't reported here.
    if (setting == Setting::Language)
        _backOffice->Send(SettingsChangedEvent{
            .Btn = int64_t(setting), .Value = true, .ValueStr = LanguageToIso6391(_settings->Language())});
    else if (setting != Setting::Notifications && setting != Setting::NightNotifications)
        _backOffice->Send(SettingsChangedEvent{.Btn = int64_t(setting), .Value = _settings->IsOn(setting)});
}

}
