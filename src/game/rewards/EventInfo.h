#pragma once

#include "ui/windows/WindowMediator.h"

namespace Engine {
class Build;
}

namespace Game {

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
