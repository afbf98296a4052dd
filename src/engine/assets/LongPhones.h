#pragma once

#include "engine/assets/Placement.h"

// For pages that fill phones longer than 16:9. What hangs on their edges stays there, so that the title is at
// the top and the main button under the thumb, and the middle grows.
namespace Engine::Placement {

// So wide, in the middle, and as high as the parent.
Place Upright(float width);

// The first on screens up to 16:9, the second at 20:9.
float Tall(float usual, float longest);

}
