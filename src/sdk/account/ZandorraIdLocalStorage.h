#pragma once

#include "sdk/account/Account.h"
#include "sdk/files/KitFiles.h"

namespace ZandorraSDK {

// An account that was left on this device, and the token by which it can be entered again.
struct SavedEmail : Record {
    String email;
    Secret token;

    FIELDS(Record, FIELD(email), FIELD(token, "tk"))
};

// An e-mail with a code that the player has yet to enter, also after a restart.
struct SavedCodeRequest : Record {
    String requestId;
    String email;
    String linkType; // the login service that will be linked, see AuthLinkToken
    Secret linkToken;
    uint32_t resendTime = 0;

    FIELDS(Record, FIELD(requestId, "req"), FIELD(email), FIELD(linkType, "ltype", leftOutWhenNull),
        FIELD(linkToken, "ltk", leftOutWhenNull), FIELD(resendTime, "resend", leftOutWhenZero))
};

struct ZandorraIdLocalData : Record {
    Nested<Account> account;
    List<SavedEmail> savedEmails; // the oldest first
    Nested<SavedCodeRequest> codeRequest;
    bool isSignedOut = false; // by the server, and the player doesn't know it yet

    FIELDS(Record, FIELD(account, "account", leftOutWhenNull), FIELD(savedEmails, "emails", leftOutWhenNull),
        FIELD(codeRequest, "cr", leftOutWhenNull), FIELD(isSignedOut, "so", leftOutWhenZero))

    // Whether there are any to choose from.
    bool HasAccounts() const { return account->isRegistered || !savedEmails.empty(); }

    void AddSavedEmail(const String& email, const Secret& token);
    void RemoveSavedEmail(const String& email);
    // Missing for an address that isn't saved.
    Secret GetSavedEmailToken(const String& email) const;
};

// What the device knows of its player's accounts, in one file: each change is there as a whole or not at all.
// In a browser it is a preference, and only for registered players: the page around the game knows the
// others.
class ZandorraIdLocalStorage final : public Manager {
public:
    // Ends when the file is safe on the disk.
    Task<> Load();

    const ZandorraIdLocalData& Data() const { return _data; }

    template <class Function> void Change(Function function)
    {
        function(_data);
        Save();
    }

private:
    void Save();

    std::optional<ZandorraIdLocalData> Read();
    bool IsInBrowser() const;
    const std::string& BrowserKey() const;

    Inject<KitFiles> _files{this};
    Inject<ZandorraSettings> _settings{this};

    ZandorraIdLocalData _data;
};

}
