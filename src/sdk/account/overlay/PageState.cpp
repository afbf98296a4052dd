/*
 * Opens a state's page under the shared header and ties the header's arrow, the quit button and
 * the escape key to that page. A derived state calls OpenPage first and SetWayBack after it,
 * because opening clears the way back. Busy makes the page's CanvasGroup non-interactable, and
 * GoBack and Quit read the same flag, so a running routine holds the player on the page.
 */
#include "sdk/account/overlay/PageState.h"

#include "base/Find.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/HeaderWindow.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

void PageState::Open(const Ref<Window>& page, AnalyticsWindowType type)
{
    _page = page;
    _type = type;

    auto header = _overlay->Get<HeaderWindow>("Header");
    header->Open();
    header->ShowEmail(_account->GetAccount()->email);
    if (_account->GetAccount())
        header->ShowUid(_account->GetAccountInternalUserId());
    else
        header->HideUid();
    header->back->CLICKED.Add(this, &PageState::GoBack);
    _overlay->Canvas()->quit->CLICKED.Add(this, &PageState::Quit);
    // The choice is made at each press, since _back may be set or cleared long after this handler
    // is added.
    _overlay->Canvas()->ESCAPE.Add(this, [this] { _back ? GoBack() : Quit(); });
    SetWayBack({});
    page->Open();
}

Task<> PageState::OnExitState()
{
    SetWayBack({}); // the next state may have no page
    if (_page)
        _page->Close();
    return {}; // the next one needn't wait for the motion
}

void PageState::SetWayBack(std::function<void()> back)
{
    _back = std::move(back);
    // An empty function converts to false, so passing {} also locks the arrow.
    _overlay->Get<HeaderWindow>("Header")->EnableBack(bool(_back));
}

void PageState::HideEmail()
{
    _overlay->Get<HeaderWindow>("Header")->ShowEmail("");
}

void PageState::GoBack()
{
    if (_back && !IsBusy())
        _back();
}

void PageState::Quit()
{
    if (IsBusy())
        return;
    _analytics->OnWindowClickAction(_type, "close");
    _overlay->Close();
}

void PageState::OfferDeletion(const Ref<DeleteAccountView>& view)
{
    SetActive(view, bool(_account->GetAccount())); // a cloud game may have none yet
    view->Show(_account->GetAccount()->GetDeleteDate());
    view->deleteAccount->CLICKED.Add(this, [this] { _overlay->Transition(DeleteAccount(Here())); });
    view->cancelDeletion->CLICKED.Add(this, [this] { _overlay->Transition(CancelDeleteAccount(Here())); });
}

const UserApplicationData* PageState::PresentGame() const
{
    return FindBy(_account->GetAccount()->applications, &UserApplicationData::id, _settings->ApplicationId);
}

// Keeps its own references to the page's CanvasGroup and the quit button, so the destructor
// restores exactly what was locked here.
PageState::Busy::Busy(PageState& state, const Ref<ButtonView>& button)
    : _window(state._page->Object()->Get<CanvasGroup>()),
      _quit(state._overlay->Canvas()->quit),
      _button(button)
{
    _window->interactable = false;
    _quit->SetInteractable(false);
    if (_button)
        _button->StartLoading();
}

PageState::Busy::~Busy()
{
    // Each reference is tested before use: the button is optional, and a routine may destroy it
    // while Busy lives, as ShowServices does with the rows of the settings page.
    if (_window)
        _window->interactable = true;
    if (_quit)
        _quit->SetInteractable(true);
    if (_button)
        _button->FinishLoading();
}

}
