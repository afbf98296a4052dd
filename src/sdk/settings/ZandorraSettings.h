#pragma once

#include "base/Record.h"
#include "base/Ref.h"
#include "sdk/settings/KitPasswords.h"
#include "sdk/settings/PlatformSettings.h"

namespace ZandorraSDK {

// Where the kit's servers are: addresses with a slash at the end. A service without one is not there, and
// every call to it ends as a network error.
RECORD(KitHosts, Record,
    (String) Account,
    (String) Analytics,
    (String) Attachments, // pictures that players send to the support
    (String) Configs,
    (String) Content, // the page that ends a payment in the web
    (String) Friends,
    (String) Hub, // pushes messages
    (String) Leaderboards,
    (String) Logs,
    (String) Notifications, // push tokens
    (String) Notify,        // hears which messages of the hub were handled
    (String) Profiles,
    (String) Realtime, // tells where the UDP channel is
    (String) Shop,
    (String) Storage, // of the core record in cloud games and browsers
    (String) Support,
    (String) Tourneys);

ENUM(GameServerType, (Dev), (Test), (Prod));

// What the game runs in. Only on a device it may count on files and on a native side.
ENUM(KitArrangement, (Device), (CloudGame), (Browser));

// Who plays, as the host of a cloud game or the page around a browser game tells it. It starts the program
// with `--settings FILE`, and the file has this as its "Player".
RECORD(HostedPlayer, Record,
    (Secret) token,
    (String) serviceType, // of a browser game
    (Json) serviceData,   // what else that service tells, in any form
    (String) webPlatform); // told with each start

// The time in which advertisements are counted.
ENUM(AdvertisingLimitationType, (Hours24), (DayLocal), (DayUtc));

// How the shop works out what a player pays on average.
ENUM(AverageDepositFormulaKind, (Recency), (ExponentialSmooting)); // spelled as configurations know it

// The player's usual times of play, which tell when to send a reminder.
struct ClientAnalyticsSettings : Record {
    int32_t InvalidateDays = 90; // older sessions are forgotten
    int32_t MaxSessions = 1000;
    int32_t IntervalsCount = 96; // equal parts of the day, whose seconds they must divide
    float Criteria = 1.f / 96;   // the share of all sessions from which on a part counts

    FIELDS(Record, FIELD(InvalidateDays), FIELD(MaxSessions), FIELD(IntervalsCount), FIELD(Criteria))
};

// What a build for phones needs to show notifications.
struct NotificationsSettings : Record {
    bool UseCustomActivityName = false; // the screen that a tapped one opens, else the game's first
    String CustomActivityName;
    bool UseNotificationExtensions = true; // the rest is for iOS
    String DevelopmentTeam;
    String ProvisionProfileServiceExtension;
    String ProvisionProfileContentExtension;
    String IconsBundle;

    FIELDS(Record, FIELD(UseCustomActivityName), FIELD(CustomActivityName), FIELD(UseNotificationExtensions),
        FIELD(DevelopmentTeam), FIELD(ProvisionProfileServiceExtension),
        FIELD(ProvisionProfileContentExtension), FIELD(IconsBundle))
};

// How the maker's servers describe an application of theirs.
RECORD(ApplicationSchemes, Record, (List<String>) schemes);
RECORD(GoogleApplication, Record, (String) clientID);
RECORD(ApplicationData, Record,
    (int16_t) id,
    (String) bundleID,
    (String) stringID,
    (ApplicationSchemes) android,
    (ApplicationSchemes) ios,
    (GoogleApplication) google);

RECORD(SettingsData, Record,
    (bool) IsProduction,
    (int16_t) ApplicationId,
    (String) StringApplicationId, // this and the next three are for logins and links outside the game
    (String) GoogleClientId,
    (List<String>) AndroidUrlSchemes,
    (List<String>) IosUrlSchemes,
    (KitArrangement) Arrangement,
    (HostedPlayer) Player,
    (OsPlatform) EmulatePlatformValue,
    (Store) AndroidStore,  // that this build was made for
    (Store) ExternalStore, // of a game in a browser, as the next
    (PaymentProvider) ExternalPaymentProvider,
    (KitHosts) Dev, // of the game's own services
    (KitHosts) Test,
    (KitHosts) Prod,
    (String) PrivacyPolicyUrl,  // what the player accepts by signing in
    (List<String>) TimeServers, // asked in this order
    (Bytes) DatagramStart,      // three, in front of each datagram of the UDP channel

    (KitPasswords) Passwords,
    (String) EncryptionStart, // 16 letters

    (bool) IsAppleAuthEnabled, // signing in with the phone maker's own services
    (bool) IsGameCenterAuthEnabled,
    (bool) IsGooglePlayAuthEnabled,
    (bool) IsGoogleAuthAndroidEnabled,
    (bool) IsGoogleAuthIosEnabled,
    (bool) IsWebViewPluginEnabled, // without it nobody can pay on a web page inside the game

    (bool) IsAutoSessionManagementEnabled,
    (int32_t) InterSessionTime, // in seconds, as all times here
    (int32_t) InitialEventTimerOffset,
    (int32_t) MaxEventTimerOffset,
    (bool) IsLastActiveTimeUpdateEnabled,
    (int32_t) LastActiveTimeUpdateInterval,
    (int32_t) MaxBatchSize,
    (int32_t) MaxBatchCharCount,
    (bool) IsGlobalAnalyticsEnabled,
    (bool) IsReferrerEnabled,
    (bool) IsServerLogEnabled,
    (int32_t) MaxServerLogBufferSize,

    (ClientAnalyticsSettings) ClientAnalytics,
    (NotificationsSettings) Notifications,

    (AdvertisingLimitationType) AdvertisingLimitation,

    (bool) IsDisableOffersRewards, // the shop's offers come without what is in them
    (int32_t) MaxReInitCount,      // how often the game may open the store anew
    (AverageDepositFormulaKind) AverageDepositFormula,
    (float) AverageDepositSmoothingFactor);

// How this build of the game uses the kit. The game may still change it before it starts the kit.
class ZandorraSettings final : public Tracked, public SettingsData {
public:
    ZandorraSettings();

    const KitHosts& Hosts() const { return IsProduction ? Prod : Test; }
    const KitHosts& Hosts(GameServerType type) const;

    PlatformSettings GetPlatformSettings() const; // of the running game
    PlatformSettings GetPlatformSettings(OsPlatform platform) const;
    PlatformSettings GetWebPlatformSettings() const;

    // Takes over which application this is, for whoever has asked a server for it.
    void UpdateSettings(const ApplicationData& application);
};

}
