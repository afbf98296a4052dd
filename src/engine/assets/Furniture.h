#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

class Text;

// Gives a new part of a view what it needs to be seen and used: a tile to an image, a caption to a button, a
// handle to a scrollbar. Answers the size that suits it; zero for what can't be seen.
Vec2 Furnish(SceneObject& part);

// Letters for titles, buttons and numbers, in one line that shrinks until it fits; and those for sentences.
// They are dark on paper, and white with a shadow on colours.
void FurnishCaption(Text& text, float size);
void FurnishSentence(Text& text, float size);

// Gives all clip players and skeletons of a view, that have none yet, the motions that are
// described for `Template.part`, or for `Template` if they sit on the view itself.
void FurnishMotions(SceneObject& view, const std::string& templateName);

}
