#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {
class Views;
}

namespace Game {

class WheelPrizeView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, amount);
};

class WheelSectorView : public Component {
public:
    SLOT(Image, slice);
    SLOT(CanvasGroup, prizes); // stay upright while the wheel turns
    TEMPLATE(WheelPrizeView, prize);
    SLOTS(LayoutRect, pins);

    std::vector<Ref<WheelPrizeView>> AddPrizes(size_t count);
    void Paint(const Color& color) const;
};

// A wheel of any number of equal sectors, with pins on its rim that flick the pointer as they pass.
class WheelView : public Component {
public:
    Event<> CLICKED; // a pin has passed

    SLOT(LayoutRect, disc); // the part that turns
    SLOT(LayoutRect, hub);
    SLOT(LayoutRect, pointer);
    TEMPLATE(WheelSectorView, sector);
    SLOTS(Image, lamps);

    // The sectors follow each other clockwise, with the first one at the pointer.
    void SetSectors(int32_t count, int32_t golden);
    const std::vector<Ref<WheelSectorView>>& Sectors() const { return _sectors; }

    Task<> SpinTo(int32_t sector);
    void LightUp(int32_t sector); // lights up this sector and darkens the others
    void LightAll();

    void OnUpdate() override;

private:
    float SectorAngle() const { return 360 / float(_sectors.size()); }
    void Turn(float angle);
    void MovePointer(float pinsPassed);

    std::vector<Ref<WheelSectorView>> _sectors;
    std::vector<Color> _colors;
    float _angle = 0; // how far it has turned
    int32_t _pinsPassed = 0;
    float _push = 0; // how far a pin has pushed the pointer, up to 1
    float _lampsPerSecond = 2;
};

void AddWheelView(Views& views);

}
