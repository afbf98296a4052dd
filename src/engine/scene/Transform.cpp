/*
 * Stores position, rotation and scale relative to the parent and derives world values on demand.
 * Setters for world values convert them to local ones, store those and call MarkChanged, which
 * marks this transform and everything below it as out of date. Readers go through BringUpToDate,
 * which settles the transforms above first, and ToWorldMatrix builds its matrix only when asked
 * and keeps it until the next change.
 */
#include "engine/scene/Transform.h"

#include "base/Rotation.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

namespace Engine {

static Vec3 With(Vec3 vector, Axis axis, float value)
{
    vector[static_cast<int>(axis)] = value;
    return vector;
}

Vec3 Transform::Position() const
{
    return Vec3(ToWorldMatrix()[3]);
}
void Transform::SetPosition(const Vec3& position)
{
    Transform* above = Above();
    SetLocalPosition(above ? above->ToLocal(position) : position);
}
void Transform::SetPosition(Axis axis, float value)
{
    SetPosition(With(Position(), axis, value));
}

Vec3 Transform::LocalPosition() const
{
    // The settled place can differ from the stored position, since derived classes may override
    // Place.
    BringUpToDate();
    return _place;
}
void Transform::SetLocalPosition(const Vec3& position)
{
    _localPosition = position;
    MarkChanged();
}
void Transform::SetLocalPosition(Axis axis, float value)
{
    SetLocalPosition(With(LocalPosition(), axis, value));
}

Quat Transform::Rotation() const
{
    Quat rotation = _localRotation;
    for (Transform* above = Above(); above; above = above->Above())
        rotation = above->_localRotation * rotation;
    return rotation;
}
void Transform::SetRotation(const Quat& rotation)
{
    Transform* above = Above();
    // Takes the parent's turn off: 120 degrees wanted under a parent turned by 90 about the same
    // axis leaves 30.
    SetLocalRotation(above ? glm::inverse(above->Rotation()) * rotation : rotation);
}
void Transform::SetLocalRotation(const Quat& rotation)
{
    // Repeated turns add rounding errors, and a quaternion that is not of unit length would
    // distort the matrix.
    _localRotation = glm::normalize(rotation);
    MarkChanged();
}

Vec3 Transform::EulerAngles() const
{
    return Rotation::ToEuler(Rotation());
}
void Transform::SetEulerAngles(const Vec3& degrees)
{
    SetRotation(Rotation::FromEuler(degrees));
}
void Transform::SetEulerAngles(Axis axis, float degrees)
{
    // Angles are not stored but read back from the quaternion, so the other two may come out as a
    // different set for the same rotation.
    SetEulerAngles(With(EulerAngles(), axis, degrees));
}
Vec3 Transform::LocalEulerAngles() const
{
    return Rotation::ToEuler(_localRotation);
}
void Transform::SetLocalEulerAngles(const Vec3& degrees)
{
    SetLocalRotation(Rotation::FromEuler(degrees));
}
void Transform::SetLocalEulerAngles(Axis axis, float degrees)
{
    SetLocalEulerAngles(With(LocalEulerAngles(), axis, degrees));
}

void Transform::SetLocalScale(const Vec3& scale)
{
    _localScale = scale;
    MarkChanged();
}
Vec3 Transform::WorldScale() const
{
    // With the rotation taken off, the scale is left on the diagonal.
    glm::mat3 unturned = glm::mat3_cast(glm::inverse(Rotation())) * glm::mat3(ToWorldMatrix());
    return {unturned[0][0], unturned[1][1], unturned[2][2]};
}

Vec3 Transform::Forward() const
{
    return Rotation() * Vec3(0, 0, 1);
}
Vec3 Transform::Up() const
{
    return Rotation() * Vec3(0, 1, 0);
}
Vec3 Transform::Right() const
{
    return Rotation() * Vec3(1, 0, 0);
}

Vec3 Transform::ToWorld(const Vec3& point) const
{
    return Vec3(ToWorldMatrix() * Vec4(point, 1));
}

// A flat object, scaled to 0, has no way back: everything lies at its centre.
Vec3 Transform::ToLocal(const Vec3& point) const
{
    const Mat4& matrix = ToWorldMatrix();
    return glm::determinant(matrix) == 0 ? Vec3(0) : Vec3(glm::inverse(matrix) * Vec4(point, 1));
}

const Mat4& Transform::ToWorldMatrix() const
{
    // Must come before the matrix is marked as present: MarkChanged stops at a transform that is
    // out of date, and would then leave an old matrix in use.
    BringUpToDate();
    if (std::exchange(_hasMatrix, true))
        return _toWorld;
    _toWorld = glm::mat4_cast(_localRotation);
    for (int axis = 0; axis < 3; ++axis)
        _toWorld[axis] *= _localScale[axis];
    _toWorld[3] = Vec4(_place, 1);
    if (Transform* above = Above())
        _toWorld = above->ToWorldMatrix() * _toWorld;
    return _toWorld;
}

void Transform::Translate(const Vec3& way)
{
    // Turned into the parent's axes but not scaled: (0, 0, 1) on an object turned by 90 degrees
    // about y moves it by 1 along the parent's x.
    SetLocalPosition(LocalPosition() + _localRotation * way);
}
void Transform::Rotate(const Vec3& axis, float degrees)
{
    // Multiplying on the right turns about the object's own axis; on the left it would be the
    // parent's.
    SetLocalRotation(_localRotation * Rotation::About(axis, degrees));
}

Transform* Transform::Above() const
{
    // Null for a root, and also while no object is attached.
    return _object && _object->_parent ? _object->_parent->_transform : nullptr;
}

void Transform::BringUpToDate() const
{
    if (_isUpToDate)
        return;
    // Place may rely on the parent, so the parent is settled first.
    if (Transform* above = Above())
        above->BringUpToDate();
    _place = Place();
    _isUpToDate = true;
}

// Whatever is out of date has nothing below it that isn't.
void Transform::MarkChanged()
{
    // Several changes in a row therefore walk the children once, until somebody reads a value
    // again.
    if (!_isUpToDate)
        return;
    _isUpToDate = _hasMatrix = false;
    OnChanged();
    for (SceneObject* child : _object->_children)
        child->_transform->MarkChanged();
}

const std::vector<Property>& Transform::Properties() const
{
    static const auto properties = JoinProperties(Component::Properties(),
        {
            {"localPosition", &Transform::LocalPosition, &Transform::SetLocalPosition},
            {"localEulerAngles", &Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles},
            {"localScale", &Transform::LocalScale, &Transform::SetLocalScale},
        });
    return properties;
}

}
