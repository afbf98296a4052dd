/*
 * Opens the friends window with two pages, new friends and the player's own. On a wide screen with
 * a connection both stand side by side; otherwise tabs switch between them, and a badge on the
 * first tab shows waiting requests. The build function lays out the narrow form, and the mediator
 * rearranges it in Bind if there is room.
 */
#include "features/friends/FriendsWindow.h"

#include "engine/assets/LongPhones.h"
#include "engine/platform/Screen.h"
#include "engine/ui/SafeArea.h"
#include "features/friends/GameFriendsManager.h"
#include "features/friends/MyFriendsTab.h"
#include "features/friends/NewFriendsTab.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class FriendsWindowView : public Component {
public:
    SLOT(Tabs, tabs);
    SLOT(NewFriendsTab, newFriends);
    SLOT(MyFriendsTab, myFriends);
};

class FriendsWindowMediator : public WindowMediator<FriendsWindowView, FriendsWindowData> {
    void Bind() override
    {
        bool isOnline = _friends->IsOnline();
        // Offline even a wide screen gets tabs, since the page of new friends is then locked and
        // the player's own friends are chosen.
        if (isOnline && Screen::IsWide())
            return ShowBothPages();
        _view->tabs->toggles[0]->SetInteractable(isOnline);
        _view->tabs->Choose(isOnline ? 0 : 1);
        // Added after the first choice, so ShowTab is called once by hand below.
        _view->tabs->CHOSEN.Add(this, [this](int32_t) { ShowTab(); });
        // The handler ignores which badge has changed and reads the state of the requests again.
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { ShowRequests(); });
        ShowTab();
        ShowRequests();
    }

    // A wide window shows both pages side by side, in place of tabs.
    void ShowBothPages()
    {
        constexpr float width = 1960;
        const Ref<LayoutRect> card = _view->Object()->Get<WindowView>()->card;
        card->SetSizeDelta(Axis::X, width);
        // Asks the safe area above the card for room for the wider card and 25 at either side.
        card->Object()->FindAbove<SafeArea>()->leastWidth = width + 50;
        SetActive(_view->tabs, false);
        // Half of 1960 is 980, so the left page runs from 50 to 965 and the right one from 995 to
        // 1910: 915 each, with 30 between them. They start at 110 instead of 228 because the tabs
        // are gone.
        Stretch(50, 110, width / 2 + 15, 44).ApplyTo(*RectOf(*_view->newFriends));
        Stretch(width / 2 + 15, 110, 50, 44).ApplyTo(*RectOf(*_view->myFriends));
        // Built inactive, unlike the page of new friends, so only this one has to be switched on.
        SetActive(_view->myFriends, true);
    }

    void ShowTab()
    {
        SetActive(_view->newFriends, _view->tabs->Chosen() == 0);
        SetActive(_view->myFriends, _view->tabs->Chosen() == 1);
    }

    void ShowRequests()
    {
        _view->tabs->badges[0]->Show(_badges->GetNotificationState(BubbleNotificationType::FriendsRequests));
    }

    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameFriendsManager> _friends{this};
};

void BuildFriendsWindow(Build& b)
{
    b.Panel("veil", Fill(), Theme::veil);
    b.Box("safe", Fill(), [&] {
         b.Box("card", Centre(0, -60).Sized(1000, Tall(1560, 2010)), [&] {
             constexpr const char* faces[] = {
                 "avatar_003", "avatar_006", "avatar_001", "avatar_005", "avatar_004"};
             for (int32_t i = 0; i < std::ssize(faces); ++i) {
                 // Runs from -2 to 2, which puts the faces at -352, -176, 0, 176 and 352. At a
                 // width of 200, neighbours overlap by 24.
                 float fromMiddle = float(i - 2);
                 b.Image("face",
                     Top(fromMiddle == 0 ? -230 : -180).Moved(fromMiddle * 176, 0).Sized(200, 200), faces[i]);
             }
             b.Panel("paper", Fill(), Theme::card, [&] {
                 b.Title("FRIENDS_TITLE");
                 b.CloseButton();
                 b.Tabs("tabs", Top(96).Sized(900, 108), {"FRIENDS_NEW", "FRIENDS_MINE"});
                 // Both pages fill the same place, so only one may be active while there are tabs.
                 Place below = Stretch(50, 228, 50, 44);
                 b.Use<NewFriendsTab>("newFriends", below);
                 SetActive(b.Use<MyFriendsTab>("myFriends", below), false);
             });
         });
     }).With<SafeArea>();
}

}

void AddFriendsWindow(ModuleManager& modules)
{
    modules.AddWindow<FriendsWindowMediator>(BuildFriendsWindow);
}

}
