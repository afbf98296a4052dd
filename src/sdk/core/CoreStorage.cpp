#include "sdk/core/CoreStorage.h"

#include "sdk/files/JsonPreference.h"
#include "sdk/settings/UserAgent.h"

namespace ZandorraSDK {

static const KitFile coreFile{.name = "zandorra/db/local", .password = &KitPasswords::Core};
static constexpr const char* browserKey = "local"; // in the preferences

struct CoreStorage::Query : Record {
    int16_t ApplicationId = 0;
    Secret FacebookToken;
    Secret WebToken;
    String ServiceType;
    Map<String, Json> Changes;
    Json ServiceData;

    FIELDS(Record, FIELD(ApplicationId, "app"), FIELD(FacebookToken, "fbt", leftOutWhenNull),
        FIELD(WebToken, "tkn", leftOutWhenNull), FIELD(ServiceType, "srv", leftOutWhenNull),
        FIELD(Changes, "data", leftOutWhenNull), FIELD(ServiceData, "d", leftOutWhenNull))
};

void CoreStorage::Initialize()
{
    Manager::Initialize();
    Player = _settings->Player;
    if (_settings->Arrangement != KitArrangement::Device)
        return;
    _data = _files->Read<CoreLocalData>(coreFile).value_or(CoreLocalData());
    _isLoaded = true;
}

Task<bool> CoreStorage::Load()
{
    if (_settings->Arrangement == KitArrangement::Device)
        co_return true; // it is there from the beginning

    bool isBrowser = _settings->Arrangement == KitArrangement::Browser;
    bool isAskable = !isBrowser ||
                     (!Player.serviceType.empty() && (!Player.token.empty() || !Player.serviceData.IsNull()));
    _isOnServer = false;
    if (isAskable) {
        auto answer = co_await _requester->Post<CoreLocalData>(Server(), Path("load"), MakeQuery());
        _isOnServer = !answer.IsError();
        if (_isOnServer)
            _data = _confirmed = std::move(answer.data);
    }
    if (isBrowser && !_isOnServer)
        _data = ReadPreference<CoreLocalData>(browserKey).value_or(CoreLocalData());
    _isLoaded = isBrowser || _isOnServer;
    co_return _isLoaded;
}

void CoreStorage::Save()
{
    if (!_isLoaded)
        return; // an empty record must not take the place of what is stored
    if (_settings->Arrangement == KitArrangement::Device)
        _files->Write(coreFile, _data);
    else if (!_isOnServer)
        Preferences::Set(browserKey, ToJson(_data));
    else if (_sending.IsDone())
        _sending = SendChanges();
}

Task<> CoreStorage::SendChanges()
{
    for (auto changes = Changes(); !changes.empty(); changes = Changes()) {
        CoreLocalData sent = _data;
        Query query = MakeQuery();
        query.Changes = std::move(changes);
        auto answer = co_await _requester->Post<Json>(Server(), Path("update"), query);
        if (answer.IsError())
            co_return; // the changes go along with the next one
        _confirmed = std::move(sent);
    }
}

Map<String, Json> CoreStorage::Changes() const
{
    Map<String, Json> changes;
    for (const Field& field : recordFields<CoreLocalData>) {
        auto valueIn = [&](const CoreLocalData& data) {
            return reinterpret_cast<const char*>(&data) + field.offset;
        };
        if (!AreEqual(valueIn(_data), valueIn(_confirmed), *field.type))
            changes[field.key] = Json::Parse(WriteJson(valueIn(_data), *field.type, JsonLayout::Compact));
    }
    return changes;
}

CoreStorage::Query CoreStorage::MakeQuery() const
{
    Query query{.ApplicationId = _settings->ApplicationId};
    if (_settings->Arrangement == KitArrangement::CloudGame) {
        query.FacebookToken = Player.token;
    } else {
        query.WebToken = Player.token;
        query.ServiceType = Player.serviceType;
        query.ServiceData = Player.serviceData;
    }
    return query;
}

KitServer CoreStorage::Server() const
{
    return {_settings->Hosts().Storage, "CORE", {{"User-Agent", GetCoreUserAgentString()}}};
}

std::string CoreStorage::Path(const char* operation) const
{
    return (_settings->Arrangement == KitArrangement::CloudGame ? "fbcloud/" : "storage/") +
           std::string(operation);
}

}
