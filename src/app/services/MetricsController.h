#pragma once

#include "engine/scene/Fields.h"

#include <map>

namespace Engine {
class Text;
}

namespace Game {

// Figures for developers: how smoothly the game runs and how much memory it takes.
class MetricsController : public Component {
public:
    OPTIONAL(Text, FpsText);
    OPTIONAL(Text, MomentalFpsText);
    OPTIONAL(Text, AverageFpsText);
    OPTIONAL(Text, MinMaxFpsText);
    OPTIONAL(Text, BadFramesText);
    OPTIONAL(Text, MemoryText);
    OPTIONAL(Text, TimeText);

    // What is to be seen beside the time. The additional figures are averages, extremes and slow frames;
    // without them the momentary one is hidden, too.
    bool ShowFps = true;
    bool ShowMomentalFps = true;
    bool ShowAdditionalFps = true;
    bool ShowMemory = true;

    void OnEnable() override;
    void OnUpdate() override;

private:
    // The frames of some seconds.
    struct Span {
        float length;
        float time = 0;
        int32_t frames = 0;
        int32_t least = 0, most = 0; // frames per second

        bool IsOver() const { return time >= length; }
        int32_t Average() const { return int32_t(float(frames) / time); }
        void Add(float seconds);
    };

    void ShowChosen();
    void CountBadFrame(float seconds);

    Span _current{0.5f};
    Span _average{1};
    Span _extremes{5};
    std::map<int32_t, int32_t> _badFrames; // by the milliseconds that they took at least
};

}
