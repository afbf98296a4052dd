/*
 * Shows a player who has run out of dice or money what can be done about it. One window serves
 * both cases: IsDice picks the picture, the title, the placement of the ways out and whether a
 * timer is shown. With dice, a refill either closes the window or renews its title. The build
 * functions draw both pictures in the same place, and Bind leaves one of them visible.
 */
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/shop/ShortageMediator.h"

namespace Game {

using namespace Placement;

namespace {

class OfferNoDiceNoMoneyView : public Component {
public:
    SLOT(Text, title);
    SLOT(LayoutRect, sleepingDie);
    SLOT(LayoutRect, emptyPurse);
    SLOTS(LayoutRect, breathing);
    SLOT(Text, timer);
    SLOT(Row, ways);
    TEMPLATE(WayOutView, way);
};

class OfferNoDiceNoMoneyMediator
    : public ShortageMediator<OfferNoDiceNoMoneyView, OfferNoDiceNoMoneyWindowData> {
    void Bind() override
    {
        // The shared part comes first: it plays the sound and closes the window when its offer is
        // no longer sold.
        OfferMediator::Bind();
        ShowTitle();
        // Only for dice: OnRefill closes the window as soon as the player can play, which says
        // nothing about a lack of money.
        if (IsDice())
            _dices->DICE_REFILL.Add(this, [this](int64_t) { OnRefill(); });
        SetActive(_view->sleepingDie, IsDice());
        SetActive(_view->emptyPurse, !IsDice());
        // The list takes in the boxes named "breathing" of both pictures, so the hidden one moves
        // too.
        for (const Ref<LayoutRect>& thing : _view->breathing)
            Tween::Scale(thing, 1.05f, 1.6f).With(Ease::InOutSine).BackAndForth();

        ShowWays(IsDice() ? OfferPlacement::AdsNoDice : OfferPlacement::AdsNoMoney,
            PurchaseTriggerId::OfferIcon, _data->Situation);
    }

    // A title from the designers wins over the built-in ones in both cases, so with one set a
    // refill changes nothing here.
    void ShowTitle()
    {
        const String& title = _data->Offer.Look.Title;
        _view->title->SetText(!title.empty() ? _texts->Get(title)
                              : IsDice()     ? _dices->DescribeShortage("NO_DICE")
                                             : _texts->Get("NO_MONEY"));
    }

    // The player has waited here until some dice are awake, which may be too few for the bet.
    void OnRefill()
    {
        // During a purchase OfferMediator decides when to close, since it still has to pass on
        // whoever waits for the window.
        if (IsBusy())
            return;
        if (_play->CanPlay())
            return Close();
        ShowTitle();
    }

    bool IsDice() const { return _data->From.Placement == OfferPlacement::NoDice; }

    // Until the next dice come, not until the offer goes.
    void OnSecond() override
    {
        std::optional<int64_t> wait = IsDice() ? _dices->SecondsToRefill() : std::nullopt;
        // The parent is the pill behind the words. Hiding only the text would leave an empty pill
        // when there is no wait to show.
        SetActive(_view->timer->Object()->Parent(), wait.has_value());
        if (wait)
            _view->timer->SetText(Format(
                _texts->Get("DICE_TIMER"), _dices->Dices().GetRefillAmount(), _times->Format(double(*wait))));
    }

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayManager> _play{this};
};

// --- The dice aren't lost, they sleep

void BuildDie(Build& b)
{
    // As large as the face but 22 to the right and drawn before it, so only a strip shows, which
    // gives the die its thickness.
    b.Panel("side", Centre(22, -6).Sized(340, 340), {.color = Color::Hex(0xb9bdd0), .corners = 60});
    b.Panel("face", Size(340, 340), {.color = Colors::white, .corners = 60}, [&] {
        for (float side : {-1.f, 1.f}) {
            // The ring is 76 high and starts 38 above the mask's top, so only its lower half is
            // seen: an arc like a closed eyelid.
            b.Mask("eye", Centre(side * 82, 22).Sized(80, 44),
                [&] { b.Ring("lid", Top(-38).Sized(76, 76), 13, Theme::ink); });
            b.Panel("cheek", Centre(side * 82, -84).Sized(62, 62),
                {.color = Theme::coral.WithAlpha(0.65f), .corners = Theme::round});
        }
        b.Panel("mouth", Centre(0, -24).Sized(52, 52), {.color = Theme::ink, .corners = Theme::round});
    });
}

// Later parts cover earlier ones, so the order of the calls is the depth: the die lies on the
// pillow and under the blanket.
void BuildBed(Build& b)
{
    b.Panel(
        "head", Bottom(54).Moved(-330, 0).Sized(90, 386), {.color = Theme::wood, .corners = 30, .edge = 12});
    b.Panel(
        "foot", Bottom(54).Moved(350, 0).Sized(84, 256), {.color = Theme::wood, .corners = 30, .edge = 12});
    b.Panel("pillow", Bottom(150).Moved(-200, 0).Sized(210, 190).Turned(-10),
        {.color = Color::Hex(0xe6e8f8), .corners = 70});
    // Bind finds the die by this box's name. Its bottom is at 190 and the hem reaches up to 246,
    // so about 56 units of the die are tucked in.
    b.Box("breathing", Bottom(190).Moved(-20, 0).Sized(340, 340).Turned(8), [&] { BuildDie(b); });
    b.Panel("blanket", Bottom(40).Sized(620, 190), {.color = Theme::coral, .corners = 46, .edge = 14}, [&] {
        // Five stripes at -240, -120, 0, 120 and 240. The outer ones end at 265, within the
        // blanket's half width of 310.
        for (int32_t stripe = -2; stripe <= 2; ++stripe)
            b.Panel("stripe", Centre(float(stripe) * 120, 7).Sized(50, 176),
                {.color = Colors::white.WithAlpha(0.4f)});
    });
    b.Panel("hem", Bottom(170).Sized(650, 76), {.color = Theme::cream, .corners = 38, .edge = 12});
    // The letters climb, sway and grow: (190, 10) in size 60, (215, 100) in 78 and (190, 190) in
    // 96.
    for (int32_t i = 0; i < 3; ++i) {
        Place place = Centre(190 + 25 * float(i % 2), 10 + 90 * float(i)).Sized(80, 90).Turned(14);
        auto snore = b.Caption("snore", place, 60 + 18 * float(i));
        snore->SetText("Z");
        snore->SetColor(Colors::white);
    }
}

void BuildNight(Build& b)
{
    b.Panel("sky", Fill(), {.color = Color::Hex(0x8a78c4), .top = Color::Hex(0x3c3f80), .corners = 36});
    for (Vec2 star : {Vec2(-410, 200), {-190, 240}, {130, 240}, {-300, 80}, {-440, -30}, {440, -30}})
        b.Panel("star", Centre(star.x, star.y).Sized(12, 12),
            {.color = Colors::white.WithAlpha(0.7f), .corners = Theme::round});
    // Drawn before the moon and around the same centre, so that it shines from behind.
    b.Glow("shine", Centre(340, 190).Sized(420, 420), Colors::white.WithAlpha(0.4f));
    b.Image("moon", Centre(340, 190).Sized(150, 150), "moon");
    BuildBed(b);
}

// Nothing is in it but a moth.
void BuildPurse(Build& b)
{
    b.Panel("room", Fill(), {.color = Theme::sea, .top = Theme::azure, .corners = 36});
    b.Rays("light", Centre(0, -60).Sized(1000, 700), Colors::white.WithAlpha(0.2f));
    b.Image("purse", Centre(-70, -80).Sized(420, 420).Turned(-14), "purse");
    // The dots rise from the purse and level off towards the moth, as the trail of its flight.
    for (Vec2 dot : {Vec2(90, 90), {130, 128}, {180, 148}, {230, 150}})
        b.Panel("dot", Centre(dot.x, dot.y).Sized(14, 14),
            {.color = Colors::white.WithAlpha(0.7f), .corners = Theme::round});
    b.Box(
        "breathing", Centre(310, 160).Sized(130, 130).Turned(-12), [&] { b.Image("moth", Fill(), "moth"); });
}

void BuildOfferNoDiceNoMoneyWindow(Build& b)
{
    // Both pictures and the timer are placed by this height, so they stay together on screens of
    // different shapes.
    const float picture = Tall(780, 1060);
    b.Window(Centre(0, -20).Sized(1000, picture + Tall(710, 870)), [&] {
        b.Box("sleepingDie", Top().Sized(1000, picture), [&] { BuildNight(b); });
        b.Box("emptyPurse", Top().Sized(1000, picture), [&] { BuildPurse(b); });
        // It starts 50 above the picture's lower edge and is 100 high, so it lies half on the
        // picture and half below.
        b.Panel("time", Top(picture - 50).Sized(540, 100), Theme::pill,
            [&] { b.Caption("timer", Size(500, 80), 56); });
        BuildWaysOut(b);
        b.Title();
        b.CloseButton();
    });
}

}

void AddOfferNoDiceNoMoneyWindow(ModuleManager& modules)
{
    modules.AddWindow<OfferNoDiceNoMoneyMediator>(BuildOfferNoDiceNoMoneyWindow);
}

}
