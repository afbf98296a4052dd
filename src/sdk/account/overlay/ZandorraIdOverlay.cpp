/*
 * Runs the account's overlay from its first state to its closing, and offers popups over it as
 * questions that can be awaited. Initialize registers the views that the states open. Run clears
 * the result fields, the handlers and NoteSignIn fill them while the overlay is up, and Show and
 * ShowFastAuth read them once Run has ended.
 */
#include "sdk/account/overlay/ZandorraIdOverlay.h"

#include "base/Text.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "sdk/account/ZandorraIdAnalytics.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/HeaderWindow.h"
#include "sdk/account/overlay/SyncAccountWindow.h"
#include "sdk/events/EventBase.h"
#include "sdk/overlay/Popup.h"

namespace ZandorraSDK {

static void BuildErrorWindow(Build& b)
{
    BuildPopup(b, "account_warning", "", "", [&] { b.Button("yes", {}, "#Common.Close"); });
}

static void BuildNoConnectionWindow(Build& b)
{
    BuildPopup(b, "account_connection", "#NoConnectionWindow.Title", "#NoConnectionWindow.Description", [&] {
        b.Button("no", {}, "#Common.Close");
        b.Button("yes", {}, "#Common.Retry", Theme::yesButton);
    });
}

static void BuildWarningWindow(Build& b)
{
    BuildPopup(b, "account_warning", "#WarningWindow.Title", "", [&] {
        b.Button("yes", {}, "#Common.Continue");
        b.Button("no", {}, "#Common.Cancel", Theme::yesButton); // the better answer
    });
}

void ZandorraIdOverlay::Initialize()
{
    Overlay::Initialize();
    Views& views = Views::Get();
    views.Add<HeaderWindow>("AccountHeader", BuildHeader);
    views.Add<Popup>("AccountErrorWindow", BuildErrorWindow);
    views.Add<Popup>("AccountNoConnection", BuildNoConnectionWindow);
    views.Add<Popup>("AccountWarningWindow", BuildWarningWindow);
    views.Add<SyncAccountWindow>("AccountApproveAccount", BuildSyncAccountWindow);
    AddLoadingScreen(views);
    AddEmailOrFacebook(views);
    AddLoginWithEmail(views);
    AddCodeEntering(views);
    AddSuccessfulConnection(views);
    AddMainWindow(views);
    AddSettings(views);
    AddSignOut(views);
    AddAccountSelection(views);
    AddDeleteAccount(views);
    AddDeleteAccountCode(views);
    AddCancelDeleteAccount(views);

    // A later failure overwrites an earlier one, so the result carries the last error.
    FAILED.Add(this, [this](const std::string& error) { _result.error = error; });
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { _result.isAccountSwitched = true; });
    _account->ACCOUNT_DELETED.Add(this, [this] { Close(); });
}

// --- Opening

Task<OverlayResult> ZandorraIdOverlay::Show()
{
    if (!_account->IsInitialized()) {
        _analytics->OnError("open", ErrorEventType::InitRequired);
        co_return {.error = "ZandorraId init required"};
    }
    // Stands before the calls below, so that a second Show doesn't report another opening or start
    // another operation.
    if (_isShown)
        co_return {};
    _analytics->OnClick();
    _analytics->OnOperationStart();
    _events->TellOverlayOpened();
    _isFastAuth = false;
    co_await Run(Loading());
    // Copied before the closing is told: a listener that opens the overlay again would make Run
    // clear _result.
    OverlayResult result = _result;
    _analytics->OnOperationEnd();
    _events->TellOverlayClosed();
    co_return result;
}

Task<bool> ZandorraIdOverlay::ShowFastAuth(AuthLinkToken linkToken)
{
    if (_isShown)
        co_return false;
    _analytics->OnClick();
    _isFastAuth = true;
    co_await Run(LoginWithEmail({}, std::move(linkToken)));
    // True only if NoteSignIn was called during this run; closing the page early gives false.
    co_return _isSignedIn;
}

Task<> ZandorraIdOverlay::Run(Way first)
{
    // Set before the wait and dropped after it, so neither Show nor ShowFastAuth can start a
    // second run that would clear the fields of this one.
    _isShown = true;
    _isSignedIn = false;
    _result = {};
    co_await Overlay::Run(std::move(first));
    _isShown = false;
}

void ZandorraIdOverlay::CloseDueNetworkError()
{
    // Written before Close, as Show reads the result once the run has ended.
    _result.error = "No connection error";
    Close();
}

// --- Questions

bool ZandorraIdOverlay::ShouldLoginScreenBeSplitted(int32_t buttonCount)
{
    if (buttonCount < 1 || buttonCount > 2)
        return true;
    // The limits are ratios of width to height, by the number of buttons. An upright screen of
    // 1170 by 2532 has 0.46: one button fits under 0.47, but two exceed 0.32 and get their own
    // page. A square screen takes the wide limits and is not split.
    float width = Screen::Width(), height = Screen::Height();
    constexpr float uprightLimits[] = {0.47f, 0.32f}, wideLimits[] = {1.25f, 1.125f};
    return width / height > (width < height ? uprightLimits : wideLimits)[buttonCount - 1];
}

Task<> ZandorraIdOverlay::ShowError(ErrorData error)
{
    auto window = Get<Popup>("ErrorWindow");
    window->title->SetText(TextOf("ErrorWindow.Title", error.Code));
    // Code 0 means that there is no text to look up, so the error's own message is shown.
    window->message->SetText(
        error.Code ? TextOf("ErrorWindow.Description", error.Code) : std::string(error.Message));
    co_await window->Ask();
}

Task<bool> ZandorraIdOverlay::AskToRetry(bool canRefuse)
{
    auto window = Get<Popup>("NoConnection");
    // Set on each call, whether shown or hidden, so that the choice of an earlier question doesn't
    // linger.
    SetActive(window->no, canRefuse);
    return window->Ask();
}

Task<bool> ZandorraIdOverlay::AskToContinue(std::string message)
{
    auto window = Get<Popup>("WarningWindow");
    window->message->SetText(message);
    return window->Ask();
}

Task<bool> ZandorraIdOverlay::AskToSync(SyncAccountData data)
{
    auto window = Get<SyncAccountWindow>("ApproveAccount");
    window->Show(
        data, _texts->GetText(data.isUpgrade ? "SyncAccountWindow.Upgrade" : "SyncAccountWindow.Switch"));
    return window->Ask();
}

// Gives true when the login has ended with the overlay still open and no tap counted, and false
// after a tap or a closing. The canvas's cover is active only during the wait.
Task<bool> ZandorraIdOverlay::WaitUnlessTapped(TaskEnd login)
{
    Ref<CanvasWindow> canvas = Canvas();
    constexpr double pageOpening = 1; // in seconds: a tap in this time was still meant for the button
    bool isTapped = false;
    EventToken tap = canvas->TAPPED.Add(this, [&isTapped, start = Time::RealSinceStart()] {
        // With a start at 100.0, a tap at 100.6 is ignored and one at 101.2 counts. The |= keeps a
        // tap that has already counted.
        isTapped |= Time::RealSinceStart() >= start + pageOpening;
    });
    SetActive(canvas->cover, true);
    co_await Until([&] { return isTapped || login.task->IsOver() || !IsOpen(); });
    // The handler refers to a local variable of this coroutine, so it must be gone before the
    // coroutine ends.
    canvas->TAPPED.Remove(tap);
    SetActive(canvas->cover, false);
    co_return !isTapped && IsOpen();
}

// For "ErrorWindow.Title" and code 7 this tries "ErrorWindow.Title.ErrorCode7" first, then takes
// "ErrorWindow.Title.Unknown" and puts 7 in place of {0}.
std::string ZandorraIdOverlay::TextOf(std::string_view key, int32_t errorCode) const
{
    std::string known = fmt::format("{}.ErrorCode{}", key, errorCode);
    if (_texts->HasKey(known))
        return _texts->GetText(known);
    return Replace(_texts->GetText(fmt::format("{}.Unknown", key)), "{0}", std::to_string(errorCode));
}

}
