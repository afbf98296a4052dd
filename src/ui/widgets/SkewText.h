#pragma once

#include "engine/ui/Text.h"

namespace Game {

// A line of letters that stand on an arc. No feature uses it; for words on a banner use `Build::Ribbon`.
class SkewText : public Text {
public:
    float rise = 25; // of the middle above both ends

protected:
    void OnLaidOut(std::span<Glyph> glyphs) override;
};

}
