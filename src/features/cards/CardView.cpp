/*
 * Gives cards their colours, draws them and lays them out in a sheet. A colour comes from the
 * style of the card's set or, failing that, from the set's place in the album. CardView dresses
 * one card as owned or missing and plays its turn and its shine; CardSheetView clones cards from a
 * sleeping template and puts each in its place on a grid. The build functions at the end make the
 * objects that all of this works on.
 */
#include "features/cards/CardView.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/rewards/Sparks.h"
#include "ui/widgets/FittedGrid.h"

namespace Game {

using namespace Placement;
using namespace Profile;

// --- Colours

static constexpr std::pair<std::string_view, Color> styles[] = {
    {"red", Color::Hex(0xf07c6a)},
    {"blue", Color::Hex(0x5c9bdc)},
    {"violet", Color::Hex(0x9c80d6)},
    {"green", Color::Hex(0x62bd86)},
    {"pink02", Color::Hex(0xe58ab8)},
    {"blue02", Color::Hex(0x45b3c2)},
    {"green02", Color::Hex(0xa9ba4c)},
};

// Ignores case and accepts the bare name or one with the prefix: "AlbumState_Blue" finds blue. The
// result points into the static table, so it stays valid; null means that the style is unknown.
static const Color* FindStyle(const String& wanted)
{
    std::string style = ToLower(wanted);
    for (const auto& [name, color] : styles) {
        if (style == name || style == fmt::format("albumstate_{}", name))
            return &color;
    }
    return nullptr;
}

// Takes the colour from the set's style. Where the style is unknown, the set's place in the album decides.
Color ColorOfSet(const CardSetsDto& album, size_t set)
{
    const Color* color = FindStyle(album.Sets[set].Style);
    // The place is shifted by one and wraps around the seven styles: set 0 takes blue, and set 6
    // takes red.
    return color ? *color : styles[(set + 1) % std::size(styles)].second;
}

Color ColorOfCard(const CardSetsDto& album, const String& cardKey)
{
    size_t set = 0;
    // Stops at the last set without searching it, so a card found nowhere takes that set's colour
    // and the index stays valid. The album must have at least one set.
    while (set + 1 < album.Sets.size() && !FindBy(album.Sets[set].Cards, &CardItemDto::Key, cardKey))
        ++set;
    // Only leaves a trace in the log; ColorOfSet still finds a colour by place.
    if (const String& style = album.Sets[set].Style; !FindStyle(style))
        Log::Warning(LogChannel::Game, "Can't find card state for key {}, style: {}", cardKey, style);
    return ColorOfSet(album, set);
}

// --- CardView

void CardView::Describe(const CardItemDto& card)
{
    constexpr float step = 44;
    title->SetText(_texts->Get(card.Name));
    picture->SetSprite(Assets::Load<Sprite>(card.Icon));
    auto count = int32_t(card.Rarity);
    for (int32_t i = 0; i < stars.Count(); ++i) {
        SetActive(stars[i], i < count);
        // Centres the visible stars whatever their number: three stand at -44, 0 and 44, two at
        // -22 and 22.
        RectOf(*stars[i])->SetAnchoredPosition(Axis::X, step * (float(i) - float(count - 1) / 2));
    }
}

void CardView::Show(const CardItemDto& card, const Color& color)
{
    Describe(card);
    scene->SetPlate({.color = color, .top = Mix(color, Colors::white, 0.45f), .corners = 24});
}

// The picture and name are still set, so the pale shape tells which card is missing. Show does not
// bring the colours back, so a card that was missing has to be replaced by a fresh clone before it
// is shown as owned.
void CardView::ShowMissing(const CardItemDto& card)
{
    constexpr Color pale = Colors::black.WithAlpha(0.13f);
    Describe(card);
    paper->SetPlate({.color = Color::Hex(0xf2e6d1), .corners = 32});
    paper->SetBorder(5, Theme::sand);
    scene->SetPlate(Theme::clear);
    picture->SetColor(pale);
    for (const Ref<Image>& star : stars)
        star->SetColor(pale);
    title->SetColor(Color::Hex(0xb8ab93));
}

Routine CardView::Turn()
{
    // Remembered first, because the sheet has scaled the card to its grid and the turn has to end
    // at that size.
    Vec3 scale = GetTransform()->LocalScale();
    co_await Tween::Scale(this, {0, scale.y, 1}, 0.12f).With(Ease::InQuad);
    // The back goes while the card has no width, so the change of sides is not seen.
    SetActive(back, false);
    co_await Tween::Scale(this, scale, 0.2f).With(Ease::OutBack);
}

void CardView::Shine()
{
    SetActive(rim, true);
    SetActive(news, true);
    // Starts from nothing, so that the tween makes the badge pop out.
    news->SetLocalScale({});
    Tween::Scale(news, 1, 0.3f).With(Ease::OutBack);
    // The sparks belong to the card's parent, not to the card itself.
    ScatterSparks(Object()->Parent(), GetTransform()->Position(), 14, 4);
}

// --- CardSheetView

void CardSheetView::SetCount(size_t count)
{
    // The list is emptied before the old cards are destroyed, so it never holds one that is gone.
    for (const Ref<CardView>& old : std::exchange(_cards, {}))
        Destroy(old->Object());
    while (_cards.size() < count)
        _cards.push_back(Clone(card, Object()));
    // Placed only after all clones exist, because PutBack derives the grid from the number of
    // cards.
    for (size_t i = 0; i < count; ++i)
        PutBack(i, 0);
}

// Sends a card to its own place in the sheet, wherever it is now; the index must be below the
// count.
void CardSheetView::PutBack(size_t index, float seconds)
{
    FittedGrid grid(_cards.size(), RectOf(*card)->Size(), RectOf(*this)->Size(), 2.2f);
    // Looks like chance but depends on the index alone, so a card returns to the same tilt. Five
    // cards get -2.4, 0, 2.4, -1.2 and 1.2, and then the row repeats.
    float turn = 1.2f * float(int32_t(index * 7 % 5) - 2);
    const Ref<CardView>& moved = _cards[index];
    // Ends movements still under way, which would otherwise pull against the new ones.
    Tween::KillAll(moved);
    Tween::MoveAnchored(moved, grid.PlaceOf(index), seconds).With(Ease::OutCubic);
    Tween::Scale(moved, grid.Scale(), seconds).With(Ease::OutCubic);
    Tween::Rotate(moved, {0, 0, turn}, seconds);
}

// --- How they look

void CardView::Build(Engine::Build& b)
{
    // The rim, the back and the badge start hidden. Shine shows the rim and the badge, while Turn
    // only takes the back away, so the back has to be shown before a turn.
    b.Panel("rim", Stretch(-10, -10, -10, -10), {.color = Theme::amber, .corners = 42}).Hidden();
    b.Panel("paper", Fill(), Theme::row, [&] {
        b.Panel("scene", Stretch(14, 14, 14, 104), {.color = Theme::azure, .corners = 24});
        b.Image("picture", Top(52).Sized(190, 190), "icon_card");
        // Five is the most that a rarity can show; Describe hides those beyond it.
        b.Repeat(5, [&] { b.Image("stars", Bottom(80).Sized(48, 48), "icon_card_star"); });
        b.Caption("title", Bottom(16).Sized(264, 62));
    });
    b.Panel("back", Fill(), Theme::row, [&] {
         b.Panel("cover", Stretch(14, 14, 14, 14), {.color = Theme::grape, .corners = 24});
         b.Panel("disc", Size(170, 170), {.color = Colors::white.WithAlpha(0.25f), .corners = Theme::round});
         b.Image("star", Size(110, 110), "icon_card_star");
     }).Hidden();
    b.Panel("news", Corner(Edge::Right, Edge::Top, -12, -20).Sized(150, 76).Turned(9),
         {.color = Theme::coral, .corners = Theme::round, .edge = 10, .shadow = 4},
         [&] { b.Caption("words", Stretch(14, 4, 14, 12), Theme::counterSize, "CARD_NEW"); })
        .Hidden();
}

void AddCardViews(Views& views)
{
    // This size is also what PutBack hands to the grid as the size of a card before scaling.
    views.Add<CardSheetView>(
        [](Engine::Build& b) { b.Sleeping<CardView>("card", Size(300, 400), [&] { CardView::Build(b); }); });
}

}
