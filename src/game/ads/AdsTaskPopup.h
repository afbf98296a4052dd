#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

enum class AdsTaskItemState { InProgress, Complete, ClaimedRewards };

struct AdsTaskItemInfo {
    int32_t Index = 0;
    int32_t CurrentTask = 0, MaxTask = 0;
    std::string TaskDescription;
    AdsTaskItemState State = AdsTaskItemState::InProgress;
    List<ItemDefinition> Rewards;
};

// Up to three tasks that are done by watching advertisements. The popup only answers what the player wants;
// its opener does it.
struct AdsTaskPopupData : WindowData<"AdsTaskPopup"> {
    std::vector<AdsTaskItemInfo> Tasks;
    std::optional<int64_t> EndsAt; // in Unix seconds

    bool IsWatching = false, IsCollecting = false;
};
void AddAdsTaskPopup(ModuleManager& modules);

}
