/*
 * Lets the player ask for a deletion, either for the present game or for the whole account. The
 * state opens the window, fills it from the account and sends the position of the deleteAll toggle
 * with the request. The answer decides what follows: a code id leads to the page for the code, a
 * delete date leads back to the previous page, and an error leaves the window open. The window
 * keeps both the address and the title, so changing the choice only swaps what is shown.
 */
#include "base/Find.h"
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/ApplicationView.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/overlay/Pages.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/texts/Localization.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class DeleteAccountWindow : public Window {
public:
    SLOT(LayoutRect, presentGame);
    SLOT(ApplicationIconView, icon); // of the present game
    SLOT(Image, allGames);           // in place of the icon when the whole account goes
    SLOT(TruncatedText, user);       // whose account or which game it is about
    SLOT(LayoutRect, choice);
    SLOT(Toggle, deleteAll);
    SLOT(Grid, games);
    SLOT(Toggle, confirm);
    SLOT(Button, cancel);
    SLOT(ButtonView, deleteAccount); // locked until the player has confirmed
    TEMPLATE(ConnectedAccountView, game);

    void OnCreate() override
    {
        deleteAll->CHANGED.Add(this, &DeleteAccountWindow::ShowChoice);
        confirm->CHANGED.Add(this, [this](bool isOn) { deleteAccount->SetInteractable(isOn); });
    }

    // Sets the window up for one account, beginning with the smaller choice, the present game. The
    // title handed in stays when the account's list doesn't hold that game.
    void Show(const Account& account, int16_t presentGame, String presentTitle)
    {
        _email = account.email;
        _title = std::move(presentTitle); // a guest's account knows no games
        icon->ShowThisGame();
        bool isPresentRegistered = false, hasOthers = false;
        DestroyChildren(games->Object());
        auto add = [&](const UserApplicationData& data) {
            Clone(game, games->Object())->Show(data.title, data.iconUrl);
        };
        // The present game comes first in the grid, registered or not, and the loop below skips it
        // so that it isn't added twice.
        if (auto* present = FindBy(account.applications, &UserApplicationData::id, presentGame)) {
            _title = present->title;
            icon->SetIconUrl(present->iconUrl);
            isPresentRegistered = present->isRegistered;
            add(*present);
        }
        for (const UserApplicationData& data : account.applications) {
            if (!data.isRegistered || data.id == presentGame)
                continue;
            hasOthers = true;
            add(data);
        }
        // There is a choice only if the present game and at least one other are registered. With
        // the present game and game 2 registered and game 3 not, the grid gets two entries and the
        // choice appears; without game 2 it stays hidden and deleteAll stays off.
        SetActive(choice, isPresentRegistered && hasOthers);
        // The toggles are set without their handlers, so the lock of the button and the view of
        // the choice are set directly below.
        deleteAll->SetSilently(false);
        confirm->SetSilently(false);
        deleteAccount->SetInteractable(false);
        ShowChoice(false);
    }

private:
    // Swaps the icon and title of the present game for the general picture, the address and the
    // grid of games, or back.
    void ShowChoice(bool isAll)
    {
        SetActive(presentGame, !isAll);
        SetActive(allGames, isAll);
        user->SetText(isAll ? _email : _title);
        SetActive(games, isAll);
    }

    String _email, _title;
};

class DeleteAccountWindowState : public PageState {
public:
    explicit DeleteAccountWindowState(Overlay::Way previous) : _previous(std::move(previous)) {}

private:
    void OnEnterState() override
    {
        _window = OpenPage<DeleteAccountWindow>("DeleteAccount");
        _window->Show(*_account->GetAccount(), _settings->ApplicationId,
            _texts->GetText("DeleteAccountWindow.ThisGame"));
        _window->cancel->CLICKED.Add(this, [this] { _overlay->Transition(_previous); });
        _window->deleteAccount->CLICKED.Add(this, [this] { Start(Delete()); });
        SetWayBack([this] { _overlay->Transition(_previous); });
    }

    Routine Delete()
    {
        Busy busy(*this, _window->deleteAccount);
        auto answer = co_await Send([this] { return _requests->DeleteAccount(_window->deleteAll->IsOn()); },
            Track("deleteAccountRequest"));
        // The window stays as it is, with the toggles where the player put them, for another try.
        if (answer.IsError())
            co_return;
        if (answer.data.codeId) {
            _analytics->OnDeleteAccountRequestEvent(answer.data.isFullDelete.value_or(false), true);
            // The code page gets this page as its way back, so an expired code returns here, where
            // a new request can be made, and not to _previous.
            _overlay->Transition(DeleteAccountCode(*answer.data.codeId, _overlay->Here()));
        } else if (answer.data.deleteDate) {
            _analytics->OnDeleteAccountRequestEvent(false, false);
            _overlay->Transition(_previous);
        } else {
            ZandorraDebug::LogError("CORE", "All parameters are null!");
        }
    }

    Overlay::Way _previous;
    Ref<DeleteAccountWindow> _window;

    Inject<AccountRequests> _requests{this};
    Inject<Localization> _texts{this};
};

void BuildChoice(Build& b, std::string name, std::string toggle, std::string_view words)
{
    Ref<Toggle> choice;
    auto row = b.Panel(std::move(name), Size(940, 140), Theme::row, [&] {
        b.Text("words", Left(40).Sized(660, 110), Theme::textSize, words);
        choice = b.Toggle(std::move(toggle), Right(40));
    });
    // The whole row works the toggle, so a touch on the words counts as well.
    row.Click(*choice, &Toggle::Click);
}

void BuildDeleteAccount(Build& b)
{
    ListPage(b, "#DeleteAccountWindow.Title", [&] {
        b.Box("presentGame", Size(120, 120), [&] { BuildIcon(b, Centre()); });
        b.Image("allGames", Size(120, 120), "account_safe");
        b.Caption("user", Size(900, 60));
        b.Text("hint", Size(760, 120), Theme::textSize, "#DeleteAccountWindow.Description");
        BuildChoice(b, "choice", "deleteAll", "#DeleteAccountWindow.AllGames");
        // Five entries of 168 take 840, which leaves room for gaps within the 940 of the rows.
        b.Grid("games", {}, Vec2(168, 170))->SetConstraint(Grid::Constraint::FixedColumnCount, 5);
        BuildChoice(b, "confirmation", "confirm", "#DeleteAccountWindow.Confirm");
        MainButton(b, "cancel", "#DeleteAccountWindow.Keep");
        QuietButton(b, "deleteAccount", "#DeleteAccountWindow.Button");
    });
    // This one stays asleep as the pattern that Show clones for each game in the grid.
    b.Sleeping<ConnectedAccountView>("game", Size(168, 170), [&] { BuildConnectedAccountView(b); });
}

}

Overlay::Way DeleteAccount(Overlay::Way previous)
{
    return Overlay::To<DeleteAccountWindowState>(std::move(previous));
}

void AddDeleteAccount(Views& views)
{
    views.Add<DeleteAccountWindow>("AccountDeleteAccount", BuildDeleteAccount);
}

}
