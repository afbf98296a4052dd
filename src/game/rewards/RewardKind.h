#pragma once

#include "app/audio/AudioHelper.h"
#include "engine/scene/SceneObject.h"
#include "framework/context/IContext.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player sees of a kind of items, and how it comes to him. Each has a row in the table of the
// source, which a new kind completes.
struct RewardKind {
    ItemType Type;

    // --- How it looks

    const char* Name = nullptr; // the text for a single one; amounts have none
    std::string (*Picture)(
        IContext& game, const Item& item) = nullptr; // else it is "icon_money" and the like
    const Item& (*Income)() = nullptr;               // by which its worth is measured
    std::array<int64_t, 4> Heaps{};                  // so many incomes make a larger heap

    // What a tap on it tells, if anything.
    void (*Explain)(IContext& game, const Item& item, const Ref<SceneObject>& cell) = nullptr;

    // --- How the player gets it: it flies to its counter, or vanishes, and then a window opens it

    Ref<Transform> (*Counter)(IContext& game) = nullptr;
    AudioTrigger Sound{};
    AnyWindowData (*Window)(const Item& item) = nullptr;
};

// None for what the player never gets to see.
const RewardKind* FindRewardKind(ItemType type);

}
