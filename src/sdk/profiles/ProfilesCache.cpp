/*
 * Keeps players' profile fields, stamped with the time they expire. Reading does not check that
 * time, so callers ask IsValid first when age matters.
 */
#include "sdk/profiles/ProfilesCache.h"

namespace ZandorraSDK {

void ProfilesCache::Put(const ProfileInfo& profile, TimeSpan lifetime)
{
    // All fields of one call share this end. Fields stored earlier under other paths stay and keep
    // theirs.
    DateTime end = DateTime::UtcNow() + lifetime;
    auto profiles = _profiles.Lock();
    auto& fields = (*profiles)[profile.Uid];
    for (const auto& [path, value] : profile.Data)
        fields[path] = {value, end};
}

bool ProfilesCache::IsValid(int64_t uid, const List<String>& paths) const
{
    auto profiles = _profiles.Lock();
    const auto* fields = profiles->Find(uid);
    DateTime now = DateTime::UtcNow();
    // Without paths the answer is no. If "a" is fresh and "b" is absent, both paths together are
    // valid until "a" expires.
    return fields && !paths.empty() && std::ranges::all_of(paths, [&](const String& path) {
        const CachedField* field = fields->Find(path);
        return !field || now < field->end;
    });
}

ProfileInfo ProfilesCache::GetProfileInfo(int64_t uid, const List<String>& paths) const
{
    ProfileInfo profile{.Uid = uid};
    auto profiles = _profiles.Lock();
    const auto* fields = profiles->Find(uid);
    if (!fields)
        return profile;
    if (paths.empty()) {
        for (const auto& [path, field] : *fields)
            profile.Data[path] = field.data;
    }
    for (const String& path : paths) {
        if (const CachedField* field = fields->Find(path))
            profile.Data[path] = field->data;
    }
    return profile;
}

}
