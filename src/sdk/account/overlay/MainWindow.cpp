/*
 * Shows the games of the account in two lists, the registered ones with the present game at the
 * top, and the others. ShowGames sorts them, and Add clones an entry for each and connects its
 * buttons. Settings and signing out go through Go, which changes the page; playing and installing
 * go through Visit, which calls OpenApp. Both report the click to the analytics first.
 */
#include "engine/assets/Views.h"
#include "sdk/account/UserApps.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/ApplicationView.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class MainView : public Window {
public:
    SLOT(DeleteAccountView, deletion);
    SLOT(Column, myGames); // the present one first
    SLOT(LayoutRect, others);
    SLOT(Column, otherGames);
    TEMPLATE(ApplicationView, game);
};

class MainWindowState : public PageState {
    void OnEnterState() override
    {
        _window = OpenPage<MainView>("MainWindow", AnalyticsWindowType::ProfileWindow);
        OfferDeletion(_window->deletion);
        // The view appears only while a deletion is pending, so from this page one can be called
        // off but not begun.
        SetActive(_window->deletion, _account->GetAccount()->GetDeleteDate().has_value());
        ShowGames();
    }

    void ShowGames()
    {
        // Both lists are emptied first, or entries made earlier would appear twice.
        DestroyChildren(_window->myGames->Object());
        DestroyChildren(_window->otherGames->Object());
        const auto& games = _account->GetAccount()->applications;
        // The present game is added before the loop to stand first, and it goes to myGames even if
        // it is not registered. The loop passes over its id.
        if (const UserApplicationData* present = PresentGame())
            Add(*present, _window->myGames, ApplicationType::Current);

        bool hasOthers = false;
        for (const UserApplicationData& game : games) {
            if (game.id == _settings->ApplicationId)
                continue;
            // One unregistered game is enough to show the heading. With the present game 1, a
            // registered 2 and an unregistered 3, myGames gets 1 and 2, otherGames gets 3 and the
            // heading appears; without 3 it is hidden.
            hasOthers |= !game.isRegistered;
            Add(game, game.isRegistered ? _window->myGames : _window->otherGames,
                IsAppInstalled(game) ? ApplicationType::Installed : ApplicationType::NotInstalled);
        }
        SetActive(_window->others, hasOthers);
    }

    void Add(const UserApplicationData& game, const Ref<Column>& list, ApplicationType type)
    {
        Ref<ApplicationView> view = Clone(_window->game, list->Object());
        view->Show(type, game.title, game.iconUrl, game.isRegistered);
        view->settings->CLICKED.Add(this, [this] { Go("settings", Settings()); });
        view->signOut->CLICKED.Add(this, [this] { Go("ZID_off", SignOut()); });
        // The handlers run long after this call, so they hold a copy of the game and don't depend
        // on the account's list staying in place.
        view->open->CLICKED.Add(this, [this, game] { Visit("play", game); });
        view->install->CLICKED.Add(this, [this, game] { Visit("install", game); });
    }

    void Go(const String& trigger, Overlay::Way next)
    {
        _analytics->OnWindowClickAction(AnalyticsWindowType::ProfileWindow, trigger);
        _overlay->Transition(std::move(next));
    }
    // Playing and installing differ only in the trigger that is reported; both end in the same
    // call.
    void Visit(const String& trigger, const UserApplicationData& game)
    {
        _analytics->OnWindowClickAction(AnalyticsWindowType::ProfileWindow, trigger, game.title);
        OpenApp(game);
    }

    Ref<MainView> _window;
};

void BuildMainWindow(Build& b)
{
    ListPage(b, "#MainWindow.Title", [&] {
        b.Box("deletion", Size(940, 160), [&] { BuildDeleteAccountView(b); });
        b.Column("myGames", {});
        b.Caption("others", Size(940, 70), Theme::counterSize, "#MainWindow.OtherGames");
        b.Column("otherGames", {});
    });
    // Only the clones made by Add are seen; this pattern itself stays asleep.
    b.Sleeping<ApplicationView>("game", Size(940, 180), Theme::row, [&] { BuildApplicationView(b); });
}

}

Overlay::Way MainWindow()
{
    return Overlay::To<MainWindowState>();
}

void AddMainWindow(Views& views)
{
    views.Add<MainView>("AccountMainWindow", BuildMainWindow);
}

}
