/*
 * Teaches the reward system how to show booster items. `AddBoosterReward` registers the functions
 * above it as callbacks, and each of them looks up the item's definition with `FindBooster`. Where
 * there is none, they fall back on a general title, picture and target, or on empty words and
 * glow.
 */
#include "game/boosters/BoosterReward.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "game/items/BoosterKind.h"
#include "game/items/GameBoosterManager.h"
#include "game/lobby/BoosterPill.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/RewardKind.h"
#include "ui/core/GameTooltipsManager.h"

namespace Game {

namespace {

// Returns null for an item that stands for any booster.
const Poly<Profile::BoosterDefinitionDto>* FindBooster(IContext& game, const Item& item)
{
    // Works only for booster items, as the template is used without a check; the registration
    // under `ItemType::Booster` provides for that.
    return game.Get<GameBoosterManager>()->FindDefinition(item.As<BoosterItemTemplate>()->BoosterKey);
}

// Returns the factor and the time, such as "×2, 10m".
std::string WordsOfBooster(IContext& game, const Item& item)
{
    const auto* definition = FindBooster(game, item);
    if (!definition)
        return {};
    const BoosterKind& kind = BoosterKind::Of(*definition);
    // Made only to read its factor and sign; it is not given to the player.
    Poly<Booster> booster = kind.Make({}, **definition);
    std::string time = game.Get<TimeManager>()->Format((*definition)->Lifetime.TotalSeconds());
    // A factor of 0 has nothing to show, which leaves the time alone, such as "10m".
    return kind.Factor(*booster) == 0 ? time : SignOf(booster, **definition) + ", " + time;
}

void ExplainBooster(IContext& game, const Item& item, const Ref<SceneObject>& cell)
{
    const auto* booster = FindBooster(game, item);
    // Both are keys, which are translated below.
    const char* name = booster ? BoosterKind::Of(*booster).Title : "REWARD_BOOSTER";
    game.Get<GameTooltipsManager>()->ShowTooltip(
        {.Target = cell}, game.Get<LocalizationManager>()->Get(name));
}

std::string PictureOfBooster(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    return booster ? std::string((*booster)->RewardIconName) : "icon_booster";
}

std::string GlowOfBooster(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    return booster ? std::string((*booster)->RewardIconGlow) : "";
}

// Returns the bar that the booster speeds up, on which it will be seen.
Ref<Transform> FindBoostedBar(IContext& game, const Item& item)
{
    const auto* booster = FindBooster(game, item);
    const LobbyView& lobby = *game.Get<LobbyView>();
    for (const Ref<BoosterPillView>& place : lobby.Object()->FindAllBelow<BoosterPillView>(true)) {
        // The first pill of the same kind wins, and its parent is the target. An item without a
        // definition matches none and flies to the top centre of the lobby.
        if (booster && BoosterKind::Of(*booster).Record == place->kind)
            return place->Object()->Parent()->GetTransform();
    }
    return lobby.topCenter->GetTransform();
}

}

void AddBoosterReward()
{
    // No context is kept here, since each callback is handed one when it is called.
    RewardKind::Add({.Type = ItemType::Booster,
        .Name = "REWARD_BOOSTER",
        .OwnWords = WordsOfBooster,
        .Picture = PictureOfBooster,
        .Glow = GlowOfBooster,
        .Explain = ExplainBooster,
        .Counter = FindBoostedBar,
        .Flight = AudioTrigger::CheckpointEventFly});
}

}
