#pragma once

#include "sdk/account/IZandorraIdService.h"
#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/account/ZandorraIdServer.h"
#include "sdk/start/KitService.h"

namespace ZandorraSDK {

class CoreService;
class CoreStorage;
class EventBase;
class FastOperations;
class INtpTimer;
class SocialLogins;
class UdpService;
class UpdateManager;
class ZandorraIdAnalytics;

// Knows who plays. The first start makes a guest; later the server may answer new tokens or another account,
// and EventBase tells everybody.
class ZandorraIdService final : public KitService, public IZandorraIdService {
public:
    Event<> ACCOUNT_DELETED; // as the player has asked, who goes on as a guest

    // Without a connection the game goes on with the account that lies on the device.
    Task<InitializerResult> Init() override;
    Task<InitializerResult> ReInit() override;
    bool IsInitialized() const { return _isInitialized; }

    // The server's answer to this start. After a failure it is asked again.
    Task<UserResponse> InitServer();

    // Asks what has changed on the server; false: it did not answer.
    Task<bool> Refresh();

    // Null until one is known.
    const Nested<Account>& GetAccount() const { return _storage->Data().account; }

    // Takes an answer over, and with it what else has to change: the device keeps all of it or nothing.
    using Change = std::function<void(ZandorraIdLocalData& data)>;
    void SetAccount(const UserResponseData& answer, const Change& change = {});

    // The same for the answer to a start, which may bring another player: the account was left on another
    // device, or is no more. Then its login services are left, too.
    void TakeStart(const UserResponseData& answer);
    // Whether the server has signed the player out and the game has yet to say so.
    bool IsSignedOut() const { return _storage->Data().isSignedOut; }
    void ForgetSignOut();

    // Takes over the account of a player who has signed in. No code has to be entered any more.
    void SwitchAccount(const UserResponseData& answer);

    // Changes what nobody needs to be told, unless another player has come since the answer was asked for.
    void EditAccount(int64_t userId, const std::function<void(Account& account)>& change);

    String Token() const override { return GetAccount()->token; }
    Secret JsonWebToken() const override { return GetAccount()->jsonWebToken; }
    String CountryCode() const override { return _countryCode; }
    int64_t GetAccountId() const override { return GetAccount()->id; }
    int64_t GetAccountInternalUserId() const override { return GetAccount()->internalUserId; }
    int32_t GetAccountCreateTimestamp() const override { return GetAccount()->createTimestamp; }
    int32_t GetAccountLoginTimestamp() const override { return GetAccount()->loginTimestamp.value_or(0); }
    int32_t GetAccountRegistrationPlatform() const override { return GetAccount()->registrationPlatform; }
    uint32_t GetAverageSessionTime() const override { return GetAccount()->averageSessionTime.value_or(0); }
    String GetTrafficType() const override
    {
        return GetAccount() ? GetAccount()->GetTrafficType() : String();
    }
    String GetMediaCampaign() const override { return GetAccount()->mediaCampaign; }
    String GetMediaSource() const override { return GetAccount()->mediaSource; }

protected:
    void Initialize() override;

private:
    Task<UserResponse> AskServer();
    Task<InitializerResult> InitWithFB(Secret facebookToken);
    void Announce(int64_t previousUserId);
    bool IsDeleted(const Account& account) const;
    void TakeOverMediaSource();

    void ResetTimerOnDeleteAccount();
    Routine FinishDeletion(double delay);

    Inject<ZandorraSettings> _settings{this};
    Inject<EventBase> _events{this};
    Inject<KitFiles> _files{this};
    Inject<INtpTimer> _clock{this};
    Inject<UdpService> _udp{this};
    Inject<UpdateManager> _updates{this};
    Inject<CoreService> _core{this};
    Inject<CoreStorage> _coreStorage{this};
    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<ZandorraIdServer> _server{this};
    Inject<ZandorraIdAnalytics> _analytics{this};
    Inject<FastOperations> _operations{this};
    Inject<SocialLogins> _logins{this};

    bool _isInitialized = false;
    String _countryCode;
    Task<UserResponse> _start;
    RoutineHandle _deletion;
};

}
