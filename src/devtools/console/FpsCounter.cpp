/*
 * Measures the frame rate and the use of memory, and shows them on a small panel that can be
 * dragged. OnUpdate gathers frames and unscaled time until half a second has passed, then renews
 * the texts and counts afresh. ShowPage chooses which of three pages is seen and fits the panel's
 * height to it.
 */
#include "devtools/console/FpsCounter.h"

#include "base/Format.h"
#include "base/Time.h"
#include "engine/platform/Device.h"
#include "engine/ui/Text.h"

namespace Game {

// Cuts the number to two decimals, without rounding up.
static float Cut(float value)
{
    return std::floor(value * 100) / 100;
}

std::string FpsCounter::ExtendedFormatValue(float fps)
{
    // 60 fps count as 100%, so 45 gives 75.00% and 120 gives 200.00%.
    return Format("{0} fps [{1:0.00}%]", Cut(fps), Cut(fps) / 60 * 100);
}

Color FpsCounter::ColorOf(float fps)
{
    return fps < 10   ? Color(1, 0, 0)
           : fps < 30 ? Color(1, 0.92156863f, 0.015686275f)
           : fps < 45 ? Color(0, 1, 0)
                      : Color(1, 1, 1);
}

void FpsCounter::ShowPage(int32_t page)
{
    constexpr int32_t lines[] = {2, 5, 10};
    _page = page % 3;
    SetActive(fps, _page == 0);
    SetActive(memory, _page == 1);
    SetActive(details, _page == 2);
    RectOf(*this)->SetSize(Axis::Y, float(lines[_page]) * lineHeight + 20);
}

void FpsCounter::OnUpdate()
{
    constexpr float frequency = 0.5f;
    ++_frames;
    _seconds += Time::UnscaledDelta();
    if (_seconds < frequency)
        return;
    // Both counters are set to zero as they are read. 30 frames in 0.5 seconds give 60.
    float rate = float(std::exchange(_frames, 0)) / std::exchange(_seconds, 0.f);
    fps->SetText(ExtendedFormatValue(rate));
    fps->SetColor(ColorOf(rate));
    ShowMemory();
}

void FpsCounter::ShowMemory()
{
    HeapUse heap = Device::Heap();
    // Shifting by 20 gives whole megabytes. The text is rebuilt only when that figure for reserved
    // memory differs from the last one.
    if (std::exchange(_shownMemory, heap.reserved >> 20) == heap.reserved >> 20)
        return;
    auto megabytes = [](int64_t bytes) { return Cut(float(bytes) / (1 << 20)); };
    auto gigabytes = [](int32_t megabytes) { return Cut(float(megabytes) / 1024); };
    const DeviceFacts& device = Device::Facts();
    memory->SetText(Format("Reserved memory: {0} mb\nAllocated memory: {1} mb\nUnused memory: {2} mb\n"
                           "System Memory Size: {3} gb\nGraphics Memory Size: {4} gb",
        megabytes(heap.reserved), megabytes(heap.allocated), megabytes(heap.reserved - heap.allocated),
        gigabytes(device.memoryMegabytes), gigabytes(device.graphicsMegabytes)));
}

void FpsCounter::OnDrag(PointerEvent& event)
{
    // Both points are converted before they are subtracted, so the way is in the units of the UI
    // and not in pixels.
    Vec3 way = ScreenToUi(event.position) - ScreenToUi(event.position - event.delta);
    GetTransform()->SetPosition(GetTransform()->Position() + way);
}

}
