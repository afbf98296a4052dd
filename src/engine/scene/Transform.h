#pragma once

#include "engine/scene/Component.h"

#include "base/Rect.h"

namespace Engine {

enum class Axis : uint8_t { X, Y, Z };

// Where an object is, how it is turned, and its size. Each object has exactly one. Angles are degrees.
class Transform : public Component {
public:
    Transform() = default;
    Transform(const Transform& other)
        : Component(other),
          _localPosition(other._localPosition),
          _localRotation(other._localRotation),
          _localScale(other._localScale)
    {}

    Vec3 Position() const; // in the world
    void SetPosition(const Vec3& position);
    void SetPosition(Axis axis, float value);

    Vec3 LocalPosition() const; // in the parent
    virtual void SetLocalPosition(const Vec3& position);
    void SetLocalPosition(Axis axis, float value);

    Quat Rotation() const;
    void SetRotation(const Quat& rotation);
    Quat LocalRotation() const { return _localRotation; }
    void SetLocalRotation(const Quat& rotation);

    Vec3 EulerAngles() const;
    void SetEulerAngles(const Vec3& degrees);
    void SetEulerAngles(Axis axis, float degrees);
    Vec3 LocalEulerAngles() const;
    void SetLocalEulerAngles(const Vec3& degrees);
    void SetLocalEulerAngles(Axis axis, float degrees);

    Vec3 LocalScale() const { return _localScale; }
    void SetLocalScale(const Vec3& scale);
    // The size along its own axes. It is only near the truth below a parent that is stretched askew.
    Vec3 WorldScale() const;

    Vec3 Forward() const; // directions in the world
    Vec3 Up() const;
    Vec3 Right() const;

    // Points. For a direction take the difference of two.
    Vec3 ToWorld(const Vec3& point) const;
    Vec3 ToLocal(const Vec3& point) const;
    const Mat4& ToWorldMatrix() const;

    // The area around its own origin that children can hang on. Only flat things have one.
    virtual Rect GetRect() const { return {}; }

    // These move and turn it along and about its own axes.
    void Translate(const Vec3& way);
    void Rotate(const Vec3& axis, float degrees);

    const std::vector<Property>& Properties() const override;

protected:
    // Everything that depends on the parent is reckoned when somebody asks, and kept until this or a
    // transform above it changes. `Place` answers the position in the parent, whose own reckoning is done by
    // then.
    virtual Vec3 Place() const { return _localPosition; }
    void BringUpToDate() const;
    void MarkChanged();
    // The first change since it was last brought up to date.
    virtual void OnChanged() {}

    Transform* Above() const;

    Vec3 _localPosition{};

private:
    friend class SceneObject;

    Quat _localRotation{1, 0, 0, 0};
    Vec3 _localScale{1, 1, 1};

    mutable Mat4 _toWorld{1};
    mutable Vec3 _place{};
    mutable bool _isUpToDate = false;
    mutable bool _hasMatrix = false; // only who is drawn or touched needs one
};

}
