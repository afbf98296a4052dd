#pragma once

#include "engine/ui/Graphic.h"

namespace Game {

enum class MirrorType : uint8_t {
    HORIZONTAL, // the picture is a left half
    VERTICAL,   // an upper half
    ALL,        // the upper left quarter
};

// Makes a whole of an image that holds only a part of something symmetric. No feature uses it; use an image
// of the whole, or a `Plate`.
class MirrorImage : public MeshEffect {
public:
    void SetType(MirrorType type);
    void ChangeMesh(Mesh& mesh) override;

    // Makes it as large as the whole picture.
    void SetNativeSize();

private:
    // How often the picture is seen along each axis.
    Vec2 Times() const
    {
        return {_type == MirrorType::VERTICAL ? 1 : 2, _type == MirrorType::HORIZONTAL ? 1 : 2};
    }

    MirrorType _type = MirrorType::HORIZONTAL;
};

}
