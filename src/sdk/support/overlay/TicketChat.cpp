/*
 * Shows one ticket as a conversation, with a bar below it for answering and rating. `_ticket`
 * holds what the server has sent, and `_said` the rows made from it, which the list asks for by
 * index. `Refresh` fetches the messages anew, on a timer, when a message has come, and after
 * sending or rating, and `ShowMessages` then rebuilds the rows. An answer on its way is put into
 * `_said` alone, and `Refresh` holds still until its sending is over. A ticket known only by its
 * id is loaded by a state of its own first.
 */
#include "base/Find.h"
#include "engine/assets/Views.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/InfiniteScroll.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/overlay/ActionText.h"
#include "sdk/support/overlay/MessageInput.h"
#include "sdk/support/overlay/MessageView.h"
#include "sdk/support/overlay/SupportState.h"
#include "sdk/support/overlay/SupportWays.h"
#include "sdk/updates/UpdateManager.h"

#include <ranges>

namespace ZandorraSDK {

using namespace Placement;

namespace {

// Slots and templates go by the names that the builder below gives to its parts, so a rename has
// to touch both.
class TicketWindow : public Window {
public:
    SLOT(InfiniteScroll, messages); // the newest first, at the bottom
    TEMPLATE(MessageView, own);
    TEMPLATE(MessageView, other);
    TEMPLATE(ActionText, notice);

    SLOT(Column, bar);
    SLOT(LayoutRect, rating);
    SLOTS(Button, stars, 5);
    SLOT(Button, rate);
    SLOT(PictureStrip, attached);
    SLOT(LayoutRect, line);
    SLOT(Button, addPicture);
    SLOT(InputField, message);
    SLOT(Button, send);
    SLOT(Text, thanks);

    void OnCreate() override
    {
        messages->isReversed = true;
        messages->padding = {.top = Theme::margin, .bottom = Theme::margin};
    }

    // The bar's height changes with what `ShowBar` puts into it, so the list's lower edge follows
    // it in each frame. With a bar 260 high, the messages end 260 above the bottom.
    void OnLateUpdate() override { RectOf(*messages)->SetOffsetMin({0, RectOf(*bar)->Height()}); }
};

// An index in the list is an index into `_said`. Whoever changes `_said` has to tell the list the
// new count, as `ShowMessages` and `ScrollToEnd` do, or a row may be asked for that isn't there.
class TicketState : public SupportState {
public:
    TicketState(Overlay::Way previous, TicketWithMessages ticket)
        : SupportState(std::move(previous)),
          _ticket(std::move(ticket))
    {}

private:
    void OnEnterState() override
    {
        std::string number = NumberOf(_ticket);
        // A ticket without a subject has its number as the title, and then no subtitle, so the
        // number doesn't appear twice.
        _window = OpenPage<TicketWindow>("Tiket", _ticket.subject.empty() ? number : _ticket.subject,
            _ticket.subject.empty() ? "" : number);
        _tickets->DRAFT_CHANGED.Add(this, &TicketState::ShowDraft);
        _window->message->CHANGED.Add(this, [this](const std::string& text) {
            Draft().text = text;
            ShowBar();
        });
        _window->addPicture->CLICKED.Add(this, [this] {
            Wait(PickPicture([this](PickedPicture picture) {
                Draft().pictures.push_back(std::move(picture));
                ShowBar();
            }));
        });
        _window->attached->REMOVED.Add(this, [this](int32_t picture) {
            // The strip shows the draft's pictures in the draft's order, so its index fits here
            // directly.
            Draft().pictures.erase(Draft().pictures.begin() + picture);
            ShowBar();
        });
        _window->send->CLICKED.Add(this, [this] { Start(Send()); });
        for (int32_t i = 0; i < _window->stars.Count(); ++i)
            _window->stars[i]->CLICKED.Add(this, [this, i] { Choose(i + 1); });
        _window->rate->CLICKED.Add(this, [this] { Start(Rate()); });
        // The window may still show the stars of another ticket. Zero dims them all and locks the
        // button that sends the rating.
        Choose(0);
        ShowDraft();
        _window->messages->RebuildContent(0); // it may have those of another ticket
        _window->messages->ROW_NEEDED.Add(this, [this](int32_t index) { Show(_said[size_t(index)]); });
        ShowMessages();
        _tickets->Read(_ticket.id);
        // This lets `ShowTicket` see that the ticket is on the screen already. It is cleared on
        // the way out, so that the ticket can be opened again later.
        _overlay->shownTicket = _ticket.id;
        // The timer and the event may start two refreshes at once. The later one finds the
        // messages unchanged and does nothing.
        _updates->AddTask(this, secondsBetweenRefreshes, [this] { Start(Refresh()); });
        _tickets->MESSAGE_CAME.Add(this, [this](int32_t) { Start(Refresh()); });
    }
    Task<> OnExitState() override
    {
        _overlay->shownTicket = {};
        return SupportState::OnExitState();
    }

    // The draft is held by `_tickets` under the ticket's id and not by this state, so it is
    // fetched anew at each use.
    MessageDraft& Draft() { return _tickets->DraftFor(_ticket.id); }

    Routine Refresh()
    {
        auto answer = co_await _server->GetMessages(_ticket.id);
        // Checked after the request, because a sending may have begun meanwhile: the answer might
        // lack that message, and a rebuild would take its row away. An empty answer doesn't wipe
        // what is shown, and equal messages spare the list a rebuild.
        if (!_sending.IsDone() || answer.IsError() || answer.data.empty() || answer.data == _ticket.messages)
            co_return;
        _ticket.messages = std::move(answer.data);
        ShowMessages();
        _tickets->Read(_ticket.id);
    }

    // --- What has been said

    struct Saying {
        Message message;
        std::vector<Task<Picture>> pictures; // of one that is still on its way
    };

    static bool IsShown(const Message& message)
    {
        return message.type != MessageType::Status && !(message.text.empty() && message.attachment.empty());
    }

    // Shows all messages. A player who reads older ones stays there.
    void ShowMessages()
    {
        // Asked before the list gets its new count, as the old position is needed below.
        std::vector<int32_t> seen = _window->messages->VisibleIndexes();
        auto before = int32_t(_said.size());
        // Building from `_ticket.messages` alone also removes a row that `Send` added and the
        // server doesn't have.
        _said.clear();
        for (const Message& message : _ticket.messages | std::views::reverse | std::views::filter(IsShown))
            _said.push_back({message});
        auto count = int32_t(_said.size());
        _window->messages->RefreshContent(count);
        // New messages enter at index 0 and push the older ones up. With 20 rows before, 22 now
        // and row 4 in front, the same message is now at 4 + 22 - 20 = 6. A player who sees row 0
        // is at the newest message and needs no jump.
        if (!seen.empty() && seen.front() > 0 && count > before)
            _window->messages->GoToListItem(seen.front() + count - before);
        ShowBar();
    }
    void ScrollToEnd() { _window->messages->RebuildContent(int32_t(_said.size())); }

    void Show(const Saying& saying)
    {
        if (saying.message.type == MessageType::Rating)
            return ShowRating(saying.message);
        if (saying.message.type == MessageType::Merge)
            return ShowMerge(saying.message);
        // Rows from `Send` bring pictures but no attachment, and rows from the server the reverse,
        // so no picture is shown twice.
        std::vector<Task<Picture>> pictures = saying.pictures;
        for (const ImageLinksData& image : saying.message.attachment)
            pictures.push_back(_pictures->Load(image.Url()));
        ShowBubble(saying.message, pictures);
    }

    void ShowBubble(const Message& message, const std::vector<Task<Picture>>& pictures)
    {
        bool isOwn = message.role == MessageRole::User;
        Ref<MessageView> view = _window->messages->Take(isOwn ? _window->own : _window->other);
        std::string name = isOwn ? TextOf("Support.You") : std::string(message.name);
        view->heading->SetText(fmt::format("{}, {}", name, DateOf(message.time)));
        view->Say(message.text);
        for (const Task<Picture>& load : pictures) {
            Ref<PictureView> picture = view->Add(load);
            // The picture is asked for at the click and not now, since its load may not be over
            // yet.
            picture->CLICKED.Add(this,
                [this, picture] { _overlay->Get<PictureWindow>("OpenImage")->Show({picture->Shown()}); });
        }
        SetActive(view->pictures, !pictures.empty());
        if (!isOwn)
            ShowFace(view, message);
    }

    void ShowFace(const Ref<MessageView>& view, const Message& message)
    {
        bool isAgent = message.role == MessageRole::Support;
        // The drawn face is set first, and stays if the message names no photo. Any role but
        // Support gets the bot's face here.
        view->face->SetSprite(Assets::Load<Sprite>(isAgent ? "support_agent" : "support_bot"));
        if (!message.agentPhoto.empty())
            view->ShowPhoto(_pictures->Load(message.agentPhoto));
    }

    void ShowRating(const Message& message)
    {
        // Missing service data falls back on a default `Rating`. The loop stops at five, so a
        // rating of 7 gives five stars, and one of 0 or less gives none.
        int32_t rating = message.GetServiceData<Rating>().value_or(Rating()).rating;
        std::string stars;
        for (int32_t i = 0; i < std::min(rating, 5); ++i)
            stars += "⭐";
        AddNotice(stars);
    }

    // Tells that this ticket and another one, which were about the same, are one now.
    void ShowMerge(const Message& message)
    {
        ServiceMessage merge = message.GetServiceData<ServiceMessage>().value_or(ServiceMessage());
        // Zero means that the field is unset, and `to` goes first: with `to` 0 and `from` 12, the
        // notice is MergeFrom with issue 12.
        int32_t issue = merge.to ? merge.to : merge.from;
        const char* key = merge.to ? "Support.Ticket.MergeTo" : "Support.Ticket.MergeFrom";
        AddNotice(fmt::format("{} [{}]", TextOf(key), issue))->actions = {
            [this, issue] { OpenIssue(issue); }};
    }
    void OpenIssue(int32_t issue)
    {
        // Only the tickets that are loaded already are searched. If the issue isn't among them,
        // the page stays as it is.
        if (auto* ticket = FindBy(_tickets->All(), &Ticket::issue, issue))
            Wait(OpenTicket(ticket->id));
        else
            ZandorraDebug::LogWarning("SUPPORT", "Ticket with issue: {} not found!", issue);
    }

    Ref<ActionText> AddNotice(std::string_view words)
    {
        Ref<ActionText> notice = _window->messages->Take(_window->notice);
        notice->SetText(words);
        return notice;
    }

    // --- What the player can do

    void ShowDraft()
    {
        // Set silently, or the CHANGED handler would write the text back into the draft and
        // refresh the bar a second time.
        _window->message->SetSilently(Draft().text);
        ShowBar();
    }

    void ShowBar()
    {
        // Everything here is worked out anew from the ticket and the draft, so call it after a
        // change to either. Solved and unrated shows the stars and the input line, solved and
        // rated only the line, closed and unrated only the stars, closed and rated only the
        // thanks.
        bool isClosed = _ticket.Outcome() == TicketStatus::Closed, isRated = _ticket.IsRated();
        bool isSolved = isClosed || _ticket.Outcome() == TicketStatus::Solved;
        const MessageDraft& draft = Draft();
        _window->attached->Show(draft.pictures);
        SetActive(_window->attached, !isClosed && !draft.pictures.empty());
        SetActive(_window->line, !isClosed);
        _window->send->SetInteractable(!draft.text.empty() || !draft.pictures.empty());
        SetActive(_window->addPicture, std::ssize(draft.pictures) < PictureStrip::maxPictures);
        SetActive(_window->rating, isSolved && !isRated);
        SetActive(_window->thanks, isClosed && isRated);
    }

    // Shows the message at once, while it is on its way.
    Routine Send()
    {
        const MessageDraft& draft = Draft();
        std::vector<Task<Picture>> pictures;
        // Pictures just picked are in memory already. Wrapped as tasks, they go the same way
        // through `ShowBubble` as those that have to be loaded.
        for (const PickedPicture& picture : draft.pictures)
            pictures.push_back(Ready(picture.picture));
        // Times of messages are in milliseconds, which `DateOf` divides by 1000 again.
        uint64_t now = uint64_t(DateTime::UtcNow().ToUnixSeconds()) * 1000;
        _said.insert(
            _said.begin(), {{.time = now, .text = draft.text, .role = MessageRole::User}, pictures});
        ScrollToEnd();
        // `draft` refers to the live draft, so the text is copied before the sending can change
        // it. With the count of own messages, it later tells whether a message that seemed lost
        // did arrive.
        std::string text = draft.text;
        int64_t arrived = CountOwnMessages();
        // From here until this task is done, `Refresh` leaves the list alone, so the new row
        // stays.
        _sending = _tickets->Send(_ticket.id);
        ShowDraft();

        bool isLost = (co_await Ask(_sending)).IsError();
        if (isLost)
            ShowMessages();
        co_await Refresh();
        // With 3 own messages before and 4 after the refresh, the server has got it, and the draft
        // would only invite sending it twice. If the player has changed the text meanwhile, it is
        // kept.
        if (isLost && CountOwnMessages() > arrived && Draft().text == text) { // only the answer got lost
            Draft() = {};
            ShowDraft();
        }
    }
    int64_t CountOwnMessages() const
    {
        // Counts what the server has sent and not `_said`, which may hold a message that never
        // arrived.
        return std::ranges::count(_ticket.messages, MessageRole::User, &Message::role);
    }
    static Task<Picture> Ready(Picture picture) { co_return picture; }

    void Choose(int32_t stars)
    {
        _stars = stars;
        // With 3 stars chosen, those at 0, 1 and 2 are opaque and the other two are dimmed to 0.3.
        for (int32_t i = 0; i < _window->stars.Count(); ++i)
            _window->stars[i]->Object()->GetOrAdd<CanvasGroup>()->SetAlpha(i < stars ? 1 : 0.3f);
        _window->rate->SetInteractable(stars > 0);
    }

    Routine Rate()
    {
        // Locked while the request runs, so that a second press can't send the rating again. It
        // opens after a failure, too, for another try.
        _window->rate->SetInteractable(false);
        ServerResult sent = co_await Ask(_server->RateTicket(_ticket.id, uint8_t(_stars)));
        _window->rate->SetInteractable(true);
        if (sent.IsError())
            co_return;
        // `Refresh` brings only messages, so the rating has to be noted here for `ShowBar` to take
        // the stars away.
        _ticket.rating = _stars;
        ShowBar();
        co_await Refresh();
    }

    TicketWithMessages _ticket;
    std::vector<Saying> _said; // the newest first
    int32_t _stars = 0;
    Task<ServerResult> _sending;
    Ref<TicketWindow> _window;

    Inject<UpdateManager> _updates{this};
};

// Opens the header without a page, so going back leaves at once, even while the ticket loads. The
// chat gets `_previous` instead of this state, or its way back would load the ticket again. That
// is why `OpenTicket` doesn't serve here; it also stays where it is after a failure, while this
// state has nothing to show and leaves.
class TicketStartState : public SupportState {
public:
    TicketStartState(Overlay::Way previous, String id) : SupportState(std::move(previous)), _id(std::move(id))
    {}

private:
    void OnEnterState() override
    {
        OpenHeader(TextOf("Support.Tickets"));
        Wait(Run());
    }

    Routine Run()
    {
        auto ticket = co_await Ask(_server->GetTicketWithMessages(_id));
        if (ticket.IsError())
            Leave();
        else
            _overlay->Transition(TicketChat(_previous, std::move(ticket.data)));
    }

    String _id;
};

void BuildTicketChat(Build& b)
{
    b.Scroll("messages", Fill());
    BuildMessageView(b, "own", true);
    BuildMessageView(b, "other", false);
    b.Text("notice", Size(900, 60)).Object()->Sleep();

    // Anchored and pivoted at the bottom edge, so the bar grows upwards. The height of 100 is only
    // a start, as the fitter below replaces it.
    Place below{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}};
    auto bar = b.Column("bar", below.Sized(0, 100), [&] {
        constexpr float hidden = 2000; // to the edges of a wide window
        // The paper reaches 2000 beyond the bar on three sides. It ignores the layout, or the
        // column would give it a place among its rows.
        b.Panel("paper", Stretch(-hidden, 0, -hidden, -hidden), {.color = Colors::white})
            .With<LayoutElement>([](LayoutElement& paper) { paper.SetIgnoresLayout(true); });
        b.Column("rating", {}, [&] {
             b.Caption("question", Size(900, 60), Theme::counterSize, "#Support.Ticket.Rate");
             b.Row("choice", {}, [&] {
                 // The count has to match the five `stars` of the window's slots.
                 b.Repeat(5, [&] {
                     b.Button("stars", Size(110, 110), Theme::clear,
                         [&] { b.Image("star", Size(100, 100), "icon_star"); });
                 });
                 b.Button("rate", Size(240, 110), "#Support.Send");
             });
         })->SetChildAlignment(Alignment::UpperCenter);
        b.Text("thanks", Size(900, 100), Theme::textSize, "#Support.Ticket.Thanks");
        b.Box("attached", Size(1008, 160), [&] { BuildPictureStrip(b); });
        b.Row("line", {}, [&] {
             b.Button("addPicture", Size(110, 110), Theme::pictureButton,
                 [&] { b.Image("clip", Size(70, 70), "support_picture"); });
             BuildMessageInput(b, Size(630, 110), 400, "#Support.Ticket.Answer");
             b.Button("send", Size(220, 110), "#Support.Send", Theme::yesButton);
         })->SetChildAlignment(Alignment::LowerCenter);
    });
    bar->SetPadding({.top = Theme::gap, .bottom = Theme::margin});
    bar->SetChildAlignment(Alignment::UpperCenter);
    // Takes the height from the contents, so parts that `ShowBar` hides leave no gap.
    bar.With<SizeFitter>([](SizeFitter& fitter) { fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred); });
}

}

Overlay::Way TicketChat(Overlay::Way previous, TicketWithMessages ticket)
{
    return Overlay::To<TicketState>(std::move(previous), std::move(ticket));
}

Overlay::Way TicketStart(Overlay::Way previous, String id)
{
    return Overlay::To<TicketStartState>(std::move(previous), std::move(id));
}

void AddTicketChat(Views& views)
{
    views.Add<TicketWindow>("SupportTiket", BuildTicketChat);
}

}
