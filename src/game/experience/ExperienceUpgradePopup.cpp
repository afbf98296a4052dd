/*
 * Celebrates a new level in a fixed order of steps and then offers the rewards for collection.
 * Bind fills in the texts and the medal while the party is transparent and the prize hidden, and
 * starts Celebrate last. Celebrate fades the party in, fills the bar, shows the medal and lets the
 * rewards pop up.
 */
#include "game/experience/ExperienceUpgradePopup.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/experience/LevelMedal.h"
#include "game/experience/SkillsManager.h"
#include "game/rewards/CollectMediator.h"
#include "ui/core/Taps.h"

namespace Game {

using namespace Placement;

namespace {

class ExperienceUpgradePopupView : public Component {
public:
    SLOT(CanvasGroup, party);
    SLOT(ProgressBar, progress);
    SLOT(CanvasGroup, prize); // comes when the bar is full
    SLOT(LevelMedalView, medal);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Confetti, confetti);
    SLOT(Button, collect);
};

class ExperienceUpgradePopupMediator
    : public CollectMediator<ExperienceUpgradePopupView, ExperienceUpgradePopupData> {
    void Bind() override
    {
        const ExperienceLevel& level = _data->Level;
        // One point short of the level, such as 499 of 500, so that there is a last bit for
        // Celebrate to fill.
        _view->progress->Show(level.Points - 1, level.Points);
        _view->medal->Show(level, _skills->GetNews(level));
        auto isPictured = [&](const Reward& prize) {
            return ItemsHelper::PictureOf(GetItemType(prize.Item.Template)) == level.Info->Icon;
        };
        // Comes after the medal is shown, so that this picture replaces the level's own.
        if (std::ranges::any_of(_data->Items, isPictured)) // else there are two of them
            _view->medal->picture->SetSprite(Assets::Load<Sprite>("icon_experience"));
        _view->title->SetText(_texts->Get(level.Info->Name));
        _view->description->SetText(_texts->Get(level.Info->Description));
        _view->party->SetAlpha(0);
        _view->prize->SetVisible(false);
        // Without rewards there is nothing to collect: the button only says to continue, and the
        // prize moves towards the place that they leave free.
        if (_data->Items.empty()) {
            _view->collect->SetCaption(_texts->Get("CONTINUE"));
            RectOf(*_view->prize)->SetAnchoredPosition({0, -120}); // into the middle
        }
        _view->collect->CLICKED.Add(this, [] {
            VibrationHelper::TriggerPlay(VibrationTrigger::ExperienceUpgradeCollectRewards);
            AudioHelper::TriggerPlay(AudioTrigger::ExperienceRewardFly);
        });
        Start(Celebrate());
    }

    // Each timed wait can be cut short by a tap, so a player in a hurry gets ahead step by step.
    // The fade and the filling of the bar last as long as the waits after them.
    Routine Celebrate()
    {
        co_await SecondsOrTap(1.2); // in which the player sees the finished upgrade
        AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShow);
        Tween::Fade(_view->party, 1, 0.2f);
        co_await SecondsOrTap(0.2);
        _view->progress->MoveTo(1, 0.4f);
        co_await SecondsOrTap(0.4);
        _view->progress->ShowPart(1, _texts->Get("EXP_WINDOW_NEW_LEVEL"));
        // The parent is the bar's panel, so the crown jumps along with the bar.
        Tween::PunchScale(_view->progress->Object()->Parent(), Vec3(0.1f), 0.3f, 3);

        AudioHelper::TriggerPlay(AudioTrigger::WinMiniGame);
        VibrationHelper::TriggerPlay(VibrationTrigger::ExperienceUpgradeNew);
        _view->prize->SetVisible(true);
        SetActive(_view->confetti, true);
        // Starts small, then overshoots a little and settles at 1.
        _view->medal->GetTransform()->SetLocalScale(Vec3(0.3f));
        Tween::Scale(_view->medal, 1, 0.35f).With(Ease::OutBack);
        co_await SecondsOrTap(0.4);
        AudioHelper::TriggerPlay(AudioTrigger::ExperienceShine);
        if (!_data->Items.empty())
            VibrationHelper::TriggerPlay(VibrationTrigger::ExperienceUpgradeReward);
        _view->rewards->SetItems(_data->Items);
        // Waits for the rewards, so that the button isn't offered while they still appear.
        co_await _view->rewards->PopUp();
        OfferToCollect();
    }

    Inject<LocalizationManager> _texts{this};
    Inject<SkillsManager> _skills{this};
};

void BuildExperienceUpgradePopup(Build& b)
{
    // One group around everything, so that Celebrate can fade it all in with a single alpha.
    b.Group("party", Fill(), [&] {
        BuildNight(b);
        b.Box("safe", Fill(), [&] {
             b.Confetti("confetti", Stretch(-100, 0, -100, 0)).Hidden(); // clear of the sentence
             b.Box("room", Upright(1080), [&] {
                 // Everything inside is placed on a fixed 1080 by 1920, which is then scaled as a
                 // whole for long phones.
                 b.Box("middle", Size(1080, 1920).Scaled(Tall(1, 1.1f)), [&] {
                     // The bar and the rewards are outside of this group: the bar must be seen
                     // before the prize, and neither may shift when the prize is moved.
                     b.Group("prize", Fill(), [&] {
                         b.Rays("rays", Centre(0, 260).Sized(2300, 2300), Theme::light.WithAlpha(0.5f));
                         b.Use<LevelMedalView>("medal", Top(390).Sized(620, 620));
                         b.Ribbon("title", Top(900).Sized(760, 150), {}, Theme::grape);
                         b.Text("description", Top(1085).Sized(660, 150), 48);
                     });
                     b.Panel("bar", Top(180).Sized(560, 108), Theme::pill, [&] {
                         b.Progress("progress", Right(40).Sized(400, 64))->number->EditFormat().maxSize = 48;
                         b.Image("crown", Left(0).Sized(120, 120), "icon_experience");
                     });
                     b.Box("place", Top(1270).Sized(940, 310),
                         [&] { b.Use<RewardCellsView>("rewards", Size(940, 310)); });
                 });
                 BuildCollectButton(b);
             });
         }).With<SafeArea>();
    });
}

}

void AddExperienceUpgradePopup(ModuleManager& modules)
{
    modules.AddWindow<ExperienceUpgradePopupMediator>(BuildExperienceUpgradePopup);
}

}
