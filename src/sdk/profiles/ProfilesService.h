#pragma once

#include "sdk/notify/NotifyService.h"
#include "sdk/profiles/ProfileData.h"
#include "sdk/profiles/ProfilesCache.h"
#include "sdk/profiles/ProfilesRequests.h"

namespace ZandorraSDK {

ENUM(ProfilesNotifyType, (None), (MyProfileChanged), (Settings));

// Which fields are read: those of a preset in the settings and these paths.
struct ProfileFields {
    String Preset;
    List<String> Paths;
};

// What the backend keeps of every player. The game says in a class what it wants to know:
//
//     auto answer = co_await _profiles->GetProfile<PlayerProfile>();
//     if (!answer.Success)
//         co_return;
//     PlayerProfile profile = *answer.Data;
//     profile.Name = "Ada";
//     co_await _profiles->SetData(profile); // sends the name alone
//
// What was read lately is not asked for again, unless it is forced.
class ProfilesService final : public GameService<ProfilesError> {
public:
    ProfilesService() : GameService({"Profiles", "1.4.2", &KitHosts::Profiles}) {}

    Event<> SETTINGS_UPDATED;
    Event<> USER_PROFILE_CHANGED; // with each start, and when another player comes

    const ProfilesSettings& GetProfilesSettings() const { return _settings; }
    const Nested<ProfileData>& UserProfile() const { return _userProfile; } // as it was at the last start

    // Reads a profile; without a user it is the player's own.
    template <ProfileClass T> Task<Answer<T>> GetProfile(std::optional<int64_t> uid = {}, bool force = false)
    {
        auto answer = co_await ReadProfile({.Uid = uid, .Paths = PathsOf<T>()}, PathsOf<T>(), force);
        if (!answer.Success)
            co_return {answer};
        int64_t found = answer.Data ? answer.Data->Uid : uid.value_or(_management->UserId());
        co_return {answer, Cached<T>(found)};
    }
    Task<Answer<ProfileInfo>> GetProfile(
        std::optional<int64_t> uid, ProfileFields fields, bool force = false);

    // Answers them in the order of the ids. Those whom nobody knows are left out.
    template <ProfileClass T> Task<Answer<List<T>>> GetProfiles(List<int64_t> uids, bool force = false)
    {
        auto answer = co_await ReadProfiles({.Uids = uids, .Paths = PathsOf<T>()}, PathsOf<T>(), force);
        if (!answer.Success)
            co_return {answer};
        co_return {answer, Cached<T>(uids)};
    }
    // The same by fields, but players whom nobody knows stand in the list, without data.
    Task<Answer<List<ProfileInfo>>> GetProfiles(List<int64_t> uids, ProfileFields fields, bool force = false);

    // Always asks the server.
    template <ProfileClass T> Task<Answer<List<T>>> GetProfilesByTag(String tag)
    {
        auto answer = co_await ReadTagged({.Tag = tag, .Paths = PathsOf<T>()});
        if (!answer.Success)
            co_return {answer};
        List<int64_t> uids;
        for (const ProfileAnswer& profile : answer.Data->Profiles)
            uids.push_back(profile.Uid);
        co_return {answer, Cached<T>(uids)};
    }
    Task<Answer<List<ProfileInfo>>> GetProfilesByTag(String tag, ProfileFields fields);

    // Sends what differs from the player's profile as it is known here.
    template <ProfileClass T> Task<Answer<Record>> SetData(const T& instance)
    {
        return Write(GetChanges(&instance, ProfileDataMap::Of<T>()));
    }
    Task<Answer<Record>> SetData(const Map<String, Json>& data) { return Write(GetChanges(data)); }

protected:
    void Initialize() override;
    Task<GameResult> PostInit() override;
    void ResetService() override;

private:
    template <ProfileClass T> List<String> PathsOf() const
    {
        return *T::preset ? _settings.Presets.Get(T::preset).Paths : ProfileDataMap::Of<T>().FieldsNameList();
    }
    List<String> PathsOf(const ProfileFields& fields) const;

    template <ProfileClass T> T Cached(int64_t uid) const
    {
        return ProfileDataMap::Convert<T>(_cache.GetProfileInfo(uid).Data);
    }
    template <ProfileClass T> List<T> Cached(const List<int64_t>& uids) const
    {
        List<T> profiles = List<T>::Empty();
        for (int64_t uid : uids) {
            if (_cache.Contains(uid))
                profiles.push_back(Cached<T>(uid));
        }
        return profiles;
    }

    void OnNotify(ProfilesNotifyType type, const Json& payload);

    bool IsKnown(int64_t uid, const List<String>& paths) const;

    // Both read functions see to it that the cache has these fields. An answer without data says that it had
    // them already.
    Task<Answer<ProfileAnswer>> ReadProfile(ProfilesRequest request, List<String> paths, bool force);
    Task<Answer<ProfilesListAnswer>> ReadProfiles(ProfilesRequest request, List<String> paths, bool force);
    Task<Answer<ProfilesListAnswer>> ReadTagged(ProfilesRequest request);
    void Keep(const List<ProfileAnswer>& profiles, bool force, int32_t readAt);

    Map<String, Json> GetChanges(const Map<String, Json>& data) const;
    Map<String, Json> GetChanges(const void* instance, const ProfileDataMap& map) const;
    Task<Answer<Record>> Write(Map<String, Json> changes);

    Post<ProfilesRequest, ProfileAnswer> AskForOne{this, "client/get", "GetProfile"};
    Post<ProfilesRequest, ProfilesListAnswer> AskForMany{this, "client/get/multi", "GetProfiles"};
    Post<ProfilesRequest, ProfilesListAnswer> AskForTagged{this, "client/get/tag", "GetProfiles"};
    Post<ProfilesSetDataRequest> Set{this, "client/set", "SetData"};

    Inject<NotifyService> _notify{this};

    ProfilesSettings _settings;
    Nested<ProfileData> _userProfile;
    ProfilesCache _cache;

    // The player's fields that were written since they were last read, each with the step in which that was.
    // What the cache has of them is neither shown nor compared.
    Map<String, int32_t> _written;
    int32_t _step = 0; // counts reads and writes
};

}
