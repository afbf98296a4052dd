/*
 * Shows one of three rankings in a scrolling list and reads further pages as the player scrolls.
 * ShowRanking runs when the tab is shown or another ranking is chosen: it creates the Ranking on
 * first use, fills the list and starts ReadOn, the routine that asks for pages. The list calls
 * ShowPlayer for the rows it needs, and a tap on a friend leads through Choose to the popup for
 * removal. News from the friends manager arrives in OnFriendsChanged and ReadAnew, which update or
 * replace the stored friends.
 */
#include "features/friends/MyFriendsTab.h"

#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "features/friends/FriendRemovePopup.h"
#include "features/friends/GameFriendsManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Placement;

namespace {

// A bubble beside a friend, with the button that ends the friendship.
class FriendsRemoveTooltipView : public TooltipView {
public:
    SLOT(Text, playerName);
    SLOT(Button, remove);
};

// The rankings in the order of their tabs.
enum Kind : int32_t { World, Region, Friends };

class MyFriendsMediator : public Mediator<MyFriendsTab> {
    void Bind() override
    {
        // Offline the two ladders can't be opened. The friends tab still can, as it shows at least
        // the player.
        for (Kind ladder : {World, Region})
            _view->rankings->toggles[ladder]->SetInteractable(_friends->IsOnline());
        // Chosen before the handler below is added, so this first choice doesn't start a reading.
        // The end of Bind or SHOWN does that.
        _view->rankings->Choose(Friends);
        _view->rankings->CHOSEN.Add(this, [this](int32_t) { ShowRanking(); });
        _view->list->ROW_NEEDED.Add(this, &MyFriendsMediator::ShowPlayer);
        _view->SHOWN.Add(this, &MyFriendsMediator::ShowRanking);
        _friends->FRIENDS_CHANGED.Add(this, &MyFriendsMediator::OnFriendsChanged);
        _friends->FRIENDS_OUTDATED.Add(this, &MyFriendsMediator::ReadAnew);
        if (_view->IsActiveAndEnabled()) // a hidden tab loads when it is shown
            ShowRanking();
    }

    // --- The rankings

    RankingPlan PlanFor(Kind kind)
    {
        constexpr int32_t mostFriends = 1000;
        FriendListSettings settings = _friends->ListSettings();
        RankingPlan plan{
            .PageSize = settings.LeaderboardRecordsPerPage, .MaxCount = settings.LeaderboardRecordsMax};
        // A pointer to the method that reads this ranking. Source calls it with the offset and
        // limit of the page.
        auto source = kind == World    ? &GameFriendsManager::GetGlobalLadder
                      : kind == Region ? &GameFriendsManager::GetLocalLadder
                                       : &GameFriendsManager::GetFriends;
        plan.Source = [this, source](
                          int32_t offset, int32_t limit) { return ((*_friends).*source)(offset, limit); };
        if (kind == Friends) {
            const PlayerInfo& me = _players->GetMyPlayerInfo();
            // Offline the maximum is 0, so HasMore is false at once and nothing is read.
            plan.MaxCount = _friends->IsOnline() ? mostFriends : 0;
            // With Me set, Ranking sorts the list and counts the places itself. The ladders keep
            // the places that came with their pages.
            plan.Me = {.UID = me.UserId,
                .Name = me.Name,
                .Avatar = me.Avatar,
                .Experience = _experience->GetExperience()};
        }
        return plan;
    }

    // The chosen ranking must exist by now. ShowRanking creates it first, and ReadAnew, which
    // drops the friends, calls ShowRanking at once if they are on display.
    Ranking& Shown() { return *_rankings[_view->rankings->Chosen()]; }

    void ShowRanking()
    {
        auto kind = Kind(_view->rankings->Chosen());
        if (!_rankings[kind])
            _rankings[kind].emplace(PlanFor(kind));
        _view->list->RebuildContent(Shown().Players().Count());
        ShowReason();
        // The old routine must end first, or two of them would read for the same list.
        Stop(_reading);
        _reading = Start(ReadOn());
    }

    // Reads the next page whenever the player has come to the end of the list. If the service doesn't answer,
    // it tries again.
    Routine ReadOn()
    {
        while (Shown().HasMore()) {
            co_await Until([this] { return IsEndSeen(); });
            if (co_await Shown().ReadMore()) {
                // This also writes the reason anew, which replaces the text of an earlier error.
                ShowPlayers();
            } else {
                _view->reason->SetText(_texts->Get("SERVER_NO_INTERNET_WINDOW_ERROR"));
                co_await Seconds(3);
            }
        }
    }

    bool IsEndSeen()
    {
        // With 50 players read, the end is seen once index 49 is visible, as 49 + 1 >= 50. A list
        // without visible rows counts as seen, or the first page of an empty ranking would never
        // be read.
        std::vector<int32_t> seen = _view->list->VisibleIndexes();
        return seen.empty() || seen.back() + 1 >= Shown().Players().Count();
    }

    void OnFriendsChanged(FriendOperationType operation, std::optional<int64_t> userId)
    {
        // Unfriend must come with the user's id. That one player is taken out of the list, while
        // other changes have the friends read from the start.
        if (operation == FriendOperationType::Unfriend)
            SayGoodbye(*userId);
        else
            ReadAnew();
    }

    void ReadAnew()
    {
        // If another ranking is on display, dropping the friends is enough: ShowRanking reads them
        // again when their tab is chosen.
        _rankings[Friends].reset();
        if (_view->rankings->Chosen() == Friends)
            ShowRanking();
    }

    // --- Their players

    void ShowPlayers()
    {
        _view->list->RefreshContent(Shown().Players().Count());
        ShowReason();
    }

    void ShowReason()
    {
        bool isOfFriends = _view->rankings->Chosen() == Friends;
        // The list of friends includes the player, so one entry there means no friends. The
        // ladders are empty at 0.
        SetActive(_view->empty, Shown().Players().Count() == (isOfFriends ? 1 : 0));
        // The order matters: offline, the friends also have no more pages, and would otherwise be
        // reported as missing friends. Loading comes before the two final answers, which hold only
        // once everything is read.
        _view->reason->SetText(_texts->Get(!_friends->IsOnline() ? "WINDOW_FRIENDS_OFFLINE"
                                           : Shown().HasMore()   ? "PRELOADER_LOADING"
                                           : isOfFriends         ? "WINDOW_FRIENDS_NO_FRIENDS"
                                                                 : "WINDOW_FRIENDS_NO_RANKING"));
    }

    void ShowPlayer(int32_t index)
    {
        const RankedPlayer& ranked = Shown().Players()[index];
        // The player's own row among the friends gets the plain template and no click handler, as
        // one can't unfriend oneself.
        bool isFriend =
            _view->rankings->Chosen() == Friends && ranked.Player.UID != _players->GetMyPlayerInfo().UserId;
        Ref<FriendRow> row = _view->list->Take(isFriend ? _view->pal : _view->ranked);
        row->Show(ranked);
        // The player is copied, because the list that holds the entry may grow, be sorted or be
        // dropped while the row is still there.
        if (isFriend)
            row->choose->CLICKED.Add(this, [this, row, player = ranked.Player] { Choose(row, player); });
    }

    void Choose(const Ref<FriendRow>& row, const FriendInfo& player)
    {
        auto choice = _tooltips->ShowTooltip<FriendsRemoveTooltipView>(
            {.Target = row->Object(), .ShowDuration = TooltipData::UntilTouched});
        if (!choice)
            return;
        choice->playerName->SetText(Harmless(player.Name));
        // The click only opens the popup. The row goes when OnFriendsChanged hears of the removal.
        choice->remove->CLICKED.Add(
            this, [this, player] { _windows->Open(FriendRemovePopupData{.Friend = player}); });
        Start(Mark(row, choice));
    }

    // Keeps the row selected as long as its bubble exists. Both are passed by value, since the
    // routine goes on after Choose has returned, and the row is tested again because it may be
    // gone before the bubble.
    Routine Mark(Ref<FriendRow> row, Ref<FriendsRemoveTooltipView> choice)
    {
        row->SetSelected(true);
        co_await Until([=] { return !choice; });
        if (row)
            row->SetSelected(false);
    }

    void SayGoodbye(int64_t userId)
    {
        // If the friends haven't been opened yet, there is nothing to correct, and no toast is
        // shown.
        auto& friends = _rankings[Friends];
        if (!friends)
            return;
        // The name must be read before Remove, because the pointer leads into the list. An unknown
        // id gives no toast and removes nothing.
        if (const RankedPlayer* gone = friends->Find(userId))
            _toasts->ShowText(Format(_texts->Get("FRIEND_REMOVED"), Harmless(gone->Player.Name)));
        friends->Remove(userId);
        ShowPlayers();
    }

    std::array<std::optional<Ranking>, 3> _rankings; // each is read when its tab is first opened
    // The one ReadOn that is running, kept so that ShowRanking can stop it.
    RoutineHandle _reading;

    Inject<GameFriendsManager> _friends{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<ToastManager> _toasts{this};
    Inject<WindowsManager> _windows{this};
};

void BuildMyFriendsTab(Build& b)
{
    // The tabs must stay in the order of Kind, because the chosen index is cast to it and also
    // picks the entry of _rankings.
    b.Tabs("rankings", Top().Sized(900, 100), {"FRIENDS_WORLD", "FRIENDS_REGION", "FRIENDS_FRIENDS"});
    // The list begins 16 below the tabs, which are 100 high.
    b.Scroll("list", Stretch(0, 116, 0, 0));
    FriendRow::Build(b, "ranked", FriendItemType::Ranked);
    FriendRow::Build(b, "pal", FriendItemType::Friend);
    b.Box("empty", Centre(0, -60).Sized(800, 400), [&] {
        b.Image("picture", Top().Sized(240, 240), "icon_friends");
        b.Text("reason", Bottom(0).Sized(760, 120));
    });
}

void BuildRemoveTooltip(Build& b)
{
    TooltipView::BuildBubble(b, [&] {
        b.Caption("playerName", Size(420, 60));
        b.Button("remove", Size(420, 120), "FRIEND_REMOVE", Theme::ButtonOf(Theme::coral))
            .With<LayoutElement>([](LayoutElement& button) { button.SetPreferred(Axis::X, 420); });
    });
}

}

void AddMyFriendsTab(ModuleManager& modules)
{
    modules.Add<MyFriendsMediator>();
    Views::Get().Add<MyFriendsTab>(BuildMyFriendsTab);
    Views::Get().Add<FriendsRemoveTooltipView>(BuildRemoveTooltip);
}

}
