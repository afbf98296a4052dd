/*
 * Draws a whole frame through a Painter: first the cameras that have a picture as their target,
 * then the others from the lowest depth up, then the canvases. Before that it looks for two
 * shortcuts in the collected parts. _page is the last part that covers the screen, and what comes
 * before it is left out of the frame. _behindCard is the largest area that a later part surely
 * covers; the painter skips what lies within it until the loop reaches _card. Visuals gather in
 * _solids and are drawn together.
 */
#include "engine/render/ScenePainter.h"

#include "base/Console.h"
#include "engine/assets/Material.h"
#include "engine/assets/Texture.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/Visual.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Engine {

static View ViewOf(const Camera& camera)
{
    Vec2 size = camera.PictureSize();
    // The orthographic size is half the height seen: 5 at an aspect of 2 shows 10 up and 20
    // across.
    float aspect = size.x / size.y, up = camera.orthographicSize, side = up * aspect;
    constexpr float farthest = 2000;
    Mat4 lens = camera.isOrthographic ? glm::orthoLH_NO(-side, side, -up, up, camera.nearest, farthest)
                                      : glm::perspectiveLH_NO(glm::radians(camera.fieldOfView), aspect,
                                            camera.nearest, farthest);
    Ref<Transform> eye = camera.GetTransform();
    // Undoes the eye's place first and its rotation second. Its scale is left out, so it does not
    // change the view.
    Mat4 toEye = glm::mat4_cast(glm::inverse(eye->Rotation())) * glm::translate(Mat4(), -eye->Position());
    return {lens * toEye, Rect::Between({0, 0}, size)};
}

// Whether it may hide what is behind it.
static bool IsOpaque(const CanvasPart& part)
{
    const Graphic* graphic = part.graphic;
    return graphic && part.rank > 0 && !part.mask && part.alpha * graphic->Alpha() >= 1 &&
           !graphic->material && !graphic->isLight;
}

static bool CoversScreen(const CanvasPart& part)
{
    const Graphic* graphic = part.graphic;
    // IsOpaque has to come first, as it rules out a part without a graphic.
    if (!IsOpaque(part) || !graphic->IsSolid() || RectOf(*graphic)->Width() < Canvas::SizeOnScreen().x)
        return false;
    auto corners = RectOf(*graphic)->WorldCorners();
    bool isUpright = std::abs(corners[0].x - corners[1].x) < 0.001f;
    // Half a pixel more on each side lets an edge at 0.3 still count as reaching 0.
    Rect place = Rect::Between(UiToScreen(corners[0]) - 0.5f, UiToScreen(corners[2]) + 0.5f);
    Rect screen = Screen::Area();
    return isUpright && part.clip == screen && place.Intersection(screen) == screen;
}

void ScenePainter::FindPage()
{
    const auto& parts = _parts.All();
    auto page = std::find_if(parts.rbegin(), parts.rend(), CoversScreen);
    // Turns the reverse iterator into an index: with 5 parts and a find at index 3, rend is 4
    // steps away. 0 means that nothing is left out.
    _page = page == parts.rend() ? 0 : parts.rend() - page - 1;
}

// The way from the component's own units to pixels.
static Affine PlaceOf(const Component& component)
{
    // Pixels for one unit of the world: a screen 1080 high with a size of 5.4 gives 100.
    float pixels = Screen::Height() / UiCamera()->orthographicSize / 2;
    Mat4 world = component.GetTransform()->ToWorldMatrix();
    return {Vec2(world[0]) * pixels, Vec2(world[1]) * pixels, UiToScreen(world[3])};
}

static float SizeOf(const Rect& rect)
{
    return rect.width * rect.height;
}

static bool IsOpaque(const Mesh::Piece& piece)
{
    const auto& [area, paint, texture] = piece;
    // The colour varies between the four corners, so the faintest of them decides.
    return !texture && SizeOf(area.hole) == 0 && area.part >= 1 && area.taper == 0 && area.softness == 0 &&
           std::min({paint.lowerLeft.a, paint.upperLeft.a, paint.upperRight.a, paint.lowerRight.a}) >= 1;
}

// The largest rectangle on the screen that this covers for sure: within its round corners and soft rims.
static Rect HiddenBehind(const CanvasPart& part)
{
    if (!IsOpaque(part))
        return {};
    const Mesh& mesh = part.graphic->ShownMesh();
    Affine place = PlaceOf(*part.graphic);
    // A turned or mirrored graphic is given up, because its rectangle could not be read from two
    // corners as below.
    bool isUpright = place.x.x > 0 && place.y.y > 0 && place.x.y == 0 && place.y.x == 0;
    if (mesh.texture || !isUpright)
        return {};

    Rect largest;
    for (const Mesh::Piece& piece : mesh.areas) {
        const Rect& rect = piece.area.rect;
        // A round corner cuts off about 0.293 of its radius along each side at the diagonal, so
        // 0.3 stays within it: 3 for a radius of 10. That is in the graphic's units and goes
        // through place, while the rim is one pixel on the screen.
        Vec2 round(0.3f * piece.area.radius), rim(1);
        Rect core = Rect::Between(place(rect.Min() + round) + rim, place(rect.Max() - round) - rim);
        Rect hidden = core.Intersection(part.clip);
        if (SizeOf(hidden) > SizeOf(largest) && IsOpaque(piece))
            largest = hidden;
    }
    return largest;
}

void ScenePainter::FindCard()
{
    _card = 0;
    _behindCard = {};
    const auto& parts = _parts.All();
    // Begins after the page, since nothing before it is drawn on the canvases and hiding things
    // behind it would gain nothing.
    for (size_t i = _page + 1; i < parts.size(); ++i) {
        Rect hidden = HiddenBehind(parts[i]);
        if (SizeOf(hidden) > SizeOf(_behindCard)) {
            _behindCard = hidden;
            _card = i;
        }
    }
}

void ScenePainter::Draw(Painter& painter)
{
    // The order matters: both searches read the collected parts, and FindCard starts from the
    // page.
    _parts.Collect();
    FindPage();
    FindCard();
    _cameras.clear();
    // Inserting behind cameras of equal depth keeps these in the order in which they are listed.
    for (const Ref<Camera>& camera : Camera::All())
        _cameras.insert(std::ranges::upper_bound(_cameras, camera->depth, {}, &Camera::depth), camera.Get());

    // Pictures are drawn before the frame, so what shows them there finds them up to date.
    for (Camera* camera : _cameras) {
        if (!camera->target)
            continue;
        painter.BeginPicture(*camera->target, camera->background);
        DrawCamera(*camera, painter);
        painter.EndPicture();
    }

    std::erase_if(_cameras, [](Camera* camera) { return camera->target || camera == UiCamera().Get(); });
    Color ground = _cameras.empty() ? Colors::black : _cameras[0]->background;
    // A faint background is darkened as if it lay over black, since the frame itself is opaque.
    painter.BeginFrame((ground * ground.a).WithAlpha(1));
    // Has to follow BeginFrame, which resets the hidden area.
    painter.SetHidden(_behindCard);
    for (Camera* camera : _cameras) {
        // The first background is already in the cleared frame; later ones are laid over what the
        // cameras below have drawn.
        if (camera != _cameras[0])
            painter.Fill({.rect = Rect::Between({0, 0}, painter.Size())}, camera->background);
        DrawCamera(*camera, painter);
    }
    DrawCanvases(painter);
}

void ScenePainter::DrawCamera(const Camera& camera, Painter& painter)
{
    // The page would cover this camera in the frame, but a picture may still be shown elsewhere.
    if (_page > 0 && !camera.target)
        return;
    _solids.SetView(ViewOf(camera));
    for (const CanvasPart& part : _parts.All()) {
        // Relies on the parts of rank 0 standing before the others in the list.
        if (part.rank > 0)
            break;
        // Layer 5 is seen if bit 5 of the mask is set; the & 31 keeps the shift within 32 bits.
        if (part.visual && (camera.cullingMask >> (part.visual->Object()->Layer() & 31) & 1))
            AddVisual(*part.visual);
    }
    _solids.Draw(painter);
}

void ScenePainter::AddVisual(const Visual& visual)
{
    // A visual that throws is reported, and the rest of the frame is still drawn.
    try {
        visual.AddTo(_solids);
    } catch (...) {
        Console::CaughtException(visual.ToString());
    }
}

// Things in space that lie on a canvas are drawn together as long as no graphic comes between them.
void ScenePainter::DrawCanvases(Painter& painter)
{
    _solids.SetView(ViewOf(*UiCamera()));
    // BeginFrame has removed the painter's mask. Without this reset, SetClip could take last
    // frame's mask for the current one and not set it.
    _mask = nullptr;
    for (const CanvasPart& part : std::span(_parts.All()).subspan(_page)) {
        // Stands before the checks that skip a part, so that the hidden area ends here in any
        // case. The card and what follows lie on top and must not be left out.
        if (&part == &_parts.All()[_card])
            painter.SetHidden({});
        if (part.rank == 0 || part.alpha <= 0)
            continue;
        if (part.graphic) {
            // The visuals gathered so far lie behind this graphic, so they have to be drawn before
            // it.
            DrawVisuals(painter);
            DrawGraphic(part, painter);
        }
        if (part.visual) {
            // One tint, clip and mask serve a whole batch, so a change in any of them ends it.
            if (part.alpha != _solidsAlpha || part.clip != _solidsClip || part.mask != _solidsMask)
                DrawVisuals(painter);
            _solidsAlpha = part.alpha;
            _solidsClip = part.clip;
            _solidsMask = part.mask;
            AddVisual(*part.visual);
        }
    }
    DrawVisuals(painter);
}

void ScenePainter::DrawVisuals(Painter& painter)
{
    if (_solids.IsEmpty())
        return;
    painter.SetTint({1, 1, 1, _solidsAlpha});
    painter.SetShining(false);
    SetClip(_solidsClip, _solidsMask, painter);
    _solids.Draw(painter);
}

void ScenePainter::SetClip(const Rect& clip, const Mask* mask, Painter& painter)
{
    painter.SetClip(clip);
    // The outline is built anew only when the mask changes, so within the canvases the painter's
    // mask must be set through here alone.
    if (std::exchange(_mask, mask) == mask)
        return;
    if (mask)
        painter.SetMask(mask->Shape(), PlaceOf(*mask));
    else
        painter.RemoveMask();
}

void ScenePainter::DrawGraphic(const CanvasPart& part, Painter& painter)
{
    Graphic& graphic = *part.graphic;
    Color tint = graphic.material ? graphic.material->Tint() : Color();
    tint.a *= part.alpha * graphic.Alpha();
    if (tint.a <= 0)
        return;
    painter.SetTint(tint);
    painter.SetShining(graphic.isLight);
    SetClip(part.clip, part.mask, painter);

    Affine place = PlaceOf(graphic);
    const Mesh& mesh = graphic.ShownMesh();
    const Texture* texture = mesh.texture.Get();
    for (const Mesh::Piece& piece : mesh.areas) {
        Paint paint = piece.paint;
        // A piece's own texture goes before the one of the mesh.
        paint.texture = piece.texture ? piece.texture.Get() : texture;
        painter.Fill(piece.area, paint, place);
    }
    painter.Draw(mesh.triangles, texture, place);
    if (mesh.shadow > 0) {
        // The tint multiplies, so black turns the same glyphs into a shadow, at a quarter of the
        // alpha: 0.8 gives 0.2. They are moved down in the graphic's own units, so the shadow
        // grows with its scale.
        painter.SetTint({0, 0, 0, tint.a / 4});
        painter.Write(mesh.glyphs, {place.x, place.y, place(Vec2(0, -mesh.shadow))});
        painter.SetTint(tint);
    }
    painter.Write(mesh.glyphs, place, mesh.outline);
}

}
