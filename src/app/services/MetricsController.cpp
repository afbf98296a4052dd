/*
 * Feeds the unscaled duration of each frame into three running spans and a set of slow-frame
 * counters, and writes the results to optional text fields. A span collects frames until its
 * length in seconds is reached; then its figures are shown and it starts empty again. The
 * slow-frame counts run on until the component is enabled anew.
 */
#include "app/services/MetricsController.h"

#include "base/DateTime.h"
#include "base/Time.h"
#include "engine/platform/Device.h"
#include "engine/ui/Text.h"

namespace Game {

static void Write(const Ref<Text>& text, const std::string& words)
{
    if (text)
        text->SetText(words);
}

static std::string Coloured(int32_t fps)
{
    const char* color = fps < 30 ? "red" : fps < 40 ? "yellow" : "white";
    return fmt::format("<color={}>{}</color>", color, fps);
}

void MetricsController::Span::Add(float seconds)
{
    // The fraction is cut off: 0.017 s gives 58. OnUpdate drops frames below a microsecond, so the
    // quotient stays near 1,000,000 at most and fits.
    auto fps = int32_t(1 / seconds);
    // The first frame replaces the initial 0, which would otherwise stay the minimum for the whole
    // span.
    least = frames == 0 ? fps : std::min(least, fps);
    most = frames == 0 ? fps : std::max(most, fps);
    time += seconds;
    ++frames;
}

void MetricsController::OnEnable()
{
    _badFrames = {{50, 0}, {100, 0}, {250, 0}, {500, 0}};
}

void MetricsController::ShowChosen()
{
    SetActive(FpsText, ShowFps);
    SetActive(MomentalFpsText, ShowMomentalFps && ShowAdditionalFps);
    for (const auto* text : {&AverageFpsText, &MinMaxFpsText, &BadFramesText})
        SetActive(*text, ShowAdditionalFps);
    SetActive(MemoryText, ShowMemory);
}

void MetricsController::OnUpdate()
{
    ShowChosen();
    float seconds = Time::UnscaledDelta();
    if (seconds < 1e-6f)
        return;
    for (Span* span : {&_current, &_average, &_extremes})
        span->Add(seconds);
    CountBadFrame(seconds);
    Write(MomentalFpsText, fmt::format("Momental: {} FPS", Coloured(int32_t(1 / seconds))));
    Write(TimeText,
        DateTime::Now().ToString("'Time = 'H:m:s:") + std::to_string(DateTime::Now().Millisecond()));

    if (_current.IsOver()) {
        Write(FpsText, fmt::format("{} FPS", Coloured(_current.Average())));
        // Only the length is carried over; time, frames and extremes go back to their initial 0.
        _current = {_current.length};
    }
    if (_average.IsOver()) {
        Write(AverageFpsText, fmt::format("Average: {} FPS", Coloured(_average.Average())));
        Write(MemoryText,
            fmt::format("Memory:{}/{} MB", Device::ProcessMemory() >> 20, Device::Facts().memoryMegabytes));
        _average = {_average.length};
    }
    if (_extremes.IsOver()) {
        Write(MinMaxFpsText,
            fmt::format("Min {} FPS Max {} FPS", Coloured(_extremes.least), Coloured(_extremes.most)));
        _extremes = {_extremes.length};
    }
}

void MetricsController::CountBadFrame(float seconds)
{
    // Finds the first limit above the duration, so the one before it is the highest limit reached,
    // and only that one is counted. A frame of 120 ms finds 250 and counts for 100; one of 30 ms
    // finds 50, the first, and counts nowhere.
    auto above = _badFrames.upper_bound(int32_t(seconds * 1000));
    if (above == _badFrames.begin())
        return;
    ++std::prev(above)->second;
    std::string lines;
    for (auto [milliseconds, count] : _badFrames)
        lines += fmt::format("BF{} ms count: {}\n", milliseconds, count);
    Write(BadFramesText, lines);
}

}
