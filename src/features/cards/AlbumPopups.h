/*
 * Declares what an opener hands to the album's two popups, and the function that registers them.
 */
#pragma once

#include "base/Color.h"
#include "shared/profile/CardSettings.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Explains the album.
struct AlbumInfoPopupData : WindowData<"AlbumInfoPopup"> {};

// Shows one card, large.
struct AlbumDetailCardPopupData : WindowData<"AlbumCardDetailPopup"> {
    Profile::CardItemDto Card;
    Color CardColor;
};
void AddAlbumPopups(ModuleManager& modules);

}
