/*
 * Animates what lies on a cell. The Animate methods start tweens on the model and return at once;
 * after AnimateCollect the object has 0.35 s left, just enough for its tweens.
 */
#include "game/board/scene/BoardAdditionalView.h"

#include "base/Time.h"
#include "engine/motion/Tween.h"

namespace Game {

void BoardAdditionalView::AnimateSpawn()
{
    model->SetRotation({1, 0, 0, 0}); // it faces the camera, on whatever side of the board it lies
    model->SetLocalScale(Vec3(0));
    Tween::Scale(model, 1, 0.35f).With(Ease::OutBack);
}

void BoardAdditionalView::AnimateContact()
{
    Tween::PunchScale(model, {0.15f, -0.4f, 0.15f}, 0.4f, 4);
}

void BoardAdditionalView::AnimateCollect()
{
    constexpr float collectSeconds = 0.35f;
    Tween::Move(model, Axis::Y, 0.8f, collectSeconds);
    Tween::Scale(model, 0, collectSeconds).With(Ease::InBack);
    vfx->Restart();
    Destroy(Object(), collectSeconds);
}

void BoardBoosterEventView::OnUpdate()
{
    // Scaled by the frame time: a full turn takes 4 s at any frame rate.
    model->Rotate({0, 1, 0}, 90 * Time::Delta());
}

void BoardSpyHuntView::SetAvatar(std::shared_ptr<Sprite> avatar)
{
    _avatar = std::move(avatar);
    // The table holds a bare pointer, so _avatar has to keep the sprite alive.
    _icons.icons = {_avatar.get()};
    for (const Ref<WorldText>& face : faces) {
        face->SetIcons(&_icons);
        face->SetText("<sprite=0>");
    }
}

void BoardSpyHuntView::OnUpdate()
{
    model->Rotate({0, 1, 0}, 20 * Time::Delta());
}

}
