/*
 * Puts numbers into titles, reading those of the dice out of the number of the action type itself.
 */
#include "app/helpers/GameActionTypeHelper.h"

#include "base/Format.h"
#include "base/Text.h"

namespace Game {

std::string GameActionTypeHelper::GetTitleText(
    std::string_view title, GameActionType type, int64_t targetValue)
{
    if (type >= GameActionType::DiceRoll11 && type <= GameActionType::DiceRoll66) {
        // An offset of 203 means the faces 3 and 4, as both parts count from 0.
        int32_t faces = int32_t(type) - int32_t(GameActionType::DiceRoll11); // 100 for each of the first die
        return Format(title, faces / 100 + 1, faces % 100 + 1);
    }
    // The type 110,007 stands for the sum 7.
    if (type >= GameActionType::DiceSum02 && type <= GameActionType::DiceSum12)
        return Format(title, int32_t(type) - 110'000);
    return targetValue > 0 ? Replace(title, "{0}", std::to_string(targetValue)) : std::string(title);
}

}
