#include "base/LooksRandom.h"

#include <random>

namespace Base {

static thread_local std::minstd_rand numbers;

void LooksRandom::Seed(uint32_t seed)
{
    numbers.seed(seed);
}

float LooksRandom::Range(float min, float max)
{
    float part =
        static_cast<float>(numbers() - numbers.min()) / static_cast<float>(numbers.max() - numbers.min());
    return min + (max - min) * part;
}

int32_t LooksRandom::Range(int32_t min, int32_t beyond)
{
    return beyond > min ? std::uniform_int_distribution(min, beyond - 1)(numbers) : min;
}

Vec3 LooksRandom::InSphere()
{
    Vec3 point;
    do {
        point = {Range(-1.f, 1.f), Range(-1.f, 1.f), Range(-1.f, 1.f)};
    } while (glm::dot(point, point) > 1);
    return point;
}

}
