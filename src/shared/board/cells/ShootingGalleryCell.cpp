/*
 * Plays a whole round of the shooting gallery in one move. GetTargets lays out the targets, then
 * ProcessMove fires until the bullets or the targets run out, with Shoot choosing what each shot
 * hits. The hits are listed one by one for display, while their rewards are gathered and paid as
 * one sum at the end.
 */
#include "shared/board/cells/ShootingGalleryCell.h"

#include "base/Find.h"
#include "shared/WeightedDraw.h"

namespace Shared::Board {

using Target = const ShootingGalleryItemCellDto*;

// An item with an ItemsCount of 3 stands in the list three times, so it weighs three times as much
// until copies are hit. The pointers lead into cell.Items, which must outlive the list.
static std::vector<Target> GetTargets(const ShootingGalleryCellDto& cell)
{
    std::vector<Target> targets;
    for (const ShootingGalleryItemCellDto& item : cell.Items)
        targets.insert(targets.end(), std::max(item.ItemsCount, 0), &item);
    return targets;
}

// `script` names the target, or none.
static Target* Shoot(BoardGame& game, std::vector<Target>& targets, const String* script, bool& predefined)
{
    // A scripted target that was never there, or whose copies are all gone, leaves the shot to the
    // weights.
    if (Target* target = script ? FindBy(targets, &ShootingGalleryItemCellDto::Key, *script) : nullptr) {
        predefined = true;
        return target;
    }

    auto draw = DrawByWeight(
        game.Random, targets, [](Target target) { return target->Probability; }, WeightSum::MustFit);
    if (draw.entry)
        return draw.entry;
    game.LogError("{0}, can't target for value {1}", "Shared.Board.ShootingGalleryCellStrategy", draw.value);
    // There is a first target to fall back on because the caller stops when the list is empty.
    return targets.data();
}

// Each hit takes its target away and may win more bullets.
OutputList ProcessMove(BoardGame& game, const ShootingGalleryCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    ShootingGalleryOutput output(move.Cell);
    output.InitialBullets = cell.InitialBullets;
    output.MoveSpeed = cell.MoveSpeed;
    output.Icons = cell.Icons;

    const List<String>* script = game.NextPredefined(
        &GamePredefinedDto::ShootingGalleryResult, &GamePredefinedState::ShootingGalleryCount);
    std::vector<Target> targets = GetTargets(cell);
    ItemDefinitionList rewards;
    int32_t shots = 0;
    // The step takes off the bullet just fired after its winnings were added: from 3 bullets, a
    // hit that wins 2 leaves 4. The round still ends, as every shot removes a target.
    for (int32_t bullets = cell.InitialBullets; bullets > 0 && !targets.empty(); --bullets, ++shots) {
        const String* key = script && shots < script->Count() ? &(*script)[shots] : nullptr;
        Target* hit = Shoot(game, targets, key, output.Predefined);
        // `hit` points into the vector and is no good after the erase, so the pointer it holds is
        // copied first.
        Target target = *hit;
        // The position comes from the distance to the start of the vector, which is why Shoot must
        // return a pointer into `targets` itself.
        targets.erase(targets.begin() + (hit - targets.data()));

        ShootingGalleryResult& result = output.Results.emplace_back();
        result.Key = target->Key;
        // A negative value counts as none, so a hit can't take bullets away.
        result.Bullets = std::max(target->Bullets, 0);
        bullets += result.Bullets;
        if (target->IncomeMultiplier != 0)
            result.Rewards = game.GetBoostedIncomeItems(target->IncomeMultiplier * move.Multiplier);
        rewards.Append(result.Rewards);
    }

    // The rules are applied once to the whole round and not per hit. The rewards in Results are
    // therefore those before GetPayout.
    auto ruleItems =
        GetRuleItems<CellIncomeRuleDto>(game.CellRules, CellType::ShootingGallery, cell.Key, move.Multiplier);
    return {std::move(output), ShootingGalleryTargetsOutput(move.Cell, shots),
        CellItemsOutput(move.Cell, game.GetPayout(std::move(rewards), ruleItems))};
}

std::string ShootingGalleryOutput::ToString() const
{
    std::string results;
    for (const ShootingGalleryResult& result : Results)
        results += Format("{0} {1}, bullets: {2}, ", result.Key, Joined(result.Rewards), result.Bullets);
    return Format("{0} {1} {2} {3} {4} results: {5}", ClassName(), Cell, Predefined, InitialBullets,
        MoveSpeed, results);
}

std::vector<BoardEventData> ShootingGalleryOutput::GetEventData() const
{
    std::vector<BoardEventData> events{{GameActionType::CellShootingGallery}};
    int32_t bullets = 0;
    for (const ShootingGalleryResult& result : Results)
        bullets += result.Bullets;
    // Extra bullets are reported as one sum, and not at all when no hit won some.
    if (bullets > 0)
        events.push_back({GameActionType::ShootingGalleryExtraBullet, bullets});
    return events;
}

std::string ShootingGalleryTargetsOutput::ToString() const
{
    return Format("{0} {1} {2}", ClassName(), Cell, TargetHits);
}

std::vector<BoardEventData> ShootingGalleryTargetsOutput::GetEventData() const
{
    return {{GameActionType::ShootingGalleryHits, TargetHits}};
}

}
