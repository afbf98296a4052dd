#pragma once

#include "engine/scene/Camera.h"
#include "engine/ui/CanvasParts.h"
#include "engine/ui/LayoutRect.h"
#include "engine/ui/Mesh.h"

namespace Engine {

class Material;

// Something flat that can be seen and touched. Without a mesh it is an invisible touch area.
class Graphic : public CanvasComponent {
public:
    using Needs = LayoutRect;

    Color GetColor() const { return _color; }
    virtual void SetColor(const Color& color);
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

    std::shared_ptr<Material> material; // may be none
    bool receivesTouches = true;
    bool masked = true;   // hidden where a mask above it hides things
    bool isLight = false; // its colours only brighten what is behind it

    // The mesh is built anew before it is shown next. That also happens when the size has changed.
    void MarkDirty() { _isDirty = true; }
    const Mesh& ShownMesh();

    // Called for a touch inside of the rectangle. False lets it fall through to what is behind.
    virtual bool AcceptsTouch(const Vec2& screenPoint, const Ref<Camera>& camera) const { return true; }

    // Whether nothing can be seen through it while its colour is opaque.
    virtual bool IsSolid() const { return false; }

    void Affect(CanvasPart& part) override;
    const std::vector<Property>& Properties() const override;

protected:
    // Paint opaque, in the graphic's colour: its alpha is applied when the mesh is drawn.
    virtual void BuildMesh(Mesh& mesh) {}

private:
    Color _color;
    Mesh _mesh;
    Rect _meshRect; // for which the mesh was built
    bool _isDirty = true;
};

// Sits on the same object as a graphic and changes its mesh each time it is built.
class MeshEffect : public Component {
public:
    virtual void ChangeMesh(Mesh& mesh) = 0;

    void OnEnable() override;
    void OnDisable() override;
    void MarkDirty(); // has the mesh built anew
};

// Colours from the lower to the upper edge, multiplied with the graphic's own.
class Gradient : public MeshEffect {
public:
    void SetColors(const Color& bottom, const Color& top);
    void ChangeMesh(Mesh& mesh) override;

private:
    Color _bottom, _top;
};

}
