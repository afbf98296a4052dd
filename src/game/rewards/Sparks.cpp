/*
 * Throws short-lived pictures from a point: sparks that spread and shrink, and pieces that leap
 * aside and fall. Both effects get their pictures from `MakeFlyingPicture` and return at once
 * while the tweens run on. Each picture destroys its object when its last tween ends, so the
 * caller has nothing to clear away.
 */
#include "game/rewards/Sparks.h"

#include "base/LooksRandom.h"
#include "engine/assets/Assets.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace Game {

Ref<Image> MakeFlyingPicture(const Ref<SceneObject>& parent, const std::string& sprite, float size)
{
    Ref<Image> picture = SceneObject::Create(sprite, parent)->Add<Image>();
    picture->SetSprite(Assets::Load<Sprite>(sprite));
    // Keeps the pictures from catching taps meant for what they fly over.
    picture->receivesTouches = false;
    RectOf(*picture)->SetSize(Vec2(size));
    return picture;
}

void ScatterSparks(
    const Ref<SceneObject>& parent, const Vec3& place, int32_t count, float radius, int32_t siblingIndex)
{
    for (int32_t i = 0; i < count; ++i) {
        constexpr float seconds = 0.4f;
        Ref<Image> spark = MakeFlyingPicture(parent, "spark", LooksRandom::Range(40.f, 80.f));
        spark->Object()->SetSiblingIndex(siblingIndex);
        spark->GetTransform()->SetPosition(place);
        Vec3 way = LooksRandom::InSphere() * radius;
        // Drops the depth of the random direction, so the sparks stay in the plane of `place`.
        Tween::Move(spark, place + Vec3(way.x, way.y, 0), seconds).With(Ease::OutCubic);
        // Lasts as long as the move, so the object goes when both are done.
        Tween::Scale(spark, 0, seconds).With(Ease::InQuad).Then(spark.Get(), [object = spark->Object()] {
            Destroy(object);
        });
    }
}

void BurstOut(
    const Ref<SceneObject>& parent, const Vec3& place, const std::string& sprite, int32_t count, float delay)
{
    for (int32_t i = 0; i < count; ++i) {
        constexpr float seconds = 0.9f;
        float start = delay + 0.03f * float(i);
        // Pieces go left and right in turn, starting with the left.
        float aside = LooksRandom::Range(0.8f, 4.f) * (i % 2 ? 1.f : -1.f);
        Ref<Image> piece = MakeFlyingPicture(parent, sprite, LooksRandom::Range(110.f, 180.f));
        piece->GetTransform()->SetPosition(place);
        // Keeps a piece invisible while it waits for its start.
        piece->GetTransform()->SetLocalScale({});
        Tween::Scale(piece, 1, 0.15f).After(start);
        // The farther a piece flies, the more it turns: 2 to the right gives -120.
        Tween::Spin(piece, {0, 0, -60 * aside}, seconds).After(start);
        Tween::Jump(piece, place + Vec3(aside, LooksRandom::Range(-3.f, -1.f), 0),
            LooksRandom::Range(1.5f, 3.f), 1, seconds)
            .With(Ease::Linear)
            .After(start);
        // The fade ends together with the jump: a piece that starts at 0 fades from 0.7 to 0.9
        // seconds.
        Tween::Fade(piece, 0, 0.2f)
            .After(start + seconds - 0.2f)
            .Then(piece.Get(), [object = piece->Object()] { Destroy(object); });
    }
}

}
