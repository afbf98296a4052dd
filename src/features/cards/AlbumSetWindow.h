#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The page of a set, from which tabs lead to the others.
struct AlbumSetWindowData : WindowData<"AlbumSetWindow"> {
    size_t Set = 0; // its place in the album
};
void AddAlbumSetWindow(ModuleManager& modules);

}
