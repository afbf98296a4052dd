/*
 * Shows one set of the album at a time, with a row of tabs that switch to the other sets inside
 * the same window. Bind copies the card configuration, clones one tab for each set and then calls
 * Show, which recolours the page, marks the chosen tab and has ShowCards rebuild the sheet. A
 * click on a tab runs Show again with that tab's index. Names, colours and tabs follow the copied
 * album, while card counts and rewards are asked of the card manager on each Show.
 */
#include "features/cards/AlbumSetWindow.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/AlbumWindow.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "game/rewards/RewardCells.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

class SetTab : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture);
    SLOT(Image, check);
};

class AlbumSetView : public Component {
public:
    SLOT(Image, page);
    SLOT(Text, title);
    SLOT(CardSheetView, cards);
    SLOT(Text, count);
    SLOT(Text, goal);
    SLOT(RewardLineView, rewards);
    SLOT(Row, tabs);
    TEMPLATE(SetTab, tab);
    SLOT(Button, back);
    SLOT(Button, leave);
};

class AlbumSetMediator : public WindowMediator<AlbumSetView, AlbumSetWindowData> {
    void Bind() override
    {
        _album = _cards->Config().Cards;
        _view->back->CLICKED.Add(this, &AlbumSetMediator::Close);
        // The back button closes just this page; this one also closes the album window it belongs
        // to.
        _view->leave->CLICKED.Add(this, [this] {
            Close();
            _windows->Close(AlbumWindowData::Id());
        });
        for (size_t i = 0; i < _album.Sets.size(); ++i) {
            // Tabs are added in the order of the sets, so _tabs[i] belongs to _album.Sets[i]; Show
            // relies on that.
            _tabs.push_back(Clone(_view->tab, _view->tabs->Object()));
            _tabs[i]->picture->SetSprite(Assets::Load<Sprite>(_album.Sets[i].Icon));
            SetActive(_tabs[i]->check, _cards->IsFull(_album.Sets[i]));
            _tabs[i]->button->CLICKED.Add(this, [this, i] { Show(i); });
        }
        // Up to four tabs keep their size, since 4.2 / 4 is capped at 1. Five shrink to 0.84, and
        // from there on the tabs, each 210 wide, take 210 * 4.2 = 882 together, without the gaps.
        _view->tabs->GetTransform()->SetLocalScale(Vec3(std::min(1.f, 4.2f / float(_tabs.size()))));
        // The tabs have to exist by now, because Show restyles all of them.
        Show(_data->Set);
    }

    // The index is used unchecked, so it must lie within _album.Sets.
    void Show(size_t index)
    {
        const CardSetDto& set = _album.Sets[index];
        Color color = ColorOfSet(_album, index);
        _view->page->SetPlate({.color = color * 0.85f, .top = color});
        _view->title->SetText(_texts->Get(set.Name));
        for (size_t i = 0; i < _tabs.size(); ++i) {
            // The chosen tab drops its set's colour for the plain picture plate and grows a
            // little; the others go back to their own colour and to scale 1, which undoes an
            // earlier choice.
            Plate plate = i == index ? Theme::pictureButton : Theme::ButtonOf(ColorOfSet(_album, i));
            _tabs[i]->button->Object()->Get<Image>()->SetPlate(plate);
            _tabs[i]->GetTransform()->SetLocalScale(Vec3(i == index ? 1.12f : 1));
        }
        ShowCards(set, color);

        bool isFull = _cards->IsFull(set);
        _view->goal->SetText(_texts->Get(isFull ? "ALBUM_SET_IS_FULL" : "ALBUM_SET_FILL"));
        // A full set passes an empty list, so no rewards are listed beside the text that says it
        // is full.
        _view->rewards->SetItems(isFull ? Rewards() : _cards->GetSetRewards(set.SetKey));
    }

    // SetCount replaces the cards of the last set with fresh clones. That matters because
    // ShowMissing pales colours that CardView::Show does not restore, and because the buttons
    // added below belong to one card each.
    void ShowCards(const CardSetDto& set, const Color& color)
    {
        int32_t owned = 0;
        _view->cards->SetCount(set.Cards.size());
        for (size_t i = 0; i < set.Cards.size(); ++i) {
            const CardItemDto& card = set.Cards[i];
            const Ref<CardView>& view = _view->cards->Cards()[i];
            // Copies do not matter here: a card held three times adds one to the owned count, and
            // a missing card gets no button.
            if (_cards->GetCardCount(card.Key) < 1) {
                view->ShowMissing(card);
                view->GetTransform()->SetLocalEulerAngles({}); // straight, as if printed there
                continue;
            }
            ++owned;
            view->Show(card, color);
            // The lambda keeps copies of the card and the colour. The colour is a local of Show
            // and would be gone by the time of the click if it were held by reference.
            view->paper->Object()->Add<Button>()->CLICKED.Add(this,
                [=, this] { _windows->Open(AlbumDetailCardPopupData{.Card = card, .CardColor = color}); });
        }
        _view->count->SetText(fmt::format("{} / {}", owned, set.Cards.size()));
    }

    CardSetsDto _album; // as it was when the window opened; a new season may begin
    std::vector<Ref<SetTab>> _tabs;

    Inject<GameCardsManager> _cards{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildTab(Build& b)
{
    b.Button(
        "button", Fill(), Theme::pictureButton, [&] { b.Image("picture", Size(100, 100), "icon_card"); });
    b.Image("check", Corner(Edge::Right, Edge::Top, 6, 6).Sized(52, 52), "icon_check");
}

void BuildAlbumSetWindow(Build& b)
{
    // The page lies outside the safe area, so its colour fills the whole window while the content
    // keeps within the safe box.
    b.Panel("page", Fill(), {.color = Theme::azure});
    b.Box("safe", Fill(), [&] {
         b.Box("card", Upright(1080), [&] {
             b.Caption("title", Top(50).Sized(720, 120), Theme::titleSize + 16);
             b.Button("back", Corner(Edge::Left, Edge::Top, 36, 56).Sized(110, 110), Theme::goButton,
                 [&] { b.Caption("sign", Centre(0, 8).Sized(110, 140), 110)->SetText("‹"); });
             b.Button("leave", Corner(Edge::Right, Edge::Top, 36, 56).Sized(110, 110), Theme::closeButton,
                 [&] { b.Caption("sign", Centre(0, 10).Sized(110, 150), 110)->SetText("×"); });

             // Both panels start from the same place; the lower one is shifted and slightly
             // turned, so that its edges show like a second sheet under the paper.
             Place sheet = Stretch(40, 196, 40, 280);
             b.Panel("below", sheet.Moved(12, -14).Turned(0.6f),
                 {.color = Theme::sand, .corners = 36, .shadow = 10});
             b.Panel("paper", sheet, Theme::card, [&] {
                 b.Use<CardSheetView>("cards", Stretch(30, 36, 30, 160));
                 b.Panel("goals", Bottom(30).Sized(940, 108), Theme::well, [&] {
                     b.Caption("count", Left(40).Sized(180, 70));
                     b.Text("goal", Left(230).Sized(270, 70), 36);
                     b.Use<RewardLineView>("rewards", Right(30).Sized(410, 80));
                 });
             });
             b.Row("tabs", Bottom(56).Sized(2400, 160), [&] {
                  // A sleeping template: Bind clones it once for each set.
                  b.Sleeping<SetTab>("tab", Size(210, 150), [&] { BuildTab(b); });
              })->SetChildAlignment(Alignment::MiddleCenter);
         });
     }).With<SafeArea>();
}

}

void AddAlbumSetWindow(ModuleManager& modules)
{
    modules.AddWindow<AlbumSetMediator>(BuildAlbumSetWindow);
}

}
