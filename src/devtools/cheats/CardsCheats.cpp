/*
 * Gives developers the windows of the card album with sample contents, and buttons that open card
 * packs. `Initialize` hands over functions that build a window's data, so they read the card
 * config when they run. `GetRows` makes the buttons, and those for numbered packs lead to
 * `OpenPack`, which puts a pack into the inventory before it shows it.
 */
#include "devtools/cheats/Cheats.h"
#include "features/cards/AlbumCelebrations.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/InfoCardsChancesPopup.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/items/InventoryManager.h"

namespace Game {

namespace {

class CardsCheats : public Cheats {
    void Initialize() override;
    std::vector<Cheat> GetRows() override;

    void OpenPack(size_t index);

    // Static, so the functions below that capture nothing can use it.
    static inline const CardPackItemTemplate _pack{.PackRootKey = "season_common"};

    Inject<GameCardsManager> _cards{this};
    Inject<InventoryManager> _inventory{this};
};

void CardsCheats::Initialize()
{
    Cheats::Initialize();
    AddWindow([this] {
        return OfFirst(_cards->Config().Cards.Sets, [this](const auto& set) {
            return AlbumSetCompletedWindowData{.SetKey = set.SetKey, .Items = Prizes()};
        });
    });
    AddWindow([this] {
        const Profile::CardSetsDto& album = _cards->Config().Cards;
        return AlbumCollectionCompletedWindowData{.Name = album.Name, .Icon = album.Icon, .Items = Prizes()};
    });
    AddWindow([this] {
        const Profile::CardSetsDto& album = _cards->Config().Cards;
        // Without any sets the pointer is null, and `Sets[0]` isn't touched. The 0 given to
        // `ColorOfSet` means this same set.
        const Profile::CardSetDto& set = OrEmpty(album.Sets.empty() ? nullptr : &album.Sets[0]);
        return OfFirst(set.Cards, [&](const auto& card) {
            return AlbumDetailCardPopupData{.Card = card, .CardColor = ColorOfSet(album, 0)};
        });
    });
    AddWindow([] { return AlbumOpenPackWindowData{.Pack = _pack, .IsCheatPack = true}; });
    AddWindow([] { return InfoCardsChancesPopupData{.Pack = _pack}; });
}

std::vector<Cheat> CardsCheats::GetRows()
{
    // This button only opens the window, marked as a cheat pack. Nothing is added to the
    // inventory, unlike in `OpenPack`.
    std::vector<Cheat> rows{
        {CheatCategory::Common, CheatPlace::Online, "Full cards pack", CheatButton{[this] {
             _panel->Close();
             _windows->Open(AlbumOpenPackWindowData{.Pack = _pack, .IsCheatPack = true});
         }}}};
    // There are five rows however many packs the config has. Each button copies its own `i`, which
    // is gone by the time it is pressed.
    for (size_t i = 0; i < 5; ++i)
        rows.push_back({CheatCategory::Packs, CheatPlace::Offline, fmt::format("Add pack_{}", i + 1),
            CheatButton{[=, this] { OpenPack(i); }}});
    return rows;
}

void CardsCheats::OpenPack(size_t index)
{
    const auto& packs = _cards->Config().CardPacks;
    // With three packs, "Add pack_4" arrives as index 3 and ends here with a warning, and the
    // panel stays open.
    if (index >= packs.size())
        return Log::Warning(LogChannel::Game, "Can't find pack with index {}", index);
    Item pack = CardPackItemTemplate{.PackRootKey = packs[index].RootKey};
    _inventory->AddItem(pack, 1);
    _panel->Close();
    _windows->Open(AlbumOpenPackWindowData{.Pack = pack});
}

}

void InstallCardsCheats(IContext& game)
{
    game.Install<CardsCheats>();
}

}
