#pragma once

#include "sdk/account/Account.h"
#include "sdk/requests/Requester.h"

namespace ZandorraSDK {

class CoreStorage;
class Localization;
class ZandorraIdLocalStorage;
class ZandorraSettings;

// What a player has proved at a service that no account is linked to yet. Signing in by e-mail with it links
// the two.
struct AuthLinkToken {
    String serviceType;
    Secret value;
};

// An account, as the server answers it.
struct UserResponseData : Account {
    bool cached = false;  // only the tokens are new
    Secret continueToken; // in place of the account's token: what is still to be confirmed by `Continue`
    Secret linkToken;     // in place of both: no account is linked to the service
    Secret recoveryToken; // of the account that was left
    String countryCode;

    FIELDS(Account, FIELD(cached, "c"), FIELD(continueToken, "ctk"), FIELD(linkToken, "ltk"),
        FIELD(recoveryToken, "rtk"), FIELD(countryCode, "geo"))
};
using UserResponse = ServerResponse<UserResponseData>;

// An e-mail with a code is on its way.
struct AuthResponseData : Record {
    String requestId;
    uint32_t resendTime = 0; // in seconds, until another one may be asked for; 0: the usual time

    FIELDS(Record, FIELD(requestId, "req"), FIELD(resendTime, "resend"))
};

struct DeleteAccountData : DestroyAccountData {
    std::optional<int32_t> codeId; // to be confirmed with a code from an e-mail

    FIELDS(DestroyAccountData, FIELD(codeId, "code"))
};

struct SaveSessionResponseData : Record {
    int64_t internalUserId = 0;
    uint32_t averageSessionTime = 0;

    FIELDS(Record, FIELD(internalUserId, "uid"), FIELD(averageSessionTime, "ses"))
};

// The account server's endpoints. Whoever asks takes the answer over; here it changes nothing. Most speak for
// the current account.
class ZandorraIdServer final : public Manager {
public:
    // Gets the player's account, or a new guest's.
    Task<UserResponse> Init(AccountDetail detail);
    Task<UserResponse> GetMyUser(const Secret& token, AccountDetail detail);
    Task<UserResponse> AuthBySharedToken(const Secret& sharedToken);
    Task<UserResponse> LogOut(bool logOutFromAllDevices = false); // the answer is a guest's account

    // Signs in by e-mail. The previous account is the one that the player comes from. With two steps the
    // server leaves what would change it to `Continue`.
    Task<ServerResponse<AuthResponseData>> Auth(
        const String& email, const Secret& linkToken, const Secret& previousToken);
    Task<ServerResponse<Json>> ResendCode(const String& requestId);
    Task<UserResponse> SubmitCode(const String& requestId, uint32_t code, bool useTwoStepRegistration);
    Task<UserResponse> Continue(const Secret& continueToken);

    // Signs in with what a login service has given. Throws for a type that the server does not know.
    Task<UserResponse> AuthService(std::string_view serviceType, const Secret& serviceToken,
        const Secret& previousToken, bool useTwoStepRegistration);
    Task<ServerResponse<UserServiceData>> LinkService(
        std::string_view serviceType, const Secret& serviceToken);
    Task<ServerResponse<Json>> UnlinkService(const UserServiceData& service);

    Task<ServerResponse<DeleteAccountData>> DeleteAccount(bool isFullDelete);
    Task<ServerResponse<DestroyAccountData>> ConfirmDeleteAccount(int32_t codeId, uint32_t code);
    Task<ServerResponse<Json>> CancelDeleteAccount();

    // Tells how long the token's player has played, who may have left since.
    Task<ServerResponse<SaveSessionResponseData>> SaveSession(
        const Secret& token, uint32_t time, uint32_t count);

private:
    const Secret& Token() const;
    KitServer Server(const Secret& token) const;
    KitServer Server() const { return Server(Token()); }
    template <class Request> Request FromClient(Request request) const;

    Inject<ZandorraSettings> _settings{this};
    Inject<CoreStorage> _core{this};
    Inject<Localization> _texts{this};
    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<Requester> _requester{this};
};

}
