#pragma once

namespace Preview {

// Registers the views and the scene that the program begins with, and loads it.
void ShowPreviewScene();

}
