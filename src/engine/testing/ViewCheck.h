#pragma once

namespace Engine {

class Runtime;
class SceneObject;

// What looks wrong, in a line each: fields that stay empty, parts without a size or beyond the screen,
// buttons that a finger can't reach.
std::vector<std::string> CheckView(SceneObject& view);

// Builds every registered view once and answers the same, and names that never met. All views, side by side,
// go into a PNG file if one is named; to draw them takes longer than all else.
std::vector<std::string> CheckViews(Runtime& runtime, const std::string& pictureFile = {});

}
