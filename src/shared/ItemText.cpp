/*
 * Parses an item id into a definition. The id is split at double underscores; the first part picks
 * a row in a table of type words, and that row's function builds the template from the parts that
 * remain. An unknown word or a missing required key throws.
 */
#include "shared/ItemText.h"

#include "base/Text.h"

namespace Shared {

namespace {

using Keys = std::span<const std::string>;

const std::string& Required(Keys keys)
{
    if (keys.empty())
        throw std::invalid_argument("Item definition lacks its key");
    return keys[0];
}

struct Form {
    std::string_view word;
    Item (*create)(Keys keys);
};

constexpr Form forms[] = {
    {"Empty", [](Keys) -> Item { return EmptyItemTemplate(); }},
    {"Dice", [](Keys) { return DiceItem(); }},
    {"Money", [](Keys) { return MoneyItem(); }},
    {"Income",
        [](Keys keys) -> Item {
            return IncomeItemTemplate{.IncomeKey = keys.empty() ? String() : String(keys[0])};
        }},
    {"DiceIncome", [](Keys) { return DiceIncomeItem(); }},
    {"Booster", [](Keys keys) -> Item { return BoosterItemTemplate{.BoosterKey = Required(keys)}; }},
    {"CardPack",
        [](Keys keys) -> Item {
            // CardPack__gold__1 is a paid pack; without a second key the flag is set to false, not
            // left null.
            bool isPaid = keys.size() > 1 && (EqualsIgnoringCase(keys[1], "true") || keys[1] == "1");
            return CardPackItemTemplate{.PackRootKey = Required(keys), .IsPaidPack = isPaid};
        }},
    {"FreeUpgrade", [](Keys) -> Item { return FreeUpgradeItemTemplate(); }},
    {"Skin", [](Keys keys) -> Item { return SkinItemTemplate{.SkinKey = Required(keys)}; }},
    {"Chest", [](Keys keys) -> Item { return ChestItemTemplate{.ChestKey = Required(keys)}; }},
    {"EventContainer",
        [](Keys keys) -> Item { return EventContainerItemTemplate{.ContainerKey = Required(keys)}; }},
    {"EventResource",
        [](Keys keys) -> Item { return EventResourceItemTemplate{.ResourceKey = Required(keys)}; }},
};

}

ItemDefinition CreateItemDefinition(const ItemText& text)
{
    std::vector<std::string> parts = Split(text.Id, "__");
    // Empty parts go first, so that doubled separators don't shift the keys: Booster____x2 reads
    // as Booster__x2.
    std::erase(parts, "");
    if (parts.empty())
        throw std::invalid_argument("Invalid item definition");

    // The type word must match in case too; booster__x2 is refused.
    auto form = std::ranges::find(forms, parts[0], &Form::word);
    if (form == std::end(forms))
        throw std::invalid_argument(fmt::format("Item definition {} not supported", text.Id));
    // Leaves out the type word. Keys beyond those a form reads are ignored.
    return {form->create(Keys(parts).subspan(1)), text.Amount};
}

}
