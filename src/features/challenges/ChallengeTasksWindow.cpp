/*
 * Shows a challenge as a safe that sticks of dynamite blow open, one stick for each finished task.
 * The window first draws what the player saw last time, then Play replays the progress since, task
 * by task, and opens the safe if its prize is due. Rewards are claimed before they are shown and
 * wait in _won until a following window takes them. The clock can end all this at any second, and
 * HandOver then passes on what is still in _won.
 */
#include "features/challenges/ChallengeTasksWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "engine/ui/SafeArea.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "framework/application/TimerManager.h"
#include "game/OrEmpty.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/ChooseOneRewardPopup.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/Safe.h"
#include "game/rewards/Sparks.h"
#include "sdk/time/INtpTimer.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Profile::ChallengeDto, Profile::ChallengeTaskDto;

namespace {

class ChallengeTasksItemView : public Component {
public:
    SLOT(Image, plate);
    SLOT(Image, icon);
    SLOT(Text, words);
    SLOT(ProgressBar, progress);
    SLOT(Image, stick); // the dynamite that the task brings
    SLOT(RewardCellsView, rewards);
    SLOT(Image, completed);

    // The tick takes the place of the stick and the rewards, so a row shows either what the task
    // brings or that it is done.
    void SetCompleted(bool isCompleted)
    {
        plate->SetPlate(
            isCompleted ? Plate{.color = Theme::sand.WithAlpha(0.5f), .corners = 32} : Theme::row);
        SetActive(stick, !isCompleted);
        SetActive(rewards, !isCompleted);
        SetActive(completed, isCompleted);
    }
};

// The safe of an event, and the night in which it stands.
struct SafeLook {
    std::string_view name;
    Color steel, sky, ground;
};
// The names are matched with the Spine of an event. The first look also serves as the fallback, so
// the list mustn't be empty.
constexpr std::array looks = {
    SafeLook{"safe_steel", Color::Hex(0x8ea5c8), Color::Hex(0x2c3466), Color::Hex(0x473a72)},
    SafeLook{"safe_pirates", Color::Hex(0xb98a5e), Color::Hex(0x14384f), Color::Hex(0x2b6f80)},
    SafeLook{"safe_ice", Color::Hex(0xa9dbe8), Color::Hex(0x2a4f8a), Color::Hex(0x6fa3cf)},
    SafeLook{"safe_jungle", Color::Hex(0x86b56b), Color::Hex(0x1d4436), Color::Hex(0x3d7448)},
};

// A place on the door, with a shadow where the stick is missing.
class DynamiteView : public Component {
public:
    SLOT(Image, shadow);
    SLOT(Image, stick);
};

class ChallengeTasksWindowView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Text, timer);
    SLOT(Button, close);

    SLOT(Image, night);
    SLOT(LayoutRect, room); // shakes
    SLOT(Image, body);
    SLOT(Image, door);
    SLOT(Image, emblem); // on its wheel
    SLOT(Row, sticks);
    TEMPLATE(DynamiteView, dynamite);
    SLOT(Button, prize); // behind the porthole
    SLOT(RewardCellsView, chosen);
    SLOT(Text, secret);
    SLOT(Button, change);
    SLOT(RewardCellsView, loot); // behind the door
    SLOT(CanvasGroup, flash);
    SLOT(Image, bang);

    SLOT(Column, tasks);
    TEMPLATE(ChallengeTasksItemView, task);

    void Dress(const Profile::ChallengeEventDto& event);
    Routine FlyStick(Image& from, DynamiteView& to);
    Routine Explode();
};

void ChallengeTasksWindowView::Dress(const Profile::ChallengeEventDto& event)
{
    const SafeLook* look = FindBy(looks, &SafeLook::name, event.Spine);
    // An event with an unknown Spine gets the steel safe.
    const auto& [name, steel, sky, ground] = look ? *look : looks[0];
    night->SetPlate({.color = ground, .top = sky});
    body->SetColor(steel);
    // A lighter tone of the same steel sets the door apart from the body.
    door->SetColor(Mix(steel, Colors::white, 0.35f));
    SetActive(emblem, !event.Door.empty());
    if (!event.Door.empty())
        emblem->SetSprite(Assets::Load<Sprite>(event.Door));
}

// Lets the stick fly from its task to the door, where it lands with a thud.
Routine ChallengeTasksWindowView::FlyStick(Image& from, DynamiteView& to)
{
    // A copy flies, as a child of the whole window, so that the layout of the row doesn't hold it
    // back. The stick in the row is hidden at the same moment, which makes the two look like one.
    Ref<Image> flying = Clone(Ref<Image>(&from), Object());
    flying->GetTransform()->SetPosition(from.GetTransform()->Position());
    SetActive(&from, false);
    // Spin and scale aren't awaited: they run beside the move, and all three take half a second.
    // The copy can go as soon as the move has ended.
    Tween::Spin(flying, {0, 0, -360}, 0.5f);
    Tween::Scale(flying, 3.4f, 0.5f).With(Ease::OutQuad);
    co_await Tween::Move(flying, to.stick->GetTransform()->Position(), 0.5f).With(Ease::InQuad);
    Destroy(flying->Object());

    AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksDynamite);
    VibrationHelper::TriggerPlay(VibrationTrigger::ChallengeTaskCompleted);
    // The place has had its own stick from the start, hidden; it now replaces the copy that has
    // just been destroyed.
    SetActive(to.stick, true);
    ScatterSparks(Object(), to.stick->GetTransform()->Position(), 10, 1.2f);
    Tween::PunchScale(to.stick, Vec3(0.3f, -0.2f, 0), 0.4f, 6);
    // Awaited, so that the next task doesn't begin before the thud is over.
    co_await Tween::PunchPosition(room, {0, -0.12f, 0}, 0.35f, 8);
}

// The fuses burn down, and the door flies off.
Routine ChallengeTasksWindowView::Explode()
{
    for (SceneObject* place : sticks->Object()->Children())
        Tween::PunchRotation(place, {0, 0, 12}, 0.8f, 14);
    ScatterSparks(Object(), sticks->GetTransform()->Position(), 16, 2);
    // Holds the explosion back for 0.8 seconds, as long as the sticks tremble.
    co_await Tween::PunchPosition(door, {0.03f, 0.02f, 0}, 0.8f, 25);

    AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksExplosion);
    VibrationHelper::TriggerPlay(VibrationTrigger::ChallengeMainRewardClaimed);
    SetActive(flash, true);
    // Starts together with the motions below; just the last of them is awaited. The loot waits 0.2
    // seconds and grows for 0.6, so the routine goes on after 0.8, when the door, which flies for
    // 0.7, is gone.
    Tween::Fade(flash, 0, 0.6f).With(Ease::InQuad);
    Tween::Scale(bang, 4, 0.6f).With(Ease::OutCubic);
    ScatterSparks(Object(), door->GetTransform()->Position(), 50, 6);
    Tween::PunchPosition(room, {0.15f, 0.25f, 0}, 0.9f, 14);
    Tween::Scale(door, 2.6f, 0.7f);
    Tween::Spin(door, {0, 0, 80}, 0.7f);
    Tween::MoveLocal(door, {700, -2600, 0}, 0.7f).With(Ease::InQuad);
    // Shrinks the prize to nothing first, so that it can grow out of the open safe.
    loot->GetTransform()->SetLocalScale({});
    co_await Tween::Scale(loot, 1, 0.6f).With(Ease::OutBack).After(0.2f);
}

class ChallengeTasksWindowMediator
    : public WindowMediator<ChallengeTasksWindowView, ChallengeTasksWindowData> {
    // The close button doubles as the sign that the replay is over: it is hidden in Bind and comes
    // back at the end of Play.
    bool CanCloseByEscape() const override { return _view->close->Object()->IsActive(); }

    void Bind() override
    {
        const ChallengeDto* challenge = _challenges->Find(_data->EventKey);
        if (!challenge)
            return Close();
        // On a first visit there is nothing seen, and an empty challenge stands in, so that all
        // progress is replayed from zero.
        _seen = _challenges->GetSeen(*challenge).value_or(ChallengeDto());
        // Claims the finished tasks before the replay starts, so the rewards don't depend on how
        // long the player watches. Until a window shows them, they are kept in _won.
        _won = _items->Owe(_challenges->ClaimTasks(_data->EventKey));
        // The window draws from this copy, which stays the same during the replay whatever happens
        // to the challenge in the manager.
        _challenge = *challenge;
        const auto& rewards = _challenges->GetSegment(_challenge).Rewards;
        // A single main reward leaves nothing to ask, so it is chosen for the player. With more
        // than one, the choice waits for a click or for OpenSafe.
        if (rewards.Count() == 1 && !_challenges->GetChoice(_challenge))
            _challenges->ChooseMainReward(_challenge, rewards[0].RewardKey);

        _view->Dress(_challenges->GetEvent(_challenge));
        _view->title->SetText(_texts->Get(_challenges->GetEvent(_challenge).Name));
        // Stays hidden until Play ends, which also blocks Escape and the choice of a prize.
        SetActive(_view->close, false);
        // The sticks and rows must exist before Play starts, because it reaches them by index.
        ShowSafe();
        ShowTasks();
        for (const Ref<Button>& button : {Ref<Button>(_view->prize), Ref<Button>(_view->change)})
            button->CLICKED.Add(this, [this] {
                if (CanChoose() && CanCloseByEscape()) // not while the window shows what has changed
                    Start(Choose({.MayDecline = true}));
            });
        _timer->ONE_SECOND_TICK.Add(this, &ChallengeTasksWindowMediator::ShowTime);
        ShowTime();
        Start(Play());
    }

    void ShowTime()
    {
        double left = (_challenge.ExpiresAt - _clock->GetTime().dateTime).TotalSeconds();
        // In the second in which the event ends, the difference can be negative; the text then
        // stays at zero.
        _view->timer->SetText(_texts->Get("ENDS_IN") + " " + _times->Format(std::max(left, 0.)));
        if (left >= 0)
            return;
        // Stops the routines first, so that Play or Choose can't go on beside the handover. A
        // question that is still open has to be closed too, as nobody waits for its answer any
        // more.
        StopAll();
        if (_windows->IsOpened(ChooseOneRewardPopupData::Id()))
            _windows->Close(ChooseOneRewardPopupData::Id());
        HandOver();
    }

    // --- As the player left it

    ChallengeTaskDto SeenOf(const ChallengeTaskDto& task) const
    {
        // A task that wasn't there last time counts as one without progress, so its whole progress
        // is new.
        const auto* seen = FindBy(_seen.Tasks, &ChallengeTaskDto::TaskKey, task.TaskKey);
        return seen ? *seen : ChallengeTaskDto();
    }

    void ShowSafe()
    {
        int32_t needed = _challenges->GetSegment(_challenge).CompleteThreshold;
        // Counts the tasks that were finished at the last visit. This can be more than the places
        // on the door: with 5 finished and 3 needed, all 3 places are filled.
        _landed = int32_t(std::ranges::count(_seen.Tasks, true, &ChallengeTaskDto::Completed));
        for (int32_t i = 0; i < needed; ++i) {
            _sticks.push_back(Clone(_view->dynamite, _view->sticks->Object()));
            SetActive(_sticks.back()->stick, i < _landed);
        }
        // Without the door, the player sees straight away that this safe has been opened before.
        SetActive(_view->door, !_challenge.Rewarded);
        ShowChoice();
        ShowSticksLeft();
    }

    void ShowChoice()
    {
        const auto* choice = _challenges->GetChoice(_challenge);
        SetActive(_view->secret, !choice);
        // Without a choice the porthole is emptied and the question mark shows in it.
        _view->chosen->SetItems(choice ? _items->ToRewards(choice->RewardItems) : Rewards());
        SetActive(_view->change, CanChoose());
    }

    bool CanChoose() const { return _challenges->GetSegment(_challenge).Rewards.Count() > 1; }

    void ShowSticksLeft()
    {
        const auto& event = _challenges->GetEvent(_challenge);
        // With 3 places and 1 stick landed, 2 are left and the general text gets that number. With
        // 2 landed, the key is CHALLENGE_STICKS_LEFT_1, and with all landed it ends in 0. The max
        // keeps extra finished tasks from making the number negative.
        int32_t left = std::max(int32_t(_sticks.size()) - _landed, 0);
        std::string key = event.Desc;
        if (_challenge.Rewarded)
            key = event.TitleMainReward;
        else if (_landed > 0)
            key = left > 1 ? "CHALLENGE_STICKS_LEFT" : Format("CHALLENGE_STICKS_LEFT_{0}", left);
        _view->description->SetText(Format(_texts->Get(key), left));
    }

    void ShowTasks()
    {
        const auto& settings = _challenges->GetSegment(_challenge).Tasks;
        for (const ChallengeTaskDto& task : _challenge.Tasks) {
            // Picture, words and rewards are in the settings, progress in the challenge; the task
            // key joins them. A task that the settings don't know gets empty ones.
            const auto& words =
                OrEmpty(FindBy(settings, &Profile::ChallengeEventTaskDto::TaskKey, task.TaskKey));
            Ref<ChallengeTasksItemView> row = Clone(_view->task, _view->tasks->Object());
            row->icon->SetSprite(Assets::Load<Sprite>(words.Icon));
            row->words->SetText(Format(_texts->Get(words.Name), task.TargetAmount));
            // Draws the old progress on purpose; ShowProgress moves it to the new value later.
            row->progress->Show(SeenOf(task).ProgressCounter, task.TargetAmount);
            row->rewards->SetItems(_items->ToRewards(words.RewardItems));
            row->SetCompleted(SeenOf(task).Completed);
            if (_challenge.Rewarded) // it needs no more sticks
                SetActive(row->stick, false);
            // Rows keep the order of the tasks in _challenge, and Play relies on that to pair
            // them.
            _rows.push_back(row);
        }
    }

    // --- What has happened since

    Routine Play()
    {
        co_await Seconds(0.5); // for the window to grow
        // One task after the other, so that each stick finds its place before the next one starts.
        for (size_t i = 0; i < _rows.size(); ++i)
            co_await ShowProgress(_challenge.Tasks[i], *_rows[i]);
        // OpenSafe runs just when the main reward is due. If it returns false, the window goes on
        // as it does on a visit without a prize.
        bool isOpened = _challenges->IsMainRewardDue(_challenge) && co_await OpenSafe();
        // Comes after the replay: if the event ends halfway and the routines are stopped, this
        // progress isn't marked as seen.
        _challenges->SetSeen(_challenge);
        // The prize and the rewards of tasks leave together in one window, so the step below is
        // skipped.
        if (isOpened)
            co_return HandOver();
        // Empties _won while passing it on, so that a handover by the clock can't show the same
        // rewards a second time.
        if (!_won.empty())
            co_await _windows->ShowChain(RewardVariationsPopupData{.Items = std::exchange(_won, {})});
        if (!_challenges->Find(_data->EventKey))
            co_return Close(); // nothing is left to do
        SetActive(_view->close, true);
    }

    // Takes the task by value, so that the routine has its own copy while it waits.
    Routine ShowProgress(ChallengeTaskDto task, ChallengeTasksItemView& row)
    {
        ChallengeTaskDto seen = SeenOf(task);
        if (seen.ProgressCounter != task.ProgressCounter) {
            constexpr float seconds = 0.5f;
            AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksProgress);
            // The number and the bar run side by side for half a second: from 2 to 5 of 10, the
            // number counts up to 5 while the bar moves to 0.5.
            CountIn(row.progress->number, seen.ProgressCounter, task.ProgressCounter, seconds,
                [target = task.TargetAmount](
                    int64_t count) { return Format("{0:N0} / {1:N0}", count, target); });
            co_await row.progress->MoveTo(float(task.ProgressCounter) / float(task.TargetAmount), seconds);
        }
        // Goes on just for a task finished since the last visit; older ones got their tick in
        // ShowTasks.
        if (!task.Completed || seen.Completed)
            co_return;
        AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksAchievingReward);
        // A stick flies while a place is free and the safe is closed. If 3 are needed, a fourth
        // finished task just gets its tick. The counter goes up before the flight begins, so it
        // already includes this stick.
        if (_landed < std::ssize(_sticks) && !_challenge.Rewarded)
            co_await _view->FlyStick(*row.stick, *_sticks[size_t(_landed++)]);
        row.SetCompleted(true);
        ShowSticksLeft();
    }

    // Opens the safe with the main prize. Returns false if the player hasn't chosen one, or the rules don't
    // allow it after all.
    Task<bool> OpenSafe()
    {
        // The prize is due now, so this question can't be declined, unlike the one behind the
        // button.
        if (!_challenges->GetChoice(_challenge))
            co_await Choose({.MayDecline = false});
        Rewards prize = _items->Owe(_challenges->ClaimMainReward(_data->EventKey));
        if (prize.empty())
            co_return false;
        // Marks the window's own copy, from which ShowSticksLeft takes the text for an open safe
        // and HandOver learns that the main prize is among the rewards.
        _challenge.Rewarded = true;
        _view->loot->SetItems(prize);
        // Puts the main prize before the rewards of tasks, so that it comes first in the next
        // window.
        _won.insert(_won.begin(), prize.begin(), prize.end());
        co_await _view->Explode();
        ShowSticksLeft();
        co_await Seconds(0.6);
        co_return true;
    }

    Routine Choose(ChooseOneRewardPopupData question)
    {
        const auto& rewards = _challenges->GetSegment(_challenge).Rewards;
        question.Picture = std::string(_challenges->GetEvent(_challenge).HeaderReward);
        question.Target = _view->prize->GetTransform();
        // The choices are in the order of the rewards, so the index in the answer leads back to
        // the right key.
        for (const auto& reward : rewards)
            question.Choices.push_back(reward.RewardItems);
        auto answer = co_await _windows->Ask(std::move(question));
        // An answer without an index leaves the earlier choice as it was.
        if (answer.Chosen)
            _challenges->ChooseMainReward(_challenge, rewards[*answer.Chosen].RewardKey);
        ShowChoice();
    }

    // Ends the window in two cases: the safe has just been opened, or the time has run out. With
    // nothing left to show it simply closes.
    void HandOver()
    {
        if (_won.empty())
            return Close();
        RewardVariationsPopupData prizes; // of tasks, if the event has ended before the safe was open
        // With the safe open, the manager prepares the window for the main prize; its items are
        // then replaced by everything that has been won.
        if (_challenge.Rewarded)
            prizes = _challenges->MakePrizeWindow(_challenge);
        prizes.Items = std::exchange(_won, {});
        LeadTo(std::move(prizes));
    }

    ChallengeDto _challenge, _seen;
    Rewards _won; // that the player hasn't been shown yet
    int32_t _landed = 0;
    std::vector<Ref<DynamiteView>> _sticks;
    std::vector<Ref<ChallengeTasksItemView>> _rows;

    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<GameItemsManager> _items{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
};

// --- How it looks

void BuildDoor(Build& b)
{
    constexpr Color strap = Color::Hex(0x5b6f92);
    b.Panel("wheel", Centre(-150, 130).Sized(200, 200),
        {.color = Theme::cream, .corners = Theme::round, .edge = 14, .shadow = 10}, [&] {
            // Each spoke runs through the centre and is 50 longer than the wheel, so it sticks out
            // by 25 at both ends. Three of them, 60 degrees apart, look like six handles.
            for (float turn : {0.f, 60.f, 120.f})
                b.Panel("spoke", Size(30, 250).Turned(turn), {.color = Theme::amber, .corners = 15});
            // Covers the point where the spokes cross. The emblem is larger and lies above it, if
            // the event has one.
            b.Panel("hub", Size(84, 84), {.color = Theme::amber, .corners = Theme::round, .edge = 10});
            b.Image("emblem", Size(140, 140)).Hidden();
        });
    // The porthole itself can be tapped, and the small button on its edge does the same. Without a
    // choice of rewards that button is hidden and a tap does nothing.
    b.Button("prize", Centre(150, 130).Sized(250, 250), Theme::clear, [&] {
        BuildPorthole(b, Size(250, 250), [&] {
            b.Caption("secret", Size(160, 170), 140)->SetText("?");
            b.Use<BareRewardCellsView>("chosen", Size(190, 190));
        });
        b.Button("change", Corner(Edge::Right, Edge::Top, -30, -24).Sized(110, 110), "⇄",
            {.color = Theme::azure, .corners = 55, .edge = 12, .shadow = 6});
    });
    b.Row("sticks", Bottom(10).Sized(620, 300), [&] {
         // The shadow stays in view and marks a free place; ShowSafe or FlyStick turns on the
         // stick, which lies exactly over it.
         b.Sleeping<DynamiteView>("dynamite", Size(190, 290), [&] {
             b.Image("shadow", Size(280, 280).Turned(35), "dynamite")
                 ->SetColor(Colors::black.WithAlpha(0.14f));
             b.Image("stick", Size(280, 280).Turned(35), "dynamite").Hidden();
         });
     })->SetChildAlignment(Alignment::MiddleCenter);
    // Built after the sticks, so that it lies across them and seems to hold them.
    b.Panel("strap", Bottom(100).Sized(620, 44), {.color = strap, .corners = 12});
}

void BuildTask(Build& b)
{
    b.Panel("plate", Fill(), Theme::row, [&] {
        b.Image("icon", Left(36).Sized(100, 100));
        b.Caption("words", Left(180).Moved(0, 32).Sized(440, 56), 42);
        b.Progress("progress", Left(180).Moved(0, -28).Sized(440, 44));
        b.Image("stick", Right(228).Sized(80, 80), "dynamite");
        b.Use<RewardLineView>("rewards", Right(34).Sized(184, 84));
        // Shares its space with the rewards, which works because SetCompleted shows one or the
        // other.
        b.Image("completed", Right(50).Sized(90, 90), "icon_check");
    });
}

void BuildChallengeTasksWindow(Build& b)
{
    // Wears the first look until Dress puts on the colours of the event.
    b.Panel("night", Fill(), {.color = looks[0].ground, .top = looks[0].sky});
    b.Rays("light", Centre(0, Tall(340, 500)).Sized(2600, 2600), Colors::white.WithAlpha(0.05f));
    // Just the content keeps to the safe area; the night behind it and the flash in front of it
    // fill the whole screen.
    b.Box("safe", Fill(), [&] {
         b.Box("room", Upright(1080), [&] {
             b.Caption("title", Top(46).Sized(700, 120), 92);
             b.Caption("description", Top(150).Sized(760, 60), 50)->SetColor(Theme::amber);
             // The loot goes behind the door, so it can be filled before the explosion without the
             // player seeing it.
             BuildSafe(
                 b, Top(Tall(240, 320)).Sized(800, 760).Scaled(Tall(1, 1.15f)),
                 [&] {
                     b.Rays("shine", Size(600, 600), Theme::light.WithAlpha(0.5f));
                     b.Use<BareRewardCellsView>("loot", Size(420, 420));
                 },
                 [&] { BuildDoor(b); });
             BuildTimer(b, Top(Tall(1025, 1240)));
             b.Panel("card", Bottom(36).Sized(1008, Tall(760, 900)), Theme::card, [&] {
                 auto tasks = b.Column("tasks", Stretch(34, 30, 34, 30), [&] {
                     b.Sleeping<ChallengeTasksItemView>(
                         "task", Size(940, Tall(160, 195)), [&] { BuildTask(b); });
                 });
                 tasks->SetSpacing(20);
             });
             b.Box("corner", Stretch(60, 100, 60, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
    // Built last to cover everything, and outside the room, so the shaking doesn't move it. The
    // bang has the same centre as the rays of light.
    b.Group("flash", Fill(), [&] {
         b.Panel("light", Fill(), {.color = Colors::white});
         b.Image("bang", Centre(0, Tall(340, 500)).Sized(400, 400), "explosion");
     }).Hidden();
}

}

void AddChallengeTasksWindow(ModuleManager& modules)
{
    modules.AddWindow<ChallengeTasksWindowMediator>(BuildChallengeTasksWindow);
}

}
