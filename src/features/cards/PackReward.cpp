/*
 * Teaches the reward system about card packs by registering one entry of callbacks, so that code
 * which knows a reward just as an item can name, draw, explain and open it. Name and picture
 * depend on the type found in the pack settings, while rarity and content come from the pack that
 * GameCardsManager finds. Each path has its own answer for a pack that isn't there.
 */
#include "features/cards/PackReward.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "clients/profile/SettingsScopes.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/InfoCardsChancesPopup.h"
#include "game/rewards/RewardKind.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

std::string TypeOfPack(IContext& game, const Item& item)
{
    const auto& packs = game.Get<GameSettingsManager>()->Get<Profile::CardPackScopeDto>().Items;
    const auto* pack =
        FindBy(packs, &Profile::CardPackDto::RootKey, item.As<CardPackItemTemplate>()->PackRootKey);
    // A pack whose root key isn't in the settings counts as Common, so its name and picture can
    // still be built.
    return NameOf(pack ? pack->Type : Profile::CardPackType::Common);
}

std::string NameOfPack(IContext& game, const Item& item)
{
    return game.Get<LocalizationManager>()->Get("REWARD_CARD_PACK_" + TypeOfPack(game, item));
}

std::string PictureOfPack(IContext& game, const Item& item)
{
    return "collection_pack_" + ToLower(TypeOfPack(game, item));
}

std::string RarityOfPack(IContext& game, const Item& item)
{
    const Profile::CardPackDto& pack = game.Get<GameCardsManager>()->FindPack(item);
    // An empty Key stands for no pack, which gets no rarity at all instead of passing as Common.
    return pack.Key.empty() ? "" : std::string(NameOf(pack.Type));
}

PackContent ContentOfPack(IContext& game, const Item& item)
{
    const Profile::CardPackDto& pack = game.Get<GameCardsManager>()->FindPack(item);
    // The stars are the number of the type in its enum, so the order of CardPackType matters here.
    // Slots of 3 and 1 cards make a Count of 4.
    PackContent content{.Stars = pack.Key.empty() ? 0 : int32_t(pack.Type)};
    for (const Profile::CardPackItemDto& slot : pack.Cards)
        content.Count += slot.Count;
    return content;
}

void ExplainPack(IContext& game, const Item& item, const Ref<SceneObject>&)
{
    game.Get<WindowsManager>()->Open(InfoCardsChancesPopupData{.Pack = item});
}

AnyWindowData OpenPack(const Item& item)
{
    return AlbumOpenPackWindowData{.Pack = item};
}

bool CanOpenPack(IContext& game, const Item& item)
{
    return game.Get<GameCardsManager>()->CanOpen(item);
}

}

void AddPackReward()
{
    RewardKind::Add({.Type = ItemType::CardPack,
        .Name = "REWARD_CARD_PACK",
        .OwnWords = NameOfPack,
        .Picture = PictureOfPack,
        .Rarity = RarityOfPack,
        .Content = ContentOfPack,
        .Explain = ExplainPack,
        .Window = OpenPack,
        .CanOpen = CanOpenPack});
}

}
