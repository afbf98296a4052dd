#pragma once

#include "base/DateTime.h"
#include "base/Record.h"

namespace ZandorraSDK {

// The deletion that a player has asked for.
struct DestroyAccountData : Record {
    std::optional<int32_t> deleteDate; // in Unix seconds
    std::optional<bool> isFullDelete;  // in all of the maker's games

    FIELDS(Record, FIELD(deleteDate, "at"), FIELD(isFullDelete, "full"))
};

// A service outside of the game with which the player can sign in.
struct UserServiceData : Record {
    String id;
    String type; // see LoginTypes.h
    String userName;
    String internalId;

    FIELDS(Record, FIELD(id), FIELD(type), FIELD(userName, "name"), FIELD(internalId, "iid"))
};

// One of the maker's games.
struct UserApplicationData : Record {
    int16_t id = 0;
    String title;
    String platformId; // on Android the package's name
    bool isRegistered = false;
    String iconUrl;

    FIELDS(Record, FIELD(id), FIELD(title), FIELD(platformId, "platformID"), FIELD(isRegistered, "on"),
        FIELD(iconUrl, "ico"))
};

// What the account server shall answer of an account that the device knows.
enum class AccountDetail : uint8_t { Changes, All };

// The player's account in all of the maker's games, as it travels and lies on the device. All times are in
// Unix seconds.
struct Account : Record {
    static constexpr int32_t newestCacheVersion = 6;

    int64_t id = 0;             // as players see it
    int64_t internalUserId = 0; // as services and files know it
    Secret token;               // for the kit's own services
    Secret jsonWebToken;        // for those of the game
    bool isRegistered = false;  // false: a guest's, to which no other way leads than this record

    String email;
    List<UserApplicationData> applications;
    List<UserServiceData> links;

    int32_t createTimestamp = 0;
    std::optional<int32_t> loginTimestamp;
    String mediaSource;
    String mediaCampaign;
    std::optional<uint32_t> averageSessionTime; // in seconds
    int32_t cacheVersion = 0; // a guest's never has the newest one, so each start asks for all of it
    Nested<DestroyAccountData> destroyAccountData;
    int32_t registrationPlatform = 0;
    uint32_t gameDay = 0;

    FIELDS(Record, FIELD(id), FIELD(internalUserId, "uid"), FIELD(token, "tk"),
        FIELD(jsonWebToken, "jwt", leftOutWhenNull), FIELD(isRegistered, "on"),
        FIELD(email, "email", leftOutWhenNull), FIELD(applications, "apps", leftOutWhenNull),
        FIELD(links, "links", leftOutWhenNull), FIELD(createTimestamp, "cdate", leftOutWhenZero),
        FIELD(loginTimestamp, "ldate", leftOutWhenNull), FIELD(mediaSource, "ms", leftOutWhenNull),
        FIELD(mediaCampaign, "mc", leftOutWhenNull), FIELD(averageSessionTime, "ses", leftOutWhenNull),
        FIELD(cacheVersion, "cv", leftOutWhenZero), FIELD(destroyAccountData, "destroy", leftOutWhenNull),
        FIELD(registrationPlatform, "plf", leftOutWhenZero), FIELD(gameDay, "day", leftOutWhenZero))

    AccountDetail GetMissingDetail() const
    {
        return cacheVersion == newestCacheVersion ? AccountDetail::Changes : AccountDetail::All;
    }
    // How the player came to the game: "organic", "broad" or "expensive".
    String GetTrafficType() const;
    // The day by the device's clock. None without a pending deletion.
    std::optional<DateTime> GetDeleteDate() const;

    bool IsAnyAccountLinked(std::string_view serviceType) const;
    bool IsServiceLinked(std::string_view serviceType, std::string_view internalId) const;

    // Whole days until `now`, in Unix seconds. For games that greet who was away for long.
    int32_t GetFullDaysFromLastLogin(int64_t now) const;
    int32_t GetFullDaysFromRegistration(int64_t now) const;

    // Adds the service, in place of an older link to the same user of it.
    void AddService(const UserServiceData& service);
};

}
