#pragma once

#include "sdk/account/overlay/AccountState.h"
#include "sdk/overlay/ButtonView.h"

namespace ZandorraSDK {

class DeleteAccountView;
class ZandorraIdService;
class ZandorraSettings;
struct UserApplicationData;

// A state with a window under the header, which closes with it.
//
//     void OnEnterState() override
//     {
//         _window = OpenPage<SignOutWindow>("SignOut", AnalyticsWindowType::SignOutWindow);
//         _window->leave->CLICKED.Add(this, [this] { Start(LeaveAccount()); });
//         SetWayBack([this] { _overlay->Transition(MainWindow()); });
//     }
class PageState : public AccountState {
protected:
    template <std::derived_from<Window> T>
    Ref<T> OpenPage(std::string_view name, AnalyticsWindowType type = AnalyticsWindowType::LoginWindow)
    {
        Ref<T> window = _overlay->Get<T>(name);
        Open(window, type);
        return window;
    }

    // Without one the header's arrow is locked, and the back key quits.
    void SetWayBack(std::function<void()> back);
    void HideEmail(); // where the player chooses another one
    void Quit();

    // Leads to the deletion of the account and to its end, and from there back to this page.
    void OfferDeletion(const Ref<DeleteAccountView>& view);
    // The way to this page with what the player has done there.
    virtual Overlay::Way Here() const { return _overlay->Here(); }

    const UserApplicationData* PresentGame() const; // none if the account doesn't know it

    // While a routine has one of these, nothing else can be done in the window, nor can it be left.
    class Busy {
    public:
        explicit Busy(PageState& state, const Ref<ButtonView>& button = {});
        Busy(const Busy&) = delete;
        ~Busy();

    private:
        Ref<CanvasGroup> _window;
        Ref<Button> _quit;
        Ref<ButtonView> _button;
    };

    Task<> OnExitState() override;

    Inject<ZandorraIdService> _account{this};
    Inject<ZandorraSettings> _settings{this};

private:
    void Open(const Ref<Window>& page, AnalyticsWindowType type);
    void GoBack();
    bool IsBusy() const { return !_page->Object()->Get<CanvasGroup>()->interactable; }

    Ref<Window> _page;
    AnalyticsWindowType _type{};
    std::function<void()> _back;
};

}
