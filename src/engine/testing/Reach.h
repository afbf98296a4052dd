#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Where a finger presses something flat, in screen points.
Vec2 MiddleOf(const SceneObject& part);

// The name of what a finger meets in its place; empty when it can be pressed.
std::string ObstacleOver(const Ref<SceneObject>& button);

}
