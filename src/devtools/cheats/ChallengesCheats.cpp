/*
 * Lets developers see the window of challenge tasks without playing for it. The sample window uses
 * a running challenge or begins one from the first event in the settings. The button makes up a
 * challenge whose tasks are all done, hands it to the manager and opens the window by the event's
 * key.
 */
#include "clients/profile/SettingsScopes.h"
#include "devtools/cheats/Cheats.h"
#include "features/challenges/ChallengeTasksWindow.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

namespace {

class ChallengesCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        AddWindow([this] { return ChallengeTasksWindowData{.EventKey = BeginChallenge()}; });
    }

    std::vector<Cheat> GetRows() override
    {
        // Offline the day's challenge would come back at once.
        return {OpenRow("CreateFakeChallenge", CheatPlace::Online, [this] { CreateFakeChallenge(); })};
    }

    String BeginChallenge(); // begins a challenge if none is on
    void CreateFakeChallenge();

    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<GameSettingsManager> _settings{this};
};

String ChallengesCheats::BeginChallenge()
{
    const auto& events = _settings->Get<ChallengeEventScopeDto>().Items;
    // Begins a challenge only if none is on, so a real one isn't replaced. The checks for
    // emptiness come before the first event and its first segment are read.
    if (_challenges->GetChallenges().empty() && !events.empty() && !events[0].Segments.empty())
        _challenges->SetState(
            List<ChallengeDto>{MakeChallenge(events[0].Key, events[0].Segments[0], After(0), After(hour))});
    // Asked again, since `SetState` may have just added one. If there is still none, the key
    // returned is empty.
    auto challenges = _challenges->GetChallenges();
    return challenges.empty() ? String() : challenges[0].EventKey;
}

struct FakeTask {
    GameActionType action;
    const char* icon;
    const char* name;
};

// One entry makes one task, and the threshold below is taken from the size of this array, so
// entries can be added without other changes.
constexpr FakeTask fakeTasks[] = {
    {GameActionType::CollectCard, "icon_album", "Collect a card"},
    {GameActionType::UnitUpgrade, "task_build", "DAILY_MISSION_BUILD_1"},
    {GameActionType::CellLaw, "task_law", "DAILY_MISSION_LAWS_1"},
    {GameActionType::CellCasino, "task_dice", "Stop at the casino"},
};

void ChallengesCheats::CreateFakeChallenge()
{
    // The keys are fixed, so each press uses the same event again.
    const String key = "challenge-event-test-1", segmentKey = key + "-s1";
    ChallengeDto challenge{
        .EventKey = key, .SegmentKey = segmentKey, .StartsAt = After(0), .ExpiresAt = After(120)};
    ChallengeEventSegmentDto segment{.SegmentKey = segmentKey,
        .CompleteThreshold = int32_t(std::size(fakeTasks)),
        .Rewards = {{.RewardKey = segmentKey + "-r1", .RewardItems = {{DiceItem(), 100}}}}};
    for (const auto& [action, icon, name] : fakeTasks) {
        // The number is taken before the task is added, so the four keys end in "-t1" to "-t4".
        // The challenge and the segment get the same key, which joins a task's progress to its
        // looks and rewards.
        String taskKey = fmt::format("{}-t{}", segmentKey, challenge.Tasks.size() + 1);
        // A counter of 1 meets the target of 1. With all four tasks completed, the threshold of 4
        // is reached as well.
        challenge.Tasks.push_back({.TaskKey = taskKey,
            .ActionType = action,
            .TargetAmount = 1,
            .ProgressCounter = 1,
            .Completed = true});
        segment.Tasks.push_back(
            {.TaskKey = taskKey, .Icon = icon, .Name = name, .RewardItems = {{MoneyItem(), 2000}}});
    }

    // The manager has to get the challenge first, because the window is given only the event's
    // key. `segment` is copied here, as its reward is still read in the next step.
    _challenges->Rehearse({.Key = key,
                              .Icon = "challenge_safe",
                              .Name = "CHALLENGE_SAFE_TITLE",
                              .Desc = "CHALLENGE_SAFE_DESC",
                              .Segments = {segment}},
        challenge);
    _challenges->ChooseMainReward(challenge, segment.Rewards[0].RewardKey);
    _windows->Open(ChallengeTasksWindowData{.EventKey = key});
}

}

void InstallChallengesCheats(IContext& game)
{
    game.Install<ChallengesCheats>();
}

}
