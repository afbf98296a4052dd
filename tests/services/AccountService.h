#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/account/Account.h"

namespace ZandorraSDK {

// Keeps the accounts of all players. Its mails go to a function, with the code that the player has to enter.
class AccountService {
public:
    using Mail = std::function<void(const std::string& email, uint32_t code)>;

    explicit AccountService(Mail mail = {}) : _mail(std::move(mail)) {}

    std::string Url() const { return server.Url(); }

    // As if the player had done it on another device.
    int64_t Register(const std::string& email);
    void Link(const std::string& serviceType, const std::string& serviceToken, int64_t userId);
    void Delete(int64_t userId);
    std::string MakeSharedToken(int64_t userId);

    int64_t PlayerOf(const std::string& token); // for the other services; 0: nobody's
    void ExpireTokens();                        // all that were given out so far

    uint32_t LastCode() const { return _lastCode; }

    // Spoils the next answer. The request has been carried out nevertheless.
    std::atomic<LocalServer::Reply::Fault> NextFault{LocalServer::Reply::None};

private:
    using Request = LocalServer::Request;
    using Reply = LocalServer::Reply;

    struct TokenOwner {
        int64_t userId;
        bool isExpired = false;
    };
    struct CodeRequest {
        std::string email;
        uint32_t code;
        int64_t previousUserId;
        std::string identity; // the login that will be linked, or empty
    };
    struct Refusal {
        int32_t code;
    };

    Reply Answer(const Request& request);
    int64_t OwnerOf(const std::string& token) const;
    Account& Current(const Request& request);
    std::string MakeToken(int64_t userId);
    int64_t MakeAccount();
    int64_t RegisterAs(const std::string& email, int64_t userId);
    std::string Enter(int64_t userId, const String& recoveryToken = {});
    std::string Send(CodeRequest codeRequest);
    CodeRequest TakeCodeRequest(const Request& request);
    UserServiceData AddLink(const std::string& identity, int64_t userId);
    DestroyAccountData ScheduleDeletion(const Request& request);

    // The operations of the service.
    std::string Init(const Request& request);
    std::string GetMyUser(const Request& request);
    std::string LogOut(const Request& request);
    std::string SendCode(const Request& request);
    std::string ResendCode(const Request& request);
    std::string SubmitCode(const Request& request);
    std::string Continue(const Request& request);
    std::string SignInWithService(const Request& request);
    std::string LinkService(const Request& request);
    std::string Unlink(const Request& request);
    std::string SaveSession(const Request& request);
    std::string RequestDeletion(const Request& request);
    std::string ConfirmDeletion(const Request& request);
    std::string CancelDeletion(const Request& request);

    std::mutex _mutex;
    Mail _mail;
    std::atomic<uint32_t> _lastCode{0};
    int64_t _lastNumber = 0;
    std::map<int64_t, Account> _accounts;
    std::map<std::string, TokenOwner> _tokens;
    std::map<std::string, CodeRequest> _codeRequests;
    std::map<std::string, int64_t> _identities; // the players to whom logins are linked
    std::pair<int64_t, std::string> _continued;

public:
    LocalServer server{
        [this](const Request& request) { return Answer(request); }}; // last: it uses all of the above
};

}
