/*
 * Leads the player through one attack: pick a target, stop the aim, watch the throw, see the
 * reward. Attack is the routine that does this step by step, and LookForAnother can run beside it
 * until a target is picked. The result goes back to the opener in the window's data: Wanted for
 * another opponent, Won for the rewards of the throw. The outcome is settled before the throw is
 * shown, so Throw, Explode and Bounce only play it.
 */
#include "game/attack/AttackWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CameraPicture.h"
#include "engine/ui/SafeArea.h"
#include "game/ITutorials.h"
#include "game/attack/AttackTickerView.h"
#include "game/attack/RewardPopup.h"
#include "game/attack/UIPlayerInfoView.h"
#include "game/city/scene/CityScene.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/Sparks.h"
#include "game/settings/RateUsManager.h"
#include "sdk/settings/ZandorraSettings.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

constexpr float targetHeight = 680; // above the lower edge, where a target's face is seen from near
// The ring, the shield and the flash are all built here, and Throw sends the weapon to the same
// height.
constexpr Place targetPlace = {.anchorMin = {0.5f, 0}, .anchorMax = {0.5f, 0}, .position = {0, targetHeight}};

// Follows a hero that can be attacked, and covers all of it.
class AttackAIMView : public Component {
public:
    SLOT(Button, button);
    SLOT(LayoutRect, pin);
    Ref<AnimalView> animal;

    // The aim lies on the canvas and the animal in the scene, so the place has to be converted
    // again each frame. Without an animal the aim stays where it is.
    void OnLateUpdate() override
    {
        if (animal)
            GetTransform()->SetPosition(PlaceOnCanvas(*animal->face->GetTransform()));
    }
};

class AttackWindowView : public Component {
public:
    SLOT(CameraPicture, picture); // of the scene; mostly it is seen behind the window
    SLOT(UIPlayerInfoView, opponent);
    SLOTS(AttackAIMView, aims, 5);
    SLOT(CanvasGroup, game);
    SLOT(AttackTickerView, ticker);
    SLOT(Image, flash);
    SLOT(Image, shield);
    SLOT(Rays, rays);
    SLOT(Image, weapon);
    SLOT(Image, sign);
    SLOT(Text, hint);
};

class AttackMediator : public WindowMediator<AttackWindowView, AttackWindowData> {
public:
    // Aim starts this sound and Throw stops it; if the window goes in between, it would play on.
    ~AttackMediator() override { AudioHelper::TriggerStop(AudioTrigger::DynamiteIdle); }

private:
    // The ways out are the end of Attack and the choice of another opponent.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        if (_kit->Arrangement == KitArrangement::Browser)
            ShowPicture();
        _view->opponent->Show(_attack->CurrentOpponentData(), _data->Bet, *_sprites);
        // The button works only for players who have learned to attack, and only if the popup it
        // opens has been added.
        _view->opponent->SetChangeEnable(HasLearned(_tutorials.Get(), TutorialType::Attack) &&
                                         _modules->HasWindow(SwitchOpponentPopupData::Id()));
        _view->opponent->change->CLICKED.Add(this, [this] { Start(LookForAnother()); });
        _links->Link(UILinkKey::AttackWindow_Wheapon, _view->weapon);
        Tween::PunchRotation(_view->weapon, {0, 0, 6}, 1.2f, 3).Repeat();
        Start(Attack());
    }

    // Draws the scene into the window itself.
    void ShowPicture()
    {
        _view->picture->camera = _data->Scene->eye->Object()->Get<Camera>();
        SetActive(_view->picture, true);
    }

    Routine LookForAnother()
    {
        SwitchOpponentPopupData answer = co_await _windows->Ask(SwitchOpponentPopupData());
        // Without a choice the window stays open, and Attack is still waiting for a target. With
        // one, closing hands the wish to the opener, which loads that opponent and opens the
        // window again.
        _data->Wanted = answer.Chosen;
        if (answer.Chosen)
            Close();
    }

    Routine Attack()
    {
        co_await Seconds(0.5);
        if (!ShowTargets())
            co_return Close(); // there is nobody to attack
        // Goes on when one of the aims is clicked; see ShowTargets.
        CityItemInfo target = co_await _target.GetTask();
        co_await Approach(target);
        // The argument is awaited first, so the attack is made only after the player has stopped
        // the aim.
        _data->Won = _attack->Attack(target.Key, co_await Aim());
        co_await Throw();
        // From here on the shield decides three things: the animation, whether the player may be
        // asked for a rating, and the kind of reward popup.
        co_await (_attack->GetOpponentShieldOn() ? Bounce(target) : Explode(target));
        if (!_attack->GetOpponentShieldOn())
            _rateUs->TryShowRateUsPopup();
        const GameOpponentData& opponent = _attack->CurrentOpponentData();
        co_await _windows->Ask(RewardPopupData{.Items = _attack->GetCurrentReward(),
            .RewardType = _attack->GetOpponentShieldOn() ? RewardPopupType::AttackBlocked
                                                         : RewardPopupType::AttackSuccessful,
            .PlayerName = opponent.Name,
            .PlayerAvatar = opponent.Avatar,
            .UserId = opponent.UserId,
            .BonusMultiplier = _attack->CurrentTargetBonus(),
            .Bet = _data->Bet});
        Close();
    }

    AnimalView& AnimalOf(const CityItemInfo& item) const
    {
        // Index is the item's place in the city, not its position in the list, which may have
        // gaps.
        return *_data->Scene->animals[size_t(item.Index)];
    }

    bool ShowTargets()
    {
        bool isAny = false;
        for (const CityItemInfo& item : _data->Items) {
            // There are five aims, so an item with index 5 or more can't be picked, nor can one
            // without a level. If none is left, the window closes at once.
            if (item.Level <= 0 || item.Index >= _view->aims.Count())
                continue;
            AttackAIMView& aim = *_view->aims[size_t(item.Index)];
            aim.animal = &AnimalOf(item);
            if (item.NeedToFix)
                aim.pin->SetAnchoredPosition(Axis::Y, 165); // above the stars before its eyes
            // The item is captured as a copy, since the click comes long after the loop has ended.
            aim.button->CLICKED.Add(this, [this, item] { _target.Set(item); });
            aim.GetTransform()->SetLocalScale(Vec3(0));
            SetActive(&aim, true);
            // The aims pop up one after another: the one with index 3 starts after 0.18 seconds.
            Tween::Scale(&aim, 1, 0.3f).With(Ease::OutBack).After(0.06f * float(item.Index));
            // Relies on the keys of the targets following one another without a gap, from
            // AttackWindow_Target_1 on.
            _links->Link(UILinkKey(int32_t(UILinkKey::AttackWindow_Target_1) + item.Index), &aim);
            isAny = true;
        }
        return isAny;
    }

    // Moves the camera near to the target, and lower.
    Task<> Approach(CityItemInfo target)
    {
        // From now on the opponent can't be changed, or the window could close in the middle of
        // the throw.
        _view->opponent->SetChangeEnable(false);
        SetActive(_view->sign, false);
        for (const auto& aim : _view->aims) {
            // Shrinking takes 0.3 seconds, during which a second aim could still be clicked; the
            // target must be set only once.
            aim->button->SetInteractable(false);
            Tween::Scale(aim, 0, 0.3f).With(Ease::InBack);
        }
        co_await Seconds(0.3);

        constexpr float seconds = 0.5f;
        // The camera is placed relative to the scene, so the face is converted to the scene's own
        // coordinates first. The camera ends a little above the face and 1.85 in front of it, with
        // the face at the height where the ring appears.
        Vec3 face = _data->Scene->GetTransform()->ToLocal(AnimalOf(target).face->GetTransform()->Position());
        _data->Scene->eye->Look(
            {.place = face + Vec3(0, 0.35f, -1.85f), .aim = face, .height = targetHeight, .lens = 1500},
            seconds);
        Tween::Fade(_view->rays, 0, seconds);
        // The camera, the rays and the weapon take the same half second, so waiting for one of
        // them is enough.
        co_await Tween::MoveAnchored(_view->weapon, {-320, 360}, seconds);
    }

    // Returns whether the player has stopped the aim within the ring.
    Task<bool> Aim()
    {
        constexpr float seconds = 0.3f;
        const auto& output = _attack->CurrentAttackOutput();
        // Speed and size must be set before the game becomes visible, or the first frames would
        // show a ring of the wrong size and an aim that stands still.
        _view->ticker->Init(output.BonusMoveSpeed, output.BonusTargetSize, output.BonusMultiplier);
        _view->game->SetAlpha(0);
        SetActive(_view->game, true);
        AudioHelper::TriggerPlay(AudioTrigger::DynamiteIdle);
        _view->hint->SetText(_texts->Get("WINDOW_ATTACK_TAP"));
        SetActive(_view->sign, true);
        Tween::Scale(_view->sign, 1.12f, 0.45f).With(Ease::InOutSine).BackAndForth();
        co_await Tween::Fade(_view->game, 1, seconds);
        // The aim is already swinging during the fade, but a press counts only after it.
        co_await Until(IsPressedAnew);
        // Stopped before it is measured, so the aim stays on the screen exactly where it was
        // judged.
        _view->ticker->StopAnimation();
        co_return _view->ticker->IsHit();
    }

    Task<> Throw()
    {
        constexpr float seconds = 0.5f;
        if (_attack->IsBonusOn()) {
            AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShine);
            Tween::PunchScale(_view->ticker->bonus->Object()->Parent(), Vec3(0.6f), seconds, 4);
        }
        AudioHelper::TriggerPlay(AudioTrigger::DynamiteAttack);
        SetActive(_view->sign, false);
        // Ends the endless wobble from Bind, which would work against the spin below.
        Tween::KillAll(_view->weapon);
        Tween::Spin(_view->weapon, {0, 0, -360}, seconds);
        Tween::Scale(_view->weapon, 0.6f, seconds);
        // Each axis has its own easing, which bends the path from (-320, 360) to (0, 680) into a
        // curve: even sideways, but shooting a little past the height and settling back.
        Tween::MoveAnchored(_view->weapon, Axis::X, 0, seconds).With(Ease::Linear);
        co_await Tween::MoveAnchored(_view->weapon, Axis::Y, targetHeight, seconds).With(Ease::OutBack);
        Tween::Fade(_view->game, 0, 0.3f);
        AudioHelper::TriggerStop(AudioTrigger::DynamiteIdle);
    }

    Task<> Explode(CityItemInfo target)
    {
        AudioHelper::TriggerPlay(AudioTrigger::DynamiteExplosion);
        VibrationHelper::TriggerPlay(VibrationTrigger::AttackDynamiteExplosion);
        SetActive(_view->weapon, false);
        SetActive(_view->flash, true);
        _view->flash->GetTransform()->SetLocalScale(Vec3(0.3f));
        Tween::Scale(_view->flash, 1, 0.25f).With(Ease::OutBack);
        // The flash is full after 0.25 seconds, begins to fade at 0.3 and is gone at 0.8.
        Tween::Fade(_view->flash, 0, 0.5f).After(0.3f);
        ScatterSparks(_view->Object(), _view->flash->GetTransform()->Position(), 30, 5);
        BurstOut(_view->Object(), _view->flash->GetTransform()->Position(), "icon_money", 14, 0.35f);

        AnimalView& animal = AnimalOf(target);
        animal.SetDazed(true);
        animal.Jump(0.5f);
        co_await SecondsOrTap(1);
        // The level is the one from before the attack. An animal at level 1 flies away, while one
        // at level 2 stays.
        if (target.Level <= 1)
            animal.Start(animal.FlyAway());
        co_await SecondsOrTap(1);
    }

    Task<> Bounce(CityItemInfo target)
    {
        AudioHelper::TriggerPlay(AudioTrigger::DynamiteShield);
        VibrationHelper::TriggerPlay(VibrationTrigger::AttackDynamiteShield);
        SetActive(_view->shield, true);
        Tween::PunchScale(_view->shield, Vec3(0.25f), 0.5f, 4);
        // The shield shakes for half a second and is gone after one.
        Tween::Fade(_view->shield, 0, 0.5f).After(0.5f);
        Tween::Spin(_view->weapon, {0, 0, 540}, 0.8f);
        // The weapon turns one and a half times as it falls off to the right, to a point below the
        // lower edge.
        Tween::MoveAnchored(_view->weapon, {700, -300}, 0.8f).With(Ease::InQuad);
        Tween::Fade(_view->weapon, 0, 0.2f).After(0.8f); // a wide window still shows it there
        AnimalOf(target).Jump(0.2f);
        co_await SecondsOrTap(2.5);
    }

    // Set by a click on an aim, awaited by Attack.
    Completion<CityItemInfo> _target;

    Inject<GameAttackManager> _attack{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ModuleManager> _modules{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SpriteManager> _sprites{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<ZandorraSettings> _kit{this};
};

// Everything that belongs to a later phase is built hidden and switched on by the step that needs
// it. The names must match the slots of the view.
void BuildAttackWindow(Build& b)
{
    b.Raw("picture", Fill()).With<CameraPicture>().Hidden();
    b.Panel("curtain", Fill(), Theme::clear); // keeps touches off the board
    // As many as the view has slots for aims.
    b.Repeat(5, [&] {
        b.Box("aims", Size(250, 430), [&] {
             b.Button("button", Fill(), Theme::clear, [&] {
                 b.Pin("pin", Centre(0, 105).Sized(108, 108),
                     [&] { b.Image("target", Size(80, 80), "attack_target"); });
             });
         }).Hidden();
    });
    b.Group("game", targetPlace, [&] { b.Use<AttackTickerView>("ticker"); }).Hidden();
    b.Image("shield", Place(targetPlace).Sized(560, 560), "skin_shield_00_attack").Hidden();
    b.Rays("rays", On(Edge::Bottom).Moved(0, 330).Sized(900, 900));
    // Starts at the same point as the rays, which fade when Approach moves the weapon aside.
    b.Image("weapon", On(Edge::Bottom).Moved(0, 330).Sized(330, 330), "dynamite");
    b.Image("flash", Place(targetPlace).Sized(900, 900), "attack_explosion").Hidden();
    // Only the opponent's info and the sign keep to the safe area. The rest is placed against the
    // whole window, as the camera's target height is.
    b.Box("safe", Fill(), [&] {
         b.Use<UIPlayerInfoView>("opponent", Top(40));
         b.Panel("sign", Bottom(36).Sized(460, 116),
             {.color = Theme::ink.WithAlpha(0.8f), .corners = Theme::round},
             [&] { b.Caption("hint", Fill(), Theme::titleSize, "WINDOW_ATTACK_PICK"); });
     }).With<SafeArea>();
}

}

void AddAttackWindow(ModuleManager& modules)
{
    modules.AddWindow<AttackMediator>(BuildAttackWindow);
}

}
