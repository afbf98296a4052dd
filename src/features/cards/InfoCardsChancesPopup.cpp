#include "features/cards/InfoCardsChancesPopup.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "features/cards/GameCardsManager.h"
#include "game/rewards/RewardKind.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

// Returns the chances in percent, for the cards that aren't certain.
std::map<CardRarityType, float> GetCardChances(const CardPackDto& pack)
{
    std::map<CardRarityType, float> chances;
    for (CardRarityType rarity : EnumValues<CardRarityType>())
        chances[rarity] = 0;
    if (!pack.InfoRarityChances.empty()) {
        for (const auto& [rarity, chance] : pack.InfoRarityChances)
            chances[rarity] = chance;
        return chances;
    }
    int32_t cards = 0;
    for (const CardPackItemDto& slot : pack.Cards)
        cards += slot.RarityChances.size() > 1 ? slot.Count : 0;
    for (const CardPackItemDto& slot : pack.Cards) {
        float total = 0;
        for (const auto& [rarity, weight] : slot.RarityChances)
            total += float(weight);
        for (const auto& [rarity, weight] : slot.RarityChances) {
            if (slot.RarityChances.size() > 1 && total > 0)
                chances[rarity] += 100 * float(weight) / total * float(slot.Count) / float(cards);
        }
    }
    return chances;
}

CardRarityType GetGuaranteedCard(const CardPackDto& pack)
{
    const auto* slot =
        FindFirst(pack.Cards, [](const CardPackItemDto& slot) { return slot.RarityChances.size() == 1; });
    return slot ? slot->RarityChances.begin()->first : CardRarityType::Star1;
}

class ChanceRow : public Component {
public:
    SLOT(Text, stars);
    SLOT(Text, chance);
};

class InfoCardsChancesView : public Component {
public:
    SLOT(Text, title);
    SLOT(Image, pack);
    SLOT(Text, packStars);
    SLOT(Text, packCount);
    SLOT(Text, hint);
    SLOTS(ChanceRow, rows);
};

class InfoCardsChancesMediator : public WindowMediator<InfoCardsChancesView, InfoCardsChancesPopupData> {
    void Bind() override
    {
        CloseWithOpener();
        const RewardKind& kind = *RewardKind::Of(ItemType::CardPack);
        _view->title->SetText(kind.GetWords(*_context, {_data->Pack, 1}));
        _view->pack->SetSprite(Assets::Load<Sprite>(kind.GetPicture(*_context, _data->Pack)));
        PackContent content = kind.Content(*_context, _data->Pack);
        _view->packStars->SetText(content.WriteStars());
        _view->packCount->SetText(content.WriteCount());
        const CardPackDto& pack = _cards->FindPack(_data->Pack);
        CardRarityType best = GetGuaranteedCard(pack);
        _view->hint->SetText(best > CardRarityType::Star1
                                 ? Format(_texts->Get("WINDOW_STORE_HINT_02"), int32_t(best))
                                 : _texts->Get("WINDOW_STORE_HINT_01"));
        if (pack.Key.empty())
            return; // nobody knows what is in it
        auto chances = GetCardChances(pack);
        for (CardRarityType rarity : EnumValues<CardRarityType>())
            _view->rows[size_t(rarity) - 1]->chance->SetText(Format("{0:0.#}%", chances[rarity]));
    }

    Inject<GameCardsManager> _cards{this};
    Inject<IContext> _context{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildInfoCardsChancesPopup(Build& b)
{
    b.Popup([&] {
        b.Title({}, Theme::grape);
        b.CloseButton();
        b.Box("room for the pack", Size(740, 300), [&] {
            b.Image("pack", Top(0).Sized(260, 260), "collection_pack_common");
            b.Caption("packStars", Bottom(0).Sized(400, 56), Theme::counterSize);
            b.Caption("packCount", Centre(180, 70).Sized(180, 76), 60);
        });
        b.Text("hint", Size(740, 110));
        for (CardRarityType rarity : EnumValues<CardRarityType>()) {
            b.Panel("rows", Size(740, 92), Theme::row, [&] {
                b.Caption("stars", Left(40).Sized(420, 64), Theme::counterSize,
                    PackContent{.Stars = int32_t(rarity)}.WriteStars());
                b.Caption("chance", Right(40).Sized(220, 64), Theme::counterSize);
            });
        }
    });
}

}

void AddInfoCardsChancesPopup(ModuleManager& modules)
{
    modules.AddWindow<InfoCardsChancesMediator>(BuildInfoCardsChancesPopup);
}

}
