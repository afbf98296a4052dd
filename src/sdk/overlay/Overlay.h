#pragma once

#include "engine/ui/Text.h"
#include "framework/Manager.h"
#include "framework/context/IContext.h"
#include "sdk/overlay/CanvasWindow.h"
#include "sdk/overlay/OverlayState.h"
#include "sdk/texts/Localization.h"

#include <map>

namespace ZandorraSDK {

// A full-screen interface of the kit, above whatever the game shows. It goes from state to state, and they
// open its windows:
//
//     class SignOutState : public OverlayState {
//         void OnEnterState() override
//         {
//             _window->Open();
//             _window->email->SetText(_account->Email());
//             _window->cancel->CLICKED.Add(this, [this] { _overlay->Transition<MainState>(); });
//         }
//         Task<> OnExitState() override
//         {
//             _window->Close();
//             return {}; // the next state needn't wait for the motion
//         }
//         ...
//     };
//     _overlay->Open();
//     _overlay->Transition<SignOutState>();
//
// A window is made when it is first asked for, and stays. "SignOut" of the overlay "Account" comes from the
// template "AccountSignOut", or on an upright screen from "AccountSignOut Portrait" if there is one. Captions
// that begin with # are keys of the overlay's sheet of the kit's texts.
class Overlay : public Manager {
public:
    explicit Overlay(std::string name, std::string textSheet = "main")
        : _name(std::move(name)),
          _textSheet(std::move(textSheet))
    {}
    ~Overlay() override;

    // A state could not begin, and the overlay has closed.
    Event<const std::string&> FAILED;

    // Makes a state, each time the overlay comes to it.
    using Way = std::function<std::shared_ptr<OverlayState>(Injector& injector)>;

    // Opens the overlay in this state, and answers when nothing of it is seen any more.
    Task<> Run(Way first);

    // Opens it in the layout that suits the screen as it is now.
    void Open();
    // Answers when nothing of it is seen any more.
    Task<> Close();
    bool IsOpen() const { return _isOpen; }

    // These throw where there is no such template.
    Ref<CanvasWindow> Canvas() { return Find("Canvas", nullptr)->Get<CanvasWindow>(); }
    template <std::derived_from<Window> T> Ref<T> Get(std::string_view window)
    {
        return Find(window, Canvas()->ContainerFor(T::type)->Object())->template Get<T>();
    }

    // Goes to another state. Nothing happens while the overlay is closed.
    void Transition(Way next);
    template <std::derived_from<OverlayState> State, class... Args> void Transition(Args... args)
    {
        Transition(To<State>(std::move(args)...));
    }
    template <std::derived_from<OverlayState> State, class... Args> static Way To(Args... args)
    {
        return [=](Injector& injector) {
            auto state = std::make_shared<State>(args...);
            injector.Inject(*state);
            return state;
        };
    }
    // The way to the present state, for who wants to come back.
    const Way& Here() const { return _here; }

protected:
    void Initialize() override;

    Inject<Localization> _texts{this};

private:
    Ref<SceneObject> Find(std::string_view window, const Ref<SceneObject>& parent);
    Ref<SceneObject> Make(const std::string& window, const Ref<SceneObject>& parent);
    void ShowTexts();

    void Leave();
    static Task<> Exit(std::shared_ptr<OverlayState> state);
    Task<> Enter(Way next);

    Inject<IContext> _context{this};

    std::string _name, _textSheet;
    bool _isOpen = false;
    bool _isUpright = false;
    Task<> _closing;
    std::map<std::pair<bool, std::string>, Ref<SceneObject>> _windows; // upright ones apart from wide ones
    std::vector<std::pair<Ref<Text>, std::string>> _captions;          // with their keys

    Way _here;
    std::shared_ptr<OverlayState> _state; // none while the next one waits for the last one's end
    Task<> _exit;
    int32_t _turns = 0;
};

}
