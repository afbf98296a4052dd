/*
 * Carries a title and two amounts, zero by default, to the reward popup.
 */
#pragma once

#include "ui/windows/WindowData.h"

namespace Preview {

struct RewardData : WindowData<WindowId::RewardPopup> {
    std::string Title;
    int32_t Dice = 0;
    int64_t Money = 0;
};
void AddRewardPopup(ModuleManager& modules);

}
