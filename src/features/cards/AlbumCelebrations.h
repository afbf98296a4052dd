#pragma once

#include "base/String.h"
#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

struct AlbumSetCompletedWindowData : GameWindowData<WindowId::AlbumSetCompletedWindow> {
    String SetKey;
    Rewards Items;
};

struct AlbumCollectionCompletedWindowData : GameWindowData<WindowId::AlbumCollectionCompletedWindow> {
    Rewards Items;
};

// Introduces an album and hands over its first pack.
struct AlbumIntroWindowData : GameWindowData<WindowId::AlbumIntroWindow> {};

void AddAlbumCelebrations(ModuleManager& modules);

}
