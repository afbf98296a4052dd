/*
 * Opens a pack of cards and plays the show around it. Bind draws the cards, sorts them and lays
 * them out face down, then starts Show, which bursts the pack and takes out one card after
 * another. A touch cuts this short, and both ways lead to ShowAll, which lays out the cards and
 * offers the button. Collect then puts the cards away, closes the window and queues what follows.
 * The view does the moving and the mediator decides when; both count the cards by their index in
 * `_drawn`.
 */
#include "features/cards/AlbumOpenPackWindow.h"

#include "app/audio/VibrationHelper.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "game/rewards/CollectMediator.h"
#include "game/rewards/Sparks.h"
#include "ui/core/InputManager.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

// The colours of packs, by how rare they are.
const Color foils[] = {Color::Hex(0x8fa0b8), Theme::leaf, Theme::azure, Theme::grape, Theme::orange};

// The cards in the sheet must be as many as the drawn ones and in the same order, since the
// methods here address both by one index.
class AlbumOpenPackView : public Component {
public:
    SLOT(Image, scene);
    SLOTS(LayoutRect, pack); // its back and its front, with the cards in between
    SLOT(Image, foil);
    SLOT(Text, name);
    SLOT(LayoutRect, lid);
    SLOT(Confetti, confetti);
    SLOT(CardSheetView, cards);
    SLOT(Text, count);
    SLOT(Button, collect);
    SLOT(LayoutRect, safe);
    SLOT(Counter, stars);

    void SetKind(CardPackType type);
    Routine Burst();
    void Offer(size_t card);
    Routine TakeOut(size_t card, bool isNew);
    void ShowAll(const std::vector<DrawnCard>& drawn);
    Routine PutAway(std::vector<DrawnCard> drawn);

private:
    void ThrowStar(const Vec3& from, float delay);
};

void AlbumOpenPackView::SetKind(CardPackType type)
{
    // Types count from 1 and foils from 0, so type 3 gets index 2. The clamp keeps others in
    // range: 0 gets the first foil, and 9 gets the last, index 4.
    size_t index = std::clamp(size_t(type), size_t(1), std::size(foils)) - 1;
    foil->SetColor(foils[index]);
    Color air = index == 0 ? Theme::sea : foils[index]; // the plainest foil is grey
    scene->SetPlate({.color = Mix(air, Theme::navy, 0.35f), .top = Mix(air, Colors::white, 0.4f)});
}

// The pack hops in, shakes more and more, and loses its lid. What is left slides down and makes room for the
// cards.
Routine AlbumOpenPackView::Burst()
{
    // The pack rests low on the screen. It falls from 2000 above that place to 760 above it, and
    // later slides down by the same 760, which brings it back to rest.
    constexpr Vec2 up{0, 760};
    for (const Ref<LayoutRect>& half : pack) {
        Vec2 rest = half->AnchoredPosition();
        half->SetAnchoredPosition(rest + Vec2(0, 2000));
        Tween::MoveAnchored(half, rest + up, 0.35f).With(Ease::OutBack);
    }
    // Longer than the fall of 0.35 seconds, so that the shaking starts on a pack that has landed.
    co_await Seconds(0.45);
    for (float strength : {3.f, 6.f, 10.f}) {
        for (const Ref<LayoutRect>& half : pack)
            Tween::PunchRotation(half, {0, 0, strength}, 0.22f, 8);
        co_await Seconds(0.2);
    }

    // The sparks start from the lid's place, so they are thrown before the lid flies off.
    ScatterSparks(Object(), lid->Position(), 30, 5);
    SetActive(confetti, true);
    Tween::MoveAnchored(lid, lid->AnchoredPosition() + Vec2(420, 900), 0.5f).With(Ease::OutQuad);
    Tween::Spin(lid, {0, 0, -200}, 0.5f);
    // Starts at 0.3 and takes 0.2 seconds, so the lid is gone just as its flight of 0.5 ends.
    Tween::Scale(lid, 0, 0.2f).After(0.3f);
    for (const Ref<LayoutRect>& half : pack)
        Tween::MoveAnchored(half, half->AnchoredPosition() - up, 0.35f).With(Ease::InOutQuad);
    // Shorter than the slide, so the first card rises while the pack is still sinking. The wait
    // after Offer lets that card arrive before it is taken.
    co_await Seconds(0.25);
    Offer(0);
    co_await Seconds(0.3);
}

// Lets the card look out of the pack.
void AlbumOpenPackView::Offer(size_t index)
{
    // TakeOut offers the next card even after the last one. With three cards it ends up asking for
    // index 3, which stops here.
    if (index >= cards->Cards().size())
        return;
    const Ref<CardView>& card = cards->Cards()[index];
    SetActive(card, true);
    RectOf(*card)->SetAnchoredPosition({20, -900});
    card->GetTransform()->SetLocalScale(Vec3(1.1f));
    card->GetTransform()->SetLocalEulerAngles({0, 0, -8});
    Tween::MoveAnchored(card, {20, -540}, 0.3f).With(Ease::OutBack);
}

// The card flies up, turns, has its moment, and goes to the edge of the screen, where it stays in sight.
Routine AlbumOpenPackView::TakeOut(size_t index, bool isNew)
{
    const Ref<CardView>& card = cards->Cards()[index];
    Tween::Rotate(card, {0, 0, 3}, 0.3f);
    Tween::MoveAnchored(card, {0, 190}, 0.3f).With(Ease::OutCubic);
    co_await Tween::Scale(card, 2, 0.25f).With(Ease::OutCubic);
    co_await card->Turn();
    // The next card already looks out while this one has its moment, so it is in place when its
    // own turn comes.
    Offer(index + 1);
    if (isNew)
        card->Shine();
    co_await Seconds(isNew ? 0.6 : 0.3);
    // Even cards go left and odd ones right, and each pair sits 60 lower than the one before:
    // cards 0 and 1 at height 630, cards 2 and 3 at 570. The moves aren't awaited, so the next
    // card can start at once.
    float side = index % 2 ? 1 : -1;
    Tween::MoveAnchored(card, {side * 390, 630 - 60 * float(index / 2)}, 0.25f).With(Ease::InOutQuad);
    Tween::Scale(card, 0.75f, 0.25f);
    Tween::Rotate(card, {0, 0, side * -12}, 0.25f);
}

void AlbumOpenPackView::ShowAll(const std::vector<DrawnCard>& drawn)
{
    // A touch can lead here at any point of the show, so moves still under way are ended first.
    // Otherwise they would pull the pack back while it leaves.
    for (const Ref<LayoutRect>& half : pack) {
        Tween::KillAll(half);
        Tween::MoveAnchored(half, Axis::Y, -1400, 0.3f).With(Ease::InQuad);
    }
    Tween::KillAll(lid);
    SetActive(lid, false);
    SetActive(confetti, true);
    for (size_t i = 0; i < drawn.size(); ++i) {
        const Ref<CardView>& card = cards->Cards()[i];
        // Cards that haven't come out yet rise from below, the others move on from where they are.
        if (!card->Object()->IsActive())
            RectOf(*card)->SetAnchoredPosition({0, -700});
        SetActive(card, true);
        // Cards that the show didn't get to are still face down.
        SetActive(card->back, false);
        cards->PutBack(i, 0.35f);
        // A visible rim means that the card has shone already, so it doesn't do so twice.
        if (drawn[i].IsNew && !card->rim->Object()->IsActive())
            card->Shine();
    }
}

// New cards dissolve into the album, the others become stars and hop into the safe.
Routine AlbumOpenPackView::PutAway(std::vector<DrawnCard> drawn)
{
    // The safe comes out if at least one card is a duplicate. `drawn` is taken by value because
    // the routine goes on after its caller's statement has been suspended, and its own copy lasts
    // until the end.
    bool hasStars = !std::ranges::all_of(drawn, &DrawnCard::IsNew);
    if (hasStars) {
        SetActive(safe, true);
        safe->SetLocalScale({});
        co_await Tween::Scale(safe, 1, 0.25f).With(Ease::OutBack);
    }
    // Goes from the last card to the first. Bind sorted the new cards to the front, so the
    // duplicates pay their stars before the new ones dissolve.
    for (size_t i = drawn.size(); i-- > 0;) {
        const Ref<CardView>& card = cards->Cards()[i];
        Vec3 place = card->GetTransform()->Position();
        AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShine);
        if (drawn[i].IsNew)
            ScatterSparks(Object(), place, 10, 2);
        // A duplicate pays as many stars as its rarity: with rarity 3 they leave at 0, 0.08 and
        // 0.16 seconds. New cards skip the loop.
        for (int32_t star = 0; !drawn[i].IsNew && star < int32_t(drawn[i].Card.Rarity); ++star)
            ThrowStar(place, 0.08f * float(star));
        Tween::Scale(card, 0, 0.25f).With(Ease::InBack);
        co_await Seconds(0.15);
    }
    // Stars from the last card need time to land. With rarity 5 the last one lands 0.32 + 0.45 =
    // 0.77 seconds after the throw, within the 0.15 above plus 0.7 here.
    co_await Seconds(hasStars ? 0.7 : 0.3);
}

void AlbumOpenPackView::ThrowStar(const Vec3& from, float delay)
{
    Ref<Image> star = MakeFlyingPicture(Object(), "icon_card_star", 110);
    star->GetTransform()->SetPosition(from);
    // The counter goes up when a star lands and not when it is thrown, so the number follows what
    // the player sees.
    Tween::Jump(star, safe->Position(), 1.5f, 1, 0.45f).After(delay).Then(star.Get(), [=, this] {
        stars->CountTo(stars->Value() + 1);
        Tween::PunchScale(safe, Vec3(0.12f), 0.15f);
        Destroy(star->Object());
    });
}

class AlbumOpenPackMediator : public WindowMediator<AlbumOpenPackView, AlbumOpenPackWindowData> {
    // The way out is through Collect, which also passes on the chain of rewards. Escape would skip
    // that.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        // The pack is opened here, before anything moves. The show plays back a result that is
        // already settled, so cutting it short changes nothing in what the player gets.
        OpenedPack pack = _data->IsCheatPack ? _cards->OpenCheatPack() : _cards->OpenPack(_data->Pack);
        _drawn = std::move(pack.Cards);
        if (_drawn.empty())
            return Close();
        // Puts new cards before duplicates and, within each group, the rarer ones first. Equal
        // cards keep the order in which they were drawn.
        std::ranges::stable_sort(_drawn, std::greater(),
            [](const DrawnCard& drawn) { return std::pair(drawn.IsNew, drawn.Card.Rarity); });

        CardPackType type = _cards->FindPack(_data->Pack).Type;
        _view->SetKind(type);
        _view->name->SetText(_texts->Get("CARD_PACK_" + NameOf(type)));
        const char* words = pack.BoosterCards > 0 ? "TLB_BOOM_CARDS_RECEIVED" : "REWARD_WINDOW_CARDS";
        _view->count->SetText(Format(_texts->Get(words), _drawn.size(), pack.BoosterCards));
        _view->cards->SetCount(_drawn.size());
        // The stored count already includes the stars from this pack, so the loop takes them off
        // again. With 40 stored and duplicates of rarity 2 and 3, the counter starts at 35, and
        // the flying stars bring it back to 40.
        int64_t stars = _cards->GetState()->Safe.StarsCount;
        for (size_t i = 0; i < _drawn.size(); ++i) {
            const Ref<CardView>& card = _view->cards->Cards()[i];
            card->Show(_drawn[i].Card, ColorOfCard(_cards->Config().Cards, _drawn[i].Card.Key));
            SetActive(card->back, true);
            SetActive(card, false);
            stars -= _drawn[i].IsNew ? 0 : int64_t(_drawn[i].Card.Rarity);
        }
        _view->stars->SetValue(stars);
        _show = Start(Show());
        _input->ON_INPUT_TOUCH_BY_VIEW.Add(this, [this] {
            // Once the show has ended, touches do nothing here, so ShowAll isn't run a second
            // time.
            if (_show.IsRunning())
                ShowAll();
        });
    }

    Routine Show()
    {
        AudioHelper::TriggerPlay(AudioTrigger::CollectionNewPack);
        VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsOpenPack);
        co_await _view->Burst();
        for (size_t i = 0; i < _drawn.size(); ++i) {
            AudioHelper::TriggerPlay(AudioTrigger::CollectionCard);
            AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShow, 0.3);
            VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsOpenPackCard, 0.3);
            if (_drawn[i].IsNew)
                AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShine, 0.6);
            co_await _view->TakeOut(i, _drawn[i].IsNew);
        }
        co_await Seconds(0.3);
        ShowAll();
    }

    void ShowAll()
    {
        // Comes first, so that the show takes out no more cards while they are being laid out, and
        // the touch handler finds it ended.
        Stop(_show);
        _view->ShowAll(_drawn);
        SetActive(_view->count, true);
        ShowCollectButton(_view->collect);
        _view->collect->CLICKED.Add(this, [this] { Start(Collect()); });
        _windows->PressInAutoPlay(_view->collect);
    }

    Routine Collect()
    {
        // The button can be pressed again while the cards are being put away. Without this flag
        // the celebration would be queued twice.
        if (std::exchange(_isCollected, true))
            co_return;
        AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
        VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsPackCollect);
        SetActive(_view->count, false);
        Tween::Scale(_view->collect, 0, 0.15f);
        // Waits until the cards are gone and the stars have landed, since closing the window would
        // cut them off.
        co_await _view->PutAway(_drawn);
        auto celebration = std::make_shared<OpenAdditionalRewardsAction>();
        // The chain is handed over while this window still has it, before Close. The celebration
        // is queued last, so it follows this window.
        HandChainTo(*celebration);
        Close();
        _actions->AddAction(celebration);
    }

    // Sorted once in Bind and not reordered afterwards, since the positions tie these cards to
    // those in the sheet.
    std::vector<DrawnCard> _drawn;
    RoutineHandle _show;
    bool _isCollected = false;

    Inject<ActionManager> _actions{this};
    Inject<GameCardsManager> _cards{this};
    Inject<InputManager> _input{this};
    Inject<LocalizationManager> _texts{this};
};

// --- How it looks

void BuildPack(Build& b, const Build::Children& cards)
{
    constexpr float width = 700, height = 1000;
    constexpr int32_t teeth = 11;
    constexpr Color shine = Colors::white.WithAlpha(0.16f), edge = Color::Hex(0xd3e6f8);
    // With a height of 1000 the bottom lies at 488 - 1000 = -512, so at rest just the upper 488
    // show. Both halves use this same place and must, as they are moved together.
    Place place = Bottom(488 - height).Sized(width, height);
    b.Box("pack", place,
        [&] { b.Panel("inside", Top().Sized(width, 120), {.color = Color::Hex(0x1b2c4a), .corners = 24}); });
    // Built between the two halves, so the cards lie over the back and under the front, and seem
    // to come out of the pack.
    cards();
    b.Box("pack", place, [&] {
        for (int32_t i = 0; i < teeth; ++i) {
            // Spreads the teeth evenly around the middle. Each is 700 / 11, about 63.6 wide, so
            // the first is centred at -318, the sixth at 0 and the last at 318. The 2 added to the
            // width closes the seams.
            float x = width / teeth * (float(i) + 0.5f) - width / 2;
            b.Panel("tooth", Top(66).Moved(x, 0).Sized(width / teeth + 2, 36), {.color = edge, .taper = 1});
        }
        b.Panel("tear", Top(100).Sized(width, 40), {.color = edge});
        // SetKind replaces this colour with that of the pack's type.
        b.Panel("foil", Stretch(0, 138, 0, 0), {.color = Theme::azure, .edge = 26, .shadow = 10});
        b.Panel("gleam", Left(90).Sized(70, height - 276).Moved(0, -69), {.color = shine});
        b.Panel("gleam", Left(180).Sized(26, height - 276).Moved(0, -69), {.color = shine});
        b.Caption("name", Top(180).Sized(640, 110), 100);
        b.Caption("hint", Top(296).Sized(640, 60), Theme::counterSize, "CARD_PACK_HINT");
        b.Panel("disc", Top(400).Sized(430, 430), {.color = shine, .corners = Theme::round},
            [&] { b.Image("picture", Size(290, 290), "icon_card"); });
        // Reaches from -10 to 140 and is built last, so it hides the teeth and the torn edge until
        // it flies off.
        b.Panel("lid", Top(-10).Sized(width, 150), {.color = edge, .edge = 10, .shadow = 6});
    });
}

void BuildAlbumOpenPackWindow(Build& b)
{
    // A first colour, which SetKind replaces before the show starts.
    b.Panel("scene", Fill(), {.color = Theme::azure});
    b.Rays("rays", Centre(0, 200).Sized(2900, 2900), Colors::white.WithAlpha(0.16f));
    b.Box("safeArea", Fill(), [&] {
         // Hidden parts wait for their moment: the confetti for Burst or ShowAll, the count for
         // ShowAll, and the safe for PutAway, which needs it just for duplicates.
         b.Confetti("confetti").Hidden();
         b.Box("card", Upright(1080), [&] {
             BuildPack(b, [&] { b.Use<CardSheetView>("cards", Stretch(80, 230, 80, 440)); });
             b.Caption("count", Top(90).Sized(900, 110), 90).Hidden();
             BuildCollectButton(b);
             b.Box("safe", Bottom(110).Sized(300, 300), [&] {
                  b.Image("picture", Top().Sized(230, 230), "icon_safe_01");
                  b.Counter("stars", Bottom(-20).Sized(260, 84), "icon_card_star");
              }).Hidden();
         });
     }).With<SafeArea>();
}

}

void AddAlbumOpenPackWindow(ModuleManager& modules)
{
    modules.AddWindow<AlbumOpenPackMediator>(BuildAlbumOpenPackWindow);
}

}
