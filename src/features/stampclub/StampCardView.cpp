/*
 * Fills one card with holes and balls, rolls new balls into it and turns it over when it is done.
 * Show must run first: it clones a hole for each stamp into _holes, which RollIn later indexes.
 * Balls that are already placed are visible from the start, and RollIn brings in the others.
 * TurnOver shrinks the card's width to nothing, and the next Show grows it back to full size.
 */
#include "features/stampclub/StampCardView.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/IAudioManager.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "game/rewards/Sparks.h"
#include "ui/widgets/FittedGrid.h"

namespace Game {

using namespace Placement;

void StampCardView::Show(std::string_view title, int32_t holes, int32_t balls, const Rewards& won)
{
    Tween::Scale(this, 1, 0.3f).With(Ease::OutBack); // after the last card has turned over
    name->SetText(title);
    SetActive(prize, !won.empty());
    rewards->SetItems(won);

    // Show runs again for each new state, so the old clones must go. std::exchange empties _holes
    // before the loop, so the list doesn't hold destroyed holes.
    for (const Ref<StampHoleView>& old : std::exchange(_holes, {}))
        Destroy(old->Object());
    FittedGrid grid(size_t(holes), RectOf(*hole)->Size(), room->Size(), Tall(1.4f, 1.6f));
    for (int32_t i = 0; i < holes; ++i) {
        Ref<StampHoleView> next = Clone(hole, room->Object());
        _holes.push_back(next);
        RectOf(*next)->SetAnchoredPosition(grid.PlaceOf(size_t(i)));
        RectOf(*next)->SetLocalScale(Vec3(grid.Scale()));
        // Pictures count from 01, so hole 0 shows icon 01.
        Ref<Sprite> picture = Assets::Load<Sprite>(fmt::format("stamp_club_ball_icon_{:02}", i + 1));
        next->shape->SetSprite(picture);
        next->ball->SetSprite(picture);
        SetActive(next->ball, i < balls);
    }
}

Task<> StampCardView::RollIn(int32_t from, int32_t to)
{
    // From 2 to 4 fills holes 2 and 3, with notes 3 and 4. An empty range leaves only the pause at
    // the end.
    for (int32_t i = from; i < to; ++i)
        co_await RollIn(*_holes.at(size_t(i)), i + 1);
    co_await Seconds(0.4);
}

Task<> StampCardView::RollIn(StampHoleView& hole, int32_t note)
{
    constexpr float seconds = 0.55f;
    Ref<StampHoleView> target = &hole;
    target->Object()->SetSiblingIndex(int32_t(_holes.size())); // above its neighbours
    SetActive(target->ball, true);
    // At a width of 1000 the ball starts 900 to the left of its hole, at 1400 it starts 1000 away.
    const float fromEdge = std::max(900.f, Canvas::SizeOnScreen().x / 2 + 300);
    RectOf(*target->ball)->SetAnchoredPosition({-fromEdge, 0});
    Tween::Spin(target->ball, {0, 0, -720}, seconds).With(Ease::OutQuad);
    co_await Tween::MoveAnchored(target->ball, {}, seconds).With(Ease::OutQuad);
    // The number stops at 8, so a ninth ball plays the same sound as the eighth.
    _audio->Play(fmt::format("sfx_stamp_club_point_{}", std::min(note, 8)), AudioClipChannel::Sound);
    SetActive(target->rays, true);
    Tween::PunchScale(target->ball, Vec3(0.25f), 0.4f, 4);
    ScatterSparks(Object(), target->GetTransform()->Position(), 8, 1.2f);
    co_await Seconds(0.15);
}

Task<> StampCardView::TurnOver()
{
    AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShine);
    ScatterSparks(Object()->Parent(), GetTransform()->Position(), 24, 4);
    co_await Tween::Scale(this, Vec3(0, 1.05f, 1), 0.3f).With(Ease::InQuad);
}

void StampCardView::Build(Engine::Build& b)
{
    constexpr Color hollow = Color::Hex(0xd8c69f);
    b.Caption("name", Top(40).Sized(800, 90), Theme::titleSize)->SetColor(Theme::ink);
    b.Box("room", Stretch(55, 136, 55, 244));
    // Only a pattern: Show clones it and takes the size of the grid's cells from it.
    b.Sleeping<StampHoleView>("hole", Size(230, 230), [&] {
        b.Rays("rays", Size(380, 380), Theme::amber.WithAlpha(0.6f)).Hidden();
        b.Panel("rim", Size(216, 216), {.color = hollow, .corners = Theme::round});
        b.Panel("ground", Centre(0, -6).Sized(200, 200), {.color = Theme::sand, .corners = Theme::round});
        b.Image("shape", Size(156, 156))->SetAlpha(0.16f);
        b.Image("ball", Size(170, 170));
    });
    b.Panel("prize", Bottom(40).Sized(840, 176), Theme::row, [&] {
        b.Use<RewardLineView>("rewards", Centre(0, -12).Sized(780, 110));
        b.Panel("tag", On(Edge::Top).Sized(330, 64), {.color = Theme::amber, .corners = 32},
            [&] { b.Caption("words", Stretch(16, 4, 16, 4), 42, "STAMP_CLUB_WINS")->SetColor(Theme::ink); });
    });
}

}
