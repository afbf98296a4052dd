#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Gives a new part of a view what it needs to be seen and used: a tile to an image, a caption to a button, a
// handle to a slider, motions to a skeleton. `assetName` names what belongs to this part alone. Answers the
// size that suits it; zero for what can't be seen.
Vec2 Furnish(SceneObject& part, const std::string& assetName);

}
