/*
 * Fills the settings from JSON files and answers what depends on them: which hosts to use, and
 * which store and payment provider belong to the platform. The constructor reads the files, and
 * the other methods work on the fields as they are at the time of the call, so a change by the
 * game or by UpdateSettings shows in the next answer.
 */
#include "sdk/settings/ZandorraSettings.h"

#include "engine/assets/ContentFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

namespace ZandorraSDK {

ZandorraSettings::ZandorraSettings()
{
    // The reader gets the address of the SettingsData part, which the type passed along describes.
    // The object has another base too, so its own address need not be the same.
    SettingsData& data = *this;
    // The order matters: a value in the second file replaces the one from the content folder.
    for (const std::string& file : {ContentFolder() + "/sdk/settings.json", App::SettingsFile()}) {
        if (!file.empty())
            ReadJson(Files::Read(file), &data, valueType<SettingsData>); // keeps what the file leaves out
    }
}

const KitHosts& ZandorraSettings::Hosts(GameServerType type) const
{
    return type == GameServerType::Dev ? Dev : type == GameServerType::Test ? Test : Prod;
}

void ZandorraSettings::UpdateSettings(const ApplicationData& application)
{
    // Every one of these fields is replaced, even by an empty value, and only in memory.
    ApplicationId = application.id;
    StringApplicationId = application.stringID;
    GoogleClientId = application.google.clientID;
    AndroidUrlSchemes = application.android.schemes;
    IosUrlSchemes = application.ios.schemes;
}

PlatformSettings ZandorraSettings::GetPlatformSettings() const
{
    // Must come first, as a browser game takes its store from the settings and not from the
    // reported platform.
    if (Arrangement == KitArrangement::Browser)
        return GetWebPlatformSettings();
    DevicePlatform device = App::Build().reportedPlatform;
    return GetPlatformSettings(device == DevicePlatform::Android ? OsPlatform::Android
                               : device == DevicePlatform::Ios   ? OsPlatform::Ios
                                                                 : OsPlatform::Pc);
}

PlatformSettings ZandorraSettings::GetWebPlatformSettings() const
{
    // Store and provider fall back separately: with Xsolla as the store and an unknown provider,
    // the result is Xsolla with Playgama as provider.
    return {OsPlatform::Pc, ExternalStore == Store::Unknown ? Store::Playgama : ExternalStore,
        ExternalPaymentProvider == PaymentProvider::Unknown ? PaymentProvider::Playgama
                                                            : ExternalPaymentProvider};
}

PlatformSettings ZandorraSettings::GetPlatformSettings(OsPlatform platform) const
{
    using enum OsPlatform;
    // Google Play has to stay in the first row, which is the fallback below.
    static constexpr PlatformSettings androidStores[] = {
        {Android, Store::GooglePlay, PaymentProvider::GooglePlay},
        {Android, Store::Amazon, PaymentProvider::Amazon},
        {Android, Store::HuaweiAppGalery, PaymentProvider::HuaweiAppGalery},
        {Android, Store::SamsungGalaxy, PaymentProvider::SamsungGalaxy},
        {Android, Store::GooglePlayGames, PaymentProvider::GooglePlay},
        {Android, Store::FacebookCloudGame, PaymentProvider::FacebookCloudGame},
    };

    if (platform == Ios)
        return {Ios, Store::AppStore, PaymentProvider::AppStore};
    if (platform == Pc)
        return {Pc, Store::Unknown, PaymentProvider::PayProGlobal};
    // Only the platform is set here, so store and provider keep their default, Unknown.
    if (platform != Android)
        return {platform};
    auto found = std::ranges::find(androidStores, AndroidStore, &PlatformSettings::store);
    // A store without a row, such as Unknown or Xsolla, is treated as Google Play.
    return found == std::end(androidStores) ? androidStores[0] : *found;
}

}
