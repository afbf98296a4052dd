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
    picture->receivesTouches = false;
    RectOf(*picture)->SetSize(Vec2(size));
    return picture;
}

void ScatterSparks(const Ref<SceneObject>& parent, const Vec3& place, int32_t count, float radius)
{
    for (int32_t i = 0; i < count; ++i) {
        constexpr float seconds = 0.4f;
        Ref<Image> spark = MakeFlyingPicture(parent, "spark", LooksRandom::Range(40.f, 80.f));
        spark->GetTransform()->SetPosition(place);
        Vec3 way = LooksRandom::InSphere() * radius;
        Tween::Move(spark, place + Vec3(way.x, way.y, 0), seconds).With(Ease::OutCubic);
        Tween::Scale(spark, 0, seconds).With(Ease::InQuad).Then(spark.Get(), [object = spark->Object()] {
            Destroy(object);
        });
    }
}

}
