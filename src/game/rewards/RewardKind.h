#pragma once

#include "app/audio/AudioHelper.h"
#include "engine/scene/SceneObject.h"
#include "framework/context/IContext.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player sees of a kind of items, and how it comes to the player. The table begins with what every game
// has; a feature adds the kinds that it brings when it is installed.
struct RewardKind {
    ItemType Type;

    // The text under a single one, and a better one for some. Without it the amount counts.
    const char* Name = nullptr;
    std::string (*OwnWords)(IContext& game, const Item& item) = nullptr;

    // Else it is "icon_money" and the like.
    std::string (*Picture)(IContext& game, const Item& item) = nullptr;

    // The more incomes of this kind it is worth, the larger is the heap in the picture.
    const Item& (*Income)() = nullptr;
    std::array<int64_t, 4> Heaps{};

    // What a tap on it tells.
    void (*Explain)(IContext& game, const Item& item, const Ref<SceneObject>& cell) = nullptr;

    // How the player gets it: it flies there, or it vanishes and this window opens.
    Ref<Transform> (*Counter)(IContext& game, const Item& item) = nullptr;
    AudioTrigger Flight{};
    AnyWindowData (*Window)(const Item& item) = nullptr;
    bool (*CanOpen)(IContext& game, const Item& item) = nullptr; // else it stays where it is

    static void BeginTable();
    static void Add(const RewardKind& kind);

    // None for what the player never gets to see.
    static const RewardKind* Of(const Item& item) { return Of(GetItemType(item)); }
    static const RewardKind* Of(ItemType type);

    std::string GetPicture(IContext& game, const Item& item) const;
    int32_t CountPictures(IContext& game, const ItemDefinition& item) const; // 1 to 5
    std::string GetWords(IContext& game, const ItemDefinition& item) const;
};

}
