#pragma once

#include "engine/render/ScenePainter.h"
#include "engine/render/Window.h"

namespace Engine {

// Where the scene is seen: in a window, if there is one, and in pictures that somebody asks for. Both are
// drawn in the same way.
class Display {
public:
    // Without a title there is no window.
    explicit Display(const std::string& title);
    ~Display();

    // Passes on to the input and the application what the player did.
    void PassEventsOn();
    void BringToFront();
    void ShowFrame();
    Texture TakePicture();

private:
    std::unique_ptr<Window> _window;
    std::unique_ptr<Painter> _memory; // for pictures
    ScenePainter _scene;
};

}
