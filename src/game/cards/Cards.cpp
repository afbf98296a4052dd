/*
 * Sets up the card feature in a game's context: the cards manager first, then the card views, then
 * the windows, popups and celebrations, whose Add functions are called in turn with that context's
 * ModuleManager.
 */
#include "game/cards/Cards.h"

#include "game/cards/AlbumCelebrations.h"
#include "game/cards/AlbumOpenPackWindow.h"
#include "game/cards/AlbumPopups.h"
#include "game/cards/AlbumSetWindow.h"
#include "game/cards/AlbumWindow.h"
#include "game/cards/CardView.h"
#include "game/cards/GameCardsManager.h"
#include "game/cards/InfoCardsChancesPopup.h"
#include "game/cards/SafePopup.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallCards(IContext& game)
{
    game.Install<GameCardsManager>();
    AddCardViews(Views::Get());
    for (auto add : {AddAlbumCelebrations, AddAlbumOpenPackWindow, AddAlbumPopups, AddAlbumSetWindow,
             AddAlbumWindow, AddInfoCardsChancesPopup, AddSafePopup})
        add(*game.Get<ModuleManager>());
}

}
