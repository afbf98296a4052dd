#pragma once

#include "base/Color.h"
#include "shared/profile/CardSettings.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Explains the album.
struct AlbumInfoPopupData : WindowData<WindowId::AlbumInfoPopup> {};

// Shows one card, large.
struct AlbumDetailCardPopupData : WindowData<WindowId::AlbumCardDetailPopup> {
    Profile::CardItemDto Card;
    Color CardColor;
};
void AddAlbumPopups(ModuleManager& modules);

}
