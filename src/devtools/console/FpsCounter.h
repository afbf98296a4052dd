#pragma once

#include "app/services/MetricsController.h"
#include "engine/ui/PointerEvent.h"

namespace Game {

// How smoothly the game runs. A tap shows how much memory it takes, the next one all figures at once, and a
// finger moves it out of the way.
class FpsCounter : public Component, public ClickHandler, public DragHandler {
public:
    SLOT(Text, fps);
    SLOT(Text, memory);
    SLOT(MetricsController, details);

    void OnCreate() override { ShowPage(0); }
    void OnUpdate() override;
    void OnPointerClick(PointerEvent&) override { ShowPage(_page + 1); }
    void OnDrag(PointerEvent& event) override;

    static constexpr float width = 380, lineHeight = 30;

    static std::string ExtendedFormatValue(float fps);
    static Color ColorOf(float fps);

private:
    void ShowPage(int32_t page);
    void ShowMemory();

    int32_t _page = 0;
    int32_t _frames = 0; // since the last sample
    float _seconds = 0;
    int64_t _shownMemory = -1; // in MiB
};

}
