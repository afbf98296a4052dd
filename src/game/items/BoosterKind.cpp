/*
 * Keeps one table row for each kind of booster, with its texts and the functions that read or make
 * it, so that other code needs no switch over kinds. Row fills in these functions from the types
 * of the booster and its definition, and checks at compile time which fields they have. Of finds a
 * row by either type, and the functions at the end choose signs and pictures with fallbacks.
 */
#include "game/items/BoosterKind.h"

#include "base/Format.h"

namespace Game {

using namespace Profile;

namespace {

// Boosters of a kind differ in nothing but their factor.
template <class Kind, class Definition>
constexpr BoosterKind Row(
    const char* title, const char* description, const char* sign, const char* hudTitle = "")
{
    return {&recordType<Kind>, &recordType<Definition>, title, description, hudTitle, sign,
        [](const Booster& booster) {
            // The return type is deduced, so Multiplier has to be a double like the 0. below. The
            // cast relies on the caller having found this row by the booster's own type.
            if constexpr (requires(Kind kind) { kind.Multiplier; })
                return static_cast<const Kind&>(booster).Multiplier;
            return 0.;
        },
        [](const Booster& booster, const BoosterDefinitionDto& definition) -> Poly<Booster> {
            // Key, id and times are copied from the given booster, while factors come from the
            // definition. A booster made anew therefore takes the factors of the current settings.
            Kind made{booster};
            const auto& settings = static_cast<const Definition&>(definition);
            if constexpr (requires { made.Multiplier; })
                made.Multiplier = settings.Multiplier;
            if constexpr (requires { made.Multipliers; })
                made.Multipliers = settings.Multipliers;
            return made;
        },
        [](const BoosterDefinitionDto& definition) -> String {
            if constexpr (requires(Definition settings) { settings.MultiplierText; })
                return static_cast<const Definition&>(definition).MultiplierText;
            return {};
        }};
}

const BoosterKind kinds[] = {
    Row<UnlimitedDicesBooster, UnlimitedDicesBoosterDefinitionDto>(
        "BOOSTER_ROLL_FREE_ROLL_EVENT", "BOOSTER_ROLL_GOLDEN_TOKENS", "⚡", "BOOSTER_ROLL_FREE_ROLLS"),
    Row<CheckPointsMultiplierBooster, CheckPointsMultiplierBoosterDefinitionDto>(
        "TLB_POINT_RUSH_EXLM", "TLB_EARN_DOUBLE_POINTS_WHILE_ACTIVE", "×{0}", "TLB_POINT_RUSH"),
    Row<CardPackBooster, CardPackBoosterDefinitionDto>("TLB_BOOM_CARDS", "TLB_BOOM_CARDS_BONUS", "+{1:0}%"),
    Row<PoliceEscapeBooster, PoliceEscapeBoosterDefinitionDto>(
        "TBL_BOOSTER_POLICE_AGENT", "TBL_BOOSTER_POLICE_AGENT_DESC", "👮"),
    Row<DiceMultiplierBooster, DiceMultiplierBoosterDefinitionDto>(
        "TBL_BOOSTER_MULTIPLIER_HOT_ROLLER", "TBL_BOOSTER_MULTIPLIER_HOT_ROLLER_DESC", "🔥"),
    Row<BoardMoneyBooster, BoardMoneyBoosterDefinitionDto>(
        "TLB_BOARD_MONEY_FRENZY", "TLB_BOARD_MONEY_GET", "×{0}"),
};
// Of dereferences what it finds without a check, so each kind needs its row. This compares only
// the counts; a kind listed twice could hide one that is left out.
static_assert(std::size(kinds) == Base::TypeOf<Poly<Booster>>::kinds.size(), "a kind has no row");

}

const BoosterKind& BoosterKind::Of(const RecordType* booster)
{
    return *std::ranges::find(kinds, booster, &BoosterKind::Record);
}

const BoosterKind& BoosterKind::Of(const Poly<BoosterDefinitionDto>& definition)
{
    return *std::ranges::find(kinds, definition.Type(), &BoosterKind::Definition);
}

std::string SignOf(const Poly<Booster>& booster, const BoosterDefinitionDto& definition)
{
    const BoosterKind& kind = BoosterKind::Of(booster);
    if (String own = kind.OwnSign(definition); !own.empty())
        return std::string(own);
    // The sign picks the form it needs: a factor of 2 turns "×{0}" into "×2", and 0.5 turns
    // "+{1:0}%" into "+50%". Signs without a placeholder stay as they are.
    return Format(kind.Sign, kind.Factor(*booster), 100 * kind.Factor(*booster));
}

String HudIconOf(const Poly<BoosterDefinitionDto>& definition, size_t boosterCount)
{
    const auto* pack = definition.As<CheckPointsMultiplierBoosterDefinitionDto>();
    return pack && boosterCount > 1 && !pack->IconNamePack.empty() ? pack->IconNamePack
                                                                   : definition->HudIconName;
}

String AnnouncedPictureOf(const Poly<BoosterDefinitionDto>& definition, size_t boosterCount)
{
    const auto* points = definition.As<CheckPointsMultiplierBoosterDefinitionDto>();
    String skin;
    // An empty skin for several boosters leads straight to the reward icon below, not to the skin
    // for a single one.
    if (points)
        skin = boosterCount > 1 ? points->SpineAnimationSkinPack : points->SpineAnimationSkin;
    return skin.empty() ? definition->RewardIconName : skin;
}

}
