#pragma once

#include "base/Synchronized.h"
#include "sdk/profiles/ProfileInfo.h"

namespace ZandorraSDK {

// The profiles that were read. Each field has its own lifetime, by the device's clock.
class ProfilesCache {
public:
    void Put(const ProfileInfo& profile, TimeSpan lifetime);
    void Remove(int64_t uid) { _profiles.Lock()->Remove(uid); }
    void Clear() { _profiles.Lock()->clear(); }

    // Whether these fields need not be read again. Those that the profile lacks are no reason to.
    bool IsValid(int64_t uid, const List<String>& paths) const;

    // The fields with these paths that the cache knows, old ones too. Without paths, all of them.
    ProfileInfo GetProfileInfo(int64_t uid, const List<String>& paths = {}) const;
    bool Contains(int64_t uid) const { return _profiles.Lock()->Contains(uid); }

private:
    struct CachedField {
        Json data;
        DateTime end;
    };

    SynchronizedDictionary<int64_t, Map<String, CachedField>> _profiles;
};

}
