/*
 * Keeps the account data in memory and stores all of it again after each change. Load fills the
 * memory from the kit's file or, in a browser, from a preference; when neither holds anything, it
 * takes over three older preferences and saves them in the new form. Change edits and saves in one
 * step, so Load has to come first, or a change would be written over data not yet read.
 */
#include "sdk/account/ZandorraIdLocalStorage.h"

#include "base/Find.h"
#include "sdk/files/JsonPreference.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

static const KitFile file{"zandorra/zandorraid.data", "zandorra/zandorraid-test.data", &KitPasswords::Core};

// Earlier versions of the kit kept the account under this name.
static constexpr const char* oldAccount = "zandorra_id_current_account";
static constexpr const char* oldEmails = "zandorra_id_saved_emails";
static constexpr const char* oldCodeRequest = "zandorra_id_saved_code_request";

template <class T> static void TakeOver(const char* key, T& value)
{
    value = ReadPreference<T>(key).value_or(T());
}

// An address that is already saved keeps its place in the list and gets the new token; a new one
// goes to the end, which keeps the oldest first.
void ZandorraIdLocalData::AddSavedEmail(const String& email, const Secret& token)
{
    if (email.empty())
        return;
    auto* saved = FindBy(savedEmails, &SavedEmail::email, email);
    if (!saved)
        savedEmails.push_back({.email = email, .token = token});
    else
        saved->token = token;
}

void ZandorraIdLocalData::RemoveSavedEmail(const String& email)
{
    savedEmails.RemoveWhere([&](const SavedEmail& saved) { return saved.email == email; });
}

Secret ZandorraIdLocalData::GetSavedEmailToken(const String& email) const
{
    auto* saved = FindBy(savedEmails, &SavedEmail::email, email);
    return saved ? saved->token : Secret();
}

Task<> ZandorraIdLocalStorage::Load()
{
    if (auto data = Read()) {
        _data = std::move(*data);
    } else {
        TakeOver(oldAccount, _data.account);
        TakeOver(oldEmails, _data.savedEmails);
        TakeOver(oldCodeRequest, _data.codeRequest);
        Save();
    }
    // The old preferences go only after the write has succeeded. After a failure they stay, so the
    // account can still be taken over at the next start.
    if (!co_await _files->WriteOut())
        co_return;
    for (const char* key : {oldAccount, oldEmails, oldCodeRequest})
        Preferences::Remove(key);
}

bool ZandorraIdLocalStorage::IsInBrowser() const
{
    return _settings->Arrangement == KitArrangement::Browser;
}

const std::string& ZandorraIdLocalStorage::BrowserKey() const
{
    return _settings->IsProduction ? file.name : file.testName;
}

std::optional<ZandorraIdLocalData> ZandorraIdLocalStorage::Read()
{
    return IsInBrowser() ? ReadPreference<ZandorraIdLocalData>(BrowserKey())
                         : _files->Read<ZandorraIdLocalData>(file);
}

void ZandorraIdLocalStorage::Save()
{
    if (!IsInBrowser())
        _files->Write(file, _data);
    else if (_data.account->isRegistered)
        Preferences::Set(BrowserKey(), ToJson(_data));
    else
        Preferences::Remove(BrowserKey());
}

}
