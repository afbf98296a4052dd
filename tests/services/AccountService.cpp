/*
 * Plays the account server in memory: Answer picks an operation by the request's path, and the
 * operation returns JSON or throws a Refusal, which becomes status 400. Tokens lead to player ids
 * and ids to accounts, so a sign-in by login, token or mailed code first settles on an id and then
 * usually ends in Enter, which hands out a fresh token. The public methods change the same maps
 * from outside and take the same mutex. It isn't recursive, so the private methods take no lock
 * and expect their caller to hold it.
 */
#include "services/AccountService.h"

#include "sdk/account/ZandorraIdServer.h"

namespace ZandorraSDK {

int64_t AccountService::Register(const std::string& email)
{
    std::lock_guard lock(_mutex);
    return RegisterAs(email, MakeAccount());
}

void AccountService::Link(const std::string& serviceType, const std::string& serviceToken, int64_t userId)
{
    std::lock_guard lock(_mutex);
    // Replaces an earlier owner, unlike AddLink, and doesn't touch the list of links in the
    // account.
    _identities[serviceType + ":" + serviceToken] = userId;
}

void AccountService::Delete(int64_t userId)
{
    std::lock_guard lock(_mutex);
    // The player's tokens stay in their map. From now on OwnerOf refuses them with code 7, and
    // Init answers them with a new guest.
    _accounts.erase(userId);
}

std::string AccountService::MakeSharedToken(int64_t userId)
{
    std::lock_guard lock(_mutex);
    return MakeToken(userId);
}

int64_t AccountService::PlayerOf(const std::string& token)
{
    std::lock_guard lock(_mutex);
    auto owner = _tokens.find(token);
    // An expired token still names its player here. MakeAccount never gives out the id 0, so it
    // can stand for nobody.
    return owner == _tokens.end() ? 0 : owner->second.userId;
}

void AccountService::ExpireTokens()
{
    std::lock_guard lock(_mutex);
    // Marks the tokens instead of erasing them, because Init must still find the guest behind an
    // old one.
    for (auto& [token, owner] : _tokens)
        owner.isExpired = true;
}

// A member of the request, number or text; empty where it is missing.
static std::string Read(const LocalServer::Request& request, std::string_view key)
{
    std::string text(Json::Parse(request.body)[key].Text());
    // Makes the number 12 and the text "12" both read as 12. A JSON null reads as empty, like a
    // missing member.
    return text == "null" ? "" : text.starts_with('"') ? text.substr(1, text.size() - 2) : text;
}

LocalServer::Reply AccountService::Answer(const Request& request)
{
    using Method = std::string (AccountService::*)(const Request& request);
    static const std::map<std::string_view, Method> methods{
        {"/v1/init", &AccountService::Init},
        {"/v1/me", &AccountService::GetMyUser},
        {"/v1/shared", &AccountService::GetMyUser},
        {"/v1/logout", &AccountService::LogOut},
        {"/v1/auth", &AccountService::SendCode},
        {"/v1/resend", &AccountService::ResendCode},
        {"/v1/code", &AccountService::SubmitCode},
        {"/v1/continue", &AccountService::Continue},
        {"/v1/service-unlink", &AccountService::Unlink},
        {"/v1/session", &AccountService::SaveSession},
        {"/v2/destroy/request", &AccountService::RequestDeletion},
        {"/v2/destroy/code", &AccountService::ConfirmDeletion},
        {"/v2/destroy/cancel", &AccountService::CancelDeletion},
    };
    std::lock_guard lock(_mutex);
    try {
        auto method = methods.find(request.path);
        // A path outside the table is never unknown: it links a login if it ends in "-link", and
        // otherwise counts as a sign-in with the service that it names.
        std::string body = method != methods.end()           ? (this->*method->second)(request)
                           : request.path.ends_with("-link") ? LinkService(request)
                                                             : SignInWithService(request);
        // The exchange resets the fault, so it spoils a single answer. A refused request leaves
        // before this point and keeps the fault for the next one.
        return {.body = body, .fault = NextFault.exchange(Reply::None)};
    } catch (const Refusal& refusal) {
        return {.status = 400, .body = fmt::format(R"({{"code":{},"msg":"Refused"}})", refusal.code)};
    }
}

int64_t AccountService::OwnerOf(const std::string& token) const
{
    auto owner = _tokens.find(token);
    // A token that was never given out, an expired one and one whose account was deleted all end
    // in the same refusal.
    if (owner == _tokens.end() || owner->second.isExpired || !_accounts.contains(owner->second.userId))
        throw Refusal{7};
    return owner->second.userId;
}

Account& AccountService::Current(const Request& request)
{
    // The reference leads into the map itself, so callers change the stored account. It stays
    // valid while other accounts are added, as a std::map doesn't move its elements.
    return _accounts.at(OwnerOf(request.headers.at("authorization").substr(std::strlen("Token "))));
}

// Makes a token that is valid Base64, because the realtime service takes no other.
std::string AccountService::MakeToken(int64_t userId)
{
    // Five letters and seven digits make 12 characters, a multiple of four, so Base64 needs no
    // padding: number 12 gives "token0000012". From 10000000 on the length would no longer fit.
    std::string token = fmt::format("token{:07}", ++_lastNumber);
    _tokens[token] = {userId};
    return token;
}

int64_t AccountService::MakeAccount()
{
    // One counter serves accounts, tokens, codes and code requests, so a number is never used
    // twice among them.
    int64_t id = ++_lastNumber;
    // The two ids differ: the player with internalUserId 5 has the id 1005. The maps and tokens
    // use the internal one.
    _accounts[id] = {.id = 1000 + id,
        .internalUserId = id,
        .createTimestamp = int32_t(DateTime::UtcNow().ToUnixSeconds())};
    return id;
}

// Turns a guest into a registered player in place, so his id, tokens and links remain. The account
// must exist, or at() throws. The id is returned so that the call can be passed straight to Enter.
int64_t AccountService::RegisterAs(const std::string& email, int64_t userId)
{
    Account& account = _accounts.at(userId);
    account.isRegistered = true;
    account.email = email;
    account.applications = {
        {.title = "Board Game", .platformId = "game.board", .isRegistered = true},
        {.id = 2, .title = "Garden Puzzle", .platformId = "game.garden", .isRegistered = true},
        {.id = 3, .title = "Card Castle", .platformId = "game.castle"},
    };
    return userId;
}

std::string AccountService::Enter(int64_t userId, const String& recoveryToken)
{
    // The answer is a copy, so the tokens filled in below don't get into the stored account.
    // Tokens given out earlier stay valid.
    UserResponseData answer{_accounts.at(userId)};
    answer.token = MakeToken(userId);
    answer.jsonWebToken = "web-" + answer.token;
    answer.recoveryToken = recoveryToken;
    answer.countryCode = "DE";
    return ToJson(answer);
}

// A player whose account is gone begins as a new guest. A guest can always come back with an old token.
std::string AccountService::Init(const Request& request)
{
    auto owner = _tokens.find(Read(request, "tk"));
    auto account = owner == _tokens.end() ? _accounts.end() : _accounts.find(owner->second.userId);
    // The missing account is tested first: if the token is unknown, owner is the end of the map
    // and must not be read. An expired token is enough for a guest, while a registered player has
    // to sign in again.
    if (account == _accounts.end() || (owner->second.isExpired && account->second.isRegistered))
        return Enter(MakeAccount());
    if (Read(request, "f") == "true")
        return Enter(account->first);
    // The short answer carries just the id and new tokens, not the rest of the account.
    UserResponseData answer{{.internalUserId = account->first}};
    answer.token = MakeToken(account->first);
    answer.jsonWebToken = "web-" + answer.token;
    answer.cached = true;
    return ToJson(answer);
}

std::string AccountService::GetMyUser(const Request& request)
{
    return Enter(OwnerOf(Read(request, "tk")));
}

std::string AccountService::LogOut(const Request& request)
{
    // Has to come before the loop, which may expire the very token that Current checks.
    int64_t userId = Current(request).internalUserId;
    bool isForAllDevices = Read(request, "all") == "true";
    // With |= a token that has already expired never becomes valid again. The tokens made below
    // come after the loop and so stay valid, even when all devices are logged out.
    for (auto& [token, owner] : _tokens)
        owner.isExpired |= isForAllDevices ? owner.userId == userId : token == Read(request, "tk");
    return Enter(MakeAccount(), MakeToken(userId));
}

std::string AccountService::Send(CodeRequest codeRequest)
{
    // The product is taken modulo 900000 before the addition, so the code has six digits, from
    // 100000 to 999999. Number 3 gives 3 * 7919 = 23757 and the code 123757.
    _lastCode = codeRequest.code = 100'000 + ++_lastNumber * 7919 % 900'000;
    // Runs while the mutex is held, so the mail function must not call Register or another method
    // that locks. LastCode is atomic and can be read.
    if (_mail)
        _mail(codeRequest.email, codeRequest.code);
    // The id is a plain number in text form, which RequestDeletion relies on when it converts it.
    std::string id = fmt::format("{}", ++_lastNumber);
    _codeRequests[id] = codeRequest;
    return id;
}

std::string AccountService::SendCode(const Request& request)
{
    std::string previousToken = Read(request, "tk");
    // OwnerOf runs before Send, so a dead token is refused before any mail goes out. Without a
    // token the previous player is 0, which matches no account.
    return ToJson(AuthResponseData{.requestId = Send({.email = Read(request, "email"),
                                       .previousUserId = previousToken.empty() ? 0 : OwnerOf(previousToken),
                                       .identity = Read(request, "ltk")}),
        .resendTime = 30});
}

std::string AccountService::ResendCode(const Request& request)
{
    auto codeRequest = _codeRequests.find(Read(request, "req"));
    if (codeRequest == _codeRequests.end())
        throw Refusal{2};
    // Sends the same code again, so the first mail remains usable too.
    if (_mail)
        _mail(codeRequest->second.email, codeRequest->second.code);
    return "{}";
}

AccountService::CodeRequest AccountService::TakeCodeRequest(const Request& request)
{
    auto found = _codeRequests.find(Read(request, "req"));
    if (found == _codeRequests.end())
        throw Refusal{2};
    // Compared as text, since Read gives text for numbers as well. A wrong code leaves the request
    // in place, and the player can try again.
    if (Read(request, "code") != fmt::format("{}", found->second.code))
        throw Refusal{3};
    // Copied before the erase, which invalidates the iterator. Each code works once.
    CodeRequest codeRequest = found->second;
    _codeRequests.erase(found);
    return codeRequest;
}

// A guest goes on with his account under a new address, but not under one that has an account.
std::string AccountService::SubmitCode(const Request& request)
{
    CodeRequest codeRequest = TakeCodeRequest(request);
    auto known = std::ranges::find_if(
        _accounts, [&](const auto& account) { return account.second.email == codeRequest.email; });
    auto previous = _accounts.find(codeRequest.previousUserId);
    // An account that already has the address wins, and the guest's own account is left as it is.
    // Otherwise a guest keeps his id. If the previous player is registered or gone, a new account
    // is made.
    int64_t userId = known != _accounts.end()                                        ? known->first
                     : previous != _accounts.end() && !previous->second.isRegistered ? previous->first
                                                                                     : MakeAccount();
    // Done before the answers part, so a login is linked in all three cases. If it belongs to
    // somebody else, AddLink refuses with 9, and the code is spent by then.
    if (!codeRequest.identity.empty())
        AddLink(codeRequest.identity, userId);
    if (known != _accounts.end())
        return Enter(userId);
    if (Read(request, "step") != "true")
        return Enter(RegisterAs(codeRequest.email, userId));

    // Registration waits for Continue, which takes the player and address from here. There is one
    // such place for the whole service, so a later submission replaces an earlier one.
    _continued = {userId, codeRequest.email};
    UserResponseData answer{{.internalUserId = userId, .email = codeRequest.email}};
    answer.continueToken = "continue";
    return ToJson(answer);
}

std::string AccountService::Continue(const Request&)
{
    return Enter(RegisterAs(_continued.second, _continued.first));
}

// "facebook:token" from "/v1/facebook" or "/v1/facebook-link".
static std::string IdentityOf(const LocalServer::Request& request)
{
    std::string type = request.path.substr(std::strlen("/v1/"));
    // Without a hyphen find returns npos, and substr then keeps the whole name.
    type = type.substr(0, type.find('-'));
    // Members that are missing read as empty, so a request with one of these keys yields just that
    // value.
    std::string proof =
        Read(request, "fb") + Read(request, "code") + Read(request, "idt") + Read(request, "tid");
    // Link has to be called with "appleid", not "apple", for a login to be found here.
    return (type == "apple" ? "appleid" : type) + ":" + proof;
}

std::string AccountService::SignInWithService(const Request& request)
{
    std::string identity = IdentityOf(request);
    auto owner = _identities.find(identity);
    if (owner != _identities.end())
        return Enter(owner->second);
    // An unknown login creates no account. The player gets it back as a link token, and SendCode
    // accepts such an identity to be linked once the code is entered.
    UserResponseData answer;
    answer.linkToken = identity;
    return ToJson(answer);
}

UserServiceData AccountService::AddLink(const std::string& identity, int64_t userId)
{
    // An existing entry is left alone, so linking a login to the same player again passes, and
    // just another player's login is refused.
    auto [owner, isNew] = _identities.try_emplace(identity, userId);
    if (owner->second != userId)
        throw Refusal{9};
    // The whole identity serves as the link's id, and that is how Unlink finds it both in the
    // account and in _identities.
    UserServiceData link{.id = identity,
        .type = identity.substr(0, identity.find(':')),
        .userName = "Player",
        .internalId = identity};
    _accounts.at(userId).AddService(link);
    return link;
}

std::string AccountService::LinkService(const Request& request)
{
    return ToJson(AddLink(IdentityOf(request), Current(request).internalUserId));
}

std::string AccountService::Unlink(const Request& request)
{
    std::string id = Read(request, "id");
    Current(request).links.RemoveWhere([&](const auto& link) { return link.id == id; });
    _identities.erase(id);
    return "{}";
}

std::string AccountService::SaveSession(const Request& request)
{
    // Whole numbers: a time of 100 over a count of 3 gives 33.
    int64_t time = std::stoll(Read(request, "time")) / std::stoll(Read(request, "count"));
    return ToJson(SaveSessionResponseData{
        .internalUserId = Current(request).internalUserId, .averageSessionTime = uint32_t(time)});
}

// A guest has no address to which a code could go.
std::string AccountService::RequestDeletion(const Request& request)
{
    const Account& account = Current(request);
    if (!account.isRegistered)
        return ToJson(ScheduleDeletion(request));
    DeleteAccountData answer;
    // The id of the code request goes out as a number, and ConfirmDeletion expects it back under
    // "req".
    answer.codeId = int32_t(std::stol(Send({.email = account.email})));
    return ToJson(answer);
}

std::string AccountService::ConfirmDeletion(const Request& request)
{
    // Called for its refusals: an unknown request or a wrong code throws, and nothing is
    // scheduled.
    TakeCodeRequest(request);
    return ToJson(ScheduleDeletion(request));
}

DestroyAccountData AccountService::ScheduleDeletion(const Request& request)
{
    // The date lies 30 days, or 2592000 seconds, ahead. The account is just marked with it and
    // works on until then, so CancelDeletion has nothing to restore but the empty mark.
    DestroyAccountData deletion{.deleteDate = int32_t(DateTime::UtcNow().ToUnixSeconds()) + 30 * 86400};
    Current(request).destroyAccountData = deletion;
    return deletion;
}

std::string AccountService::CancelDeletion(const Request& request)
{
    Current(request).destroyAccountData = {};
    return "{}";
}

}
