#pragma once

#include "engine/scene/Transform.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The player picks one of several prizes:
//
//     auto answer = co_await _windows->Ask(ChooseOneRewardPopupData{.Choices = prizes, .Target = place});
//     if (answer.Chosen)
//         Win(prizes[*answer.Chosen]);
struct ChooseOneRewardPopupData : WindowData<"ChooseOneRewardPopup"> {
    std::vector<ItemDefinitionList> Choices;
    std::string Picture;     // in place of the safe that stands behind the prizes
    Ref<Transform> Target;   // where the chosen one flies, in the window that asks
    bool MayDecline = false; // then it can be closed without a choice

    std::optional<size_t> Chosen; // the answer
};
void AddChooseOneRewardPopup(ModuleManager& modules);

}
