#include "game/rewards/RewardKind.h"

#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "clients/profile/SettingsScopes.h"
#include "game/boosters/BoosterKind.h"
#include "game/boosters/BoosterPill.h"
#include "game/boosters/GameBoosterManager.h"
#include "game/cards/AlbumOpenPackWindow.h"
#include "game/cards/GameCardsManager.h"
#include "game/cards/InfoCardsChancesPopup.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// Windows that cover the lobby have counters of their own.
Ref<Transform> FindCounter(IContext& game, UILinkKey inWindow, const Component& inLobby)
{
    auto counter = game.Get<UILinkStorageManager>()->GetComponent(inWindow);
    return counter && counter->IsActiveAndEnabled() ? counter->GetTransform() : inLobby.GetTransform();
}

Ref<Transform> FindMoneyCounter(IContext& game, const Item&)
{
    return FindCounter(game, UILinkKey::ShopHudMoneyIcon, *game.Get<LobbyView>()->gameHud->money->icon);
}

Ref<Transform> FindDiceCounter(IContext& game, const Item&)
{
    return FindCounter(game, UILinkKey::ShopHudDiceIcon, *game.Get<LobbyView>()->playButton->button);
}

std::string PictureOfResource(IContext& game, const Item& item)
{
    return game.Get<GameEventsManager>()->GetEventResourceIcon(
        item.As<EventResourceItemTemplate>()->ResourceKey);
}

// In the event's own window, or else on the way there.
Ref<Transform> FindTokenCounter(IContext& game, const Item&)
{
    for (UILinkKey key : {UILinkKey::ThimblesEvent_Tokens, UILinkKey::ThimblesEvent_Button}) {
        if (auto counter = game.Get<UILinkStorageManager>()->GetComponent(key))
            return counter->GetTransform();
    }
    return nullptr;
}

// None for some booster or other.
const Poly<Profile::BoosterDefinitionDto>* FindBooster(IContext& game, const Item& item)
{
    return game.Get<GameBoosterManager>()->FindDefinition(item.As<BoosterItemTemplate>()->BoosterKey);
}

std::string TimeOfBooster(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    return booster ? game.Get<TimeManager>()->Format((*booster)->Lifetime.TotalSeconds()) : "";
}

void ExplainBooster(IContext& game, const Item& item, const Ref<SceneObject>& cell)
{
    const auto* booster = FindBooster(game, item);
    const char* name = booster ? BoosterKind::Of(*booster).Title : "REWARD_BOOSTER";
    game.Get<GameTooltipsManager>()->ShowTooltip(
        {.Target = cell}, game.Get<LocalizationManager>()->Get(name));
}

std::string PictureOfBooster(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    return booster ? std::string((*booster)->RewardIconName) : "icon_booster";
}

// The bar on which it will sit.
Ref<Transform> FindBoostedBar(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    const LobbyView& lobby = *game.Get<LobbyView>();
    for (const Ref<BoosterPillView>& place : lobby.Object()->FindAllBelow<BoosterPillView>(true)) {
        if (booster && BoosterKind::Of(*booster).Record == place->kind)
            return place->Object()->Parent()->GetTransform();
    }
    return lobby.topCenter->GetTransform();
}

std::string PictureOfPack(IContext& game, const Item& item)
{
    const auto& packs = game.Get<GameSettingsManager>()->Get<Profile::CardPackScopeDto>().Items;
    const auto* pack =
        FindBy(packs, &Profile::CardPackDto::RootKey, item.As<CardPackItemTemplate>()->PackRootKey);
    return "collection_pack_" + ToLower(NameOf(pack ? pack->Type : Profile::CardPackType::Common));
}

std::string PictureOfChest(IContext& game, const Item& item)
{
    const Profile::ChestDto* chest = game.Get<GameChestManager>()->FindChest(item);
    return chest ? std::string(chest->Icon) : "icon_chest";
}

void ExplainChest(IContext& game, const Item& item, const Ref<SceneObject>& cell)
{
    if (auto tooltip = game.Get<GameTooltipsManager>()->ShowTooltip<RewardsTooltipView>({.Target = cell}))
        tooltip->SetItems(game.Get<GameChestManager>()->Preview({{item, 1}}));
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

AnyWindowData OpenChest(const Item& item)
{
    return OpenChestRewardWindowData{.Chest = item};
}

bool CanOpenChest(IContext& game, const Item& item)
{
    return game.Get<GameChestManager>()->FindChest(item) != nullptr;
}

const RewardKind kinds[] = {
    {.Type = ItemType::Money,
        .Income = IncomeItem,
        .Heaps = {50, 200, 500, 1000},
        .Counter = FindMoneyCounter,
        .Flight = AudioTrigger::MoneyAdded},
    {.Type = ItemType::Dice,
        .Income = DiceIncomeItem,
        .Heaps = {10, 100, 400, 800},
        .Counter = FindDiceCounter,
        .Flight = AudioTrigger::DiceAdded},
    {.Type = ItemType::EventResource,
        .Picture = PictureOfResource,
        .Counter = FindTokenCounter,
        .Flight = AudioTrigger::CheckpointEventFly},
    {.Type = ItemType::Booster,
        .Name = "REWARD_BOOSTER",
        .OwnWords = TimeOfBooster,
        .Picture = PictureOfBooster,
        .Explain = ExplainBooster,
        .Counter = FindBoostedBar,
        .Flight = AudioTrigger::CheckpointEventFly},
    {.Type = ItemType::CardPack,
        .Name = "REWARD_CARD_PACK",
        .Picture = PictureOfPack,
        .Explain = ExplainPack,
        .Window = OpenPack,
        .CanOpen = CanOpenPack},
    {.Type = ItemType::Chest,
        .Name = "REWARD_CHEST",
        .Picture = PictureOfChest,
        .Explain = ExplainChest,
        .Window = OpenChest,
        .CanOpen = CanOpenChest},
    {.Type = ItemType::Empty, .Name = "REWARD_SURPRISE"}, // nobody knows yet what it will be
};

}

const RewardKind* RewardKind::Of(ItemType type)
{
    auto kind = std::ranges::find(kinds, type, &RewardKind::Type);
    return kind == std::end(kinds) ? nullptr : kind;
}

std::string RewardKind::GetPicture(IContext& game, const Item& item) const
{
    return Picture ? Picture(game, item) : ItemsHelper::PictureOf(Type);
}

int32_t RewardKind::CountPictures(IContext& game, const ItemDefinition& item) const
{
    if (!Income)
        return int32_t(std::clamp<int64_t>(item.Amount, 1, 3));
    auto income = game.Get<GameItemsManager>()->Convert({{Income(), 1}});
    int64_t worth = income.empty() ? 0 : item.Amount / std::max<int64_t>(income[0].Amount, 1);
    return 1 + int32_t(std::ranges::upper_bound(Heaps, worth) - Heaps.begin());
}

std::string RewardKind::GetWords(IContext& game, const ItemDefinition& item) const
{
    if (!Name)
        return PriceFormat::Format(item.Amount, 5);
    if (item.Amount > 1)
        return Format("×{0}", item.Amount);
    std::string words = OwnWords ? OwnWords(game, item.Template) : "";
    return words.empty() ? game.Get<LocalizationManager>()->Get(Name) : words;
}

}
