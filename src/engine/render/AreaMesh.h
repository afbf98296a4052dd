#pragma once

#include "engine/render/Affine.h"
#include "engine/render/Area.h"

namespace Engine {

// An area cut into triangles, with a rim that fades out.
class AreaMesh {
public:
    struct Corner {
        Vec2 place;      // in the area's own units
        float cover = 1; // how much of the colour is seen
    };

    // `place` leads to pixels. Uses its memory again.
    void Cut(const Area& area, const Affine& place);
    // The points of its outer edge, one after the other.
    const std::vector<Vec2>& Outline(const Area& area, const Affine& place);

    const std::vector<Corner>& Triangles() const { return _triangles; }

private:
    struct RimPoint {
        Vec2 place, outwards;
    };
    struct Side {
        Vec2 place, inwards;

        float Distance(Vec2 point) const { return dot(point - place, inwards); }
    };

    float Trace(std::vector<RimPoint>& rim, const Area& area, int steps) const;
    void AddRing(const std::vector<RimPoint>& outer, const std::vector<RimPoint>& inner, float outerShift,
        float innerShift, float outerCover, float innerCover);
    void AddRect(const Rect& rect, float cover);
    void AddTriangle(Corner a, Corner b, Corner c);
    void KeepPart(const Area& area);
    void Keep(const Side& side, bool isSoft);
    static void Clip(
        const std::vector<Corner>& triangles, const Side& side, float least, std::vector<Corner>& kept);

    std::vector<Corner> _triangles;
    std::vector<Corner> _whole, _wedges, _kept, _softened; // of an area that shows a part of its round
    std::vector<RimPoint> _outer, _inner;
    std::vector<Vec2> _outline;
    Vec2 _halfRim; // of the edge that fades out
};

}
