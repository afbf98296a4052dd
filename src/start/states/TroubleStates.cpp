/*
 * Tells the player why the game can't go on and brings it back to its beginning. A trouble state
 * supplies its popup and, if needed, something to do once that is confirmed; TroubleState clears
 * the screen, waits for the popup and switches to Restart. A change of account has nothing to
 * explain, so it empties the storage and goes there directly. The restart itself hides the scene,
 * disposes of the context after a short delay and loads the splash scene.
 */
#include "app/kit/ZandorraManager.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "base/Delay.h"
#include "engine/platform/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/services/DeviceCard.h"
#include "server/RpcError.h"
#include "server/notify/GameNotifyManager.h"
#include "server/states/GameStorageManager.h"
#include "start/GameStart.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"
#include "ui/core/InputManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// The game can't go on. All that is left is a popup that says why, and the way from there to a new start.
class TroubleState : public StateAction {
protected:
    virtual SystemPopupData GetPopup() = 0;
    // Runs after the popup has closed and before the switch to Restart, while the managers can
    // still be used.
    virtual void OnConfirmed() {}

    // Takes the keys of texts and looks them up once, so these words stay as they are while the
    // popup is open.
    SystemPopupData Say(std::string_view title, std::string_view description, std::string_view confirm)
    {
        return {.TitleText = _texts->Get(title),
            .DescriptionText = _texts->Get(description),
            .ConfirmText = _texts->Get(confirm)};
    }

    Inject<LocalizationManager> _texts{this};

private:
    bool Do() final
    {
        Start(Show());
        return false;
    }

    // What has waited for another popup to close can still be read first.
    Routine Show()
    {
        _preloader->Show();
        _preloader->SetProgress(0, 0);
        // From here on, whatever could lie over the popup or keep it from being pressed is taken
        // away before it is shown.
        _transition->ForceHide();
        _windows->CloseAll();
        _zandorra->ClosePages();
        _input->SetActive(true); // a scene that played by itself may have switched it off
        co_await _windows->ShowChain(GetPopup());
        OnConfirmed();
        _appStates->SwitchToState(AppState::Restart);
    }

    Inject<AppStateManager> _appStates{this};
    Inject<InputManager> _input{this};
    Inject<PreloaderManager> _preloader{this};
    Inject<TransitionManager> _transition{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

class AppConnectionErrorState : public TroubleState {
    SystemPopupData GetPopup() override
    {
        // Null if the state was entered without an argument, for example after an exception in a
        // starting step. The server is then named as the cause.
        auto* reason = Argument<RpcNetworkState>();
        RpcNetworkState state = reason ? *reason : RpcNetworkState::ServerNotReachable;
        if (state == RpcNetworkState::NetworkNotReachable)
            return Say("LOADING_NO_INTERNET_WINDOW_ERROR", "LOADING_NO_INTERNET_WINDOW_OG",
                "LOADING_NO_INTERNET_WINDOW_OK");
        if (state == RpcNetworkState::SyncError)
            return Say("SYNCHRONIZATION_ERROR_TITLE", "SYNCHRONIZATION_ERROR_DESC",
                "SERVER_NO_INTERNET_WINDOW_RESTART");
        // The remaining states have no words of their own. Players get the text for an unreachable
        // server, while other builds go on and show the name of the state.
        if (state == RpcNetworkState::ServerNotReachable || App::Build().stage == ReleaseStage::Production)
            return Say("SERVER_NO_INTERNET_WINDOW_ERROR", "SERVER_NO_INTERNET_WINDOW_OG",
                "SERVER_NO_INTERNET_WINDOW_RESTART");
        return {.TitleText = NameOf(state), .ConfirmText = "Restart"}; // for developers
    }
};

class AppSettingsUpdateState : public TroubleState {
    SystemPopupData GetPopup() override
    {
        return Say("SYSTEM_WINDOWN_SETTINGS_OUTDATED", "SYSTEM_WINDOWN_SETTINGS_PLZ_UPDATE",
            "SERVER_NO_INTERNET_WINDOW_RESTART");
    }
};

// The time that is left is a promise; only the configuration says that it is over.
class AppMaintenanceState : public TroubleState {
    // Holds keys, not finished texts. The views point to literals, so a copy can be passed around
    // without an owner.
    struct Words {
        std::string_view Title, Description, Confirm;
    };

    SystemPopupData GetPopup() override
    {
        // Makes a function instead of a text, because the maintenance may end while the popup is
        // open. Each call runs Choose again and takes the part that the member pointer selects:
        // for `&Words::Title` that is MAINTENANCE at first and MAINTENANCE_COMPLETED later. The
        // functions hold on to this state, which waits in Show until the popup has closed.
        auto get = [this](std::string_view Words::* part) {
            return [=, this] { return _texts->Get(Choose().*part); };
        };
        SystemPopupData popup;
        popup.TitleTextGetter = get(&Words::Title);
        popup.DescriptionTextGetter = get(&Words::Description);
        popup.ConfirmTextGetter = get(&Words::Confirm);
        popup.TimerTextGetter = [this] {
            int64_t left = _maintenance->GetMaintenanceTimeLeft();
            return left > 0 ? _times->FormatTimer(double(left)) : "";
        };
        return popup;
    }

    Words Choose() const
    {
        // Asked before the time, which therefore can't end the maintenance. While it is on, 60
        // left gives MAINTENANCE_TIME_LEFT, and 0 or less gives MAINTENANCE_LATE without a timer.
        if (!_maintenance->IsMaintenanceEnabled())
            return {"MAINTENANCE_COMPLETED", "RECONNECT_TO", "RECONNECT"};
        bool isLate = _maintenance->GetMaintenanceTimeLeft() <= 0;
        return {"MAINTENANCE", isLate ? "MAINTENANCE_LATE" : "MAINTENANCE_TIME_LEFT",
            "LOADING_NO_INTERNET_WINDOW_OK"};
    }

    Inject<MaintenanceManager> _maintenance{this};
    Inject<TimeManager> _times{this};
};

class AppRequirementUpdateState : public TroubleState {
    SystemPopupData GetPopup() override
    {
        return Say("SYSTEM_WINDOWN_OUTDATED", "SYSTEM_WINDOWN_PLZ_UPDATE", "UPDATE");
    }
    // The restart follows all the same, so whoever returns without the update meets the check of
    // the version again.
    void OnConfirmed() override { App::OpenUrl(_maintenance->GetUpdateUrl()); }

    Inject<MaintenanceManager> _maintenance{this};
};

// Another player has signed in. The device forgets the progress of the former one, which the services keep.
class AppChangeAccountState : public StateAction {
    bool Do() override
    {
        // Has to be done before the switch, or the new start could find the progress of the former
        // player.
        _storage->DeleteAllStates();
        _appStates->SwitchToState(AppState::Restart);
        return true;
    }

    Inject<GameStorageManager> _storage{this};
    Inject<AppStateManager> _appStates{this};
};

// Takes the game apart and begins again with the splash scene. Nobody owns the delay, because nobody is left
// then.
class AppRestartState : public StateAction {
    bool Do() override
    {
        // Uses a manager of the context, so it can't wait until the delay below has disposed of
        // that.
        _notify->PrepareForRestart();
        // What belongs to the device stays active or becomes so; all other roots vanish at once,
        // ahead of the disposal.
        for (SceneObject* root : SceneRoots())
            root->SetActive(IsOfDevice(*root));
        // The context can't be disposed of right here, since this very state still runs in it. The
        // function captures the context and not the state, and asks again whether it exists; the
        // splash scene is loaded in either case.
        DelayReal(nullptr, 0.2, [context = _context] {
            if (context)
                context->Dispose();
            Scenes::Load(SceneNames::Splash);
        });
        return true;
    }

    Inject<GameNotifyManager> _notify{this};
};

}

void AddTroubleStates(AppStateManager& states)
{
    states.Map<AppConnectionErrorState>(AppState::ConnectionError);
    states.Map<AppSettingsUpdateState>(AppState::SettingsUpdate);
    states.Map<AppMaintenanceState>(AppState::Maintenance);
    states.Map<AppRequirementUpdateState>(AppState::RequirementUpdate);
    states.Map<AppChangeAccountState>(AppState::ChangeAccount);
    // The other states in this list end with a switch to Restart, so without this entry none of
    // them would lead back into the game.
    states.Map<AppRestartState>(AppState::Restart);
}

}
