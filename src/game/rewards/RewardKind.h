#pragma once

#include "app/audio/AudioHelper.h"
#include "engine/scene/SceneObject.h"
#include "framework/context/IContext.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

struct Reward;

// What lies in a pack: so many things, and the more stars the better.
struct PackContent {
    int32_t Stars = 0;
    int32_t Count = 0;

    std::string WriteStars() const;
    std::string WriteCount() const;
};

// What the player sees of a kind of items, and how it comes to the player. The table begins with what every
// game has; a feature adds the kinds that it brings when it is installed.
struct RewardKind {
    ItemType Type;

    // The key of the text under a single item, and a function that knows a better text for some items.
    // Without a name the cell shows the amount.
    const char* Name = nullptr;
    std::string (*OwnWords)(IContext& game, const Item& item) = nullptr;
    const char* Sign = ""; // of items without a name, for lines of text

    // Without this function the picture is "icon_money" and the like.
    std::string (*Picture)(IContext& game, const Item& item) = nullptr;

    // Names the rarity of items that differ in worth, such as "Legendary". Empty if nobody knows it.
    std::string (*Rarity)(IContext& game, const Item& item) = nullptr;

    // What is in a pack, for cells that have room to tell it. Nothing where nobody knows the pack.
    PackContent (*Content)(IContext& game, const Item& item) = nullptr;

    // The picture that shines behind it, or an empty name.
    std::string (*Glow)(IContext& game, const Item& item) = nullptr;

    // The heap in the picture grows when the amount is worth so many of these incomes.
    const Item& (*Income)() = nullptr;
    std::array<int64_t, 4> Heaps{};

    // Opens a tooltip when the player taps the cell.
    void (*Explain)(IContext& game, const Item& item, const Ref<SceneObject>& cell) = nullptr;

    // How the player gets it: it flies to a counter, or it vanishes and a window opens.
    Ref<Transform> (*Counter)(IContext& game, const Item& item) = nullptr;
    AudioTrigger Flight{};
    AnyWindowData (*Window)(const Item& item) = nullptr;
    // While it is false, the item stays in the inventory.
    bool (*CanOpen)(IContext& game, const Item& item) = nullptr;

    static void BeginTable();
    static void Add(const RewardKind& kind);

    // None for items that the player never gets to see.
    static const RewardKind* Of(const Item& item) { return Of(GetItemType(item)); }
    static const RewardKind* Of(ItemType type);
    // Whether there is a cell for any of them.
    static bool CanShow(const std::vector<Reward>& rewards);

    static std::string GetRarity(IContext& game, const Item& item); // empty for most kinds
    std::string GetPicture(IContext& game, const Item& item) const;
    int32_t CountPictures(IContext& game, const ItemDefinition& item) const; // 1 to 5
    std::string GetWords(IContext& game, const ItemDefinition& item) const;

    static std::string Describe(IContext& game, const ItemDefinitionList& items); // "🎲 200, Card pack ×2"
};

}
