/*
 * Draws one card set of the album as a pocket with three cards, a title and either its progress or
 * a sign that it is complete. Both public ways in differ just in the test for an owned card, and
 * the private Show does the work for them. It puts owned cards before missing ones, and from that
 * single order come the cards in the fan, the count and the colours of the dots.
 */
#include "features/cards/SetPocketView.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "features/cards/GameCardsManager.h"

namespace Game {

using namespace Placement;
using namespace Profile;

void SetPocketView::Show(size_t set)
{
    // Owning one copy is enough; repeats make no difference to the pocket.
    Show(set, [this](const CardItemDto& card) { return _album->GetCardCount(card.Key) > 0; });
}

void SetPocketView::ShowFull(size_t set)
{
    Show(set, [](const CardItemDto&) { return true; });
}

void SetPocketView::Show(size_t index, const IsOwned& isOwned)
{
    const CardSetsDto& album = _album->Config().Cards;
    const CardSetDto& set = album.Sets[index];
    Color color = ColorOfSet(album, index);
    inside->SetColor(color * 0.75f);
    front->SetColor(color);
    title->SetText(_texts->Get(set.Name));

    // Sorts pointers, so the order of the cards in the settings stays untouched.
    std::vector<const CardItemDto*> shown;
    for (const CardItemDto& card : set.Cards)
        shown.push_back(&card);
    // Moves owned cards to the front and returns the range of the missing ones, whose beginning is
    // therefore the number of owned cards.
    auto missing =
        std::ranges::stable_partition(shown, [&](const CardItemDto* card) { return isOwned(*card); });
    auto owned = size_t(missing.begin() - shown.begin());
    // Sorts just the owned part, highest rarity first. Cards of equal rarity, and the missing
    // ones, keep the order of the set.
    std::ranges::stable_sort(shown.begin(), missing.begin(), std::greater(), &CardItemDto::Rarity);
    for (size_t i = 0; i < 3; ++i) {
        // Fills the fan from its last slot, which is the one in front: the best card goes to
        // cards[2], the next to cards[1] on the right, the third to cards[0] on the left. With one
        // owned card, that card is in front of two missing ones.
        const Ref<CardView>& card = cards[2 - i];
        SetActive(card, i < shown.size());
        SetActive(card->title, false);
        if (i < owned)
            card->Show(*shown[i], color);
        else if (i < shown.size())
            card->ShowMissing(*shown[i]);
    }

    bool isComplete = owned == shown.size();
    SetActive(complete, isComplete);
    SetActive(count, !isComplete);
    SetActive(dots, !isComplete);
    count->SetText(fmt::format("{} / {}", owned, shown.size()));
    // Dots stand 44 apart until they need more than the width: at 400 wide, 9 cards keep 44 and 10
    // cards get 40. The max avoids a division by zero for an empty set.
    float step = std::min(44.f, dots->Width() / float(std::max<size_t>(shown.size(), 1)));
    for (size_t i = 0; i < shown.size(); ++i) {
        Ref<Image> mark = Clone(dot, dots->Object());
        mark->SetColor(i < owned ? Colors::white : color * 0.75f);
        RectOf(*mark)->SetSize(Vec2(step * 0.75f));
        // Centres the line of dots: three of them stand at -step, 0 and +step.
        RectOf(*mark)->SetAnchoredPosition({step * (float(i) - float(shown.size() - 1) / 2), 0});
    }
}

float SetPocketView::Height()
{
    return Tall(440, 580); // so that the album ends with half of the next two
}

void SetPocketView::Build(Engine::Build& b)
{
    const float scale = Tall(0.65f, 0.8f);
    b.Button("button", Fill(), Theme::clear, [&] {
        b.Panel("inside", Stretch(0, Tall(110, 130), 0, 10), {.color = Theme::azure, .corners = 36});
        // The fan lets touches through, so that a tap on a card reaches the button around it.
        b.Group("fan", Fill(), [&] {
             // The middle card is built last, to lie over the other two. The order left, right,
             // middle is also the one that Show counts on when it fills the slots.
             for (float side : {-1.f, 1.f, 0.f}) {
                 Place place = Top(side == 0 ? 0 : Tall(24, 30))
                                   .Moved(side * Tall(135, 110), Tall(70, 23))
                                   .Sized(300, 400);
                 b.Box("cards", place.Scaled(scale).Turned(side * -10), [&] { CardView::Build(b); });
             }
         })->blocksTouches = false;
        b.Panel("front", Bottom().Sized(470, Tall(244, 310)),
            {.color = Theme::azure, .corners = 36, .edge = 14, .shadow = 8}, [&] {
                b.Caption("title", Top(Tall(18, 30)).Sized(430, 80), Theme::buttonSize);
                b.Caption("count", Top(Tall(92, 116)).Sized(430, 60), Tall(Theme::counterSize, 52));
                b.Box("dots", Bottom(Tall(36, 54)).Sized(400, 40));
                b.Sleeping<Image>("dot", Size(33, 33))
                    ->SetPlate({.color = Colors::white, .corners = Theme::round});
                b.Panel("complete", Bottom(Tall(40, 62)).Sized(320, 92), Theme::glass, [&] {
                    b.Image("check", Left(24).Sized(60, 60), "icon_check");
                    b.Caption("words", Left(96).Sized(200, 70), Theme::counterSize, "ALBUM_COMPLETE");
                });
            });
    });
}

}
