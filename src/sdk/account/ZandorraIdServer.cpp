/*
 * Turns each account operation into a request to the account server and vets what comes back. A
 * method fills a request record, whose FIELDS set the short names used in the request, and posts
 * it with the headers that Server builds from a token. Answers with an account pass through Check
 * or CheckRegistered, and some others through Expect; these turn a success that can't be used into
 * a ParseError, so callers need to look at IsError alone. The current token and user id are read
 * from the local storage at the time of the call, which is why the storage has to be loaded
 * before.
 */
#include "sdk/account/ZandorraIdServer.h"

#include "sdk/account/GameCenterCredentials.h"
#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/texts/Localization.h"

namespace ZandorraSDK {

namespace {

// FromClient and LogOut cut the language to this length; a shorter one goes out as it is.
constexpr size_t longestLanguage = 16;

// A request that also tells the game, the device and the player's language.
template <class Base> struct ClientRequestData : Base {
    int16_t applicationId = 0;
    uint8_t platformId = 0;
    String locale;
    int32_t storeId = 0;

    FIELDS(Base, FIELD(applicationId, "app"), FIELD(platformId, "p"),
        FIELD(locale, "locale", leftOutWhenNull), FIELD(storeId, "s"))
};

struct InitRequestData : ClientRequestData<Record> {
    String deviceId;
    String advertisingId;
    Secret token;
    bool forceReturn = false;

    FIELDS(ClientRequestData<Record>, FIELD(deviceId, "id"), FIELD(advertisingId, "adid", leftOutWhenNull),
        FIELD(token, "tk", leftOutWhenNull), FIELD(forceReturn, "f"))
};

struct AuthRequestData : ClientRequestData<Record> {
    String email;
    Secret token;
    Secret linkToken;

    FIELDS(ClientRequestData<Record>, FIELD(email), FIELD(token, "tk", leftOutWhenNull),
        FIELD(linkToken, "ltk", leftOutWhenNull))
};

struct SubmitCodeRequestData : Record {
    String requestId;
    uint32_t code = 0;
    bool useTwoStepRegistration = false;

    FIELDS(
        Record, FIELD(requestId, "req"), FIELD(code), FIELD(useTwoStepRegistration, "step", leftOutWhenZero))
};

// The token of a login service stands in the field that belongs to that service.
struct ServiceRequestData : Record {
    // Unset and set to a null Secret are two different things here: unset leaves `tk` out of the
    // request, while a null Secret is sent as a null. AuthService relies on the difference.
    std::optional<Secret> token; // of the player's account so far
    Secret facebookToken;
    Secret code;
    Secret idToken;
    String displayName;
    Nested<GameCenterSignature> teamPlayerSignature;
    Nested<GameCenterSignature> playerSignatureDeprecated;

    FIELDS(Record, FIELD(token, "tk", leftOutWhenNull), FIELD(facebookToken, "fb", leftOutWhenNull),
        FIELD(code, "code", leftOutWhenNull), FIELD(idToken, "idt", leftOutWhenNull),
        FIELD(displayName, "name", leftOutWhenNull), FIELD(teamPlayerSignature, "tid", leftOutWhenNull),
        FIELD(playerSignatureDeprecated, "pid", leftOutWhenNull))
};

// Signing in sends the service's fields together with the client's, while LinkService sends a bare
// ServiceRequestData. Prove takes the common base by reference and so fills either.
struct ServiceAuthRequestData : ClientRequestData<ServiceRequestData> {
    bool useTwoStepRegistration = false;

    FIELDS(ClientRequestData<ServiceRequestData>, FIELD(useTwoStepRegistration, "step", leftOutWhenZero))
};

RECORD(UserRequestData, Record, (Secret) tk, (bool) f);
RECORD(SharedAuthRequestData, Record, (int16_t) app, (uint8_t) p, (Secret) tk);
RECORD(ResendCodeRequestData, Record, (String) req);
RECORD(ContinueRequestData, Record, (Secret) ctk);
RECORD(UnlinkServiceRequestData, Record, (Secret) tk, (String) id, (String) type);
RECORD(SaveSessionRequestData, Record, (Secret) tk, (uint32_t) time, (uint32_t) count);
RECORD(DeleteAccountRequestData, Record, (bool) full);
// Here `req` is the number that DeleteAccount answered as codeId, not the text id that Auth gives
// for signing in.
RECORD(ConfirmDeleteAccountRequestData, Record, (int32_t) req, (uint32_t) code);

struct LogOutRequestData : Record {
    Secret token;
    bool logOutFromAllDevices = false;
    String deviceId;
    String advertisingId;
    String locale;

    FIELDS(Record, FIELD(token, "tk"), FIELD(logOutFromAllDevices, "all", leftOutWhenZero),
        FIELD(deviceId, "id"), FIELD(advertisingId, "adid", leftOutWhenNull),
        FIELD(locale, "locale", leftOutWhenNull))
};

struct ServiceRoute {
    std::string_view type;
    std::string path; // for signing in; that for linking has "-link" behind it
    // Null for a service whose proof is more than one value; Prove then reads the token as JSON.
    Secret ServiceRequestData::* field;
};

// The table is static, so the reference stays valid after the return. AuthService and LinkService
// are plain functions and not coroutines, so the exception for an unknown type leaves them at the
// call itself, before a request is made, and not when the task is awaited.
const ServiceRoute& RouteOf(std::string_view serviceType)
{
    using Data = ServiceRequestData;
    static const ServiceRoute routes[] = {
        {"facebook", "v1/facebook", &Data::facebookToken},
        {"appleid", "v1/apple", &Data::code},
        {"google", "v1/google", &Data::code},
        {"googleplay", "v1/googleplay", &Data::code},
        {"huawei", "v1/huawei", &Data::idToken},
        {"gamecenter", "v1/gamecenter", nullptr},
    };
    auto route = std::ranges::find(routes, serviceType, &ServiceRoute::type);
    if (route == std::end(routes))
        throw std::invalid_argument(
            fmt::format("Authentication is not implemented for service type {}", serviceType));
    return *route;
}

void Prove(ServiceRequestData& request, const ServiceRoute& route, const Secret& serviceToken)
{
    if (route.field) {
        request.*route.field = serviceToken;
        return;
    }
    // Game Center's token is a JSON text that holds the name and the signatures, and each goes
    // into a field of its own.
    auto credentials = FromJson<GameCenterCredentials>(serviceToken);
    request.displayName = credentials.displayName;
    request.teamPlayerSignature = credentials.teamPlayerSignature;
    request.playerSignatureDeprecated = credentials.playerSignatureDeprecated;
}

// Makes an error of a success that lacks what was asked for.
template <class T, class Field>
Task<ServerResponse<T>> Expect(Field T::* field, Task<ServerResponse<T>> request)
{
    ServerResponse<T> response = co_await std::move(request);
    // Field() is the default value of the field's type. A missing requestId is thus an error, and
    // so is a deleteDate that is not set. A response that already is an error keeps its own type.
    if (!response.IsError() && response.data.*field == Field())
        response.errorType = ServerResponseErrorType::ParseError;
    co_return response;
}

// Whether a header can take the token. It can't with a line break in it, and no request would ever be sent
// again.
bool CanTravel(const Secret& token)
{
    // The length is given because a view made from the bare literal would end before the zero
    // character, and that one would no longer be looked for.
    constexpr std::string_view breaks("\r\n\0", 3);
    return token.find_first_of(breaks) == token.npos;
}

// An answer that names no account must not take the place of one, nor must the tokens of another player than
// the one whose record the device has.
bool IsUsable(const UserResponseData& data, int64_t cachedUserId)
{
    if (!CanTravel(data.token) || !CanTravel(data.jsonWebToken) || !CanTravel(data.recoveryToken))
        return false;
    // Without an account's token the answer is still of use if it leads on: to `Continue` with a
    // continueToken, or to signing in by e-mail with a linkToken.
    if (data.token.empty())
        return !data.continueToken.empty() || !data.linkToken.empty();
    // A cached answer brings tokens for the record that the device has, so the ids must match.
    // With 42 on the device, a cached answer for 42 passes and one for 43 doesn't; a full answer
    // for 43 passes, since it replaces the record.
    return data.internalUserId && (!data.cached || data.internalUserId == cachedUserId);
}

Task<UserResponse> Check(Task<UserResponse> request, int64_t cachedUserId = 0)
{
    UserResponse response = co_await std::move(request);
    // A cached answer may leave out the id, and then it is taken to mean the player on the device:
    // with cachedUserId 42, an id of 0 becomes 42. With the default cachedUserId of 0 it stays 0,
    // and IsUsable refuses an account without an id.
    if (response.data.cached && response.data.internalUserId == 0)
        response.data.internalUserId = cachedUserId;
    if (!response.IsError() && !IsUsable(response.data, cachedUserId))
        response.errorType = ServerResponseErrorType::ParseError;
    co_return response;
}

// Marks the account as registered. Where only registered accounts can be the answer, the server doesn't say
// so.
Task<UserResponse> CheckRegistered(Task<UserResponse> request, int64_t cachedUserId = 0)
{
    UserResponse response = co_await Check(std::move(request), cachedUserId);
    // This is set on an error too, so IsError has to be asked before the flag means anything.
    response.data.isRegistered = true;
    co_return response;
}

}

// The token of the present account. If the account's file is lost, the core still knows it.
const Secret& ZandorraIdServer::Token() const
{
    // The result refers to the stored data and isn't a copy, so it changes with the account.
    // Whoever needs the token of a certain player across a wait has to copy it.
    const Nested<Account>& account = _storage->Data().account;
    return account ? account->token : _core->Data().current.token;
}

// The token becomes part of a header here, which is why IsUsable turns away tokens that CanTravel
// refuses. The overload without an argument speaks for the current account; GetMyUser and
// SaveSession pass a token of their own.
KitServer ZandorraIdServer::Server(const Secret& token) const
{
    return {_settings->Hosts().Account, "ID",
        {{"User-Agent", GetCoreUserAgentString()}, {"X-App", fmt::format("{}", _settings->ApplicationId)},
            {"Authorization", "Token " + token}}};
}

// Works for each record built on ClientRequestData: it takes the request by value, fills in the
// four common fields and hands it back with the caller's own fields untouched.
template <class Request> Request ZandorraIdServer::FromClient(Request request) const
{
    PlatformSettings platform = _settings->GetPlatformSettings();
    request.applicationId = _settings->ApplicationId;
    request.platformId = uint8_t(platform.platform);
    request.locale = _texts->GetLanguage().substr(0, longestLanguage);
    request.storeId = int32_t(platform.store);
    return request;
}

Task<UserResponse> ZandorraIdServer::Init(AccountDetail detail)
{
    InitRequestData request;
    request.deviceId = _core->Data().deviceId;
    request.advertisingId = _core->Data().advertisingId;
    request.token = Token();
    request.forceReturn = detail == AccountDetail::All;
    // The stored id goes along because the answer may be a cached one, which is valid only for the
    // record on the device.
    return Check(_requester->Post<UserResponseData>(Server(), "v1/init", FromClient(request)),
        _storage->Data().account->internalUserId);
}

Task<UserResponse> ZandorraIdServer::GetMyUser(const Secret& token, AccountDetail detail)
{
    UserRequestData request{.tk = token, .f = detail == AccountDetail::All};
    // The stored id belongs to the current token. For any other token the device has no record
    // that new tokens could be added to, so 0 is passed and a cached answer is refused.
    return CheckRegistered(_requester->Post<UserResponseData>(Server(token), "v1/me", request),
        token == Token() ? _storage->Data().account->internalUserId : 0);
}

Task<UserResponse> ZandorraIdServer::AuthBySharedToken(const Secret& sharedToken)
{
    SharedAuthRequestData request{.app = _settings->ApplicationId,
        .p = uint8_t(_settings->GetPlatformSettings().platform),
        .tk = sharedToken};
    // The shared token travels in the body, while the header still carries the token of the
    // current account.
    return CheckRegistered(_requester->Post<UserResponseData>(Server(), "v1/shared", request));
}

Task<UserResponse> ZandorraIdServer::LogOut(bool logOutFromAllDevices)
{
    LogOutRequestData request{.token = Token(),
        .logOutFromAllDevices = logOutFromAllDevices,
        .deviceId = _core->Data().deviceId,
        .advertisingId = _core->Data().advertisingId,
        .locale = _texts->GetLanguage().substr(0, longestLanguage)};
    // Check and not CheckRegistered, because the answer is a guest's account and must not be
    // marked as registered. No stored id is passed, so a cached answer, which would keep the old
    // player's record, is refused.
    return Check(_requester->Post<UserResponseData>(Server(), "v1/logout", request));
}

Task<ServerResponse<AuthResponseData>> ZandorraIdServer::Auth(
    const String& email, const Secret& linkToken, const Secret& previousToken)
{
    AuthRequestData request;
    request.email = email;
    request.token = previousToken;
    request.linkToken = linkToken;
    // The requestId is what ResendCode and SubmitCode need to go on, so a success without it is
    // made an error.
    return Expect(&AuthResponseData::requestId,
        _requester->Post<AuthResponseData>(Server(), "v1/auth", FromClient(request)));
}

Task<ServerResponse<Json>> ZandorraIdServer::ResendCode(const String& requestId)
{
    return _requester->Post<Json>(Server(), "v1/resend", ResendCodeRequestData{.req = requestId});
}

Task<UserResponse> ZandorraIdServer::SubmitCode(
    const String& requestId, uint32_t code, bool useTwoStepRegistration)
{
    SubmitCodeRequestData request{
        .requestId = requestId, .code = code, .useTwoStepRegistration = useTwoStepRegistration};
    // With two steps the answer may hold a continueToken in place of the account's token. Check
    // lets it pass, and the caller hands it to `Continue`.
    return CheckRegistered(_requester->Post<UserResponseData>(Server(), "v1/code", request));
}

Task<UserResponse> ZandorraIdServer::Continue(const Secret& continueToken)
{
    return CheckRegistered(_requester->Post<UserResponseData>(
        Server(), "v1/continue", ContinueRequestData{.ctk = continueToken}));
}

Task<UserResponse> ZandorraIdServer::AuthService(std::string_view serviceType, const Secret& serviceToken,
    const Secret& previousToken, bool useTwoStepRegistration)
{
    const ServiceRoute& route = RouteOf(serviceType);
    ServiceAuthRequestData request;
    // With no previous token, "google" sends a null `tk`, while "facebook" leaves the optional
    // unset and sends no `tk` at all.
    if (!previousToken.IsNull() || serviceType != "facebook") // for all others the server expects a null
        request.token = previousToken;
    request.useTwoStepRegistration = useTwoStepRegistration;
    Prove(request, route, serviceToken);
    return CheckRegistered(_requester->Post<UserResponseData>(Server(), route.path, FromClient(request)));
}

Task<ServerResponse<UserServiceData>> ZandorraIdServer::LinkService(
    std::string_view serviceType, const Secret& serviceToken)
{
    const ServiceRoute& route = RouteOf(serviceType);
    ServiceRequestData request{.token = Token()};
    Prove(request, route, serviceToken);
    // For "google" the path becomes "v1/google-link". The id is required because UnlinkService
    // names the service to the server by it.
    return Expect(
        &UserServiceData::id, _requester->Post<UserServiceData>(Server(), route.path + "-link", request));
}

Task<ServerResponse<Json>> ZandorraIdServer::UnlinkService(const UserServiceData& service)
{
    UnlinkServiceRequestData request{.tk = Token(), .id = service.id, .type = service.type};
    return _requester->Post<Json>(Server(), "v1/service-unlink", request);
}

Task<ServerResponse<DeleteAccountData>> ZandorraIdServer::DeleteAccount(bool isFullDelete)
{
    // The body doesn't say whose account it is; the server learns that from the token in the
    // header. The answer isn't put through Expect, since codeId is optional.
    return _requester->Post<DeleteAccountData>(
        Server(), "v2/destroy/request", DeleteAccountRequestData{.full = isFullDelete});
}

Task<ServerResponse<DestroyAccountData>> ZandorraIdServer::ConfirmDeleteAccount(int32_t codeId, uint32_t code)
{
    // The date must be there, because the account service sets its deletion timer by it.
    return Expect(
        &DestroyAccountData::deleteDate, _requester->Post<DestroyAccountData>(Server(), "v2/destroy/code",
                                             ConfirmDeleteAccountRequestData{.req = codeId, .code = code}));
}

Task<ServerResponse<Json>> ZandorraIdServer::CancelDeleteAccount()
{
    return _requester->Get<Json>(Server(), "v2/destroy/cancel");
}

Task<ServerResponse<SaveSessionResponseData>> ZandorraIdServer::SaveSession(
    const Secret& token, uint32_t time, uint32_t count)
{
    // The token given stands in both the header and the body, so the time is counted for its
    // player even if another account is current by now.
    SaveSessionRequestData request{.tk = token, .time = time, .count = count};
    return _requester->Post<SaveSessionResponseData>(Server(token), "v1/session", request);
}

}
