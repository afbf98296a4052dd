/*
 * Builds two small popups for the album: three pictures with lines of text that explain it, and a
 * single card shown large in front of rays. Each mediator fills its view once, in Bind: the first
 * takes its title from the card configuration, the second takes the card and its colour from the
 * data it was opened with. AddAlbumPopups pairs each mediator with the function that builds its
 * objects.
 */
#include "features/cards/AlbumPopups.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

namespace {

// --- What the album is for

class AlbumInfoView : public Component {
public:
    SLOT(Text, title);
};

class AlbumInfoMediator : public WindowMediator<AlbumInfoView, AlbumInfoPopupData> {
    void Bind() override { _view->title->SetText(_texts->Get(_cards->Config().Cards.Name)); }

    Inject<GameCardsManager> _cards{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildAlbumInfoPopup(Build& b)
{
    BuildInfoPopup(b, {},
        {{"collection_pack_common", "ALBUM_INFO_PACKS"}, {"icon_gift", "ALBUM_INFO_SETS"},
            {"icon_safe_01", "ALBUM_INFO_STARS"}});
}

// --- A card on its own

class AlbumDetailCardView : public Component {
public:
    SLOT(CardSheetView, cards);
};

class AlbumDetailCardMediator : public WindowMediator<AlbumDetailCardView, AlbumDetailCardPopupData> {
    void Bind() override
    {
        // The sheet makes its cards in SetCount, so this has to come before Cards()[0].
        _view->cards->SetCount(1);
        const Ref<CardView>& card = _view->cards->Cards()[0];
        card->Show(_data->Card, _data->CardColor);
        // The paper is built as a plain panel, so it gets its button here; a tap on the card then
        // closes the popup just as the close button does.
        card->paper->Object()->Add<Button>()->CLICKED.Add(this, &AlbumDetailCardMediator::Close);
    }
};

void BuildAlbumDetailCardPopup(Build& b)
{
    b.Panel("veil", Fill(), Theme::veil);
    b.Rays("rays", Size(2300, 2300), Theme::light.WithAlpha(0.6f));
    b.Box("card", Size(860, 1000), [&] {
        b.Use<CardSheetView>("cards", Fill());
        b.CloseButton();
    });
}

}

void AddAlbumPopups(ModuleManager& modules)
{
    modules.AddWindow<AlbumInfoMediator>(BuildAlbumInfoPopup);
    modules.AddWindow<AlbumDetailCardMediator>(BuildAlbumDetailCardPopup);
}

}
