/*
 * Lets the player buy one of several variants of an offer, in a window that serves two kinds of
 * data with the same parts and layout. Bind fills the common part, fetches the variants, makes a
 * choice for each and passes the pairs to Sell, which labels a choice and ties its button to the
 * purchase. The build functions lay out the stall and the sleeping patterns from which choices and
 * emblems are cloned.
 */
#include "engine/assets/LongPhones.h"
#include "game/rewards/ChoiceStage.h"
#include "game/shop/MarketStall.h"
#include "game/shop/OfferMediator.h"

namespace Game {

using namespace Placement;

namespace {

class ChooseOneOfferParts : public ChoiceStageView {
public:
    SLOT(Text, timer);
    SLOT(Text, description);
    SLOT(Image, ground);
    SLOT(OfferPictureView, hero);
    TEMPLATE(OfferPictureView, emblem); // of a choice
};

// A mediator is found by its view's class.
template <class TData> class ChooseOneOfferView : public ChooseOneOfferParts {};

// The base class depends on TData, so its members can be reached only through this-> or a
// qualified name.
template <class TData> class ChooseOneOfferMediator : public OfferMediator<ChooseOneOfferView<TData>, TData> {
    void Bind() override
    {
        OfferMediator<ChooseOneOfferView<TData>, TData>::Bind();
        const OfferItemInfo& offer = this->_data->Offer;
        ChooseOneOfferParts& view = *this->_view;
        view.title->SetText(this->_texts->Get(offer.Look.Title));
        // Without a description of its own the offer keeps the text that the caption was built
        // with.
        if (!offer.Look.Description.empty())
            view.description->SetText(this->_texts->Get(offer.Look.Description));
        ShowLook(offer.Look, {.title = view.title, .ground = view.ground, .picture = view.hero});

        std::vector<OfferItemInfo> variants = this->_gameOffers->GetChoices(offer.Offer, TData::Choices);
        // Filled in the order of the variants, so that choice i belongs to variant i in the loop
        // below.
        std::vector<Rewards> things;
        for (const OfferItemInfo& variant : variants)
            things.push_back(variant.ToRewards());
        auto choices = view.Show(things);
        for (size_t i = 0; i < variants.size(); ++i)
            Sell(variants[i], *choices[i]);
    }

    void Sell(const OfferItemInfo& variant, ChoiceView& choice)
    {
        // Known at compile time for each window. It keeps the second discount label hidden and
        // picks the offer type that the purchase reports.
        constexpr bool isShortage = std::same_as<TData, OfferNoDiceMoneyTrioWindowData>;
        const OfferAdditionalData& common = this->_data->Offer.Look;
        // A variant gets an emblem only if its pictures differ from the common ones; otherwise it
        // would repeat the hero.
        if (variant.Look.Image != common.Image || variant.Look.HeaderImage != common.HeaderImage)
            ShowLook(variant.Look, {.picture = Clone(this->_view->emblem, choice.Object(), {-100, 60, 0})});
        const String& discount = variant.Offer.CurrentEntitySet().discountText;
        // The badge around the caption is switched, not the caption alone, else an empty plate
        // would stay.
        SetActive(choice.discount->Object()->Parent(), !discount.empty());
        choice.discount->SetText(Format(this->_texts->Get("CHOOSE_ONE_BONUS"), discount));
        SetActive(choice.off, !isShortage && !discount.empty());
        choice.off->SetText(Format(this->_texts->Get("CHOOSE_ONE_OFF"), discount));
        choice.pick->SetCaption(
            variant.Offer.IsFree() ? this->_texts->Get("FREE") : GetPriceText(variant.Price));
        // The variant is captured by value, because the list in Bind is gone when the player taps.
        choice.pick->CLICKED.Add(this, [this, variant] {
            this->Buy(variant, isShortage ? OfferType::NoDiceMoneyChooseOne : OfferType::ChooseOne);
        });
    }
};

// --- How it looks

// The counter's edge runs through the middle of a choice: its goods stand on the counter, its button hangs
// below.
void BuildChoice(Build& b)
{
    b.Use<StandingRewardCellsView>("rewards", Size(320, 560));
    // In a choice 740 high the button reaches from 210 to 370 below the middle, which is just the
    // lower edge. The label after it hangs outside.
    b.Button("pick", Centre(0, -290).Sized(280, 160), {}, Theme::yesButton);
    b.Caption("off", Centre(0, -400).Sized(310, 50), Theme::textSize).Hidden();
    b.Panel("badge", Centre(90, 40).Sized(170, 70), Theme::badge, [&] {
         b.Caption("discount", Size(150, 60), 40);
     }).Hidden();
}

void BuildChooseOneOfferWindow(Build& b)
{
    auto inside = [&] {
        const float size = Tall(470, 640);
        b.Box("hero", Top(Tall(550, 740)).Sized(size, size), [&] { OfferPictureView::Build(b, "juggler"); });
    };
    BuildStall(b, Theme::coral, inside, [&] {
        // Anchored to the top and lowered by the counter's height. Three choices of 320 take 960
        // of the row's 1040, and fewer stay centred.
        Place counter{.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .position = {0, -CounterOfStall()}};
        b.Row("choices", counter.Sized(1040, 740), [&] {
             b.Sleeping<ChoiceView>("choice", Size(320, 740), [&] { BuildChoice(b); });
         })->SetChildAlignment(Alignment::MiddleCenter);
        b.Sleeping<OfferPictureView>("emblem", Size(120, 120), [&] { OfferPictureView::Build(b); });
        b.Caption("description", Bottom(130).Sized(900, 70), Theme::counterSize, "CHOOSE_ONE_ONLY_1");
    });
}

}

void AddChooseOneOfferWindows(ModuleManager& modules)
{
    modules.AddWindow<ChooseOneOfferMediator<ChooseOneOfferWindowData>>(BuildChooseOneOfferWindow);
    modules.AddWindow<ChooseOneOfferMediator<OfferNoDiceMoneyTrioWindowData>>(BuildChooseOneOfferWindow);
}

}
