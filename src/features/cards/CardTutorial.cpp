/*
 * Leads the player from the first opened pack to the album in two saved steps. The first waits
 * until the pack window has closed and then for a tap on the city window's close button; the
 * second waits for a tap on the collections button and opens the popup that explains the album.
 * Both run in order inside one routine, which reports its way as it goes.
 */
#include "base/Waits.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/Cards.h"
#include "features/tutorial/Tutorial.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/GameStateManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// Shows the way to the album after the first cards.
class CollectionTutorial : public Tutorial {
    Routine Run() override;
};

Routine CollectionTutorial::Run()
{
    // A run that finds the first step saved goes straight to the menu button.
    if (Progress() < 1) {
        if (_states->Current() == GameState::City) {
            Report(0, "Collection_started");
            co_await Closed(AlbumOpenPackWindowData::Id());
            Report(2, "Collection_cards");
            co_await Seconds(1);
            Report(6, "Collection_close");
            co_await Tap(UILinkKey::CityWindow_CloseButton);
            Report(8, "Collection_close_ckicked");
        }
        // Saved outside the city as well, where there is no city window to close and the step is
        // passed over.
        Save(1);
    }
    co_await Idle();
    Report(9, "Collection_tab");
    Say("TUTORIAL_COLLECTION");
    co_await Tap(UILinkKey::GameMenu_CollectionsButton);
    Report(10, "Collection_clicked");
    co_await Seconds(0.6);
    Save(2);
    AlbumInfoPopupData info;
    info.AutoShow = true;
    _windows->Open(info);
}

}

void InstallCardTutorial(IContext& game)
{
    if (auto* tutorials = game.Get<TutorialManager>())
        tutorials->Add({TutorialType::Collection, 2, Tell<CollectionTutorial>,
            {AlbumOpenPackWindowData::Id(), GameState::Idle}, FeatureType::Collections});
}

}
