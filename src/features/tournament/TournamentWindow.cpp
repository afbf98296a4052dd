/*
 * Shows one tourney from the running race to its prize: the steps, the time left and a list of
 * rivals in which the player's own row floats over a gap. `Bind` subscribes and calls `Show`;
 * after that each second updates the time and now and then fetches the rivals again. When
 * `ShowTime` first finds the tourney finished, `ShowEnd` turns the window into the results for
 * good. From then on `_result` decides whether the button leads to the reward window or just
 * closes this one.
 */
#include "features/tournament/TournamentWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/InfiniteScroll.h"
#include "features/tournament/CollectTourneyPointsAction.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TournamentInfoPopup.h"
#include "features/tournament/TourneysManager.h"
#include "framework/application/TimerManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardTrack.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/Spinner.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

constexpr float rowHeight = 138;
// The distance from one row to the next. The window's height and the room for the button at the
// end are both counted in it.
const float rowStep = rowHeight + Theme::gap;
constexpr float listTop = 466, listBottom = 32; // from the window's edges

namespace {

class TournamentScrollItemView : public Component {
public:
    SLOT(Text, place);
    SLOT(Image, medal);
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    SLOT(Image, point);
    SLOT(Text, score);
    SLOT(Image, well);
    SLOT(RewardCellsView, rewards);
    SLOT(Text, hint);
};

// Keeps room in the list for the player's own row.
class TournamentGapView : public Component {};

class TournamentWindowView : public Component {
public:
    SLOT(Image, header);
    SLOT(Text, title);
    SLOT(Image, time);
    SLOT(Text, timer); // in the end it is the title of the results
    SLOT(Image, prizes);
    SLOT(Text, collected);
    SLOT(Button, info);
    SLOT(Button, close);
    SLOT(Image, banner);
    SLOT(RewardTrackView, steps);
    SLOT(Image, waiting); // for the first answer
    SLOT(InfiniteScroll, list);
    TEMPLATE(TournamentScrollItemView, row);
    TEMPLATE(TournamentGapView, gap);
    SLOT(TournamentScrollItemView, own); // over its gap, or at the edge of the list when that is out of sight
    SLOT(Button, rewards);

    // -1 while the player isn't on the board, which also hides the own row.
    int32_t ownIndex = -1; // in the list
    // The gap that `ShowRow` took last. While there is none, the own row waits at an edge of the
    // list.
    Ref<TournamentGapView> ownGap;

    void OnLateUpdate() override;
};

// Places the own row anew each frame, because its gap moves as the list scrolls. It stays hidden
// until the list shows rows and the player is among them.
void TournamentWindowView::OnLateUpdate()
{
    auto seen = list->VisibleIndexes();
    SetActive(own, ownIndex >= 0 && !seen.empty());
    if (ownIndex < 0 || seen.empty())
        return;
    auto edges = RectOf(*list)->WorldCorners(), row = RectOf(*own)->WorldCorners();
    // Half a row is kept free at both ends, so that the whole row stays inside the list. In a list
    // from 0 to 1000, a row 150 high has its middle between 75 and 925.
    float half = (row[1].y - row[0].y) / 2, bottom = edges[0].y + half, top = edges[1].y - half;
    // For when there is no gap to follow: the row goes to the top if its index comes before the
    // first visible one, otherwise to the bottom.
    float y = ownIndex < seen.front() ? top : bottom;
    if (ownGap) {
        auto gap = RectOf(*ownGap)->WorldCorners();
        // Follows the middle of the gap but stops at the edges. `std::clamp` needs its upper bound
        // not to be below the lower one, and in a list lower than a row it would be, hence the
        // `max`.
        y = std::clamp((gap[0].y + gap[1].y) / 2, bottom, std::max(top, bottom));
    }
    Vec3 place = own->GetTransform()->Position();
    own->GetTransform()->SetPosition({place.x, y, place.z});
}

class TournamentWindowMediator : public WindowMediator<TournamentWindowView, TournamentWindowData> {
    // Once the race is over, the way out leads through the button, so that a prize isn't skipped.
    // `ShowEnd` hides the close button for the same reason.
    bool CanCloseByEscape() const override { return !_isFinished; }

    void Bind() override
    {
        // Leaves room for the shadow of the last row. `BuildTournamentWindow` adds the same amount
        // to the window's height.
        _view->list->padding.bottom = Theme::row.shadow;
        _view->list->ROW_NEEDED.Add(this, &TournamentWindowMediator::ShowRow);
        _view->info->CLICKED.Add(
            this, [this] { _windows->Open(TournamentInfoPopupData{.TourneyId = Tourney().Item.Id}); });
        _view->rewards->CLICKED.Add(this, &TournamentWindowMediator::HandOver);

        _tourneys->ON_SETTINGS_CHANGED.Add(this, &TournamentWindowMediator::OnSettingsChanged);
        _tourneys->ON_CHECKPOINTS_COLLECT.Add(
            this, [this](const TourneyCheckpointCollectInfo&) { ShowCollected(); });
        _tourneys->ON_FINISH_POSITION.Add(this, &TournamentWindowMediator::OnResult);
        _timer->ONE_SECOND_TICK.Add(this, &TournamentWindowMediator::OnSecond);
        // Has to come before `Show`: if the tourney is already over, `Show` reaches `ShowEnd`,
        // which turns this button on.
        SetActive(_view->rewards, false);
        AudioHelper::TriggerPlay(AudioTrigger::TournamentItemAppear);
        Show();
    }

    // Runs at the opening and again when the settings change, so it must be fit to be repeated.
    void Show()
    {
        _view->title->SetText(_texts->Get(Tourney().CustomData.Title));
        _view->header->SetSprite(Assets::Load<Sprite>(Tourney().CustomData.HeaderImage));
        _sprites->Show(_view->banner, Tourney().CustomData.BannerImage);
        ShowSteps();
        ShowCollected();
        ShowTime();
        // If `ShowTime` has just ended the race, `ShowEnd` has already asked for the rivals.
        if (!_isFinished)
            Start(ShowRivals());
    }

    void OnSettingsChanged()
    {
        // The results stay as they are, even if the settings no longer know the tourney. Otherwise
        // the window could close before the prize is handed over.
        if (_isFinished)
            return;
        auto changed = _tourneys->GetVisualInfo(Tourney().Item.Id);
        if (!changed)
            return Close();
        _data->Tourney = std::move(*changed);
        Show();
    }

    const TourneyVisualInfo& Tourney() const { return _data->Tourney; }

    // --- Time

    void OnSecond()
    {
        ShowTime();
        int64_t wanted = Tourney().CustomData.LeaderboardUpdateTime;
        // 0 means once a minute, and a negative value turns the regular fetching off. With 30, the
        // rivals are fetched at the 30th tick, the 60th and so on.
        int64_t pause = wanted == 0 ? 60 : wanted;
        if (!_isFinished && pause > 0 && ++_secondsSeen % pause == 0)
            Start(ShowRivals());
    }

    void ShowTime()
    {
        // Any state from `Finished` on counts as the end. This runs every second, and the exchange
        // below lets `ShowEnd` through only once. It also sets `_isFinished` first, which
        // `TakeResult` relies on.
        bool isFinished = _tourneys->GetState(Tourney().Item) >= TourneyState::Finished;
        if (!isFinished)
            _view->timer->SetText(_texts->Get("TOURNAMENT_ENDS_IN") + " " +
                                  _times->Format(_tourneys->GetSecondsLeft(Tourney().Item)));
        else if (!std::exchange(_isFinished, true))
            ShowEnd();
    }

    void ShowEnd()
    {
        if (_windows->IsOpened(TournamentInfoPopupData::Id()))
            _windows->Close(TournamentInfoPopupData::Id());
        SetActive(_view->info, false);
        SetActive(_view->close, false);
        // Their hints tell what to reach, and it is too late for that.
        _view->steps->Object()->GetOrAdd<CanvasGroup>()->blocksTouches = false;
        SetActive(_view->rewards, true);
        // The plain words come first, because `TakeResult` below replaces them if a prize is
        // already there.
        ShowResult("TOURNAMENT_RESULTS", "CONTINUE");
        RectOf(*_view->list)->SetOffsetMin({40, listBottom + rowStep}); // the button takes the last row
        _tourneys->AddFinishedTourney(Tourney().Item.Id);
        TakeResult();
        // Started after `TakeResult`, so a result that is already there meets the condition from
        // the outset. One that comes later arrives through `OnResult`.
        Start(AwaitResult());
        Start(ShowRivals());
    }

    // --- Points

    void ShowSteps()
    {
        // The words of a goal are the hint on what to reach. If the tourney has no icon for the
        // text, its part of the hint stays empty.
        RewardTrack track = GetTrack(Tourney(), _tourneys->GetPoints(Tourney().Item.Id), *_items);
        auto icon = Tourney().CustomData.PointsTextIcon;
        for (RewardGoal& goal : track.Goals)
            goal.Words = Format(_texts->Get("TOURNAMENT_REACH"), PriceFormat::Format(goal.Points, 10),
                icon ? Format("<size=136%><sprite={0}></size>", *icon) : "");
        _view->steps->Show(track.GetStretch(5));
    }

    void ShowCollected()
    {
        // Counts anew each time instead of using the event's data, so it fits the opening and a
        // change of settings as well. Without steps the whole pill is hidden.
        size_t steps = Tourney().Terms.Steps.size();
        SetActive(_view->prizes, steps > 0);
        _view->collected->SetText(Format(
            _texts->Get("TOURNAMENT_REW_COLLECTED"), _tourneys->CountCollectedSteps(Tourney()), steps));
    }

    Routine ShowRivals()
    {
        // If no answer comes, everything stays as it was: the old board, or the spinner if there
        // was none yet.
        auto board = co_await _tourneys->GetLeaderBoard(Tourney().Info, Tourney().Terms.Rules.PartySize);
        if (!board)
            co_return;
        SetActive(_view->waiting, false);
        // Has to be read before the new board replaces the old. An empty answer leaves it true for
        // the next one, so the rows still get their entrance.
        bool isFirst = _board.Items.empty();
        _board = std::move(*board);
        // Points into `_board.Items`, so it is looked up only after the new board has moved in.
        // Its distance from the first item is the index in the list.
        const auto* own = FindBy(_board.Items, &LeaderboardItem::Member, _tourneys->GetOwnMember());
        // Must be set before the list is filled, as `ShowRow` compares each index with it to
        // decide between a row and the gap.
        _view->ownIndex = own ? int32_t(own - _board.Items.data()) : -1;
        if (own)
            Show(*_view->own, *own);
        if (isFirst)
            _view->list->RebuildContent(_board.Items.Count());
        else
            _view->list->RefreshContent(_board.Items.Count());
        // Only the results jump to the player's row. During the race a regular update would tear
        // the list away from whoever is scrolling.
        if (own && _isFinished)
            _view->list->GoToListItem(_view->ownIndex, ListAnchor::Middle);
        if (isFirst)
            Start(LetRowsArrive());
    }

    // Lets the rows grow one after another, from the top.
    Routine LetRowsArrive()
    {
        // The own row isn't a child of the list's content, so it is added by hand.
        std::vector<Ref<SceneObject>> rows{_view->own->Object()};
        for (SceneObject* row : _view->list->content->Object()->Children())
            rows.emplace_back(row);
        for (const Ref<SceneObject>& row : rows)
            row->GetTransform()->SetLocalScale({});
        co_await NextFrame(); // the player's own row has found its place

        // Rows may have been destroyed during that frame, and the sort below reads the position of
        // each.
        std::erase(rows, nullptr);
        // Sorts by height on the screen, highest first. So the own row, which was put in first,
        // takes its turn where it really lies.
        std::ranges::sort(rows, std::greater(),
            [](const Ref<SceneObject>& row) { return row->GetTransform()->Position().y; });
        for (const Ref<SceneObject>& row : rows) {
            Tween::Scale(row, 1, 0.25f).With(Ease::OutCubic); // they are as wide as the list
            co_await Seconds(0.06);
        }
    }

    // Called by the list for each row it needs. The player's index gets an empty gap, since the
    // own row is drawn over it.
    void ShowRow(int32_t index)
    {
        if (index == _view->ownIndex)
            _view->ownGap = _view->list->Take(_view->gap);
        else
            Show(*_view->list->Take(_view->row), _board.Items[size_t(index)]);
    }

    void Show(TournamentScrollItemView& row, const LeaderboardItem& item)
    {
        // A member that isn't a number becomes 0. Where no profile is found, or its name is empty,
        // the name comes from `PlayerInfoHelper`.
        int64_t userId = ParseNumber<int64_t>(item.Member).value_or(0);
        const PlayerInfo* player = FindBy(_board.Profiles, &PlayerInfo::UserId, userId);
        std::string name = player ? player->Name : String(), avatar = player ? player->Avatar : String();
        row.playerName->SetText(Harmless(name.empty() ? PlayerInfoHelper::GetPlayerName(userId) : name));
        _sprites->Show(row.avatar, avatar, PlayerInfoHelper::GetPlayerAvatar(userId));

        // Places 1 to 3 show a medal instead of the number; place 4 shows "4".
        bool hasMedal = item.Place >= 1 && item.Place <= 3;
        row.place->SetText(hasMedal ? "" : Format("{0}", item.Place));
        SetActive(row.medal, hasMedal);
        if (hasMedal)
            row.medal->SetSprite(Assets::Load<Sprite>(Format("race_place_{0}", item.Place)));
        row.point->SetSprite(Assets::Load<Sprite>(Tourney().CustomData.IconImage));
        row.score->SetText(PriceFormat::Format(item.Score, 10));

        bool isOwn = item.Member == _tourneys->GetOwnMember();
        int32_t needed = Tourney().Terms.Rules.MinPointsThreshold;
        // Only the player's own row is held against the threshold. If 50 points are needed, a
        // score of 30 hides the rewards and shows the hint, while a score of 50 shows the rewards
        // of the place.
        bool needsPoints = isOwn && item.Score < needed;
        Rewards rewards = needsPoints ? Rewards() : Tourney().GetPositionRewards(*_items, item.Place);
        SetActive(row.well, !rewards.empty());
        row.rewards->SetItems(rewards);
        row.hint->SetText(needsPoints ? Format(_texts->Get("TOURNAMENT_MIN_POINTS"), needed) : "");
    }

    // --- The end

    // Whoever went on at once would soon be called back for the prize. It may come too late to be waited for.
    Routine AwaitResult()
    {
        // The button comes back whether or not a result has arrived. `HandOver` copes with a
        // missing one by closing the window.
        _view->rewards->SetInteractable(false);
        co_await UntilOrLate([this] { return _result.has_value(); }, 10);
        _view->rewards->SetInteractable(true);
    }

    void OnResult(const TourneyFinishPositionInfo& result)
    {
        TakeResult();
        // Nothing could be taken, so the result is kept from the event itself, which also ends the
        // wait in `AwaitResult`. Results of other tourneys are passed over.
        if (_isFinished && !_result && result.Tourney.Item.Id == Tourney().Item.Id)
            _result = result; // there is no prize to take
    }

    void TakeResult()
    {
        // Both `ShowEnd` and `OnResult` call this, in either order. A result is taken only after
        // the end, and never replaced.
        if (!_isFinished || _result)
            return;
        _result = _tourneys->TakeResult(Tourney().Item.Id);
        // A result without a prize is kept, but the title and the button stay as they were.
        if (!_result || _result->Prize.empty())
            return;
        ShowResult("TOURNAMENT_CLAIM_REWARD", "COLLECT");
        _view->time->SetColor(Theme::amber); // a prize is ready
    }

    void ShowResult(const char* title, const char* button)
    {
        _view->timer->SetText(_texts->Get(title));
        _view->rewards->SetCaption(_texts->Get(button));
    }

    void HandOver()
    {
        AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
        // Covers a result that hasn't come as well as one without a prize.
        if (!_result || _result->Prize.empty())
            return Close();
        // Setting `Place` makes the next window speak of the final place and not of a step.
        LeadTo(RewardTournamentWindowData{
            .Items = _result->Prize, .Look = Tourney().CustomData, .Place = _result->Place});
    }

    // Kept whole, because the list asks for its rows one at a time and `Show` looks up names and
    // avatars in it.
    TourneyLeaderboardInfo _board;
    bool _isFinished = false;
    int64_t _secondsSeen = 0;
    std::optional<TourneyFinishPositionInfo> _result;

    Inject<GameItemsManager> _items{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<TimeManager> _times{this};
    Inject<TourneysManager> _tourneys{this};
};

// --- How it looks

void BuildRow(Build& b, const Color& ink, const Plate& well)
{
    // Serves the rows of the list and the own row alike, so their columns line up. The place and
    // the medal share one spot, as do the well and the hint, and `Show` fills one of each pair at
    // most.
    b.Caption("place", Left(44).Sized(92, 80), 56)->SetColor(ink);
    b.Image("medal", Left(34).Sized(104, 104), "race_place_1");
    b.Image("avatar", Left(146).Sized(104, 104), "avatar_0");
    b.Caption("playerName", Left(270).Sized(244, 70), 46)->SetColor(ink);
    b.Image("point", Left(522).Sized(54, 54), "race_buoy");
    b.Caption("score", Left(584).Sized(110, 70), 46)->SetColor(ink);
    b.Panel("well", Right(18).Sized(200, 84), well, [&] { b.Use<RewardLineView>("rewards", Size(176, 76)); });
    b.Text("hint", Right(20).Sized(196, 110), 32)->SetColor(ink);
}

void BuildTournamentWindow(Build& b)
{
    constexpr Plate water{.color = Color::Hex(0x4a86c8), .top = Color::Hex(0xa5dbe8), .corners = 36};
    // The height of all that isn't a row.
    const float around = listTop + Theme::row.shadow + listBottom;
    constexpr float cup = 270; // which stands on the window
    // Rounds down to whole rows, so that no row is cut off when the list is at its top. The
    // window's height takes one gap away again: 8 rows have only 7 gaps between them.
    const float rows = std::floor((Tall(1920, 2400) - around - cup) / rowStep);
    b.Window(Centre(0, -118).Sized(1000, around + rows * rowStep - Theme::gap), [&] {
        b.Rays("rays", Top(-900).Sized(1700, 1700), Colors::white.WithAlpha(0.2f));
        b.Image("header", Top(-270).Sized(250, 250), "icon_tournament");
        b.Panel("paper", Fill(), Theme::card);
        b.Title({}, Theme::grape);
        b.InfoButton();
        b.CloseButton();
        BuildTimer(b, Top(80).Moved(-127, 0), Theme::well);
        b.Panel("prizes", Top(80).Moved(222, 0).Sized(230, 72), Theme::well, [&] {
            b.Image("gift", Left(16).Sized(52, 52), "icon_gift");
            b.Caption("collected", Stretch(76, 0, 16, 0), Theme::textSize);
        });
        b.Panel("water", Top(164).Sized(920, 282), water, [&] {
            b.Panel("banner", Fill(), {.color = Colors::white, .corners = water.corners});
            b.Box("steps", Top(70).Sized(876, 130), [&] {
                RewardTrackView::Build(b, [&] {
                    b.Panel("start", Left().Sized(110, 110), Theme::disc, [&] {
                        b.Caption("score", Stretch(12, 0, 12, 0), 44)->EditFormat().alignment = {0.5f, 0.5f};
                    });
                    b.Image("runner", Centre(0, 88).Sized(110, 110), "race_boat");
                });
            });
        });
        b.Image("waiting", Top(640).Sized(600, 600)).With<Spinner>();
        b.Scroll("list", Stretch(40, listTop, 40, listBottom));
        b.Sleeping<TournamentScrollItemView>(
            "row", Size(920, rowHeight), Theme::row, [&] { BuildRow(b, Theme::ink, Theme::well); });
        b.Sleeping<TournamentGapView>("gap", Size(920, rowHeight));
        Plate blue{.color = Theme::azure, .corners = 36, .edge = 12, .shadow = 8};
        // Stands outside the list, so that it can stay in sight while the list scrolls. It is 48
        // wider and 12 higher than a row and covers its gap completely.
        b.Panel("own", Size(968, rowHeight + 12), blue, [&] { BuildRow(b, Colors::white, Theme::glass); });
        // Silent, because `HandOver` plays a sound of its own.
        b.Button("rewards", Bottom(34).Sized(620, 150), "CONTINUE", Theme::yesButton)->isSilent = true;
    });
}

}

void AddTournamentWindow(ModuleManager& modules)
{
    modules.AddWindow<TournamentWindowMediator>(BuildTournamentWindow);
}

}
