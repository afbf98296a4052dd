/*
 * Moves a cell's plate, keeps the one thing that can lie on it and shows the stars of a shop.
 * AnimateContact and MergeStars are routines that have to be started; the other animations start
 * tweens and return. An additional view is a child of the cell from AddAdditionalView until
 * TakeAdditionalView.
 */
#include "game/board/scene/BaseCellView.h"

#include "base/Delay.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/board/scene/BoardAdditionalView.h"

namespace Game {

void BaseCellView::OnStart()
{
    for (const Ref<Transform>& sign : signs)
        sign->SetEulerAngles({45, 0, 0});
}

Routine BaseCellView::AnimateContact(bool isLastCell)
{
    if (_additionalView && !isLastCell)
        _additionalView->AnimateContact();
    co_await Seconds(0.15);
    Tween::PunchPosition(Plate(), {0, -0.05f, 0}, 0.15f, 1);
}

// Moves the plate to one height after the other, each in its number of seconds.
static void Rock(
    const Ref<Transform>& plate, float delay, std::initializer_list<std::pair<float, float>> heights)
{
    Sequence rocking;
    rocking.Wait(delay);
    for (auto [height, seconds] : heights)
        rocking.Append(Tween::MoveLocal(plate, Axis::Y, height, seconds));
}

void BaseCellView::Shine()
{
    glow->SetActive(true);
    // 0.1 s up and 0.1 s down, so the plate is back when the light goes out after 0.2 s.
    Rock(Plate(), 0, {{0.1f, 0.1f}, {0, 0.1f}});
    Delay(this, 0.2, [this] { glow->SetActive(false); });
}

void BaseCellView::AnimateReactPlayerAppear()
{
    // Ends at height 0 after 0.73 + 0.55 = 1.28 s.
    Rock(Plate(), 0.73f, {{-0.15f, 0.15f}, {0.1f, 0.15f}, {-0.05f, 0.15f}, {0, 0.1f}});
}

// Needs a free cell: the field is overwritten without a check. AnimateSpawn comes last because it
// sets the model's world rotation, which turning the parent afterwards would change.
void BaseCellView::AddAdditionalView(const Ref<BoardAdditionalView>& view)
{
    _additionalView = view;
    view->Object()->SetParent(Object());
    view->GetTransform()->SetLocalPosition({0, 0, 0});
    view->GetTransform()->SetLocalRotation({1, 0, 0, 0});
    view->AnimateSpawn();
}

Ref<BoardAdditionalView> BaseCellView::GetAdditionalView() const
{
    if (!_additionalView)
        Log::Warning(LogChannel::Board, "Additional item is null");
    return _additionalView;
}

Ref<BoardAdditionalView> BaseCellView::TakeAdditionalView()
{
    Ref<BoardAdditionalView> view = GetAdditionalView();
    if (view)
        view->Object()->SetParent(nullptr, true);
    _additionalView = nullptr;
    return view;
}

void BusinessCellView::SetStarLevel(int32_t level)
{
    // With fullLevel 3, level 2 shows stars 1 and 2, and level 3 only star 5. Level 0 is never
    // full, so it hides them all.
    bool isFull = level > 0 && level >= fullLevel;
    for (int32_t star = 1; star <= megaLevel; ++star)
        GetStarContainer(star)->Object()->SetActive(isFull ? star == megaLevel : star <= level);
}

Ref<SceneObject> BusinessCellView::CloneMegaStar()
{
    const Ref<Transform>& star = GetStarContainer(megaLevel);
    Ref<SceneObject> clone = CloneAt(star->Object(), star->Position());
    clone->GetTransform()->SetRotation(star->Rotation());
    clone->GetTransform()->SetLocalScale(Vec3(1.5f));
    clone->SetActive(true);
    return clone;
}

Routine BusinessCellView::MergeStars()
{
    // Hides stars 1 to 4 if fullLevel is 5, but only 1 and 2 if it is 3; the large star is never
    // among them.
    for (int32_t star = 1; star < std::min(fullLevel, megaLevel); ++star) {
        GetStarContainer(star)->Object()->SetActive(false);
        starVfx[star - 1]->Restart();
        co_await Seconds(0.2);
    }
    PlayMegaStarsCollectVfx();
    co_await Seconds(0.1);
    SetStarLevel(fullLevel);
    // Follows the switching on without a wait, so the star is not seen at full size before it
    // grows.
    GetStarContainer(megaLevel)->SetLocalScale(Vec3(0));
    co_await Tween::Scale(GetStarContainer(megaLevel), 1, 0.5f).With(Ease::OutBack);
}

}
