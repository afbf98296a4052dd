/*
 * Keeps one toggle of a row switched on. A toggle's CHANGED leads to Choose, which sets all of
 * them and their captions; CHOSEN follows only if the tab is another one.
 */
#include "engine/ui/Tabs.h"

#include "base/Console.h"
#include "engine/assets/Theme.h"
#include "engine/ui/Text.h"

namespace Engine {

void Tabs::OnCreate()
{
    for (int32_t i = 0; i < toggles.Count(); ++i) {
        toggles[i]->CHANGED.Add(this, [this, i](bool isOn) {
            // Asked first, since Choose overwrites _chosen.
            bool isOther = i != _chosen;
            Choose(i); // also when it was switched off
            if (isOther)
                CHOSEN.Invoke(i);
        });
    }
}

void Tabs::Choose(int32_t tab)
{
    if (tab < 0 || tab >= toggles.Count())
        return Console::Error(fmt::format("Can't activate tab with index:{}", tab), ToString());
    _chosen = tab;
    for (int32_t i = 0; i < toggles.Count(); ++i) {
        // Silently, or the handler from OnCreate would call Choose again.
        toggles[i]->SetSilently(i == tab);
        float alpha = toggles[i]->Interactable() ? 1 : 0.4f;
        if (auto caption = toggles[i]->Object()->FindBelow<Text>())
            caption->SetColor(i == tab ? Theme::ink : Theme::softInk.WithAlpha(alpha));
    }
}

}
