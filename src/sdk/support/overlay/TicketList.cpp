/*
 * Lists the player's support tickets and leads to one of them or to the form for a new one. The
 * start state asks the server first, loads the tickets if there are any, and lets `Tickets` choose
 * the page that follows. The list state draws its rows from `_shown`, a copy of what `_tickets`
 * holds; Refresh, run at intervals and when a message comes, replaces that copy and the rows if
 * something has changed.
 */
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/ui/InfiniteScroll.h"
#include "sdk/overlay/TruncatedText.h"
#include "sdk/support/overlay/SupportState.h"
#include "sdk/support/overlay/SupportWays.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class TicketRow : public Component {
public:
    SLOT(Button, open);
    SLOT(Text, number);
    SLOT(Text, date);
    SLOT(TruncatedText, subject);
    SLOT(TruncatedText, lastMessage);
    SLOT(Badge, unread);
};

class TicketListWindow : public Window {
public:
    SLOT(InfiniteScroll, list);
    SLOT(Button, write);
    TEMPLATE(TicketRow, row);
};

class TicketListState : public SupportState {
public:
    using SupportState::SupportState;

private:
    void OnEnterState() override
    {
        // Must come before RebuildContent, because ShowTicket reads `_shown` by the row's index.
        _shown = _tickets->All();
        _window = OpenPage<TicketListWindow>("TiketsList", TextOf("Support.Tickets"));
        _window->write->CLICKED.Add(this, [this] { _overlay->Transition(TicketFormOfList(Here())); });
        _window->list->padding = {.top = Theme::margin, .bottom = Theme::gap};
        _window->list->ROW_NEEDED.Add(this, &TicketListState::ShowTicket);
        _window->list->RebuildContent(_shown.Count());
        _updates->AddTask(this, secondsBetweenRefreshes, [this] { Start(Refresh()); });
        _tickets->MESSAGE_CAME.Add(this, [this](int32_t) { Start(Refresh()); });
    }

    Routine Refresh()
    {
        co_await _tickets->Load();
        // Nothing has changed, so the rows stay as they are. Otherwise the copy is replaced before
        // the list is refreshed, since the new count and the indexes belong to the new copy.
        if (_shown == _tickets->All())
            co_return;
        _shown = _tickets->All();
        _window->list->RefreshContent(_shown.Count());
    }

    void ShowTicket(int32_t index)
    {
        const Ticket& ticket = _shown[index];
        Ref<TicketRow> row = _window->list->Take(_window->row);
        row->number->SetText(NumberOf(ticket));
        row->date->SetText(DateOf(ticket.updated));
        row->subject->SetText(ticket.subject);
        SetActive(row->subject, !ticket.subject.empty());
        row->lastMessage->SetText(ticket.lastMessage);
        SetActive(row->unread, ticket.unread > 0);
        row->unread->Show(ticket.unread);
        // The id is captured by value: `ticket` refers into `_shown`, which the next Refresh may
        // replace before the player presses the row.
        row->open->CLICKED.Add(this, [this, id = ticket.id] { Wait(OpenTicket(id)); });
    }

    Ref<TicketListWindow> _window;
    List<Ticket> _shown;

    Inject<UpdateManager> _updates{this};
};

// Asks whether there are any. A player who has never written is shown where to look for an answer first.
class TicketListStartState : public SupportState {
    void OnEnterState() override
    {
        OpenHeader(TextOf("Support.Tickets"));
        Wait(Run());
    }

    Routine Run()
    {
        ServerResponse<Faq> start = co_await Ask(_server->Init());
        if (start.IsError())
            co_return;
        _tickets->Count(start.data);
        // Without tickets there is nothing to load. If loading fails, the state stays under its
        // header and no other page follows.
        if (_tickets->Count() == 0 || !(co_await Ask(_tickets->Load())).IsError())
            _overlay->Transition(Tickets({}));
    }
};

void BuildTicketList(Build& b)
{
    b.Scroll("list", Stretch(0, 0, 0, 200));
    b.Button("write", Bottom(Theme::margin).Sized(700, 140), "#Support.Ask", Theme::yesButton);
    b.Sleeping<TicketRow>("row", Size(1008, 210), [&] {
        b.Button("open", Fill(), Theme::paperButton, [&] {
            b.Caption("number", Corner(Edge::Left, Edge::Top, 40, 24).Sized(500, 60), Theme::counterSize);
            b.Caption("date", Corner(Edge::Right, Edge::Top, 40, 30).Sized(400, 46), Theme::smallSize);
            auto words = b.Column("words", Corner(Edge::Left, Edge::Bottom, 40, 24).Sized(900, 100), [&] {
                for (const char* name : {"subject", "lastMessage"})
                    b.Caption(name, Size(900, 48), Theme::textSize)->EditFormat().alignment = {0, 0.5f};
            });
            // Two lines of 48 take 96 of the column's 100, so there is no room for more than 4
            // between them.
            words->SetSpacing(0);
        });
        b.Badge("unread");
    });
}

}

Overlay::Way TicketListStart()
{
    return Overlay::To<TicketListStartState>();
}

Overlay::Way TicketList(Overlay::Way previous)
{
    return Overlay::To<TicketListState>(std::move(previous));
}

void AddTicketList(Views& views)
{
    views.Add<TicketListWindow>("SupportTiketsList", BuildTicketList);
}

}
