#include "features/cards/Cards.h"

#include "app/kit/FeatureManager.h"
#include "features/cards/AlbumCelebrations.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/AlbumSetWindow.h"
#include "features/cards/AlbumWindow.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/InfoCardsChancesPopup.h"
#include "features/cards/PackReward.h"
#include "features/cards/SafePopup.h"
#include "game/lobby/BoosterPill.h"
#include "game/lobby/LobbyMenus.h"
#include "game/queue/Aggregators.h"
#include "game/queue/PresentsAggregator.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class AlbumIntroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        bool hasAlbum = _features->IsFeatureAvailable(FeatureType::Collections) == FeatureStatus::Available;
        if (hasAlbum && !_cards->IsIntroCompleted())
            AddWindow(AlbumIntroWindowData{}).AutoStart = true;
    }

    Inject<FeatureManager> _features{this};
    Inject<GameCardsManager> _cards{this};
};

}

void InstallCards(IContext& game)
{
    game.Install<GameCardsManager>();
    InstallCardAnalytics(game);
    InstallCardTutorial(game);
    AddPackReward();
    AddCardViews(Views::Get());
    for (auto add : {AddAlbumCelebrations, AddAlbumOpenPackWindow, AddAlbumPopups, AddAlbumSetWindow,
             AddAlbumWindow, AddInfoCardsChancesPopup, AddSafePopup})
        add(*game.Get<ModuleManager>());
    auto& menus = *game.Get<LobbyMenus>();
    menus.Add(LobbyMenuButton{.Place = 30,
        .Picture = "icon_album",
        .Caption = "LOBBY_COLLECTIONS",
        .Click = "LobbyCollections",
        .Window = AlbumWindowData::Id(),
        .News = BubbleNotificationType::CardSafe,
        .Feature = FeatureType::Collections,
        .Link = UILinkKey::GameMenu_CollectionsButton,
        .BuildMore = [](Build& b) { PutBooster<CardPackBooster>(b, Placement::Top(-56).Moved(4, 0)); }});
    menus.Add(
        LobbyMenuEntry{30, "icon_album", "MENU_COLLECTION", AlbumWindowData::Id(), FeatureType::Collections});
    auto& aggregators = *game.Get<Aggregators>();
    aggregators.Add<AlbumIntroAggregator>(AlbumIntroWindowData::Id());
    aggregators.Add<PresentsAggregator<ItemType::CardPack>>(AlbumOpenPackWindowData::Id());
}

}
