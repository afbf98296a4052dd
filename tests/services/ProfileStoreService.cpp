#include "services/ProfileStoreService.h"

namespace ZandorraSDK {

std::vector<std::string> ProfileStoreService::Writes() const
{
    std::vector<std::string> writes;
    for (const LocalServer::Request& request : Server.Requests()) {
        if (request.path == "/client/set")
            writes.push_back(request.body);
    }
    return writes;
}

void ProfileStoreService::Add(int64_t uid, const String& name, const String& avatar)
{
    _profiles[uid] = {.Uid = uid, .Data = {{"name", Json::Of(name)}, {"avatar", Json::Of(avatar)}}};
}

ProfileAnswer& ProfileStoreService::Own(const LocalServer::Request& request)
{
    int64_t uid = ada;
    if (_playerOf)
        uid = _playerOf(request.headers.at("authorization").substr(std::strlen("Bearer web-")));
    _profiles[uid].Uid = uid;
    return _profiles[uid];
}

LocalServer::Reply ProfileStoreService::Answer(const LocalServer::Request& request)
{
    if (request.path.starts_with("/Settings/"))
        return {
            .body =
                R"({"hash":"1","settings":{"cacheTime":300,"presets":{"card":{"fields":["data.name"]}}}})"};
    if (request.path == "/client/set") {
        for (const auto& [path, value] : FromJson<ProfilesSetDataRequest>(request.body).Data) {
            if (path.starts_with("data."))
                Own(request).Data[path.substr(5)] = value;
        }
        return {.body = "{}"};
    }
    auto asked = FromJson<ProfilesRequest>(request.body);
    if (request.path == "/client/get")
        return {.body = ToJson(asked.Uid ? _profiles[*asked.Uid] : Own(request))};

    ProfilesListAnswer found;
    for (const auto& [uid, profile] : _profiles) {
        if (asked.Uids.Contains(uid) || asked.Tag == "all")
            found.Profiles.push_back(profile);
    }
    return {.body = ToJson(found)};
}

ProfileAnswer ProfileStoreService::Profile(int64_t uid, const char* name)
{
    return {.Uid = uid,
        .Data = {{"name", Json::Of(String(name))}, {"progress", Json::Of(String(R"({"level":3})"))}},
        .Analytics = Json::Parse(R"({"gameDay":9,"seen":"2024-05-04T00:00:00Z","adRevenue":1,"adCount":2})"),
        .Core = Json::Parse(R"({"debug":{"*":31,"EXTRA_UDP":0,"UDP":0}})")};
}

}
