/*
 * Wraps the engine's login services as login providers, built by the Make functions at the end.
 * Facebook, Apple and Google Play share one class: it signs out whoever was there, starts the
 * service if need be, logs in, and turns a refusal into a status through a function given to it.
 * Game Center has no login step here: it needs a player who is already logged in, and packs the
 * signed identity into a JSON text that takes the token's place. The status matters to
 * SocialLogins, which offers another try after NetworkError alone.
 */
#include "sdk/account/EngineLogins.h"

#include "base/Text.h"
#include "engine/services/Logins.h"
#include "sdk/account/GameCenterCredentials.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

namespace {

using enum SocialTokenResponseStatus;

class EngineLogin final : public Tracked, public ILoginProvider {
public:
    using StatusOf = SocialTokenResponseStatus (*)(int32_t errorCode);

    EngineLogin(LoginService& service, std::vector<std::string> permissions, StatusOf statusOf)
        : _service(service),
          _permissions(std::move(permissions)),
          _statusOf(statusOf)
    {}

    Task<SocialTokenResponse> LogIn() override
    {
        SignOut(); // or the one who played before would sign in again
        if (!_service.IsInitialized())
            co_await _service.Initialize();
        ServiceAnswer answer = co_await _service.LogIn(_permissions);
        if (answer.IsSuccess())
            co_return {.token = answer.text};
        // The service's own code goes along with the translated status, so that analytics can
        // still tell refusals apart that share a status.
        ZandorraDebug::LogError("ID", "a login service refuses with code {}: {}", answer.code, answer.text);
        co_return {.status = _statusOf(answer.code), .errorCode = answer.code};
    }

    void SignOut() override
    {
        if (_service.IsLoggedIn())
            _service.LogOut();
    }

private:
    // Held by reference, so the service must outlive the provider. Apple and Google Play logins
    // both use the device's service.
    LoginService& _service;
    std::vector<std::string> _permissions;
    StatusOf _statusOf;
};

class GameCenterLogin final : public Tracked, public ILoginProvider {
public:
    bool IsAvailable() const override { return Logins::Games().IsLoggedIn(); }

    Task<SocialTokenResponse> LogIn() override
    {
        // The queries below need a local player who is logged in, and who may have logged out
        // since the service was offered.
        if (!IsAvailable())
            co_return {.status = InternalSdkError};
        ServiceAnswer answer = co_await Logins::Games().Query("identity");
        auto signature = ReadSignature(answer);
        // A successful answer that can't be read ends here too, as SocialSdkError unless its code
        // is one of the two network codes.
        if (!signature)
            co_return {.status = IsNetworkError(answer.code) ? NetworkError : SocialSdkError,
                .errorCode = answer.code};

        GameCenterCredentials credentials{
            .displayName = Logins::Games().UserName(), .teamPlayerSignature = *signature};
        // The older signature is a mere addition: if it can't be had, the error is logged, the
        // field stays unset and the login still succeeds.
        if (auto older = ReadSignature(co_await Logins::Games().Query("identityDeprecated")))
            credentials.playerSignatureDeprecated = *older;
        co_return {.token = ToJson(credentials)};
    }

private:
    static bool IsNetworkError(int32_t code) { return code == -1005 || code == -1009; }

    // "method;player;key;signature;salt;time"
    static std::optional<GameCenterSignature> ReadSignature(const ServiceAnswer& answer)
    {
        // The first part, the method, isn't used. With five parts or fewer, or a time that is no
        // number, there is no timestamp and the whole answer counts as unreadable; the size is
        // tested first so that parts[5] exists.
        std::vector<std::string> parts = Split(answer.text, ";");
        auto timestamp = parts.size() < 6 ? std::nullopt : ParseNumber<uint64_t>(parts[5]);
        if (answer.IsSuccess() && timestamp)
            return GameCenterSignature{.playerId = parts[1],
                .publicKey = parts[2],
                .signature = parts[3],
                .salt = parts[4],
                .timestamp = *timestamp};
        ZandorraDebug::LogError(
            "ID", "GCIdentity error: {}", answer.IsSuccess() ? "unreadable" : answer.text);
        return {};
    }
};

}

std::shared_ptr<ILoginProvider> MakeFacebookLogin()
{
    // Any code but the cancelled one becomes NetworkError, so the player is asked whether to try
    // again.
    return std::make_shared<EngineLogin>(Logins::Network(),
        std::vector<std::string>{"public_profile", "email"},
        [](int32_t code) { return code == LoginService::cancelled ? Canceled : NetworkError; });
}

std::shared_ptr<ILoginProvider> MakeAppleLogin()
{
    // No code is told apart here, so no refusal leads to the question whether to try again.
    return std::make_shared<EngineLogin>(
        Logins::Device(), std::vector<std::string>{"email"}, [](int32_t) { return SocialSdkError; });
}

std::shared_ptr<ILoginProvider> MakeGooglePlayLogin()
{
    static constexpr int32_t networkError = 3;
    return std::make_shared<EngineLogin>(Logins::Device(), std::vector<std::string>(),
        [](int32_t code) { return code == networkError ? NetworkError : SocialSdkError; });
}

std::shared_ptr<ILoginProvider> MakeGameCenterLogin()
{
    return std::make_shared<GameCenterLogin>();
}

}
