/*
 * Keeps a challenge's button in step with its tasks: Show works out the title, the badge, the
 * highlight and the timer from the challenge as it is now. It runs once at the start, after each
 * play, and on changes outside a turn.
 */
#include "features/challenges/ChallengeTasksButton.h"

#include "base/Format.h"
#include "features/challenges/ChallengeTasksWindow.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void ChallengeTasksButton::Bind()
{
    // Points of a throw are shown when the player has seen them arrive.
    _challenges->CHANGE_STATE.Add(this, [this] {
        if (_states->Current() != GameState::Turn)
            Show();
    });
    _play->PLAY_FINISH.Add(this, &ChallengeTasksButton::Show);
    Show();
}

void ChallengeTasksButton::Show()
{
    const auto* challenge = _challenges->Find(Info.Key);
    if (!challenge)
        return _hudItems->Refill(); // the event is over, and its button goes
    auto done = std::ranges::count(challenge->Tasks, true, &Profile::ChallengeTaskDto::Completed);
    auto claimed = std::ranges::count(challenge->Tasks, true, &Profile::ChallengeTaskDto::Rewarded);
    // The title stops at the threshold: 5 tasks done where 3 are needed show as 3/3.
    int32_t needed = _challenges->GetSegment(*challenge).CompleteThreshold;
    bool isNew = done == 0 && !_challenges->GetSeen(*challenge);
    bool isMainRewardDue = _challenges->IsMainRewardDue(*challenge);
    _view->SetTitle(Format("{0}/{1}", std::min<int64_t>(done, needed), needed));
    // Unclaimed tasks come first: 5 done and 3 claimed give 2. Without them, -1 stands for a due
    // main reward or a challenge not seen yet, and 0 for no news.
    _view->news->Show(done > claimed ? int32_t(done - claimed) : isMainRewardDue || isNew ? -1 : 0);
    SetReady(done > claimed || isMainRewardDue);
    ShowTimeUntil(challenge->ExpiresAt.ToUnixSeconds());
}

void ChallengeTasksButton::OnClick()
{
    _windows->Open(ChallengeTasksWindowData{.EventKey = Info.Key});
}

}
