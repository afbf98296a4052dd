/*
 * Keeps a table with a row for each kind of item and answers from it how an item looks, how it
 * reads and how it reaches the player. A row is data plus function pointers; where a pointer is
 * null, the methods fall back to a default. `BeginTable` replaces the whole table, so it has to
 * run before any `Add`. The static methods start with a lookup by `Of` and pass over items without
 * a row.
 */
#include "game/rewards/RewardKind.h"

#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/UILinkStorageManager.h"

namespace Game {

namespace {

// Windows that cover the lobby have counters of their own.
Ref<Transform> FindCounter(IContext& game, UILinkKey inWindow, const Component& inLobby)
{
    // The window's counter wins only while it is active and enabled; a closed or hidden window
    // leaves the flight to the lobby's counter.
    auto counter = game.Get<UILinkStorageManager>()->GetComponent(inWindow);
    return counter && counter->IsActiveAndEnabled() ? counter->GetTransform() : inLobby.GetTransform();
}

Ref<Transform> FindMoneyCounter(IContext& game, const Item&)
{
    // The lobby's money panel has to be registered whenever this runs, even if the shop's counter
    // is returned, because its icon is read first.
    auto money = game.Get<UILinkStorageManager>()->GetComponent<Counter>(UILinkKey::GameHud_MoneyPanel);
    return FindCounter(game, UILinkKey::ShopHudMoneyIcon, *money->icon);
}

Ref<Transform> FindDiceCounter(IContext& game, const Item&)
{
    auto roll = game.Get<UILinkStorageManager>()->GetComponent(UILinkKey::Board_PlayButton);
    return FindCounter(game, UILinkKey::ShopHudDiceIcon, *roll);
}

std::string PictureOfResource(IContext& game, const Item& item)
{
    return game.Get<GameEventsManager>()->GetEventResourceIcon(
        item.As<EventResourceItemTemplate>()->ResourceKey);
}

// Returns the event's counter in its own window, or else its button on the board.
Ref<Transform> FindTokenCounter(IContext& game, const Item&)
{
    for (UILinkKey key : {UILinkKey::ThimblesEvent_Tokens, UILinkKey::ThimblesEvent_Button}) {
        // Being registered is enough here; unlike `FindCounter`, this doesn't ask whether the
        // component is active.
        if (auto counter = game.Get<UILinkStorageManager>()->GetComponent(key))
            return counter->GetTransform();
    }
    // With neither of them registered there is no target, so whoever starts the flight has to
    // expect null.
    return nullptr;
}

std::string PictureOfChest(IContext& game, const Item& item)
{
    const Profile::ChestDto* chest = game.Get<GameChestManager>()->FindChest(item);
    // A chest that the manager doesn't find still gets a picture, while `CanOpenChest` answers
    // false for it.
    return chest ? std::string(chest->Icon) : "icon_chest";
}

void ExplainChest(IContext& game, const Item& item, const Ref<SceneObject>& cell)
{
    // Serves two rows of the table. A client chest carries its items, which are listed; for
    // another chest the pointer is null, and the chest itself goes in as one reward. `SetItems`
    // previews either list.
    const auto* ready = item.As<ClientChestItemTemplate>(); // nothing is left to be drawn
    if (auto tooltip = game.Get<GameTooltipsManager>()->ShowTooltip<RewardsTooltipView>({.Target = cell}))
        tooltip->SetItems(ready ? ready->Items : Rewards{{.Item = {item, 1}}});
}

AnyWindowData OpenChest(const Item& item)
{
    return OpenChestRewardWindowData{.Chest = item};
}

std::string PictureOfClientChest(IContext&, const Item& item)
{
    return std::string(item.As<ClientChestItemTemplate>()->ChestIconName);
}

AnyWindowData OpenClientChest(const Item& item)
{
    const auto* chest = item.As<ClientChestItemTemplate>();
    // Passes the items themselves, where `OpenChest` passes the chest.
    return OpenChestRewardWindowData{.Items = chest->Items, .Animation = chest->ChestAnimationName};
}

bool CanOpenChest(IContext& game, const Item& item)
{
    return game.Get<GameChestManager>()->FindChest(item) != nullptr;
}

// `Of` returns pointers into this vector. `Add` and `BeginTable` can move or replace the rows, so
// use such a pointer at once and don't keep it.
std::vector<RewardKind> kinds;

}

std::string PackContent::WriteStars() const
{
    std::string stars;
    for (int32_t i = 0; i < Stars; ++i)
        stars += "🌟";
    return stars;
}

std::string PackContent::WriteCount() const
{
    // Zero gives an empty text, as it does in `WriteStars`, so a `PackContent` with its default
    // values writes nothing.
    return Count > 0 ? Format("{0}🃏", Count) : "";
}

void RewardKind::BeginTable()
{
    // `Heaps` must rise from left to right, because `CountPictures` does a binary search in them.
    // A row without a `Name` needs a `Sign`, or `Describe` has only the amount to show.
    kinds = {
        {.Type = ItemType::Money,
            .Sign = "💵",
            .Income = IncomeItem,
            .Heaps = {50, 200, 500, 1000},
            .Counter = FindMoneyCounter,
            .Flight = AudioTrigger::MoneyAdded},
        {.Type = ItemType::Dice,
            .Sign = "🎲",
            .Income = DiceIncomeItem,
            .Heaps = {10, 100, 400, 800},
            .Counter = FindDiceCounter,
            .Flight = AudioTrigger::DiceAdded},
        {.Type = ItemType::EventResource,
            .Sign = "🪙",
            .Picture = PictureOfResource,
            .Counter = FindTokenCounter,
            .Flight = AudioTrigger::EventTokensAdded},
        {.Type = ItemType::Chest,
            .Name = "REWARD_CHEST",
            .Picture = PictureOfChest,
            .Explain = ExplainChest,
            .Window = OpenChest,
            .CanOpen = CanOpenChest},
        {.Type = ItemType::Client,
            .Name = "REWARD_CHEST",
            .Picture = PictureOfClientChest,
            .Explain = ExplainChest,
            .Window = OpenClientChest},
        {.Type = ItemType::Empty, .Name = "REWARD_SURPRISE"}, // nobody knows yet what it will be
    };
}

void RewardKind::Add(const RewardKind& kind)
{
    // Appended without a search for an earlier row of that type, so callers have to keep the types
    // distinct.
    kinds.push_back(kind);
}

const RewardKind* RewardKind::Of(ItemType type)
{
    return FindBy(kinds, &RewardKind::Type, type);
}

bool RewardKind::CanShow(const Rewards& rewards)
{
    // One item with a row is enough; an empty list gives false.
    return std::ranges::any_of(rewards, [](const Reward& reward) { return Of(reward.Item.Template); });
}

std::string RewardKind::GetRarity(IContext& game, const Item& item)
{
    const RewardKind* kind = Of(item);
    return kind && kind->Rarity ? kind->Rarity(game, item) : "";
}

std::string RewardKind::GetPicture(IContext& game, const Item& item) const
{
    return Picture ? Picture(game, item) : ItemsHelper::PictureOf(Type);
}

int32_t RewardKind::CountPictures(IContext& game, const ItemDefinition& item) const
{
    // Without an income to compare with, the amount itself counts, within limits: 0 gives 1
    // picture, 2 give 2, and 7 give 3.
    if (!Income)
        return int32_t(std::clamp<int64_t>(item.Amount, 1, 3));
    auto income = game.Get<GameItemsManager>()->Convert({{Income(), 1}});
    // How many incomes the amount is worth, rounded down. The divisor is at least 1, so an income
    // of 0 can't divide by zero, and an empty conversion counts as worth 0.
    int64_t worth = income.empty() ? 0 : item.Amount / std::max<int64_t>(income[0].Amount, 1);
    // Counts the heaps that the worth has reached. With 50, 200, 500 and 1000, a worth of 49 gives
    // 1 picture, 50 gives 2 and 1000 gives 5.
    return 1 + int32_t(std::ranges::upper_bound(Heaps, worth) - Heaps.begin());
}

std::string RewardKind::GetWords(IContext& game, const ItemDefinition& item) const
{
    // The amount is the text of a kind without a name. With a name, 3 items read "×3", and only a
    // single one gets words: its own unless they are empty, else the text of `Name`.
    if (!Name)
        return PriceFormat::Format(item.Amount, 5);
    if (item.Amount > 1)
        return Format("×{0}", item.Amount);
    std::string words = OwnWords ? OwnWords(game, item.Template) : "";
    return words.empty() ? game.Get<LocalizationManager>()->Get(Name) : words;
}

std::string RewardKind::Describe(IContext& game, const ItemDefinitionList& items)
{
    std::string text;
    for (const ItemDefinition& item : items) {
        const RewardKind* kind = Of(item.Template);
        if (!kind)
            continue;
        // Decided after unknown kinds are skipped, so they leave no stray comma.
        text += text.empty() ? "" : ", ";
        // Asking for an amount of 1 yields the name even when there are more; the real amount
        // follows below. Two packs become the name and "×2", a single one just the name, and 200
        // dice the sign and "200".
        text += kind->Name ? kind->GetWords(game, {item.Template, 1}) : kind->Sign;
        if (!kind->Name || item.Amount > 1)
            text += "\u00A0" + kind->GetWords(game, item); // on the same line
    }
    return text;
}

}
