#pragma once

#include "base/String.h"
#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

struct AlbumSetCompletedWindowData : GameWindowData<"AlbumSetCompletedWindow"> {
    String SetKey;
    Rewards Items;
};

// Celebrates a full album. The next one may have begun already.
struct AlbumCollectionCompletedWindowData : GameWindowData<"AlbumCollectionCompletedWindow"> {
    String Name;
    String Icon;
    Rewards Items;
};

// Introduces an album and hands over its first pack.
struct AlbumIntroWindowData : GameWindowData<"AlbumIntroWindow"> {};

void AddAlbumCelebrations(ModuleManager& modules);

}
