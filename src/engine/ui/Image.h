#pragma once

#include "engine/assets/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Plate.h"

namespace Engine {

// Tiles of our own making keep their corners at any size, and no picture has a pattern: sliced and tiled
// images look like simple ones.
enum class ImageType : uint8_t { Simple, Sliced, Tiled, Filled };

// How the plate of a button lies.
enum class KeyState : uint8_t { Up, Down, Locked };

enum class FillMethod : uint8_t { Horizontal, Vertical, Radial };

// A sprite, or without one a plain area in the graphic's colour.
class Image : public Graphic, public LayoutSource {
public:
    Ref<Sprite> GetSprite() const { return _sprite; }
    void SetSprite(const Ref<Sprite>& sprite);

    ImageType Type() const { return _type; }
    void SetType(ImageType type);

    // Any number; what is shown lies between 0 and 1.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    // Radial fills begin at the top and go clockwise; the others begin left or at the bottom.
    void SetFill(FillMethod method, bool reversed = false);

    // The shape of an image without a sprite.
    const Plate& GetPlate() const { return _plate; } // the colour is the graphic's
    void SetPlate(const Plate& plate);
    void SetBorder(float width, const Color& color);
    void SetHole(const Rect& hole, float radius = 0); // around the rectangle's origin
    void SetKeyState(KeyState state);
    // The area of the plate without its edge. Parts that lie on the plate may be kept within.
    Area Face() const;

    // Makes it as large as its sprite.
    void SetNativeSize();

    bool IsSolid() const override;
    LayoutSize WishedSize(Axis axis) const override;
    const std::vector<Property>& Properties() const override;

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    template <class Value> bool Set(Value& value, const Value& wanted); // false: it was so already
    void AddArea(Mesh& mesh, Area area, Paint paint) const;
    Rect AddRims(Mesh& mesh, const Rect& rect, const Plate& plate, const Color& color) const;
    void AddTile(Mesh& mesh, const Rect& rect, const Sprite& sprite, const Color& color) const;

    Ref<Sprite> _sprite;
    ImageType _type = ImageType::Simple;
    FillMethod _fillMethod = FillMethod::Radial;
    bool _fillReversed = false;
    float _fillAmount = 1;
    Plate _plate;
    KeyState _keyState = KeyState::Up;
    float _borderWidth = 0;
    Color _borderColor;
    Rect _hole;
    float _holeRadius = 0;
};

// A texture, stretched over the rectangle. It is gone when nobody else keeps it; see Assets::Keep.
class RawImage : public Graphic {
public:
    Ref<const Texture> GetTexture() const { return _texture; }
    void SetTexture(const Ref<const Texture>& texture);

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    Ref<const Texture> _texture;
};

}
