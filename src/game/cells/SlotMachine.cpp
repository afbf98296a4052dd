/*
 * Plays a casino game whose outcome is already drawn. PlaySlotMachine puts the view on the popup
 * layer and hands the game to Play, which gives each reel a strip of random symbols ending in the
 * drawn one, spins the reels, shows the prize and destroys the view. A reel moves through its
 * strip by a single position, which ShowAt turns into two pictures. Meanwhile OnUpdate keeps the
 * lamps running at a speed that Play and ShowPrize change.
 */
#include "game/cells/SlotMachine.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/LooksRandom.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Rays.h"
#include "game/board/MultiplierItem.h"
#include "game/rewards/Sparks.h"
#include "ui/core/Taps.h"

namespace Game {

using namespace Placement;

namespace {

// A reel at rest shows one symbol: the next one's centre is 230 higher, so its lower edge is at
// 142, beyond the 130 from the middle to the edge of the window.
constexpr float reelWidth = 220, reelHeight = 260, symbolSize = 176, symbolStep = 230;

Ref<Sprite> LoadPicture(ItemType type)
{
    return Assets::Load<Sprite>(ItemsHelper::PictureOf(type));
}

// One reel: symbols run through its window from above and come to rest on the last one.
class SlotReelView : public Component {
public:
    // Two images are enough, as the window is too low for a third symbol at any position.
    SLOTS(Image, symbols, 2);

    void Init(std::vector<ItemType> strip);
    void Spin(float seconds);
    void Stop() { _spin.Finish(); } // brings the reel to its end at once

private:
    void ShowAt(float position); // in symbols from the first one

    std::vector<ItemType> _strip;
    Tween _spin;
};

// The strip needs at least one symbol, because ShowAt falls back on the last one. Call this before
// Spin, which takes its way from the length of the strip.
void SlotReelView::Init(std::vector<ItemType> strip)
{
    _strip = std::move(strip);
    ShowAt(0);
}

void SlotReelView::Spin(float seconds)
{
    auto show = [this](float position) { ShowAt(position); };
    // Ends on the index of the last symbol: a strip of 31 runs from 0 to 30.
    _spin = Tween::Change<float>(this, 0, static_cast<float>(_strip.size() - 1), seconds, show);
    // This ease stays between start and end. One that swings back below 0 would break the cast to
    // size_t in ShowAt.
    _spin.With(Ease::InOutCubic).Then(this, [this] { Tween::PunchPosition(this, {0, -0.08f, 0}, 0.3f, 6); });
}

// At position 4.25 symbol 4 is 57.5 below the middle and symbol 5 is 172.5 above it. Even symbols
// use one image and odd ones the other, so a symbol keeps its image while it passes through.
void SlotReelView::ShowAt(float position)
{
    auto lower = static_cast<size_t>(position);
    for (size_t i : {lower, lower + 1}) {
        const Ref<Image>& symbol = symbols[i % 2];
        // At the very end the upper symbol would lie past the strip, so the last one is repeated
        // there, out of sight.
        symbol->SetSprite(LoadPicture(_strip[std::min(i, _strip.size() - 1)]));
        RectOf(*symbol)->SetAnchoredPosition(Axis::Y, symbolStep * (static_cast<float>(i) - position));
    }
}

class SlotMachineView : public Component {
public:
    SLOT(LayoutRect, machine);
    SLOT(LayoutRect, lever);
    SLOTS(SlotReelView, reels, 3);
    SLOTS(Image, lamps);
    SLOT(Rays, rays);
    SLOT(Text, sign);
    SLOT(Text, jackpot);
    SLOT(Text, hint);
    SLOT(LayoutRect, prize);
    SLOT(Image, icon);
    SLOT(Text, amount);
    SLOT(MultiplierItem, multiplier);

    // Plays the game, and removes the machine.
    Task<> Play(CasinoGame game);

    void OnUpdate() override;

private:
    void ShowPrize(const CasinoGame& game, bool isJackpot);

    float _lampsPerSecond = 2; // how many lamps the light goes on by in a second
};

void SlotMachineView::OnUpdate()
{
    // Every third lamp is coral, and the pattern moves on by one lamp with each beat. The beat
    // comes from the clock, not from a stored phase, so the lights may jump when the speed
    // changes.
    auto beat = static_cast<int32_t>(Time::Now() * _lampsPerSecond);
    for (int32_t i = 0; i < lamps.Count(); ++i)
        lamps[i]->SetColor((i + beat) % 3 ? Theme::cream : Theme::coral);
}

// The game is taken by value because the coroutine goes on after its caller's arguments are gone.
// Symbols must not be empty when there is a result, as the strips are drawn from it.
Task<> SlotMachineView::Play(CasinoGame game)
{
    // A jackpot means that all drawn symbols are equal. The test for an empty list comes first
    // because Result[0] is read next.
    bool isJackpot =
        !game.Result.empty() && std::ranges::count(game.Result, game.Result[0]) == game.Result.Count();
    int32_t count = std::min(reels.Count(), game.Result.Count());
    for (int32_t i = 0; i < count; ++i) {
        std::vector<ItemType> strip;
        for (int32_t symbol = 0; symbol < 30; ++symbol)
            strip.push_back(game.Symbols[LooksRandom::Range(0, game.Symbols.Count())]);
        // The drawn symbol goes last, since that is where the reel comes to rest.
        strip.push_back(game.Result[i]);
        reels[i]->Init(std::move(strip));
    }

    VibrationHelper::TriggerPlay(VibrationTrigger::CasinoAppearing);
    AudioHelper::TriggerPlay(AudioTrigger::CasinoSlotSpin);
    machine->SetLocalScale(Vec3(0.7f));
    Tween::Scale(machine, 1, 0.3f).With(Ease::OutBack);
    Tween::Rotate(lever, {0, 0, -120}, 0.25f).With(Ease::InOutQuad).BackAndForth(2);
    co_await Seconds(0.1);

    _lampsPerSecond = 12;
    // The reels stop one after another, after 2, 2.2 and 2.4 seconds, just within the wait below.
    // A tap ends that wait early, and Stop then brings them to their ends.
    for (int32_t i = 0; i < count; ++i)
        reels[i]->Spin(2 + 0.2f * static_cast<float>(i));
    co_await SecondsOrTap(2.5);
    for (const Ref<SlotReelView>& reel : reels)
        reel->Stop();

    AudioHelper::TriggerPlay(AudioTrigger::CasinoSlotStop);
    ShowPrize(game, isJackpot);
    double seconds = isJackpot ? 4.2 : 1.9;
    // ShowPrize turns the prize on just for money and dice, so its state tells whether there is an
    // amount to multiply.
    if (prize->Object()->IsActive() && game.Bet.Multiplies()) {
        double cheers = isJackpot ? 1.8 : 0;
        co_await SecondsOrTap(cheers);
        multiplier->ApplyBet(game.Bet, amount, game.Prize.Amount);
        // The cheering is part of the total time: a jackpot waits 1.8 seconds, applies the bet and
        // has 2.4 left. Otherwise the bet is applied at once and the full 1.9 remain.
        seconds -= cheers;
    }
    co_await SecondsOrTap(seconds);
    Tween::Scale(machine, 0, 0.3f).With(Ease::InBack);
    // Lasts a little longer than the shrinking, so the machine isn't destroyed in the middle of
    // it.
    co_await Seconds(0.4);
    Destroy(Object());
}

// For a prize of another type, or none, it returns early and the hint stays in the tray.
void SlotMachineView::ShowPrize(const CasinoGame& game, bool isJackpot)
{
    ItemType type = GetItemType(game.Prize.Template);
    if (type != ItemType::Money && type != ItemType::Dice)
        return;
    icon->SetSprite(LoadPicture(type));
    // Shows the amount before the bet first; Play then lets the multiplier raise it to the full
    // prize.
    amount->SetText(PriceFormat::Format(game.Bet.Before(game.Prize.Amount), 7));
    SetActive(hint, false);
    SetActive(prize, true);
    Tween::PunchScale(prize, Vec3(0.2f), 0.5f, 4);
    ScatterSparks(Object(), prize->GetTransform()->Position(), isJackpot ? 60 : 20, isJackpot ? 6 : 3);

    _lampsPerSecond = isJackpot ? 24 : 6;
    if (isJackpot) {
        SetActive(sign, false);
        SetActive(jackpot, true);
        SetActive(rays, true);
        Tween::PunchScale(machine, Vec3(0.08f), 0.8f, 5);
    }
}

void BuildReel(Build& b)
{
    b.Panel("reels", Size(reelWidth, reelHeight), {.color = Theme::cream, .corners = 24}, [&] {
         // ShowAt picks the images by i % 2, so exactly two are needed. The mask on the reel cuts
         // off what runs past its window.
         b.Repeat(2, [&] { b.Image("symbols", Size(symbolSize, symbolSize), "icon_money"); });
         // These shades make the reel look round.
         b.Panel("shade", Top().Sized(reelWidth, 90), {.color = Theme::navy})
             .With<Gradient>([](Gradient& shade) {
                 shade.SetColors(Colors::white.WithAlpha(0), Colors::white.WithAlpha(0.5f));
             });
         b.Panel("shade", Bottom().Sized(reelWidth, 90), {.color = Theme::navy})
             .With<Gradient>([](Gradient& shade) {
                 shade.SetColors(Colors::white.WithAlpha(0.5f), Colors::white.WithAlpha(0));
             });
     }).With<Mask>();
}

void BuildLamps(Build& b, float height)
{
    constexpr int32_t count = 11;
    for (int32_t i = 0; i < count; ++i) {
        // The integer half of 11 is 5, so the lamps stand from -350 to 350 around the middle.
        float x = 70.f * static_cast<float>(i - count / 2);
        b.Panel(
            "lamps", Centre(x, height).Sized(32, 32), {.color = Theme::cream, .corners = 16, .shadow = 4});
    }
}

void BuildSlotMachine(Build& b)
{
    auto veil = b.Panel("veil", Fill(), {.color = Theme::navy.WithAlpha(0.55f)});
    veil->receivesTouches = false; // STOP can be seen through it
    b.Box("machine", Centre(0, 60).Sized(860, 900), [&] {
        b.Box("rays", Size(1500, 1500))
            .With<Rays>([](Rays& rays) {
                rays.SetColor(Theme::amber.WithAlpha(0.8f));
                rays.receivesTouches = false;
            })
            .Hidden();

        // Stick and knob are children of this small box, so Play swings both by turning the box.
        b.Box("lever", Right(-50).Moved(0, -60).Sized(60, 60), [&] {
            b.Panel("stick", Bottom(30).Sized(28, 260), {.color = Theme::grey, .corners = 14, .edge = 6});
            b.Panel("knob", Bottom(260).Sized(96, 96), {.color = Theme::coral, .corners = 48, .edge = 12});
        });
        b.Panel("body", Fill(), {.color = Theme::grape, .corners = 80, .edge = 30, .shadow = 20}, [&] {
            b.Panel("frame", Centre(0, 50).Sized(800, 440),
                {.color = Theme::amber, .corners = 56, .edge = 14, .shadow = 8}, [&] {
                    BuildLamps(b, 182);
                    BuildLamps(b, -170);
                    b.Panel(
                        "window", Centre(0, 6).Sized(732, 300), {.color = Theme::navy, .corners = 40}, [&] {
                            b.Row("row", Size(700, reelHeight), [&] {
                                 b.Repeat(3, [&] { BuildReel(b); });
                             })->SetSpacing(20);
                        });
                });
            // Hint and prize share the tray; ShowPrize hides one when it shows the other. Sign and
            // jackpot on the board take turns in the same way.
            b.Panel("tray", Bottom(70).Sized(660, 150),
                {.color = Theme::navy.WithAlpha(0.35f), .corners = 48}, [&] {
                    b.Caption("hint", Stretch(40, 20, 40, 20), Theme::counterSize, "CASINO_HINT");
                    b.Panel("prize", Size(480, 120), Theme::pill, [&] {
                         b.Image("icon", Left(30).Sized(90, 90), "icon_money");
                         b.Caption("amount", Stretch(130, 8, 40, 12), 88);
                         b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -60, -30));
                     }).Hidden();
                });
        });
        b.Panel("board", Top(-50).Sized(620, 170),
            {.color = Theme::coral, .corners = 60, .edge = 16, .shadow = 10}, [&] {
                b.Caption("sign", Stretch(40, 16, 40, 26), 110, "CASINO_TITLE");
                b.Caption("jackpot", Stretch(40, 16, 40, 26), 110, "CASINO_JACKPOT").Hidden();
            });
    });
}

}

Task<> PlaySlotMachine(UILayers& layers, CasinoGame game)
{
    return layers.Show<SlotMachineView>(UILayer::POPUP)->Play(std::move(game));
}

void AddSlotMachine(Views& views)
{
    views.Add<SlotMachineView>(BuildSlotMachine);
}

}
