/*
 * Shows the whole album: a scrolling list of set pockets, the progress and rewards of the full
 * collection, the time left and the way to the safes. Bind fills the window once and then
 * subscribes to changes, each of which repaints its own part: the card state leads to ShowSets,
 * the badges to ShowSafes and the second tick to OnSecond. The list does not get its rows up
 * front; ShowSets tells it how many there are, and ShowRow fills each one when the list asks for
 * it. The build functions lay all this out in a wide or a narrow form.
 */
#include "features/cards/AlbumWindow.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/platform/Screen.h"
#include "engine/ui/InfiniteScroll.h"
#include "engine/ui/SafeArea.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/AlbumSetWindow.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/SafePopup.h"
#include "features/cards/SetPocketView.h"
#include "framework/application/TimerManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/rewards/RewardCells.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

// The build function decides how many pockets a row has, two or three, so the code asks
// pockets.Count() and assumes no number.
class AlbumRow : public Component {
public:
    SLOTS(SetPocketView, pockets);
};

class AlbumView : public Component {
public:
    SLOT(Image, season);
    SLOT(Text, title);
    SLOT(Button, info);
    SLOT(ProgressBar, progress);
    SLOT(RewardLineView, rewards);
    SLOT(LayoutRect, complete);
    SLOT(Text, time);
    SLOT(InfiniteScroll, list);
    TEMPLATE(AlbumRow, row);
    SLOT(Text, stars);
    SLOT(Button, safe);
    SLOT(Badge, safes);
};

class AlbumMediator : public WindowMediator<AlbumView, AlbumWindowData> {
    void Bind() override
    {
        // Subscribed before ShowSets, so that the rows its RefreshContent calls for find their
        // handler.
        _view->list->ROW_NEEDED.Add(this, &AlbumMediator::ShowRow);
        ShowSets();
        ShowTimeLeft();
        ShowSafes();
        _cards->CHANGE_STATE.Add(this, &AlbumMediator::ShowSets);
        _timer->ONE_SECOND_TICK.Add(this, &AlbumMediator::OnSecond);
        // The type and number of the changed badge are ignored, because ShowSafes reads the count
        // of the safes anew.
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { ShowSafes(); });
        _view->info->CLICKED.Add(this, [this] { _windows->Open(AlbumInfoPopupData{}); });
        _view->safe->CLICKED.Add(this, [this] { _windows->Open(SafePopupData{}); });
        if (_cards->TakeRepeatableTooltip())
            Start(TellOfNewStars());
    }

    // Runs on opening and again at each change of the card state, so it works out all values from
    // scratch and adds nothing to what is on view.
    void ShowSets()
    {
        const CardSetsDto& album = _cards->Config().Cards;
        _view->title->SetText(_texts->Get(album.Name));
        ShowSeason(album.Icon);
        int32_t owned = 0, all = 0;
        for (const CardSetDto& set : album.Sets) {
            for (const CardItemDto& card : set.Cards) {
                // The comparison adds 0 or 1, so this counts different cards and not copies.
                owned += _cards->GetCardCount(card.Key) > 0;
                ++all;
            }
        }
        int32_t inRow = _view->row->pockets.Count();
        // Rounds up to whole rows: 10 sets with 3 in a row give (10 + 2) / 3 = 4 rows, the last of
        // them with a single pocket.
        _view->list->RefreshContent((album.Sets.Count() + inRow - 1) / inRow);
        _view->progress->Show(owned, all);
        _view->rewards->SetItems(_cards->GetCompleteRewards());
        // The rewards and the caption for a full album share one place, and these opposite
        // conditions keep exactly one of them active.
        SetActive(_view->rewards, owned < all);
        SetActive(_view->complete, owned >= all);
        _view->stars->SetText(Format("🌟 {0:N0}", _cards->GetState()->Safe.StarsCount));
    }

    // The season's picture takes some room from the title.
    void ShowSeason(const String& icon)
    {
        SetActive(_view->season, !icon.empty());
        // Without a picture the title keeps the place and width it was built with.
        if (icon.empty())
            return;
        _view->season->SetSprite(Assets::Load<Sprite>(icon + "_header"));
        // The title narrows from 720 to 560 and moves 55 to the right, so its left edge goes from
        // -360 to -225. The picture, 110 wide around -300, ends at -245. The position is set
        // outright, so repeated calls do not push the title further.
        RectOf(*_view->title)->SetAnchoredPosition(Axis::X, 55);
        RectOf(*_view->title)->SetSize({560, 120});
    }

    void ShowRow(int32_t index)
    {
        Ref<AlbumRow> row = _view->list->Take(_view->row);
        for (int32_t i = 0; i < row->pockets.Count(); ++i) {
            const Ref<SetPocketView>& pocket = row->pockets[i];
            // Rows and pockets count through the sets in order: with 3 pockets, row 1 holds the
            // sets 3, 4 and 5. In the last row the number may run past the last set, and such a
            // pocket is hidden.
            size_t set = size_t(index * row->pockets.Count() + i);
            bool isThere = set < _cards->Config().Cards.Sets.size();
            SetActive(pocket, isThere);
            if (!isThere)
                continue;
            pocket->Show(set);
            // The lambda keeps the set's index, which is what the set window takes to find its
            // page.
            pocket->button->CLICKED.Add(
                this, [this, set] { _windows->Open(AlbumSetWindowData{.Set = set}); });
        }
    }

    void ShowSafes()
    {
        int32_t count = _badges->GetNotificationState(BubbleNotificationType::CardSafe);
        _view->safes->Show(count);
        // The button wears the yes colour as long as a safe is waiting, and the ordinary one at
        // zero.
        _view->safe->Object()->Get<Image>()->SetPlate(count > 0 ? Theme::yesButton : Theme::goButton);
    }

    // Drops to zero and below once the season has passed its end; ShowTimeLeft hides the label
    // then.
    int64_t SecondsLeft() const { return _cards->GetState()->FinishAt - _clock->GetCurrentUnixTimeInt(); }

    void ShowTimeLeft()
    {
        SetActive(_view->time, SecondsLeft() > 0);
        _view->time->SetText(_texts->Get("ENDS_IN") + " " + _times->Format(double(SecondsLeft())));
    }

    void OnSecond()
    {
        ShowTimeLeft();
        // The end of the season is looked for on each tick while the window is open. Close comes
        // before UpdateState, so the window is already told to go when the state is renewed.
        if (_cards->NoticeEnd()) {
            Close();
            _cards->UpdateState();
        }
    }

    // Points at the safe button with a tooltip that stays until it is touched.
    Routine TellOfNewStars()
    {
        co_await Seconds(0.4); // when the window has come to rest
        _tooltips->ShowTooltip({.Target = _view->safe->Object(), .ShowDuration = TooltipData::UntilTouched},
            _texts->Get("WINDOW_SAFE_STARS_PREVIOUSLY_COLLECTED"));
    }

    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameCardsManager> _cards{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
};

// A wide window has the safe beside the goal, and more room for the sets below.
void BuildProgress(Build& b, bool isWide)
{
    // The heights are offsets from the panel's middle line: the words stand above it, while the
    // rewards, the caption for a full album and the time stand below it, hence the minus.
    const float left = Tall(240, 262), above = Tall(62, 82), below = -Tall(68, 80);
    b.Panel("goal", Top(205).Moved(isWide ? -502 : 0, 0).Sized(980, Tall(250, 300)), Theme::card, [&] {
        b.Image("gift", Left(Tall(44, 36)).Sized(Tall(170, 200), Tall(170, 200)), "icon_gift");
        b.Caption(
            "words", Left(left).Moved(0, above).Sized(500, 70), Tall(Theme::counterSize, 53), "ALBUM_FILL");
        b.Progress("progress", Left(left).Moved(0, Tall(2, 8)).Sized(Tall(640, 680), Tall(48, 60)));
        b.Use<RewardLineView>("rewards", Left(left).Moved(0, below).Sized(450, 80));
        b.Caption(
            "complete", Left(left).Moved(0, below).Sized(450, 60), Theme::counterSize, "ALBUM_COMPLETE");
        b.Caption("time", Right(40).Moved(0, below).Sized(230, 60), 40)->SetColor(Theme::softInk);
    });
}

void BuildAlbumWindow(Build& b)
{
    const bool isWide = Screen::IsWide();
    // A wide window needs no footer, because the panel of the safe moves up beside the goal;
    // otherwise the list has to end above that panel.
    const float width = isWide ? 2100 : 1080, header = Tall(505, 575), footer = isWide ? 0 : Tall(250, 300);
    // The step is the distance between the middles of neighbouring pockets. Wide, it is 514 *
    // 1.24, about 637, while a pocket takes 470 * 1.24, about 583, which leaves a gap of about 54.
    const float scale = isWide ? 1.24f : 1, step = 514 * scale, pocket = SetPocketView::Height();
    // Each place becomes one pocket of a row, so this choice also sets the number that ShowSets
    // and ShowRow divide the album by.
    const auto places =
        isWide ? std::vector{Centre(-step), Centre(), Centre(step)} : std::vector{Left(), Right()};
    b.Panel("page", Fill(), {.color = Color::Hex(0xf1e0bf), .top = Color::Hex(0xfaf0dd)});
    b.Box("safeArea", Fill(), [&] {
         b.Box("card", Upright(width), [&] {
             b.Scroll("list", Stretch(0, header, 0, footer));
             // A row is wider than its pockets, because cards look out at the sides.
             b.Sleeping<AlbumRow>("row", Size(984 * scale, pocket * scale), [&] {
                 for (const Place& place : places)
                     b.Box(
                         "pockets", place.Sized(470, pocket).Scaled(scale), [&] { SetPocketView::Build(b); });
             });
             // The band hangs from the top middle by its lower edge. Moved down by the header's
             // height, that edge meets the top of the list, and the band reaches up and sideways
             // far beyond the page, so the header's colour also covers the margins of the safe
             // area.
             Place band{.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .pivot = {0.5f, 0}};
             b.Panel("header", band.Moved(0, -header).Sized(5000, 1400), Theme::header,
                 [&] { b.Rays("rays", Bottom(-700).Sized(1800, 1800), Colors::white.WithAlpha(0.08f)); });
             b.Image("season", Top(55).Moved(-300, 0).Sized(110, 110));
             b.Caption("title", Top(50).Sized(720, 120), Theme::titleSize + 16);
             b.Box("corners", Stretch(56, 96, 56, 0), [&] {
                 b.InfoButton();
                 b.CloseButton();
             });
             BuildProgress(b, isWide);
             Place below = Bottom(Tall(36, 40)).Sized(1008, Tall(190, 220));
             // In a wide window the two panels, each 980 wide, stand 502 to either side of the
             // middle, which leaves 24 between them.
             Place beside = Top(205).Moved(502, 0).Sized(980, 250);
             b.Panel("repeats", isWide ? beside : below, Theme::row, [&] {
                 b.Image("lock", Left(Tall(40, 36)).Sized(Tall(140, 160), Tall(140, 160)), "icon_safe_01");
                 b.Caption("words", Left(216).Moved(0, 34).Sized(440, 60), Theme::counterSize, "ALBUM_TWICE");
                 b.Caption("stars", Left(216).Moved(0, -34).Sized(440, 60), Theme::counterSize)
                     ->SetColor(Theme::softInk);
                 b.Box("place", Right(34).Sized(Tall(270, 290), Tall(124, 140)), [&] {
                     b.Button("safe", Fill(), "ALBUM_OPEN_SAFES");
                     b.Badge("safes");
                 });
             });
         });
     }).With<SafeArea>([=](SafeArea& area) { area.leastWidth = width; });
}

}

void AddAlbumWindow(ModuleManager& modules)
{
    modules.AddWindow<AlbumMediator>(BuildAlbumWindow);
}

}
