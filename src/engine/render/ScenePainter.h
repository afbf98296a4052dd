#pragma once

#include "engine/render/SolidPainter.h"
#include "engine/ui/CanvasParts.h"

namespace Engine {

class Camera;
class Visual;

// Draws the scene as it stands: what each camera sees, in order of their depth, then the canvases.
class ScenePainter {
public:
    void Draw(Painter& painter);

private:
    void FindPage();
    void FindCard();
    void DrawCamera(const Camera& camera, Painter& painter);
    void DrawCanvases(Painter& painter);
    void DrawGraphic(const CanvasPart& part, Painter& painter);
    void SetClip(const Rect& clip, const Mask* mask, Painter& painter);
    void AddVisual(const Visual& visual);
    void DrawVisuals(Painter& painter);

    std::vector<Camera*> _cameras;
    CanvasParts _parts;
    size_t _page = 0; // the last part that covers the screen, and so hides all before it; 0: none
    size_t _card = 0; // the part after that one which hides most of what lies behind
    Rect _behindCard; // what is hidden
    SolidPainter _solids;
    float _solidsAlpha = 1; // of those on a canvas that are drawn next
    Rect _solidsClip;
    const Mask* _solidsMask = nullptr;
    const Mask* _mask = nullptr; // the mask that the painter was given last
};

}
