#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/context/Inject.h"
#include "shared/profile/CardSettings.h"

namespace Engine {
class Build;
class Views;
}

namespace Game {

class LocalizationManager;

// Each set has a colour, which its cards share.
Color ColorOfSet(const Profile::CardSetsDto& album, size_t set);
Color ColorOfCard(const Profile::CardSetsDto& album, const String& cardKey);

// A card as it lies in the album and comes out of a pack.
class CardView : public Component, public Injectable {
public:
    SLOT(Image, paper);
    SLOT(Image, scene); // behind the picture
    SLOT(Image, picture);
    SLOTS(Image, stars);
    SLOT(Text, title);
    SLOT(LayoutRect, back); // hidden while the card lies face up
    SLOT(LayoutRect, rim);  // this one and `news` mark a new card
    SLOT(LayoutRect, news);

    void Show(const Profile::CardItemDto& card, const Color& color);
    void ShowMissing(const Profile::CardItemDto& card); // only a pale shape

    Routine Turn();
    void Shine();

    static void Build(Engine::Build& b); // 300 wide and 400 high

private:
    void Describe(const Profile::CardItemDto& card);

    Inject<LocalizationManager> _texts{this};
};

// All cards that a window shows, as large as its room allows. They lie a little askew, as if put there by
// hand.
class CardSheetView : public Component {
public:
    TEMPLATE(CardView, card);

    void SetCount(size_t count);
    const std::vector<Ref<CardView>>& Cards() const { return _cards; }

    // Brings a card back to its place, size and angle.
    void PutBack(size_t card, float seconds);

private:
    std::vector<Ref<CardView>> _cards;
};

void AddCardViews(Views& views);

}
