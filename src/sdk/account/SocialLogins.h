#pragma once

#include "base/Task.h"
#include "framework/Manager.h"
#include "sdk/account/SocialTokenResponse.h"

#include <map>

namespace ZandorraSDK {

class IAccountOverlay;
class ZandorraSettings;

// A service outside of the game with which players can sign in.
class ILoginProvider {
public:
    virtual ~ILoginProvider() = default;

    virtual Task<SocialTokenResponse> LogIn() = 0;
    virtual void SignOut() {}
    virtual bool IsAvailable() const { return true; }
};

// The login services by their types, as the account server knows them: "facebook", "google", "googleplay",
// "appleid", "gamecenter", "huawei". The engine brings some, the game may add others or replace them.
class SocialLogins final : public Manager {
public:
    void AddCustomLogin(const std::string& serviceType, std::shared_ptr<ILoginProvider> provider);
    void OverrideLoginPriority(const std::vector<std::string>& serviceTypes);
    std::vector<std::string> GetLoginPriority() const { return _priority; }

    // The login services that can be offered now, in the order in which they should be.
    std::vector<std::string> GetSupportedLoginServices() const;
    int32_t Count() const { return int32_t(_providers.size()); } // offered or not

    // Lets the player sign in, and try again when there was no connection.
    Task<SocialTokenResponse> GetLinkToken(std::string serviceType);
    void SignOut(std::string_view serviceType);
    void SignOutOfOthers(std::string_view keptType = {}); // for another player

protected:
    void Initialize() override;

private:
    Task<SocialTokenResponse> LogIn(std::shared_ptr<ILoginProvider> provider);

    Inject<ZandorraSettings> _settings{this};
    Inject<IAccountOverlay> _overlay{this};

    std::map<std::string, std::shared_ptr<ILoginProvider>, std::less<>> _providers;
    std::vector<std::string> _priority;
};

}
