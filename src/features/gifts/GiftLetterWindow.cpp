/*
 * Shows one present as a letter that rises out of an envelope. The mediator checks the time,
 * collects the gift, fills in the texts and then starts the animation, which ends with the offer
 * to collect. The builders below lay out the envelope, the sheet and the button, under names that
 * the view's slots repeat, so a name has to change in both places.
 */
#include "features/gifts/GiftLetterWindow.h"

#include "app/audio/AudioHelper.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/CollectMediator.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

using namespace Placement;

namespace {

class GiftLetterView : public Component {
public:
    SLOT(LayoutRect, envelope);
    SLOTS(Image, inside); // of the envelope, which is the darkest
    SLOTS(Image, sides);
    SLOTS(Image, front);
    SLOT(LayoutRect, sheet);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);

    void SetSkin(std::string_view name);
    Routine Unfold();
};

// Derives all shades from one colour, so the envelope keeps its depth in any skin: the inside is
// darkened to 82%, the sides get 20% white and the front 38%. A name other than "gift_letter_red"
// gives the plain colour.
void GiftLetterView::SetSkin(std::string_view name)
{
    constexpr Color plain = Color::Hex(0xd8b588);
    Color color = name == "gift_letter_red" ? Theme::coral : plain;
    for (const Ref<Image>& part : inside)
        part->SetColor(color * 0.82f);
    for (const Ref<Image>& part : sides)
        part->SetColor(Mix(color, Colors::white, 0.2f));
    for (const Ref<Image>& part : front)
        part->SetColor(Mix(color, Colors::white, 0.38f));
}

// The envelope comes up from below, and the sheet out of the envelope.
Routine GiftLetterView::Unfold()
{
    // The sheet's built position is its goal, so it is read before the sheet is moved away. Both
    // parts are put at their starting points before the first await. The sheet is a child of the
    // envelope and rides up with it before it makes its own move.
    Vec2 place = sheet->AnchoredPosition();
    sheet->SetAnchoredPosition(place - Vec2(0, 1100));
    envelope->SetAnchoredPosition({0, -1200});
    co_await Tween::MoveAnchored(envelope, {}, 0.35f).With(Ease::OutCubic);
    co_await Tween::MoveAnchored(sheet, place, 0.45f).With(Ease::OutBack);
}

class GiftLetterMediator : public CollectMediator<GiftLetterView, GiftLetterWindowData> {
    void Bind() override
    {
        const GiftInfo& gift = _data->Gift;
        // A letter may have waited in the queue past its end. It then closes before CollectGift,
        // so nothing is taken or owed.
        if (gift.FinishAt < _clock->GetTime().dateTime)
            return Close();
        // The gift is taken when the window opens, not when the button is pressed, so leaving the
        // letter early doesn't offer it again.
        _gifts->CollectGift(gift);
        Rewards items = _items->Owe(gift.Items);
        if (!HasToShow(items))
            return;
        _view->SetSkin(gift.LetterSkin);
        _view->title->SetText(_texts->Get(gift.Title));
        _view->description->SetText(_texts->Get(gift.Description));
        _view->collect->CLICKED.Add(this, [] { AudioHelper::TriggerPlay(AudioTrigger::GiftDisappear); });
        Start(Show(items));
    }

    Routine Show(Rewards items)
    {
        AudioHelper::TriggerPlay(AudioTrigger::GiftAppear);
        co_await _view->Unfold();
        // The cells are filled only after the sheet is out, so they pop up on a letter that
        // already lies in its place.
        _view->rewards->SetItems(items);
        co_await _view->rewards->PopUp();
        OfferToCollect();
    }

    Inject<GameGiftManager> _gifts{this};
    Inject<GameItemsManager> _items{this};
    Inject<INtpTimer> _clock{this};
};

void BuildSheet(Build& b)
{
    // Ten dashes, 80 apart, run from -360 to 360 and so lie evenly around the middle. Even ones
    // are coral, odd ones azure.
    constexpr int32_t dashes = 10;
    for (int32_t i = 0; i < dashes; ++i) {
        Color color = i % 2 ? Theme::azure : Theme::coral;
        b.Panel(
            "dash", Top(28).Moved(80.f * float(i) - 360, 0).Sized(42, 18), {.color = color, .corners = 6});
    }
    b.Caption("title", Corner(Edge::Left, Edge::Top, 60, 90).Sized(520, 250), 104)->EditFormat().wraps = true;
    b.Panel("stamp", Corner(Edge::Right, Edge::Top, 60, 64).Sized(200, 224).Turned(-8),
        {.color = Colors::white, .corners = 10, .edge = 6, .shadow = 4}, [&] {
            b.Panel("picture", Stretch(16, 16, 16, 22), {.color = Theme::sea, .corners = 6},
                [&] { b.Image("fox", Size(150, 150), "avatar_001"); });
        });
    b.Text("description", Top(360).Sized(750, 220), 54)->EditFormat().alignment = {0, 0.5f};
    b.Box("room", Top(600).Sized(790, 410), [&] { b.Use<RewardCellsView>("rewards", Size(790, 410)); });
}

void BuildEnvelope(Build& b, const Build::Children& letter)
{
    // The envelope is wider than any phone, and its flaps meet in the middle.
    constexpr float width = 1600, slope = 0.55f;
    const float middle = Tall(500, 680);
    Plate flap{.color = Theme::coral, .corners = 12, .taper = 1};
    // The order of the calls makes the layers: the inside of the envelope first, then the letter,
    // then the side flaps and the front, so that the sheet seems to stick in the envelope.
    b.Panel("inside", Bottom(middle + 280).Sized(width, 900), flap);
    b.Panel("inside", Bottom(middle - 900).Sized(width, 1190), {.color = Theme::coral});
    letter();
    for (float side : {-1.f, 1.f}) {
        // Each side flap is 1600 * 0.55 = 880 by 820 before its quarter turn, so afterwards the
        // 820 runs across: half the width and 20 more.
        Place place = Bottom(middle - width / 4).Moved(side * width / 4, 0);
        b.Panel("sides", place.Sized(slope * width, width / 2 + 20).Turned(side * 90), flap);
    }
    constexpr float height = 900, edge = 14;
    b.Mask("fold", Bottom(middle + 20 + edge - height).Sized(width + 20, height), [&] {
        // The width follows from the slope: 2 * 900 / 0.55 is about 3273, far wider than the mask
        // of 1620, which cuts off the rest. The front lies 14 lower than the darker panel behind
        // it, which leaves a strip of that panel as an edge.
        Place front = Bottom().Sized(2 * height / slope, height);
        b.Panel("inside", front, flap);
        b.Panel("front", front.Moved(0, -edge), flap);
    });
}

void BuildGiftLetterWindow(Build& b)
{
    b.Panel("veil", Fill(), Theme::veil);
    b.Rays("rays", Centre(0, 300).Sized(2600, 2600), Colors::white.WithAlpha(0.14f));
    // SafeArea belongs to this box alone, so the veil and the rays outside it aren't held to the
    // safe area.
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti");
         b.Box("letter", Upright(1080), [&] {
             b.Box("envelope", Fill(), [&] {
                 BuildEnvelope(b, [&] {
                     b.Panel("sheet", Top(Tall(140, 270)).Sized(870, 1500).Scaled(Tall(1, 1.15f)).Turned(-2),
                         Theme::card, [&] { BuildSheet(b); });
                 });
                 // The button is built inside the envelope, and therefore comes up together with
                 // it.
                 BuildCollectButton(b);
             });
         });
     }).With<SafeArea>();
}

}

void AddGiftLetterWindow(ModuleManager& modules)
{
    modules.AddWindow<GiftLetterMediator>(BuildGiftLetterWindow);
}

}
