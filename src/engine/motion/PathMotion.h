#pragma once

#include "engine/motion/TweenState.h"

namespace Engine {

class Transform;

// Leads along a line of points at an even speed.
class PathMotion final : public Motion {
public:
    PathMotion(Transform& transform, std::span<const Vec3> points, PathKind kind);
    void Start() override;
    void Show(float part) override;

private:
    void AddCurve(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d);

    struct Place {
        Vec3 position;
        float way; // from the beginning
    };
    Transform& _transform;
    PathKind _kind;
    std::vector<Vec3> _points;
    std::vector<Place> _places; // close to each other
};

}
