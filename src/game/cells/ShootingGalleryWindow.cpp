/*
 * Shows a shooting gallery whose results are fixed before it opens. Bind fills the view and starts
 * the endless movement of the rows; from then on taps on the targets drive the game through Shoot.
 * A shot spends a bullet, takes the next result and shows its money and bullets, until IsOver
 * holds and Finish celebrates the sum and closes the window. _bullets and _shots carry the state
 * between taps, while the view's reward counter keeps the sum. The Build functions at the end
 * create the objects that the slots of the views refer to by name.
 */
#include "game/cells/ShootingGalleryWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/IAudioManager.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/Delay.h"
#include "base/Format.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "game/board/MultiplierItem.h"
#include "game/rewards/Sparks.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// Bind also divides by targetsInRow to find the row of a target, so the order in which BuildBooth
// creates the targets matters.
constexpr int32_t rowCount = 3, targetsInRow = 3;

std::string Write(int64_t amount)
{
    return PriceFormat::Format(amount, 7);
}

class TargetView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, duck);
    SLOT(Particles, feathers);

    // The button is disabled first, so a target that is falling can't use up another shot.
    void Fall()
    {
        button->SetInteractable(false);
        feathers->Restart();
        Tween::Scale(button, {1, 0, 1}, 0.3f).With(Ease::InBack);
    }
};

// Rises from a target that was hit.
class PrizeView : public Component {
public:
    SLOT(Image, icon);
    SLOT(Text, words);

    // Alpha and scale start at 0 at once, or the prize would be seen during its delay. It destroys
    // itself when it has faded: with a delay of 0.6 it starts to fade at 2.3 seconds and is gone
    // at about 2.6.
    void Rise(float delay)
    {
        Object()->GetOrAdd<CanvasGroup>()->SetAlpha(0);
        GetTransform()->SetLocalScale({});
        Tween::Fade(Object(), 1, 0.2f).After(delay);
        Tween::Scale(this, 1, 0.4f).With(Ease::OutBack).After(delay);
        // The end of the way is worked out now from the current position, so the caller has to
        // place the prize before it calls Rise.
        Tween::MoveAnchored(this, Axis::Y, RectOf(*this)->AnchoredPosition().y + 100, 1.2f).After(delay);
        Tween::Fade(Object(), 0, 0.3f).After(delay + 1.7f).Then(this, [this] { Destroy(Object()); });
    }
};

class ShootingGalleryView : public Component {
public:
    SLOTS(LayoutRect, rows);
    SLOTS(TargetView, targets);
    SLOT(Counter, reward);
    SLOT(MultiplierItem, multiplier);
    SLOT(CanvasGroup, tray);
    SLOTS(Image, bullets);
    SLOT(Text, bulletCount);
    SLOT(Text, hint);
    SLOT(LayoutRect, prizes);
    TEMPLATE(PrizeView, prize);

    // Brings the sum of all prizes to the front.
    void Celebrate()
    {
        constexpr float seconds = 0.4f;
        Tween::Fade(tray, 0, seconds);
        // Prizes may still be rising from the last shot; they go now, so that the sum stands
        // alone.
        for (const auto& single : prizes->Object()->FindAllBelow<PrizeView>())
            Destroy(single->Object());
        for (const auto& target : targets)
            Tween::Scale(target->button, {1, 0, 1}, seconds).With(Ease::InBack);
        Tween::MoveAnchored(reward, Axis::Y, -700, seconds).With(Ease::InOutQuad);
        // The sparks wait for the end of the movement because they start from the place that the
        // counter has reached by then.
        Tween::Scale(reward, 1.5f, seconds).With(Ease::OutBack).Then(this, [this] {
            ScatterSparks(prizes->Object(), reward->GetTransform()->Position(), 40, 4);
        });
    }

    // Lets the rows of targets swim to and fro.
    void Swim(float way)
    {
        // The phase adds up, so a pause or a new speed doesn't make the rows jump. Neighbouring
        // rows are 2 radians apart and each one stays within 45 units of its middle.
        _way += way;
        for (int32_t i = 0; i < rows.Count(); ++i)
            rows[i]->SetAnchoredPosition(Axis::X, 45 * std::sin(_way + 2 * static_cast<float>(i)));
    }

    // The number tells the whole count, while the icons end at those that were built. With 5 icons
    // a count of 7 shows all five and "×7"; a count of 2 shrinks the last three away.
    void ShowBullets(int32_t count)
    {
        for (int32_t i = 0; i < bullets.Count(); ++i)
            Tween::Scale(bullets[i], i < count ? 1 : 0, 0.2f);
        bulletCount->SetText(Format("×{0}", count));
    }

    // The prize is a copy of the sleeping template. It first takes the target's position, and
    // place then moves it from there in anchored units, so two prizes of one shot can stand apart.
    void ShowPrize(
        const TargetView& target, const char* icon, const std::string& words, Vec2 place, float delay)
    {
        Ref<PrizeView> shown = Clone(prize, prizes->Object());
        shown->GetTransform()->SetPosition(target.GetTransform()->Position());
        RectOf(*shown)->SetAnchoredPosition(RectOf(*shown)->AnchoredPosition() + place);
        shown->icon->SetSprite(Assets::Load<Sprite>(icon));
        shown->words->SetText(words);
        shown->Rise(delay);
    }

private:
    float _way = 0;
};

class ShootingGalleryMediator : public WindowMediator<ShootingGalleryView, ShootingGalleryWindowData> {
public:
    // Stops the background sound that Bind starts, whichever way the window goes away.
    ~ShootingGalleryMediator() override
    {
        if (_audio)
            _audio->Stop(murmur, AudioClipChannel::Sound);
    }

private:
    static constexpr const char* murmur = "sfx_gun_range_amb";

    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        // The count goes up and down during the game, so it is a copy and the window's data keep
        // the initial number.
        _bullets = _data->InitialBullets;
        Start(Swim());
        _view->reward->write = Write;
        _view->ShowBullets(_bullets);
        _links->Link(UILinkKey::ShootingRange_View, _view);
        _links->Link(UILinkKey::ShootingRange_Bullets, _view->tray);
        _links->Link(UILinkKey::ShootingRange_Hint, _view->hint);
        for (int32_t i = 0; i < _view->targets.Count(); ++i) {
            const Ref<TargetView>& target = _view->targets[i];
            // The targets of a row share an icon, and the icons start again when there are more
            // rows than icons: with 2 icons, target 7 is in row 2 and gets icon 0. An empty list
            // has to be skipped, as the remainder would divide by zero; the picture from
            // BuildTarget then stays.
            if (!_data->Icons.empty())
                target->duck->SetSprite(
                    Assets::Load<Sprite>(_data->Icons[i / targetsInRow % _data->Icons.Count()]));
            target->button->CLICKED.Add(this, [this, target] { Shoot(*target); });
            // Counts on from the key of the first target, so the keys of the targets must have
            // consecutive values in the enum.
            _links->Link(UILinkKey(int32_t(UILinkKey::ShootingRange_Target_1) + i), target->button);
        }

        AudioHelper::TriggerPlay(AudioTrigger::GunRangeAppear);
        Delay(this, 2.1, [this] { _audio->Play(murmur, AudioClipChannel::Sound, 3, true); });
        // Without bullets or results no tap could ever end the game, so it finishes right away.
        if (IsOver())
            Start(Finish());
    }

    // Runs once per frame without an end of its own. The flag is read anew each time, so the
    // targets can be halted and released while the window is open.
    Routine Swim()
    {
        for (;; co_await NextFrame()) {
            if (!_data->DoTargetsStandStill)
                _view->Swim(1.5f * _data->MoveSpeed * Time::Delta());
        }
    }

    // The game ends when bullets, results or targets run out. The check against Results also keeps
    // Shoot from reading past the end of the list.
    bool IsOver() const
    {
        return _bullets == 0 || _shots == _data->Results.Count() || _shots == _view->targets.Count();
    }

    // The order matters: the bullet is spent first, won bullets are added next, and the end is
    // tested last. With one bullet left and a result that brings 2, the count goes from 1 to 0 to
    // 2 and the game goes on. Tested earlier, it would have ended at 0.
    void Shoot(TargetView& target)
    {
        // Targets that still stand can be tapped while Finish is running; such taps must neither
        // take a result nor start Finish again.
        if (IsOver())
            return;
        const Board::ShootingGalleryResult& result = _data->Results[_shots++];
        AudioHelper::TriggerPlay(AudioTrigger::GunRangeShot);
        VibrationHelper::TriggerPlay(VibrationTrigger::ShootingGalleryTargetClick);
        Tween::Fade(_view->hint, 0, 0.2f);
        target.Fall();

        _view->ShowBullets(--_bullets);
        // Just the first reward of a result is shown. The counter adds up amounts from before the
        // bet, since Finish multiplies the whole sum at the end.
        int64_t sum = result.Rewards.empty() ? 0 : _data->Bet.Before(result.Rewards[0].Amount);
        if (sum > 0)
            Win(target, sum, result.Bullets > 0);
        if (result.Bullets > 0)
            WinBullets(target, result.Bullets, sum > 0);
        if (IsOver())
            Start(Finish());
    }

    void Win(const TargetView& target, int64_t sum, bool isSecond)
    {
        AudioHelper::TriggerPlay(AudioTrigger::GunRangeCounter, 0.05);
        AudioHelper::TriggerPlay(AudioTrigger::GunRangeGetMoney, 0.1);
        // There is no field for the sum: it is read back from the counter here and in Finish.
        _view->reward->CountTo(_view->reward->Value() + sum);
        // If the shot brings bullets too, their prize rises at once and the money follows 0.6
        // seconds later, lower down.
        _view->ShowPrize(target, "icon_money", Write(sum), {}, isSecond ? 0.6f : 0);
    }

    void WinBullets(const TargetView& target, int32_t count, bool isSecond)
    {
        AudioHelper::TriggerPlay(AudioTrigger::GunRangeGetPatron, 0.1);
        // Added at once because Shoot tests for the end right after this call; just the display
        // waits.
        _bullets += count;
        // Reads _bullets when the delay is over, so a shot fired in between is already counted.
        Delay(this, 0.4, [this] { _view->ShowBullets(_bullets); });
        _view->ShowPrize(target, "icon_bullet", Format("+{0}", count), {0, isSecond ? 110 : 0}, 0);
    }

    // With nothing won it skips the celebration and closes after the first short wait.
    Routine Finish()
    {
        co_await SecondsOrTap(0.5);
        if (int64_t sum = _view->reward->Value(); sum > 0) {
            AudioHelper::TriggerPlay(AudioTrigger::WinMiniGame);
            _view->Celebrate();
            if (_data->Bet.Multiplies()) {
                // The counter holds the sum before the bet, so the factor is applied here: a sum
                // of 300 with a factor of 3 ends at 900.
                _view->multiplier->ApplyBet(_data->Bet, _view->reward->number, sum * _data->Bet.Factor);
                co_await SecondsOrTap(1.5);
            }
            co_await SecondsOrTap(1);
        }
        _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
        Close();
    }

    int32_t _bullets = 0;
    int32_t _shots = 0;

    Inject<IAudioManager> _audio{this};
    Inject<UILinkStorageManager> _links{this};
};

// --- How it looks

void BuildTarget(Build& b)
{
    b.Box("targets", {}, [&] {
        Place standing = Bottom().Sized(240, Tall(270, 360));
        b.Panel("button", standing, Theme::clear, [&] {
            b.Panel(
                "stick", Bottom().Sized(24, Tall(120, 210)), {.color = Color::Hex(0xb98552), .corners = 6});
            // Half the difference to the largest ring is the distance from the top, which gives 0,
            // 20 and 42 and so a common centre at 115. The duck shares it, with 45 plus half of
            // 140.
            for (auto [size, color] :
                {std::pair(230.f, Theme::cream), {190.f, Theme::coral}, {146.f, Theme::cream}})
                b.Panel(
                    "ring", Top((230 - size) / 2).Sized(size, size), {.color = color, .corners = size / 2});
            b.Image("duck", Top(45).Sized(140, 140), "duck_1");
        });
        b.Particles("feathers", Size(420, 420));
    });
}

// Builds a wave, which lets touches through to the foot of the targets behind it.
void BuildWave(Build& b, const Place& place, const Color& color)
{
    b.Panel("wave", place.Sized(1100, 90), {.color = color}, [&] {
         // Eleven crests stand 100 apart and are 104 wide, so they overlap a little and leave no
         // gaps.
         for (int32_t i = -5; i <= 5; ++i) {
             b.Panel("crest", Top(-36).Moved(100 * static_cast<float>(i), 0).Sized(104, 90),
                  {.color = color, .corners = 45})
                 ->receivesTouches = false;
         }
     })->receivesTouches = false;
}

void BuildBooth(Build& b)
{
    const float rowHeight = Tall(310, 410), room = rowHeight - 30;
    b.Panel("booth", Fill(), {.color = Color::Hex(0xb98552), .corners = 48, .edge = 20, .shadow = 14});
    b.Panel("sky", Stretch(28, 60, 28, 48), {.color = Color::Hex(0xbfe4e2), .corners = 24}, [&] {
         for (int32_t i = 0; i < rowCount; ++i) {
             float top = 90 + rowHeight * static_cast<float>(i);
             b.Grid("rows", Top(top).Sized(880, room), {260, room},
                 [&] { b.Repeat(targetsInRow, [&] { BuildTarget(b); }); });
             // The wave is built after its row and begins 48 above the row's lower end, so it
             // covers the feet of the targets. The share passed to Mix falls from 0.8 through 0.4
             // to 0 down the rows.
             BuildWave(
                 b, Top(top + room - 48), Mix(Theme::azure, Theme::sea, 0.8f - 0.4f * static_cast<float>(i)));
         }
     }).With<Mask>();
    for (int32_t i = -4; i <= 4; ++i) {
        // For odd negative numbers the remainder is -1, which counts as true as well, so the
        // colours alternate on both sides and both outer stripes are coral.
        Color color = i % 2 ? Theme::cream : Theme::coral;
        b.Panel("awning", Top(-30).Moved(111 * static_cast<float>(i), 0).Sized(112, 150),
            {.color = color, .corners = 40, .shadow = 6});
    }
    b.Panel("rail", Top(-40).Sized(1020, 50), {.color = Color::Hex(0x9a6b3e), .corners = 20, .edge = 10});
}

void BuildShootingGallery(Build& b)
{
    b.Page(Color::Hex(0x3d7c86), [&] {
        b.Header("SHOOTING_RANGE");
        b.Box("stand", Centre(0, -40).Sized(980, Tall(1600, 2000)), [&] {
            b.Box("booth", Top(180).Sized(980, Tall(1100, 1400)), [&] { BuildBooth(b); });
            b.Caption("hint", Bottom(222).Sized(900, 80), Theme::buttonSize, "SHOOTING_RANGE_HINT");
            b.Panel("tray", Bottom(-40).Sized(760, 150), Theme::pill, [&] {
                b.Row("row", Left(50).Sized(500, 90),
                    [&] { b.Repeat(5, [&] { b.Image("bullets", Size(80, 80), "icon_bullet"); }); });
                b.Caption("bulletCount", Right(30).Sized(160, 110), 80);
            });
            b.Counter("reward", Top().Sized(480, 120), "icon_money",
                [&] { b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -60, -30)); });
        });
        b.Box("prizes", Fill());
        // Stays asleep as the template that ShowPrize copies into "prizes".
        b.Sleeping<PrizeView>("prize", Size(300, 100), Theme::pill, [&] {
            b.Image("icon", Left(20).Sized(70, 70), "icon_money");
            b.Caption("words", Stretch(96, 8, 24, 12), Theme::buttonSize);
        });
    });
}

}

void AddShootingGalleryWindow(ModuleManager& modules)
{
    modules.AddWindow<ShootingGalleryMediator>(BuildShootingGallery);
}

}
