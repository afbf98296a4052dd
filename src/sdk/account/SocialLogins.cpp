/*
 * Keeps the login providers by type, decides which are offered and in what order, and runs a login
 * with its retries. Initialize sets the platform's priority and adds the engine's providers that
 * fit it; the game can add, replace or reorder them afterwards. GetLinkToken drives LogIn, which
 * waits under the overlay and turns a provider's exception into a status.
 */
#include "sdk/account/SocialLogins.h"

#include "sdk/account/EngineLogins.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

// The order is also a filter for the engine's own logins. "google" and "huawei" have no provider
// from the engine, so they are offered only once one is added under that type.
static std::vector<std::string> PriorityOn(const PlatformSettings& platform)
{
    if (platform.platform == OsPlatform::Ios)
        return {"appleid", "gamecenter", "facebook", "google"};
    if (platform.store == Store::GooglePlay || platform.store == Store::GooglePlayGames)
        return {"google", "googleplay", "facebook"};
    if (platform.store == Store::HuaweiAppGalery)
        return {"huawei", "facebook"};
    return {"facebook"};
}

void SocialLogins::Initialize()
{
    Manager::Initialize();
    const struct {
        const char* type;
        bool isEnabled;
        std::shared_ptr<ILoginProvider> (*make)();
    } logins[] = {
        {"facebook", true, &MakeFacebookLogin},
        {"appleid", _settings->IsAppleAuthEnabled, &MakeAppleLogin},
        {"gamecenter", _settings->IsGameCenterAuthEnabled, &MakeGameCenterLogin},
        {"googleplay", _settings->IsGooglePlayAuthEnabled, &MakeGooglePlayLogin},
    };

    // Must come before the loop, which skips each login that the priority doesn't name: even when
    // enabled, "googleplay" isn't made on iOS.
    _priority = PriorityOn(_settings->GetPlatformSettings());
    for (const auto& login : logins) {
        if (login.isEnabled && std::ranges::find(_priority, login.type) != _priority.end())
            AddCustomLogin(login.type, login.make());
    }
}

void SocialLogins::AddCustomLogin(const std::string& serviceType, std::shared_ptr<ILoginProvider> provider)
{
    // A provider of the same type is replaced. A login that is running keeps the old one alive
    // through its own shared pointer.
    _providers.insert_or_assign(serviceType, std::move(provider));
}

void SocialLogins::OverrideLoginPriority(const std::vector<std::string>& serviceTypes)
{
    _priority.clear();
    for (const std::string& type : serviceTypes) {
        // A repeated type keeps its first place. Types without a provider may stand here; they are
        // passed over when the services are listed.
        if (std::ranges::find(_priority, type) == _priority.end())
            _priority.push_back(type);
    }
}

std::vector<std::string> SocialLogins::GetSupportedLoginServices() const
{
    std::vector<std::string> types = _priority;
    // Providers outside the priority follow in the map's alphabetical order. With the priority
    // "google", "facebook" and available providers for "appleid" and "facebook", the result is
    // "facebook", "appleid": the first has no provider, and the second "facebook" is dropped.
    for (const auto& [type, provider] : _providers)
        types.push_back(type);

    std::vector<std::string> supported;
    for (const std::string& type : types) {
        auto provider = _providers.find(type);
        bool isNew = std::ranges::find(supported, type) == supported.end();
        if (isNew && provider != _providers.end() && provider->second->IsAvailable())
            supported.push_back(type);
    }
    return supported;
}

Task<SocialTokenResponse> SocialLogins::GetLinkToken(std::string serviceType)
{
    // A type without a provider makes at() throw, so callers should take it from
    // GetSupportedLoginServices.
    std::shared_ptr<ILoginProvider> provider = _providers.at(serviceType);
    for (;;) {
        SocialTokenResponse response = co_await LogIn(provider);
        // The question is asked after NetworkError only; any other status, a cancel included, ends
        // the loop at once.
        if (response.status != SocialTokenResponseStatus::NetworkError || !co_await _overlay->AskToRetry())
            co_return response;
    }
}

Task<SocialTokenResponse> SocialLogins::LogIn(std::shared_ptr<ILoginProvider> provider)
{
    Task<SocialTokenResponse> login = provider->LogIn();
    // A tap ends the wait with Canceled, and whatever the login still brings is not looked at.
    if (!co_await _overlay->WaitUnlessTapped(login.Ended()))
        co_return {.status = SocialTokenResponseStatus::Canceled};
    // Result throws what the provider threw. It becomes InternalSdkError, which isn't retried.
    try {
        co_return login.Result();
    } catch (const std::exception& error) {
        ZandorraDebug::LogError("ID", "a login service fails: {}", error.what());
        co_return {.status = SocialTokenResponseStatus::InternalSdkError};
    }
}

void SocialLogins::SignOut(std::string_view serviceType)
{
    auto provider = _providers.find(serviceType);
    if (provider != _providers.end())
        provider->second->SignOut();
}

// Also of those that no account is linked to: the game may have asked for a login, to find friends.
void SocialLogins::SignOutOfOthers(std::string_view keptType)
{
    for (const auto& [type, provider] : _providers) {
        if (type != keptType)
            provider->SignOut();
    }
}

}
