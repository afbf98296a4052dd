#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Engine {
class Views;
}

namespace Game {

// A ring around a target, and an aim that swings over it. If the player stops the aim within the ring, there
// is a bonus.
class AttackTickerView : public Component {
public:
    SLOT(LayoutRect, target);
    SLOT(Text, bonus);
    SLOTS(CanvasGroup, aims, 4); // the aim's trail, and last the aim itself

    void Init(float aimSpeed, float targetSize, float bonusMultiplier);
    void StopAnimation() { _speed = 0; }
    bool IsHit() const;

    void OnUpdate() override;

private:
    float _speed = 0;
    float _swing = -0.25f; // counts whole swings, from the left
};

void AddAttackTicker(Views& views);

}
