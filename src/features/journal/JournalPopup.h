#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The journal: what other players did to this one, the latest first.
struct JournalPopupData : WindowData<"JournalPopup"> {};
void AddJournalPopup(ModuleManager& modules);

}
