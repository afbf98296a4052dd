/*
 * Registers the app's shared services in the context, in one call: player state and app states
 * first, then the preference files, the prefab and sprite providers, the kit managers, and at last
 * sound, language, settings and time. Code elsewhere gets them by injection, so a type left out
 * here isn't there to be injected from this extension.
 */
#include "app/AppExtension.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioManager.h"
#include "app/audio/VibrationManager.h"
#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "app/kit/FeatureManager.h"
#include "app/kit/GameParamsManager.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/kit/ZandorraManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "app/services/BundleSpriteTextureProvider.h"
#include "app/services/GameTimerManager.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "engine/platform/Files.h"
#include "framework/preferences/PlayerPrefsFile.h"

namespace Game {

void AppExtension::Extend(IContext& context)
{
    context.Install<PlayerModel>();
    context.Install<ActionManager>();
    context.Install<AppStateManager>();
    // Both preference files are built here rather than by the context, because they need the
    // folder to live in, and they share it.
    context.Install(std::make_shared<DevicePrefsFile>(Files::PersistentPath()));
    context.Install(std::make_shared<PlayerPrefsFile>(Files::PersistentPath()));

    context.Install<IPrefabPathProvider, PrefabPathProviderConfiguration>("prefabPathProvider");
    context.Install<BundleSpriteTextureProvider>();

    context.Install<ZandorraManager>();
    context.Install<ZandorraSegmentationManager>();
    context.Install<FeatureManager>();
    context.Install<GameParamsManager>();
    context.Install<PushNotificationsManager>();

    // Registered under the interface, which is the type that AudioComponentBase injects.
    context.Install<IAudioManager, AudioManager>();
    context.Install<LocalizationManager>();
    context.Install<SettingsManager>();
    context.Install<VibrationManager>();
    context.Install<TimeManager>();
    context.Install<GameTimerManager>();
}

}
