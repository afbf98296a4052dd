/*
 * Lets the player answer requests and suggestions, enter a friend's code and share their own. Load
 * starts LoadPlayers, which repeats TryToLoad until both lists have come, and ShowPlayers flattens
 * them into _lines, from which the list draws its rows through ShowLine. A tap on a row runs
 * Answer, which locks the row, asks the service and then removes the player or loads again.
 * _isLoaded tells whether the lists are complete, and Remove depends on it to decide between a
 * redraw and a new reading.
 */
#include "features/friends/NewFriendsTab.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Utf8.h"
#include "base/Waits.h"
#include "engine/platform/App.h"
#include "engine/ui/QuickTaps.h"
#include "features/friends/ConnectButton.h"
#include "features/friends/FriendCode.h"
#include "features/friends/GameFriendsManager.h"
#include "features/friends/ReferralManager.h"
#include "game/items/GameItemsManager.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/ModuleManager.h"

#include <set>

namespace Game {

using namespace Placement;

namespace {

// What the player may answer to somebody.
struct Offer {
    using Operation = Task<bool> (GameFriendsManager::*)(int64_t userId);

    // Also tells ShowLine which row template to use and PlayersOf which list to read.
    FriendItemType type;
    const char* heading;
    // Called through a pointer to a method of the friends manager, so that Answer can serve both
    // kinds of offer and both buttons.
    Operation yes;
    const char* done; // the toast that confirms it
    Operation no;
};
// ShowPlayers goes through these in order, so requests stand above suggestions. The lines keep
// pointers to the entries, which live as long as the program.
constexpr Offer offers[] = {
    {FriendItemType::Request, "WINDOW_FRIENDS_SEPARATOR_PENDING", &GameFriendsManager::AcceptRequest,
        "FRIEND_ADDED", &GameFriendsManager::RejectRequest},
    {FriendItemType::Suggestion, "WINDOW_FRIENDS_SEPARATOR_SUGGESTED", &GameFriendsManager::SendRequest,
        "FRIEND_REQUEST_SENT", &GameFriendsManager::SkipSuggestion},
};

class NewFriendsMediator : public Mediator<NewFriendsTab> {
    void Bind() override
    {
        _view->copy->CLICKED.Add(this, [this] {
            App::SetClipboard(_friends->ReferralCode());
            _toasts->Show("FRIEND_CODE_COPIED");
        });
        _view->code->CHANGED.Add(this, &NewFriendsMediator::OnCodeTyped);
        // Submitting goes through the button, so both ways lead to the same Find.
        _view->code->SUBMITTED.Add(this, [this](const std::string&) { _view->find->Click(); });
        _view->clear->CLICKED.Add(this, [this] { _view->code->SetText(""); });
        _view->find->CLICKED.Add(this, [this] { Start(Find()); });
        _view->invite->CLICKED.Add(this, [this] { _referrals->OpenNativeShare(); });
        _view->list->spacing = 14; // so that half a row shows that more follow
        _view->list->ROW_NEEDED.Add(this, &NewFriendsMediator::ShowLine);
        _view->SHOWN.Add(this, &NewFriendsMediator::Load);
        // A change that names a player takes just that one out. Without an id it isn't known what
        // has changed, so everything is loaded.
        _friends->FRIENDS_CHANGED.Add(this, [this](FriendOperationType, std::optional<int64_t> userId) {
            userId ? Remove(*userId) : Load();
        });
        SetActive(_view->clear, false);
        ShowReward();
        ShowCode();
        if (_view->IsActiveAndEnabled()) // a hidden tab loads when it is shown
            Load();
    }

    // --- The codes

    void ShowCode()
    {
        // The code can still be empty before the connection. Dots then stand in its place and the
        // buttons that depend on it are disabled; TryToLoad calls this again once connected.
        const String& code = _friends->ReferralCode();
        _view->myCode->SetText(code.empty() ? "···-···-···-···" : FriendCode::Write(code));
        for (const Ref<Button>& button : {_view->copy, _view->find, _view->invite})
            button->SetInteractable(!code.empty());
    }

    void ShowReward()
    {
        auto steps = _referrals->GetReferralProgress();
        // The first checkpoint not yet reached, in the order of the settings. When all are
        // reached, the reward is left as it is.
        if (auto* next = FindBy(steps, &FriendsInviteCheckpointInfo::IsReached, false))
            _view->reward->SetItems(_items->ToRewards(next->Items));
    }

    void OnCodeTyped(const std::string& typed)
    {
        // The caret is compared with the length in UTF-16 units, not bytes: "é" is one unit but
        // two bytes in UTF-8, so size() would miss the end.
        bool isAtEnd = size_t(_view->code->Caret()) == Utf16Length(typed);
        std::string code = FriendCode::Write(typed);
        // Written back silently, because this handler itself runs on changes of the field.
        _view->code->SetSilently(code);
        // Formatting can lengthen the text. A caret that stood at the end is moved to the new end,
        // so that typing goes on there; one in the middle isn't moved here.
        if (isAtEnd)
            _view->code->SetCaret(int32_t(code.size()));
        SetActive(_view->clear, !code.empty());
    }

    Routine Find()
    {
        String code = FriendCode::Clean(_view->code->GetText());
        // With nothing to look for, the field gets the focus and the service isn't asked.
        if (code.empty())
            co_return _view->code->Activate();
        // Disabled during the request, so that a second tap can't send the code again.
        _view->find->SetInteractable(false);
        auto answer = co_await _friends->ApplyCode(code);
        _view->find->SetInteractable(true);
        // A UID other than 0 means that a player was found. Otherwise the typed code stays, so
        // that it can be corrected or tried again.
        if (answer.Data->Friend.UID)
            _view->code->SetText("");
        // Without a player, the server's error decides: no error means that the code belongs to
        // nobody, any other value that the request failed.
        _toasts->Show(answer.Data->Friend.UID                          ? "FRIEND_ADDED"
                      : answer.ServerError == GameServerError::NoError ? "FRIEND_NOT_FOUND"
                                                                       : "TRY_AGAIN_SOON");
    }

    // --- The players

    void Load()
    {
        // A reading on its way is stopped first, so that only one routine fills the lists.
        // _isLoaded must be false before ShowPlayers, which picks the loading text by it. Players
        // already known stay visible meanwhile.
        Stop(_loading);
        _isLoaded = false;
        ShowPlayers();
        _loading = Start(LoadPlayers());
    }

    Routine LoadPlayers()
    {
        while (!co_await TryToLoad()) {
            _view->reason->SetText(_texts->Get("SERVER_NO_INTERNET_WINDOW_ERROR"));
            co_await Seconds(3);
        }
        _isLoaded = true;
        ShowPlayers();
    }

    // One attempt at everything. Suggestions are asked for even if the requests have failed, so
    // that whatever did arrive can be used, but the attempt counts as successful only if both
    // came.
    Task<bool> TryToLoad()
    {
        if (!co_await _friends->Connect())
            co_return false;
        ShowCode();
        bool hasRequests = co_await _friends->UpdateRequests();
        auto suggestions = co_await _friends->GetSuggestedFriends();
        // Without an answer the earlier suggestions are kept.
        _suggestions = suggestions.value_or(_suggestions);
        co_return suggestions.has_value() && hasRequests;
    }

    // Requests are kept by the friends manager, suggestions here. Hence Remove takes a player out
    // of the suggestions alone.
    const List<FriendInfo>& PlayersOf(const Offer& offer) const
    {
        return offer.type == FriendItemType::Request ? _friends->ActiveRequests() : _suggestions;
    }

    void ShowPlayers()
    {
        _lines.clear();
        for (const Offer& offer : offers) {
            // A heading is added only above players. Two requests and three suggestions make 1 + 2
            // + 1 + 3 = 7 lines; without requests there are 4.
            if (!PlayersOf(offer).empty())
                _lines.push_back({&offer});
            for (const FriendInfo& player : PlayersOf(offer))
                _lines.push_back({&offer, player});
        }
        _view->list->RefreshContent(int32_t(_lines.size()));
        SetActive(_view->empty, _lines.empty());
        _view->reason->SetText(_texts->Get(_isLoaded ? "WINDOW_FRIENDS_NOBODY_NEW" : "PRELOADER_LOADING"));
    }

    void ShowLine(int32_t index)
    {
        const auto& [offer, player] = _lines[size_t(index)];
        if (!player)
            return _view->list->Take(_view->heading)->SetText(_texts->Get(offer->heading));

        bool isRequest = offer->type == FriendItemType::Request;
        Ref<FriendRow> row = _view->list->Take(isRequest ? _view->request : _view->suggestion);
        row->Show(*player);
        // Rows are drawn anew while an answer is on its way, so the lock is derived from _answered
        // each time.
        if (_answered.contains(player->UID))
            row->Lock();
        // The id and the pointer to the offer are copied, because ShowPlayers rebuilds _lines and
        // the references into it then no longer hold.
        row->yes->CLICKED.Add(
            this, [this, offer, userId = player->UID] { Start(Answer(userId, offer->yes, offer->done)); });
        row->no->CLICKED.Add(this, [this, offer, userId = player->UID] { Start(Answer(userId, offer->no)); });
    }

    // Sends one answer and shows what came of it. Without a text in done, as for a refusal,
    // success is silent, while a failure is always reported.
    Routine Answer(int64_t userId, Offer::Operation operation, const char* done = nullptr)
    {
        // Entered before the redraw, which locks the row by it.
        _answered.insert(userId);
        ShowPlayers();
        bool isDone = co_await ((*_friends).*operation)(userId);
        // Taken out before Remove or Load draws the list, or a player who is still there would
        // stay locked.
        _answered.erase(userId);
        if (isDone) {
            Remove(userId);
            CatchQuickTaps(); // the next row has moved under the finger
        } else {
            Load(); // the service may not know the player any more
        }
        if (const char* words = isDone ? done : "TRY_AGAIN_SOON")
            _toasts->Show(words);
    }

    // Lists that are on their way may still hold this player, so they are read anew.
    void Remove(int64_t userId)
    {
        _suggestions.RemoveWhere([=](const FriendInfo& player) { return player.UID == userId; });
        if (_isLoaded)
            ShowPlayers();
        else
            Load();
    }

    struct Line {
        const Offer* offer;
        std::optional<FriendInfo> player; // none: its heading
    };
    std::vector<Line> _lines;
    List<FriendInfo> _suggestions;
    std::set<int64_t> _answered; // players whose answer is on its way
    bool _isLoaded = false;
    RoutineHandle _loading;

    Inject<GameFriendsManager> _friends{this};
    Inject<GameItemsManager> _items{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ReferralManager> _referrals{this};
    Inject<ToastManager> _toasts{this};
};

void BuildNewFriendsTab(Build& b)
{
    b.Panel("codes", Top().Sized(900, 310), {.color = Theme::azure, .corners = 36, .edge = 14}, [&] {
        b.Caption("caption", Corner(Edge::Left, Edge::Top, 40, 18).Sized(560, 44), 36, "FRIENDS_YOUR_CODE")
            ->SetColor(Colors::white);
        b.Caption("myCode", Corner(Edge::Left, Edge::Top, 40, 62).Sized(590, 84), 72)
            ->SetColor(Colors::white);
        b.Button("copy", Corner(Edge::Right, Edge::Top, 26, 28).Sized(210, 114), "FRIENDS_COPY",
            Theme::pictureButton);
        b.Input("code", Corner(Edge::Left, Edge::Bottom, 26, 36).Sized(612, 114), "FRIENDS_ENTER_CODE");
        // The button lies over the right end of the input: 528 + 110 = 638, the same as 26 + 612.
        b.Button("clear", Corner(Edge::Left, Edge::Bottom, 528, 38).Sized(110, 110), Theme::clear,
            [&] { b.Caption("sign", Centre(0, 4).Sized(90, 90), 80, "×")->SetColor(Theme::softInk); });
        b.Button("find", Corner(Edge::Right, Edge::Bottom, 26, 36).Sized(210, 114), "FRIENDS_FIND",
            Theme::pictureButton);
    });
    // Leaves a gap of 16 below the codes, which are 310 high, and of 26 above the buttons, which
    // are 160 high.
    b.Scroll("list", Stretch(0, 326, 0, 186));
    b.Sleeping<Text>("heading", Size(FriendRow::width, 50))->SetColor(Theme::softInk);
    FriendRow::Build(b, "request", FriendItemType::Request);
    FriendRow::Build(b, "suggestion", FriendItemType::Suggestion);
    b.Box("empty", Centre(0, -60).Sized(800, 400), [&] {
        b.Image("picture", Top().Sized(240, 240), "icon_friends");
        b.Text("reason", Bottom(0).Sized(760, 120));
    });
    b.Row("ways", Bottom().Sized(900, 160), [&] {
         b.Use<ConnectButton>("connect", Size(438, 160));
         b.Button("invite", Size(438, 160), Theme::yesButton, [&] {
             b.Caption("caption", Top(4).Sized(400, 84), Theme::buttonSize, "FRIENDS_INVITE");
             b.Use<RewardLineView>("reward", Bottom(14).Sized(400, 50).Scaled(0.7f));
         });
     })->SetChildAlignment(Alignment::MiddleCenter);
}

}

void AddNewFriendsTab(ModuleManager& modules)
{
    modules.Add<NewFriendsMediator>();
    Views::Get().Add<NewFriendsTab>(BuildNewFriendsTab);
}

}
