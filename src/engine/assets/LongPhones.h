#pragma once

#include "engine/assets/Placement.h"

// For pages that fill phones longer than 16:9. What hangs on their edges stays there, so that the title is at
// the top and the main button under the thumb, and the middle grows.
namespace Engine::Placement {

// A place in the middle that is so wide, and as high as the parent.
Place Upright(float width);

// A length that grows with the screen: `usual` up to 16:9, and `longest` at 20:9.
float Tall(float usual, float longest);

}
