#pragma once

#include "engine/assets/Build.h"

// Words in which the windows of an overlay are written, beside those of Build.h.
namespace ZandorraSDK {

// A page asks one thing: a picture, a title and some words, and below them what there is to do. On a wide
// screen that lies beside them.
void AskPage(Build& b, const std::string& picture, std::string_view title, const Build::Children& words,
    const Build::Children& controls);

// A page that lists what there is, and scrolls where that is too much.
void ListPage(Build& b, std::string_view title, const Build::Children& children);

// A × in the upper right corner.
Part<Button> CloseButton(Build& b, std::string name);

// The one main thing to do. Its field is a ButtonView, which can show that something is under way.
Part<Button> MainButton(Build& b, std::string name, std::string_view caption);
// A button for something that needs a second thought. Its field is a ButtonView, too.
Part<Button> QuietButton(Build& b, std::string name, std::string_view caption);
// A button for everything else.
Part<Button> TextButton(
    Build& b, std::string name, std::string_view caption, const Color& color = Theme::azure);

}
