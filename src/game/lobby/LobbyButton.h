#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/Rays.h"

namespace Engine {
class Build;
}

namespace Game {

// A button around the board. If a prize waits behind it, it is golden and pulses in front of rays.
class LobbyButtonView : public Component {
public:
    SLOT(Rays, rays);
    SLOT(Button, button);
    SLOT(Image, picture);
    SLOT(Badge, news);
    bool countsStock = false; // the badge tells how much there is, not how much waits to be taken

    void ShowNews(int32_t count);
    void SetGolden(bool isGolden);
    bool IsGolden() const { return rays->Object()->IsActive(); }

    static void BuildRays(Build& b, float size); // call it before the button is built
};

}
