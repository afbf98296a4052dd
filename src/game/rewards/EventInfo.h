#pragma once

#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

// A page for an event that pays. Its view has the counters to which that flies, `counters`, the text `title`,
// and the buttons `info` and `close`.
void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children);

struct EventInfoLine {
    const char* picture;
    const char* words; // a key
};
void BuildEventInfo(Build& b, std::string_view title, std::span<const EventInfoLine> lines);

template <class Data> class EventInfoView : public Component {};
template <class Data> class EventInfoMediator : public WindowMediator<EventInfoView<Data>, Data> {
    void Bind() override {}
};

// Explains an event in a few pictures.
template <class Data>
void AddEventInfo(ModuleManager& modules, std::string_view title, std::span<const EventInfoLine> lines)
{
    modules.AddWindow<EventInfoMediator<Data>>([=](Build& b) { BuildEventInfo(b, title, lines); });
}

}
