/*
 * Shows the steps of the invitation programme with their rewards, and lets the player share a link
 * or collect what is due. The mediator reads the steps from ReferralManager and draws one row for
 * each; after a claim it reads them again and draws all rows anew, so the rows hold no state of
 * their own. Sharing first waits for the friends service.
 */
#include "features/friends/FriendsInvitePopup.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "features/friends/ConnectButton.h"
#include "features/friends/GameFriendsManager.h"
#include "features/friends/ReferralManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

namespace {

using Step = FriendsInviteCheckpointInfo;

class FriendsInvitePopupItemView : public Component {
public:
    SLOT(Text, friends);
    SLOT(RewardLineView, rewards);
    SLOT(Text, tick);
    SLOT(Button, collect);
};

class FriendsInvitePopupView : public Component {
public:
    SLOT(Button, info);
    SLOT(ProgressBar, progress);
    SLOT(ScrollView, list);
    TEMPLATE(FriendsInvitePopupItemView, item);
    SLOT(Button, invite);
};

class FriendsInvitePopupMediator : public WindowMediator<FriendsInvitePopupView, FriendsInvitePopupData> {
    void Bind() override
    {
        _view->info->CLICKED.Add(this, [this] { _windows->Open(FriendsInviteInfoPopupData{}); });
        // Offline the button only looks disabled. It still takes taps, so that Invite can tell the
        // player why nothing is shared.
        if (!_friends->IsOnline())
            _view->invite->targetGraphic->SetColor(Theme::grey);
        _view->invite->CLICKED.Add(this, [this] { Start(Invite()); });
        ShowSteps();
    }

    // Waits for the player's code, without which there is no link.
    Routine Invite()
    {
        // Blocks a second tap while the connection is under way, which would otherwise start a
        // second Invite.
        _view->invite->SetInteractable(false);
        bool isConnected = co_await _friends->Connect();
        _view->invite->SetInteractable(true);
        if (isConnected)
            _referrals->OpenNativeShare();
        else
            _toasts->Show(_friends->IsOnline() ? "TRY_AGAIN_SOON" : "WINDOW_FRIENDS_OFFLINE");
    }

    void ShowSteps()
    {
        // The exchange empties `_rows` before the old rows are destroyed, so ShowStep fills a
        // fresh list.
        for (const Ref<FriendsInvitePopupItemView>& old : std::exchange(_rows, {}))
            Destroy(old->Object());
        List<Step> steps = _referrals->GetReferralProgress();
        for (const Step& step : steps)
            ShowStep(step);
        // The first step not yet reached gives the text. When all are reached there is none, and
        // the bar is full without words.
        auto* next = FindBy(steps, &Step::IsReached, false);
        _view->progress->ShowPart(PartOf(steps),
            next ? Format(_texts->Get("REF_FRIENDS_PROGRESS"), next->CurrentUsers, next->TotalUsers) : "");
    }

    // All steps have the same share of the bar, however many friends they take.
    static float PartOf(const List<Step>& steps)
    {
        // With steps at 1, 3 and 7 friends, the first two reached and 5 friends now, the third
        // step adds (5 - 3) / (7 - 3) = 0.5, and the bar shows 2.5 / 3, about 0.83. The steps have
        // to come in rising order of `TotalUsers`.
        float reached = 0;
        int32_t before = 0;
        for (const Step& step : steps) {
            if (!step.IsReached()) {
                // A count below the previous step adds 0 rather than a negative part, and two
                // steps with the same total don't lead to a division by 0.
                int32_t way = step.TotalUsers - before, gone = std::max(step.CurrentUsers - before, 0);
                reached += way > 0 ? float(gone) / float(way) : 0;
                break;
            }
            ++reached;
            before = step.TotalUsers;
        }
        return steps.empty() ? 0 : reached / float(steps.size());
    }

    void ShowStep(const Step& step)
    {
        Ref<FriendsInvitePopupItemView> row = Clone(_view->item, _view->list->content->Object());
        _rows.push_back(row);
        row->friends->SetText(Format("👥 {0}", step.TotalUsers));
        row->rewards->SetItems(_items->ToRewards(step.Items));
        // A claimed step shows the tick, one that can be claimed shows the button, and the others
        // show neither.
        SetActive(row->tick, step.Claimed);
        SetActive(row->collect, step.CanClaim && !step.Claimed);
        // Row and step are captured by value, because the references end with the loop in
        // ShowSteps, long before a tap.
        row->collect->CLICKED.Add(this, [this, row, step] { Start(Collect(row, step)); });
    }

    // Takes copies, since the routine goes on after the click handler has returned.
    Routine Collect(Ref<FriendsInvitePopupItemView> row, Step step)
    {
        row->collect->SetInteractable(false);
        if (!co_await _referrals->ClaimCheckpoint(step))
            _toasts->Show("TRY_AGAIN_SOON");
        // Runs after a failure too: the new row has a button that can be tapped again, in place of
        // the one disabled above. `row` is destroyed here and must not be used afterwards.
        ShowSteps();
    }

    std::vector<Ref<FriendsInvitePopupItemView>> _rows;

    Inject<GameFriendsManager> _friends{this};
    Inject<GameItemsManager> _items{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ReferralManager> _referrals{this};
    Inject<ToastManager> _toasts{this};
};

void BuildFriendsInvitePopup(Build& b)
{
    b.Window(Size(960, 1400), [&] {
        b.Title("FRIENDS_INVITE_TITLE");
        b.CloseButton();
        b.InfoButton();
        b.Text("words", Top(100).Sized(800, 110), Theme::textSize, "FRIENDS_INVITE_DESCRIPTION");
        b.Progress("progress", Top(230).Sized(840, 60));
        b.Scroll("list", Stretch(50, 320, 50, 240));
        // The template that ShowStep clones. The tick and the button lie over each other at the
        // right, which works because at most one of them is shown.
        b.Sleeping<FriendsInvitePopupItemView>("item", Size(860, 180), Theme::row, [&] {
            b.Caption("friends", Left(40).Sized(200, 90), Theme::buttonSize);
            b.Use<RewardLineView>("rewards", Left(250).Sized(280, 110));
            b.Caption("tick", Right(50).Sized(130, 130), 110, "✔")->SetColor(Theme::leaf);
            b.Button("collect", Right(28).Sized(290, 124), "COLLECT", Theme::yesButton);
        });
        // Two buttons of 418 take 836 of the 860, which leaves 24 between them.
        b.Row("ways", Bottom(50).Sized(860, 160), [&] {
             b.Use<ConnectButton>("connect", Size(418, 160));
             b.Button("invite", Size(418, 160), "FRIENDS_INVITE", Theme::yesButton);
         })->SetChildAlignment(Alignment::MiddleCenter);
    });
}

}

void AddFriendsInvitePopups(ModuleManager& modules)
{
    modules.AddWindow<FriendsInvitePopupMediator>(BuildFriendsInvitePopup);
    AddInfoPopup<FriendsInviteInfoPopupData>(modules, "FRIENDS_INVITE_HOW",
        {{"icon_mail", "FRIENDS_INVITE_HOW_1"}, {"icon_build", "FRIENDS_INVITE_HOW_2"},
            {"icon_gift", "FRIENDS_INVITE_HOW_3"}});
}

}
