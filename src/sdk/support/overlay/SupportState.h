#pragma once

#include "sdk/support/SupportQuestions.h"
#include "sdk/support/SupportTickets.h"
#include "sdk/support/overlay/SupportOverlay.h"

namespace ZandorraSDK {

class SupportHeader;

// A state of the support's overlay: a page under the header, which closes with it.
//
//     void OnEnterState() override
//     {
//         _window = OpenPage<FaqListWindow>("FaqList", TextOf("Support.FAQ"));
//         _window->ask->CLICKED.Add(this, [this] { OpenForm(); });
//         _window->dice->CLICKED.Add(this, [this] { Wait(OpenQuestion("dice")); });
//     }
class SupportState : public OverlayState {
public:
    explicit SupportState(Overlay::Way previous = {}) : _previous(std::move(previous)) {}

protected:
    template <std::derived_from<Window> T>
    Ref<T> OpenPage(std::string_view name, std::string_view title, std::string_view subtitle = {})
    {
        Ref<T> window = _overlay->Get<T>(name);
        _page = window;
        OpenHeader(title, subtitle);
        window->Open();
        return window;
    }
    Ref<SupportHeader> OpenHeader(std::string_view title, std::string_view subtitle = {});

    // Dots cover the page until the routine is over. The way back calls it off.
    void Wait(Routine routine);

    // Sends a request. If it fails, the player has read why when this answers.
    template <class Answer> Task<Answer> Ask(Task<Answer> request)
    {
        Answer answer = co_await std::move(request);
        if (answer.IsError())
            co_await _overlay->Tell(answer);
        co_return answer;
    }

    // These are for `Wait`. They load what the next page needs, and go there.
    Routine OpenQuestion(String id);
    Routine OpenTickets();
    Routine OpenTicket(String id);
    // Lets the player choose a picture, and hands it over.
    Routine PickPicture(std::function<void(PickedPicture picture)> take);

    // First asks a player who has never written before to look for an answer.
    void OpenForm(const String& questionId = {}); // of the one that didn't help
    Overlay::Way Tickets(Overlay::Way previous) const;
    void OfferTickets(); // in the header

    virtual void GoBack(); // calls off what is under way, or else leaves
    virtual void Leave();
    virtual Overlay::Way Here() const { return _overlay->Here(); } // for who wants to come back
    Task<> OnExitState() override;

    static constexpr double secondsBetweenRefreshes = 60; // of what is shown

    std::string TextOf(std::string_view key) const { return _texts->GetText(key, "support"); }
    std::string NumberOf(const Ticket& ticket) const; // "Request #12"
    std::string DateOf(uint64_t milliseconds) const;  // "Today 12:04"

    Overlay::Way _previous;

    Inject<SupportOverlay> _overlay{this};
    Inject<SupportServer> _server{this};
    Inject<SupportQuestions> _questions{this};
    Inject<SupportTickets> _tickets{this};
    Inject<SupportPictures> _pictures{this};
    Inject<Localization> _texts{this};

private:
    Routine ShowDots(Routine work);
    void CloseDots();

    Ref<Window> _page;
    RoutineHandle _work; // under the dots
};

}
