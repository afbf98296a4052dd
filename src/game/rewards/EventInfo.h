#pragma once

#include "ui/popups/InfoPopup.h"

namespace Game {

// A page for an event that pays. Its view has the counters to which that flies, `counters`, the text `title`,
// and the buttons `info` and `close`.
void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children);

void BuildEventInfo(Build& b, std::string_view title, std::span<const InfoRow> rows);

// Explains an event in a few pictures.
template <class Data>
void AddEventInfo(ModuleManager& modules, std::string_view title, std::span<const InfoRow> rows)
{
    modules.AddWindow<InfoPopupMediator<Data>>([=](Build& b) { BuildEventInfo(b, title, rows); });
}

}
