/*
 * Registers the parts of the interface that the features share. Extend adds the common views to
 * the global collection, fills a module manager with the popups and then installs this and the
 * other managers in the context.
 */
#include "ui/UIExtension.h"

#include "engine/assets/Views.h"
#include "ui/core/EventTransitionManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/InputManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/core/PreloaderView.h"
#include "ui/core/ToastManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/core/TransitionPictures.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/LanguagePopup.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/AutoPress.h"
#include "ui/windows/StatePrefabMediatorManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void UIExtension::Extend(IContext& context)
{
    // These go into the global collection, not into the context. The functions share one
    // signature, so a further view needs no more than its name in the list.
    for (auto add :
        {AddAutoPress, AddEventTransition, AddLoadingScreen, AddTextTooltip, AddToast, AddTransitionPictures})
        add(Views::Get());

    auto modules = std::make_shared<ModuleManager>();
    for (auto add : {AddConfirmationPopup, AddLanguagePopup, AddLoadingPopup, AddSystemPopup})
        add(*modules);
    // Installed after it has been filled, so whoever gets it from the context finds the popups in
    // it.
    context.Install(modules);

    context.Install<WindowsManager>();
    context.Install<StatePrefabMediatorManager>();
    context.Install<SpriteManager>();
    context.Install<InputManager>();
    context.Install<PreloaderManager>();
    context.Install<TransitionManager>();
    context.Install<EventTransitionManager>();
    context.Install<ToastManager>();
    context.Install<GameTooltipsManager>();
    context.Install<UILinkStorageManager>();
}

}
