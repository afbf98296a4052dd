/*
 * Lets the player pick another opponent from friends or from those who attacked them. Show clears
 * the rows and starts the routine for the chosen tab, which adds rows through AddRow and ends with
 * ShowEmpty. A tap on a row stores the choice in the popup's data and closes the window. The card
 * is fitted to its content whenever a row or the text below changes.
 */
#include "features/friends/SwitchOpponentPopup.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "features/friends/FriendRow.h"
#include "features/friends/GameFriendsManager.h"
#include "game/attack/UIPlayerInfoView.h"
#include "game/board/GameMultiplierManager.h"
#include "ui/widgets/CardOfRows.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// The greatest height of the card, used both to build it and to limit it in FitCard.
constexpr float highest = 1300;

class SwitchOpponentView : public Component {
public:
    SLOT(UIPlayerInfoView, opponent);
    SLOT(Tabs, types);
    SLOT(ScrollView, list);
    TEMPLATE(FriendRow, row);
    SLOT(Text, empty);
};

class SwitchOpponentMediator : public WindowMediator<SwitchOpponentView, SwitchOpponentPopupData> {
    void Bind() override
    {
        _view->opponent->Show(_attack->CurrentOpponentData(), _multiplier->LastPlayBet(), *_sprites);
        _view->opponent->SetChangeEnable(false);
        _view->opponent->Object()->Get<Image>()->SetColor(Colors::white); // the card is cream, too
        _view->types->CHOSEN.Add(this, [this](int32_t) { Show(); });
        Show();
    }

    // The index of the tab is cast, so the tabs must be built in the order of the enum's values.
    SwitchOpponentType Type() const { return SwitchOpponentType(_view->types->Chosen()); }

    void Show()
    {
        // The exchange leaves _rows empty, so the new tab counts its rows from 0.
        for (const Ref<FriendRow>& old : std::exchange(_rows, {}))
            Destroy(old->Object());
        // Without this, a late answer for the other tab would add its players here.
        Stop(_loading);
        _loading = Start(Type() == SwitchOpponentType::Friend ? ShowFriends() : ShowRevenges());
    }

    // The row for a random player is there at once. The friends follow when the service has answered.
    Routine ShowFriends()
    {
        AddRow({.Name = _texts->Get("WINDOW_ATTACK_RANDOM_PLAYER"), .Avatar = "attack_random_player_ava"});
        ShowBelow("PRELOADER_LOADING");
        auto friends = co_await _friends->GetFriendsForAttack(_data->OpenId);
        for (const FriendInfo& player : friends.value_or(List<FriendInfo>()))
            AddRow(player);
        ShowEmpty(friends, "WINDOW_ATTACK_NO_FRIENDS");
    }

    Routine ShowRevenges()
    {
        ShowBelow("PRELOADER_LOADING");
        auto revenges = co_await _friends->GetRevenges();
        // The loop works on a copy, or on an empty list if there was no answer. The name in it is
        // replaced by a title that also tells how long ago the attack was.
        for (RevengeInfo& revenge : revenges.value_or(List<RevengeInfo>())) {
            revenge.Player.Name = Format(_texts->Get("REVENGE_ITEM_TITLE"), revenge.Player.Name,
                _times->GetTimeAgo(revenge.LastAttack));
            AddRow(revenge.Player);
        }
        ShowEmpty(revenges, "WINDOW_ATTACK_NO_REVENGES");
    }

    void AddRow(const FriendInfo& player)
    {
        Ref<FriendRow> row = Clone(_view->row, _view->list->content->Object());
        row->Show(player);
        // Type() still matches the row at the time of the click, since a change of tab destroys
        // the rows. Chosen is set before the window closes.
        row->yes->CLICKED.Add(this, [this, userId = player.UID] {
            _data->Chosen = OtherOpponent{Type(), userId};
            Close();
        });
        _rows.push_back(row);
        FitCard(_rows.size());
    }

    void FitCard(size_t rows) { FitCardToRows(*_view->list, *_view->row, int32_t(rows), highest); }

    template <class Players>
    void ShowEmpty(const std::optional<List<Players>>& answer, std::string_view reason)
    {
        // Three cases: players have come and the text is hidden; there is no answer although
        // online, so the player is asked to try again; or the list is empty or the game offline,
        // and the given reason is shown.
        bool isEmpty = !answer || answer->empty();
        bool hasFailed = !answer && _friends->IsOnline();
        ShowBelow(!isEmpty ? "" : hasFailed ? "TRY_AGAIN_SOON" : reason);
    }

    // Says something below the rows, which takes as much room as one.
    void ShowBelow(std::string_view textKey)
    {
        SetActive(_view->empty, !textKey.empty());
        // A text counts as one more row: the random player and the loading text make room for 2.
        FitCard(_rows.size() + !textKey.empty());
        if (!textKey.empty())
            _view->empty->SetText(_texts->Get(textKey));
    }

    std::vector<Ref<FriendRow>> _rows;
    RoutineHandle _loading;

    Inject<GameAttackManager> _attack{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<TimeManager> _times{this};
};

void BuildSwitchOpponentPopup(Build& b)
{
    // With the pivot at the top edge, half the greatest height above the centre, a card of 1300 is
    // centred and a lower one keeps its top at 650.
    Place card = Centre(0, highest / 2).Sized(1000, highest);
    card.pivot.y = 1; // rows stay where they are as more of them come
    b.Window(card, [&] {
        b.Title("WINDOW_ATTACK_SWITCH_TITLE");
        b.CloseButton();
        b.Use<UIPlayerInfoView>("opponent", Top(100));
        b.Text("question", Top(254).Sized(860, 60), Theme::textSize, "WINDOW_ATTACK_SWITCH_QUESTION");
        b.Tabs("types", Top(334).Sized(900, 100), {"WINDOW_ATTACK_FRIENDS", "WINDOW_ATTACK_REVENGES"});
        // Starts 20 below the tabs, which end at 334 + 100 = 434.
        b.Scroll("list", Stretch(50, 454, 50, 40));
        FriendRow::Build(b, "row", FriendItemType::Opponent);
        b.Text("empty", Bottom(30).Sized(800, 120));
    });
}

}

void AddSwitchOpponentPopup(ModuleManager& modules)
{
    modules.AddWindow<SwitchOpponentMediator>(BuildSwitchOpponentPopup);
}

}
