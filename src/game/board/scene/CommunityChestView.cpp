/*
 * Keeps the signs within the picture and shows the money. The animated setters first stop the
 * tweens on their target, so that two never compete, and use a duration of 0 for an instant
 * change.
 */
#include "game/board/scene/CommunityChestView.h"

#include "app/helpers/PriceFormat.h"
#include "engine/motion/Tween.h"
#include "game/board/scene/GameCameraManager.h"

namespace Game {

void CommunityChestView::OnLateUpdate()
{
    constexpr float halfSign = 0.4f;
    if (!eye)
        return;
    // Starts from the component's own place instead of that of the signs, so shifts do not add up
    // over the frames.
    Vec3 place = eye->WorldToScreen(GetTransform()->Position());
    float margin = GameCameraManager::ButtonsWidth(*eye) + halfSign * eye->PixelsPerUnit(place.z);
    // `clamp` needs ordered bounds: with a width of 500 and a margin of 300 both become 300.
    place.x = std::clamp(place.x, margin, std::max(eye->PictureSize().x - margin, margin));
    signs->GetTransform()->SetPosition(eye->ScreenToWorld(place));
}

void CommunityChestView::SetContentEnabled(bool isEnabled, bool animated)
{
    Tween::KillAll(content);
    Tween::Scale(content, isEnabled ? 1 : 0, animated ? 0.2f : 0);
}

void CommunityChestView::SetMoneyText(int64_t money, bool animated)
{
    Tween::KillAll(moneyText);
    Tween::Change<int64_t>(moneyText, std::exchange(_money, money), money, animated ? 1 : 0,
        [this](int64_t shown) { moneyText->SetText(PriceFormat::Format(shown, 5)); });
}

void CommunityChestView::SetMoneyObjectsEnabled(int32_t count)
{
    // A count of 0 hides every heap.
    for (int32_t pile = 0; pile < money.Count(); ++pile)
        money[size_t(pile)]->SetActive(pile < count);
}

}
