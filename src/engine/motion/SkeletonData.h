#pragma once

#include "engine/assets/Assets.h"
#include "engine/motion/Clip.h"

#include "base/Vector.h"

namespace Engine {

// What a skeleton can do. Written down like a set of clips, with the parts that the game asks for:
//
//     "open 0.6; bone card_1 -300 0; slot reward 0.5; skin gold"
class SkeletonData : public Tracked {
public:
    SkeletonData(std::string name, std::string_view text);

    std::string name;
    ClipSet clips;

    std::optional<Vec2> FindBone(std::string_view bone) const;
    float SlotAlpha(std::string_view slot) const; // 1 unless the text says otherwise
    bool HasSkin(std::string_view skin) const;

private:
    struct Part {
        std::string kind, name;
        Vec2 numbers; // a place, or an alpha
    };
    const Part* Find(std::string_view kind, std::string_view name) const;

    std::vector<Part> _parts;
};

template <> std::unique_ptr<SkeletonData> MakeAsset(const std::string& path);

}
