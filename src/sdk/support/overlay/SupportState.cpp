/*
 * Gives the support's states their common header, their way back and their loading under the dots.
 * A button hands a routine to `Wait`, which keeps it in `_work`; the routine loads what the next
 * page needs and only then makes the transition, so after a failed request the player is still on
 * the old page. Going back stops that routine first, and leaves the page only when nothing is
 * running.
 */
#include "sdk/support/overlay/SupportState.h"

#include "base/Text.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/overlay/LoadingWindow.h"
#include "sdk/support/overlay/SupportHeader.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

Ref<SupportHeader> SupportState::OpenHeader(std::string_view title, std::string_view subtitle)
{
    auto header = _overlay->Get<SupportHeader>("Header");
    header->Open();
    header->Show(title, subtitle);
    // The header is fetched by the same name for each state and may still show the button of the
    // last one, so `OfferTickets` has to be called after this, not before.
    header->HideTickets();
    header->back->CLICKED.Add(this, [this] { GoBack(); });
    _overlay->Canvas()->ESCAPE.Add(this, [this] { GoBack(); });
    _overlay->Canvas()->quit->CLICKED.Add(this, [this] { _overlay->Close(); });
    return header;
}

Task<> SupportState::OnExitState()
{
    CloseDots();
    // A state that opened only the header, such as one that just loads, has no page.
    if (_page)
        _page->Close();
    return {}; // the next state needn't wait for the motion
}

void SupportState::Wait(Routine routine)
{
    // While one routine runs, a further one is dropped and not queued, so a second press on a
    // button does nothing.
    if (!_work.IsRunning())
        _work = Start(ShowDots(std::move(routine)));
}

Routine SupportState::ShowDots(Routine work)
{
    _overlay->Get<LoadingWindow>("LoadingScreen")->Open();
    co_await std::move(work);
    // A stopped routine never gets here, which is why `GoBack` and `OnExitState` close the dots
    // themselves.
    CloseDots();
}

void SupportState::CloseDots()
{
    _overlay->Get<LoadingWindow>("LoadingScreen")->Close();
}

// --- Ways

void SupportState::GoBack()
{
    // Without a page, stopping the work would leave the player with a bare header, so such a state
    // is left at once.
    if (!_work.IsRunning() || !_page)
        return Leave();
    Stop(_work);
    CloseDots();
}

void SupportState::Leave()
{
    if (_previous)
        _overlay->Transition(_previous);
    else
        _overlay->Close();
}

void SupportState::OpenForm(const String& questionId)
{
    _overlay->Transition(
        _tickets->Count() == 0 ? TicketConfirm(Here(), questionId) : TicketForm(Here(), questionId));
}

Overlay::Way SupportState::Tickets(Overlay::Way previous) const
{
    return _tickets->Count() == 0 ? TicketConfirm(std::move(previous)) : TicketList(std::move(previous));
}

void SupportState::OfferTickets()
{
    auto header = _overlay->Get<SupportHeader>("Header");
    header->OfferTickets(_tickets->Unread());
    header->tickets->CLICKED.Add(this, [this] { Wait(OpenTickets()); });
}

Routine SupportState::OpenTickets()
{
    // A player without tickets goes on without a request. For others `Tickets` counts again after
    // the load, so the choice of page rests on the fresh list.
    if (_tickets->Count() == 0 || !(co_await Ask(_tickets->Load())).IsError())
        _overlay->Transition(Tickets(Here()));
}

Routine SupportState::OpenTicket(String id)
{
    auto ticket = co_await Ask(_server->GetTicketWithMessages(id));
    if (!ticket.IsError())
        _overlay->Transition(TicketChat(Here(), std::move(ticket.data)));
}

Routine SupportState::OpenQuestion(String id)
{
    const Question* found = _questions->Find(id);
    if (!found) {
        ZandorraDebug::LogWarning("SUPPORT", "Didn`t find question with id: {}", id);
        co_return;
    }
    // A copy, so that nothing depends on a pointer into `_questions` across the awaits below.
    Question question = *found;
    std::vector<Task<Picture>> loads;
    for (const Article& article : question.article) {
        for (const String& url : article.images)
            loads.push_back(_pictures->LoadAndKeep(url));
    }
    // All pictures are asked for before the first one is awaited, so they can load side by side.
    for (const Task<Picture>& load : loads)
        co_await load;
    _overlay->Transition(QuestionPage(Here(), std::move(question)));
}

// --- What several pages need

Routine SupportState::PickPicture(std::function<void(PickedPicture picture)> take)
{
    // C++ allows no `co_await` inside a catch block, so the words are carried out of it and told
    // below. If the player picks nothing, `take` isn't called and nothing is told.
    std::string problem;
    try {
        auto picture = co_await SupportPictures::Pick(TextOf("Support.AddPicture"));
        if (picture)
            take(std::move(*picture));
    } catch (const std::exception& error) {
        ZandorraDebug::LogWarning("SUPPORT", "{}", error.what());
        problem = TextOf("Support.NoPicture");
    }
    if (!problem.empty())
        co_await _overlay->Tell(problem);
}

std::string SupportState::NumberOf(const Ticket& ticket) const
{
    return fmt::format("{} #{}", TextOf("Support.Ticket.Request"), ticket.issue);
}

std::string SupportState::DateOf(uint64_t milliseconds) const
{
    DateTime date = DateTime::FromUnixSeconds(int64_t(milliseconds / 1000)).ToLocal();
    // Days are compared by the local calendar, not by hours passed: at 00:10 a message from 23:50
    // is already yesterday's.
    DateTime today = DateTime::Now().Date();
    if (date.Date() == today)
        return TextOf("Support.Ticket.Today") + date.ToString(" HH:mm");
    if (date.Date() == today - TimeSpan::FromDays(1))
        return TextOf("Support.Ticket.Yesterday") + date.ToString(" HH:mm");
    // One translated text holds all months, parted by spaces. May is month 5 and so months[4]; if
    // there aren't exactly 12 parts, the date's own month name is used.
    std::vector<std::string> months = Split(TextOf("Support.Ticket.Months"), " ");
    bool isTranslated = months.size() == 12;
    return fmt::format("{} {}{}", date.Day(),
        isTranslated ? months[size_t(date.Month() - 1)] : date.ToString("MMMM"), date.ToString(", HH:mm"));
}

}
