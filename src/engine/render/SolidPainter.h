#pragma once

#include "engine/render/Painter.h"
#include "engine/render/SolidMesh.h"

namespace Engine {

// What a camera sees, and where.
struct View {
    Mat4 worldToClip; // near things at -1, far ones at 1, as glm makes it for left-handed space
    Rect screen;      // in pixels

    Vec3 towardsLight{-0.5f, 1, -0.25f};
    Color shade{0.8f, 0.8f, 0.88f}; // what is left of white where no light falls
};

// Draws solid things and flat texts in space, the hidden ones first. There is no depth buffer: things that
// reach into each other may cover each other wrongly.
class SolidPainter {
public:
    explicit SolidPainter(const View& view = {}) { SetView(view); }
    // Forgets what was added. One painter for all frames uses its memory again.
    void SetView(const View& view);

    // `place` leads from the cube of size 1 into the world.
    void Add(SolidKind kind, const Mat4& place, Color color);
    // A small ball that flies about, and may sink into the ground.
    void AddSpark(const Mat4& place, Color color);
    // The text stands upright and is read by who looks along +z. The letters must last until `Draw`.
    void Add(std::span<const Glyph> text, const Mat4& place, const TextOutline& outline = {});

    bool IsEmpty() const { return _things.empty(); }
    void Draw(Painter& painter);

private:
    // A box around each thing decides what covers what.
    struct Thing {
        Rect area; // around its corners on the screen
        bool isDrawn = false;
        bool isSpark = false;
        SolidKind kind = SolidKind::Box;
        Color color;
        std::span<const Glyph> text;
        TextOutline outline;
        Mat4 place;

        std::array<Vec3, 8> corners;
        glm::mat3 normals;            // of three sides; the others are opposite
        std::array<Vec2, 8> onScreen; // of the corners
        bool reachesBehind = false;   // whether it reaches behind the eye
        float distance = 0;
    };

    struct Corner {
        Vertex vertex;
        bool hasRim; // on the way to the next one
    };

    void Insert(Thing thing, const Mat4& box);
    void DrawAfterHidden(Thing& thing, Painter& painter);
    void DrawHidden(const Thing& thing, Painter& painter);
    bool CoversWaiting(const Thing& thing) const;
    bool Meet(const Thing& one, const Thing& other) const;
    bool MeetAroundEye(const Thing& one, const Thing& other) const;
    std::optional<float> GapBehind(const Thing& thing, const Thing& other) const;
    bool IsBehindPlane(const Thing& flat, const Thing& other) const;
    bool IsBeforeEye(const Vec3& normal, float distance) const;

    void AddSolid(const Thing& thing);
    void AddFace(const Thing& thing, const SolidFace& face, const Mat4& toClip, const glm::mat3& normals);
    Color Lit(const Color& color, const Vec3& normal) const;
    void DrawText(const Thing& thing, Painter& painter);
    void Flush(Painter& painter);
    Vec2 ToScreen(const Vec4& clip) const;

    View _view;
    Vec4 _eye; // a point, or a direction when the last part is 0
    std::vector<Thing> _things;
    size_t _drawn = 0;                  // the first so many things are drawn, and perhaps others, too
    std::vector<const Thing*> _waiting; // until what they cover is drawn
    std::vector<Vertex> _triangles;     // not yet drawn
    std::vector<bool> _isSeen;          // for each face of a solid
    std::vector<Corner> _outline;       // of the face that is drawn now
    std::vector<Glyph> _letters;
};

}
