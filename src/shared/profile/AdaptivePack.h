#pragma once

#include "shared/profile/Cards.h"

#include <unordered_set>

namespace Shared::Profile {

// Picks the cards of one pack by how far the album is. The chance of a card that the player lacks falls with
// progress and rises with every pack in a row without one, until such a card is forced.
class AdaptivePack {
public:
    // `packsWithoutNew` counts packs of this kind, paid or free.
    AdaptivePack(CardsManager& cards, Random& random, int32_t& packsWithoutNew, bool isPaid);

    // Adds the cards to the album, one for each rarity that it has.
    CardsOpenPackResult Open(
        std::span<const CardRarityType> rarities, std::span<const CardRarityType> boosterRarities);

private:
    struct Pick {
        const CardItemDto* card = nullptr; // none when there is nothing to pick
        CardAdaptiveInfo info;
    };

    enum class Choice { New, Old }; // cards that the player lacks, or has already

    Pick PickCard(CardRarityType rarity);
    const CardItemDto* PickCandidate(CardRarityType rarity, Choice choice);
    const CardItemDto* PickAny(CardRarityType rarity);
    void UpdateProgress();
    int32_t ProtectionThreshold() const;
    float ChanceOfNew() const;

    CardsManager& _cards;
    Random& _random;
    int32_t& _packsWithoutNew;
    const CardCollectionAdaptiveDto& _settings;
    const CardCollectionAdaptivePackDto& _pack;
    std::optional<CardRarityType> _lowestMissing; // among the rarities of this pack
    List<String> _picked;

    // The cards of the album before the next one is drawn.
    std::unordered_set<std::string_view> _collected;
    float _progress = 0;
    int32_t _cardsLeft = 0;
};

}
