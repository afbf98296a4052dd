/*
 * Answers the game's profile requests from a map of profiles held in memory. Each request enters
 * through Answer, which chooses by path and, where the caller's own profile is meant, finds it
 * through Own. Written values are merged into nested objects by Put, and tags decide which
 * profiles a list request finds.
 */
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

// Writes "rateus.time" into the object "rateus", which is how it is read.
static void Put(Map<String, Json>& object, std::string_view path, const Json& value)
{
    // Each call handles one part of the path and leaves the rest to the next call.
    size_t dot = path.find('.');
    Json& member = object[String(path.substr(0, dot))];
    if (dot == path.npos) {
        member = value;
        return;
    }
    // A nested object is parsed, changed and written back as a whole. A member that is no object
    // yet starts as an empty one, so a plain value there is lost.
    auto inner =
        member.Text().starts_with('{') ? member.As<Map<String, Json>>() : Map<String, Json>::Empty();
    Put(inner, path.substr(dot + 1), value);
    member = Json::Of(inner);
}

ProfileAnswer& ProfileStoreService::Own(const LocalServer::Request& request)
{
    int64_t uid = ada;
    if (_playerOf)
        uid = _playerOf(request.headers.at("authorization").substr(std::strlen("Bearer web-")));
    // A player seen for the first time gets a new profile here, which still lacks its uid.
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
            // "data.rateus.time" reaches Put as "rateus.time". Paths outside "data." are ignored.
            if (path.starts_with("data."))
                Put(Own(request).Data, std::string_view(path).substr(5), value);
        }
        return {.body = "{}"};
    }
    if (request.path.starts_with("/test/tag/")) {
        // After "/test/tag/" only "set" or "remove" is left.
        Tag(request.path.substr(10), FromJson<ProfilesCheatTagRequest>(request.body), Own(request).Uid);
        return {.body = "{}"};
    }
    auto asked = FromJson<ProfilesRequest>(request.body);
    if (request.path == "/client/get")
        return {.body = ToJson(asked.Uid ? _profiles[*asked.Uid] : Own(request))};

    ProfilesListAnswer found;
    for (const auto& [uid, profile] : _profiles) {
        if (asked.Uids.Contains(uid) || asked.Tag == "all" || _tagged[asked.Tag].contains(uid))
            found.Profiles.push_back(profile);
    }
    return {.body = ToJson(found)};
}

void ProfileStoreService::Tag(const std::string& change, const ProfilesCheatTagRequest& request, int64_t uid)
{
    if (change == "set")
        _tagged[request.Tag].insert(uid);
    if (change == "remove")
        _tagged[request.Tag].erase(uid);
    // These tags are taken off whatever the change is, even after a "set".
    for (const String& tag : request.Tags)
        _tagged[tag].erase(uid);
}

ProfileAnswer ProfileStoreService::Profile(int64_t uid, const char* name)
{
    return {.Uid = uid,
        .Data = {{"name", Json::Of(String(name))}, {"progress", Json::Of(String(R"({"level":3})"))}},
        .Analytics = Json::Parse(R"({"gameDay":9,"seen":"2024-05-04T00:00:00Z","adRevenue":1,"adCount":2})"),
        .Core = Json::Parse(R"({"debug":{"*":31,"EXTRA_UDP":0,"UDP":0}})")};
}

}
