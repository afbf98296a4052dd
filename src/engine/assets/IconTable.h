#pragma once

#include "base/Ref.h"

namespace Engine {

class Sprite;

// The little pictures that texts show with <sprite=number>.
class IconTable : public Tracked {
public:
    std::vector<Ref<Sprite>> icons;
};

}
