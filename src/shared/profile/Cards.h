#pragma once

#include "shared/Boosters.h"
#include "shared/profile/CardSettings.h"
#include "shared/profile/CardsState.h"

namespace Shared::Profile {

struct CardsConfig {
    CardCollectionDto Collection;
    List<CardPackDto> CardPacks;
    List<CardChancesDto> CardChances;
    CardSetsDto Cards;
    CardRepeatsSafeDto RepeatsSafe;
};

// How an adaptive pack picked a card.
struct CardAdaptiveInfo {
    bool IsNew = false;
    bool IsProtective = false; // forced after too many packs without a new card
    float Progress = 0;
    float ChanceNew = 0;
    int32_t ProtectiveCounter = 0;
};

struct CardsOpenPackResult {
    List<String> Cards;
    List<String> BoosterCards;
    List<CardAdaptiveInfo> AdaptiveInfos; // one for each card, the pack's own first; missing for plain packs
};

// The rules of the album: packs bring cards, cards that come again turn into stars for the repeats safes,
// complete sets and the complete collection pay, and then all can begin anew.
class CardsManager {
public:
    void Init(CardsConfig config, CardsState state = {});
    const CardsConfig& GetConfig() const { return _config; }
    const CardsState& GetState() const { return _state; }

    const CardItemDto* GetCardDto(std::string_view cardKey) const;
    std::vector<const CardItemDto*> GetCardsOf(CardRarityType rarity) const;
    int32_t GetCardsCount(std::string_view cardKey) const;
    bool IsFull(const CardSetDto& set) const; // one without cards never is

    bool AddCard(std::string_view cardKey, int32_t count);
    bool RemoveCard(std::string_view cardKey, int32_t count); // never the last one

    // None when the collection has no such pack. `booster` may be missing.
    std::optional<CardsOpenPackResult> TryOpenPack(
        const CardPackItemTemplate& pack, const CardPackBooster* booster, int64_t unixTime);
    List<String> OpenCheatPack(); // all missing cards

    // Claim a reward; none when it is not due.
    std::optional<List<ItemDefinition>> TryCompleteIntro();
    std::optional<Map<String, List<ItemDefinition>>> TryCompleteSet(); // of every set completed since
    std::optional<std::pair<String, List<ItemDefinition>>> TryCompleteNextSet(); // of one of them
    std::optional<List<ItemDefinition>> TryCompleteCollection();
    bool TryRepeatCollection();

    // The player's repetition may have rewards of its own.
    const List<ItemDefinition>& GetIntroRewards() const;
    const List<ItemDefinition>& GetCollectionRewards() const;
    const List<ItemDefinition>& GetSetRewards(std::string_view setKey) const;

    std::optional<List<ItemDefinition>> TryOpenSafe(std::string_view safeKey, int64_t unixTime);
    const List<ItemDefinition>& GetSafeCooldownSkipPrice(std::string_view safeKey) const;
    bool TrySkipSafeCooldown(std::string_view safeKey, int64_t unixTime);

private:
    const CardsCollectionRewardsDto& RepeatTier() const;
    const CardChancesDto* FindChances(int64_t unixTime) const;
    CardRarityType DrawRarity(const Map<CardRarityType, int32_t>& chances);
    const CardItemDto* DrawCard(
        CardRarityType rarity, const CardChancesDto* chances, const List<String>& dropped);
    CardsOpenPackResult OpenPlainPack(
        const CardPackDto& pack, const CardPackBooster* booster, const CardChancesDto* chances);
    CardsOpenPackResult OpenAdaptivePack(
        const CardPackDto& pack, const CardPackBooster* booster, bool isPaid);

    CardsConfig _config;
    CardsState _state;
    Map<String, int32_t> _places; // of the player's cards in the state, by key
    Random _random;
};

}
