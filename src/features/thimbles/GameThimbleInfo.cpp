/*
 * Works out what a play costs, which bets the player can afford and how a floor's prize is shown,
 * from the rules, the UI data and the balance that the struct carries.
 */
#include "features/thimbles/GameThimbleInfo.h"

#include "base/Find.h"
#include "game/OrEmpty.h"

namespace Game {

using namespace Profile;

const ThimbleEventStageDto& GameThimbleInfo::GetFloor(int32_t index) const
{
    return OrEmpty(FindBy(SegmentConfig->EventStages, &ThimbleEventStageDto::Index, index));
}

bool GameThimbleInfo::IsChest(const ItemDefinitionList& prize) const
{
    // Counts the entries of the prize, not their amounts. A minimum of 0 switches chests off.
    return UI.ChestMinAmount > 0 && prize.Count() >= UI.ChestMinAmount;
}

Rewards GameThimbleInfo::ConvertStageReward(const ItemDefinitionList& prize, Rewards content) const
{
    if (!IsChest(prize) || content.empty())
        return content;
    ClientChestItemTemplate chest;
    chest.Items = std::move(content);
    chest.ChestIconName = UI.ChestIcon;
    chest.ChestAnimationName = UI.ChestAnimation;
    return {{.Item = {std::move(chest), 1}}};
}

int64_t GameThimbleInfo::GetPlayCost(int32_t multiplier) const
{
    const ItemDefinitionList& price = StageConfig->PlayCost;
    // Only the first price counts: 10 tokens at multiplier 3 make 30.
    return price.empty() ? 0 : price[0].Amount * multiplier;
}

int64_t GameThimbleInfo::GetAvailablePlayCounts() const
{
    int64_t price = GetPlayCost(ThimbleState->Multiplier);
    // 95 tokens at a price of 30 give 3 plays. A price of 0 gives 0, which avoids dividing by
    // zero.
    return price > 0 ? Balance / price : 0;
}

std::vector<int32_t> GameThimbleInfo::GetMultipliers() const
{
    std::vector<int32_t> multipliers;
    for (const auto& [requirement, multiplier] : SegmentConfig->PlayMultipliers) {
        // The balance must reach both: with 80 tokens, a requirement of 50 is met, but a cost of
        // 100 rules the bet out.
        if (Balance >= std::max<int64_t>(requirement, GetPlayCost(multiplier)))
            multipliers.push_back(multiplier);
    }
    std::ranges::sort(multipliers);
    return multipliers.empty() ? std::vector{1} : multipliers;
}

}
