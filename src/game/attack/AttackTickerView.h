#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Engine {
class Views;
}

namespace Game {

// A ring around somebody, and an aim that swings over it. Whoever stops it within the ring gets the bonus.
class AttackTickerView : public Component {
public:
    SLOT(LayoutRect, target);
    SLOT(Text, bonus);
    SLOTS(CanvasGroup, aims, 4); // where it has just been, and last the aim itself

    void Init(float aimSpeed, float targetSize, float bonusMultiplier);
    void StopAnimation() { _speed = 0; }
    bool IsHit() const;

    void OnUpdate() override;

private:
    float _speed = 0;
    float _swing = -0.25f; // whole ones, beginning at the left
};

void AddAttackTicker(Views& views);

}
