#pragma once

#include "base/Color.h"
#include "shared/profile/CardSettings.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the album is for.
struct AlbumInfoPopupData : WindowData<WindowId::AlbumInfoPopup> {};

// A card on its own.
struct AlbumDetailCardPopupData : WindowData<WindowId::AlbumCardDetailPopup> {
    Profile::CardItemDto Card;
    Color CardColor;
};
void AddAlbumPopups(ModuleManager& modules);

}
