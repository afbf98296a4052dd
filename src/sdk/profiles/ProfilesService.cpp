/*
 * Reads profiles through a cache and writes back the fields of the player's own that have changed.
 * A read first asks IsKnown whether the cached fields will do; if not, the request goes out and
 * Keep stores the answer. A write sends what GetChanges finds and marks those paths in _written,
 * which makes their cached values count as outdated. Reads and finished writes take numbers from
 * the same counter, _step, and by these Keep decides whether an answer is recent enough to lift a
 * mark.
 */
#include "sdk/profiles/ProfilesService.h"

#include "base/ValueAccess.h"

namespace ZandorraSDK {

static constexpr int64_t usualLifetime = 60;                             // in seconds
static constexpr int32_t onItsWay = std::numeric_limits<int32_t>::max(); // no read can be later

void ProfilesService::Initialize()
{
    GameService::Initialize();
    _notify->GetContainer(NotifyServiceType::Profiles).Handle(this, &ProfilesService::OnNotify);
}

// Does nothing, but accepts the news, or they would be sent again. What was read is too old soon, anyway.
void ProfilesService::OnNotify(ProfilesNotifyType type, const Json&)
{
    ZandorraDebug::LogDebug("PROFILES", "News from the server: {}", NameOf(type));
}

Task<GameResult> ProfilesService::PostInit()
{
    auto settings = co_await ReadSettings<ProfilesSettingsScope>("gs.profiles");
    if (!settings.Success)
        co_return settings;
    if (settings.Data)
        _settings = settings.Data->Settings;
    SETTINGS_UPDATED.Invoke();

    // The settings must be in place before this read, because the paths of a preset and the
    // lifetime in the cache come from them.
    auto profile = co_await GetProfile<ProfileData>();
    _userProfile = profile.Data;
    // Listeners are told even if the read failed; the caller learns of that from the returned
    // result.
    USER_PROFILE_CHANGED.Invoke();
    co_return profile;
}

void ProfilesService::ResetService()
{
    _cache.Clear();
    // The marks belong to the player who is leaving. _step is not set back, so later reads and
    // writes still get higher numbers than earlier ones.
    _written.clear();
    _userProfile = {};
    USER_PROFILE_CHANGED.Invoke();
}

List<String> ProfilesService::PathsOf(const ProfileFields& fields) const
{
    List<String> paths = _settings.Presets.Get(fields.Preset).Paths;
    paths.Append(fields.Paths);
    return paths;
}

Task<ProfilesService::Answer<ProfileInfo>> ProfilesService::GetProfile(
    std::optional<int64_t> uid, ProfileFields fields, bool force)
{
    // These paths serve the cache check and the lookup below. The request itself carries the
    // preset's name and the extra paths.
    List<String> paths = PathsOf(fields);
    auto answer =
        co_await ReadProfile({.Uid = uid, .Preset = fields.Preset, .Paths = fields.Paths}, paths, force);
    if (!answer.Success)
        co_return {answer};
    if (answer.Data)
        co_return {answer, answer.Data->ToProfileInfo()};
    co_return {answer, _cache.GetProfileInfo(uid.value_or(_management->UserId()), paths)};
}

Task<ProfilesService::Answer<List<ProfileInfo>>> ProfilesService::GetProfiles(
    List<int64_t> uids, ProfileFields fields, bool force)
{
    List<String> paths = PathsOf(fields);
    auto answer =
        co_await ReadProfiles({.Uids = uids, .Preset = fields.Preset, .Paths = fields.Paths}, paths, force);
    if (!answer.Success)
        co_return {answer};
    List<ProfileInfo> profiles = List<ProfileInfo>::Empty();
    // Goes by the ids asked for, not by the answer, so the order is kept and profiles that came
    // from the cache are included.
    for (int64_t uid : uids)
        profiles.push_back(_cache.GetProfileInfo(uid, paths));
    co_return {answer, profiles};
}

Task<ProfilesService::Answer<List<ProfileInfo>>> ProfilesService::GetProfilesByTag(
    String tag, ProfileFields fields)
{
    auto answer = co_await ReadTagged({.Tag = tag, .Preset = fields.Preset, .Paths = fields.Paths});
    if (!answer.Success)
        co_return {answer};
    List<ProfileInfo> profiles = List<ProfileInfo>::Empty();
    for (const ProfileAnswer& profile : answer.Data->Profiles)
        profiles.push_back(profile.ToProfileInfo());
    co_return {answer, profiles};
}

bool ProfilesService::IsKnown(int64_t uid, const List<String>& paths) const
{
    auto isWritten = [&](const String& path) { return _written.Contains(path); };
    // Marks exist for the player's own fields alone, so other profiles are judged by their age in
    // the cache.
    bool isOutdated = uid == _management->UserId() && std::ranges::any_of(paths, isWritten);
    return !isOutdated && _cache.IsValid(uid, paths);
}

Task<ProfilesService::Answer<ProfileAnswer>> ProfilesService::ReadProfile(
    ProfilesRequest request, List<String> paths, bool force)
{
    if (!force && IsKnown(request.Uid.value_or(_management->UserId()), paths))
        co_return {{.Success = true}};
    // The number is taken before the request leaves. A write that finishes in the meantime gets a
    // higher one, and this answer can't lift its mark.
    int32_t readAt = ++_step;
    auto answer = co_await AskForOne(request);
    if (answer.Data)
        Keep({*answer.Data}, force, readAt);
    co_return answer;
}

Task<ProfilesService::Answer<ProfilesListAnswer>> ProfilesService::ReadProfiles(
    ProfilesRequest request, List<String> paths, bool force)
{
    // Players whose fields are still good are taken off the request: of ten ids with seven known,
    // three are sent.
    if (!force)
        request.Uids.RemoveWhere([&](int64_t uid) { return IsKnown(uid, paths); });
    if (request.Uids.empty())
        co_return {{.Success = true}};
    int32_t readAt = ++_step;
    auto answer = co_await AskForMany(request);
    Keep(answer.Data->Profiles, force, readAt);
    co_return answer;
}

Task<ProfilesService::Answer<ProfilesListAnswer>> ProfilesService::ReadTagged(ProfilesRequest request)
{
    int32_t readAt = ++_step;
    auto answer = co_await AskForTagged(request);
    Keep(answer.Data->Profiles, false, readAt);
    co_return answer;
}

void ProfilesService::Keep(const List<ProfileAnswer>& profiles, bool force, int32_t readAt)
{
    auto lifetime = TimeSpan::FromSeconds(double(_settings.Lifetime ? _settings.Lifetime : usualLifetime));
    for (const ProfileAnswer& profile : profiles) {
        ProfileInfo info = profile.ToFullProfileInfo();
        // A forced read replaces the player's whole entry, so fields missing from the answer
        // disappear. Otherwise Put merges the answer into what is there.
        if (force)
            _cache.Remove(profile.Uid);
        _cache.Put(info, lifetime);

        if (profile.Uid != _management->UserId())
            continue;
        for (const auto& [path, value] : info.Data) {
            // If a read starts as step 5 and a write finishes as step 6, the answer may still hold
            // the old value, so the mark stays. A read with step 7 lifts it. A write on its way
            // has the highest number and is not lifted either.
            if (_written.Get(path) < readAt)
                _written.Remove(path);
        }
    }
}

Map<String, Json> ProfilesService::GetChanges(const Map<String, Json>& data) const
{
    ProfileInfo cached = _cache.GetProfileInfo(_management->UserId());
    auto changes = Map<String, Json>::Empty();
    for (const auto& [path, value] : data) {
        const Json* known = cached.Data.Find(path);
        // A marked path is sent even if it equals the cache, which may hold the value from before
        // the write. With "Ada" cached and "Bob" written since, setting "Ada" again must reach the
        // server.
        if (!known || *known != value || _written.Contains(path))
            changes[path] = value;
    }
    return changes;
}

Map<String, Json> ProfilesService::GetChanges(const void* instance, const ProfileDataMap& map) const
{
    ProfileInfo known = _cache.GetProfileInfo(_management->UserId());
    SharedRecord cached(map.Type());
    // Comparing happens between typed objects, so a path that the cache lacks compares as the
    // field's default. The overload for maps treats such a path as changed.
    map.Fill(cached.Get(), known.Data);

    auto changes = Map<String, Json>::Empty();
    for (const auto& [path, type, offset] : map.Fields()) {
        const void* value = static_cast<const char*>(instance) + offset;
        bool isSame = AreEqual(value, static_cast<char*>(cached.Get()) + offset, *type);
        // A field left at its default is therefore not sent if its path is merely missing, but
        // while Data is null all fields go out.
        if (!isSame || known.Data.IsNull() || _written.Contains(path))
            changes[path] = Json::Parse(WriteJson(value, *type, JsonLayout::Compact));
    }
    return changes;
}

Task<ProfilesService::Answer<Record>> ProfilesService::Write(Map<String, Json> changes)
{
    int64_t userId = _management->UserId();
    // Marked before sending, so that reads during the write neither trust the cached values nor
    // lift the marks.
    for (const auto& [path, value] : changes)
        _written[path] = onItsWay;
    auto answer = co_await Set({.Data = changes});
    // Another player may have come during the wait, and these marks would then land on that
    // player's fields.
    if (userId != _management->UserId())
        co_return answer;
    ++_step;
    // This also happens after a failed write, so the next read of these paths asks the server what
    // it really holds.
    for (const auto& [path, value] : changes)
        _written[path] = _step;
    co_return answer;
}

}
