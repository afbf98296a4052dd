/*
 * Times the painter alone, without a runtime or scene. One painter is reused, and each pass fills
 * a complete 720x1280 frame between BeginFrame and EndFrame.
 */
#include "engine/render/Painter.h"

#include <benchmark/benchmark.h>

using namespace Engine;

// A crowded screen: three windows over each other and 60 buttons with captions.
static void DrawCrowdedScreen(benchmark::State& state)
{
    Painter painter(720, 1280);
    const Font& font = Font::Title();
    for (auto _ : state) {
        painter.BeginFrame(Color::Hex(0x1b2a49));
        // Each window covers the whole screen, so its pixels are painted again and again. The
        // radius goes 0, 20, 40, and the color gets lighter by 0x10 per channel without a carry.
        for (int i = 0; i < 3; ++i)
            painter.Fill(
                {.rect = {0, 0, 720, 1280}, .radius = 20.f * i}, Color::Hex(0x24406b + 0x101010 * i));
        for (int i = 0; i < 60; ++i) {
            // Integer division and remainder make 4 columns and 15 rows. Button 59 starts at 536,
            // 1182 and ends at 696, 1252, still on the screen.
            Rect rect{20.f + i % 4 * 172, 20.f + i / 4 * 83, 160, 70};
            painter.Fill({.rect = rect, .radius = 16}, Paint(Color::Hex(0xd98a00), Color::Hex(0xffc94d)));
            painter.Fill(Area::Frame(rect, 16, 3), Colors::white);
            painter.Write(font.Line("COLLECT", 24, rect.Min() + Vec2(20, 26), {}));
        }
        painter.EndFrame();
    }
}
BENCHMARK(DrawCrowdedScreen)->Unit(benchmark::kMillisecond);
