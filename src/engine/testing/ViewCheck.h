#pragma once

namespace Engine {

class Runtime;

// Builds every registered view once and answers what looks wrong, in a line each: names that never met,
// fields that stay empty, parts without a size or beyond the screen, buttons that a finger can't reach. All
// views, side by side, go into a PNG file.
std::vector<std::string> CheckViews(Runtime& runtime, const std::string& pictureFile);

}
