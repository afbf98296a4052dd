#pragma once

#include "engine/render/Surface.h"

namespace Engine {

// Keeps what lies within a convex outline, with a soft rim. Points are pixels.
class MaskCutter {
public:
    void SetOutline(std::span<const Vec2> points); // none: everything is kept
    void Cut(std::vector<Vertex>& triangles);

private:
    struct Side {
        Vec2 place, inwards;

        // How far the point lies within the side, counted from half a pixel before it, where the rim begins.
        float Distance(const Vertex& vertex) const { return dot(vertex.position - place, inwards) - 0.5f; }
        Vertex Cut(const Vertex& inner, const Vertex& outer) const;
    };
    struct Corner {
        Vertex vertex;
        Vec2 rim; // where the mask ends beside the way to the next one
    };
    void CutTriangle(const Vertex* corners);
    void CutAlong(const Side& side);

    std::vector<Side> _sides;
    std::vector<Corner> _shape, _rest; // what is left of a triangle
    std::vector<Vertex> _kept;
};

}
