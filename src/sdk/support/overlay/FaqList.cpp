#include "engine/assets/Views.h"
#include "sdk/overlay/TruncatedText.h"
#include "sdk/support/overlay/SupportHeader.h"
#include "sdk/support/overlay/SupportState.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class FaqRow : public Component {
public:
    SLOT(Button, open);
    SLOT(TruncatedText, title);
};

class FaqListWindow : public Window {
public:
    SLOT(InputField, search);
    SLOT(Text, result);
    SLOT(ScrollView, list);
    SLOT(Column, rows);
    SLOT(Button, ask);
    TEMPLATE(FaqRow, row);
};

// Shows topics, or the questions of one, or those that fit what the player types.
class FaqListState : public SupportState {
public:
    explicit FaqListState(std::string search) : _search(std::move(search)) {}
    FaqListState(Overlay::Way previous, Topic topic, std::string search)
        : SupportState(std::move(previous)),
          _topic(std::move(topic)),
          _search(std::move(search))
    {}

private:
    void OnEnterState() override
    {
        _window = _topic ? OpenPage<FaqListWindow>("FaqList", _topic->title, TextOf("Support.Category"))
                         : OpenPage<FaqListWindow>("FaqList", TextOf("Support.FAQ"), TextOf("Support.Help"));
        OfferTickets();
        _window->ask->CLICKED.Add(this, [this] { OpenForm(); });
        _window->search->SetSilently(_search);
        _window->search->CHANGED.Add(this, [this](const std::string&) { ShowRows(); });
        ShowRows();
    }

    void ShowRows()
    {
        DestroyChildren(_window->rows->Object());
        _window->list->SetPosition({0, 1});
        const std::string& words = _window->search->GetText();
        SetActive(_window->result, !words.empty());
        if (!words.empty())
            ShowResults(words);
        else if (_topic)
            ShowQuestions();
        else
            ShowTopics();
    }

    void ShowTopics()
    {
        for (const Topic& topic : _questions->Topics())
            AddRow(topic.title, [this, topic] { _overlay->Transition(TopicList(Here(), topic)); });
    }
    void ShowQuestions()
    {
        for (const Question& question : _topic->questions)
            AddQuestion(question);
    }

    void ShowResults(const std::string& words)
    {
        std::vector<const Question*> found = _questions->Search(words);
        _window->result->SetText(found.empty()
                                     ? TextOf("Support.NothingFound")
                                     : fmt::format("{} {}", found.size(), TextOf("Support.Coincidences")));
        for (const Question* question : found)
            AddQuestion(*question);
    }

    void AddQuestion(const Question& question)
    {
        AddRow(question.title, [this, id = question.id] { Wait(OpenQuestion(id)); });
    }
    void AddRow(std::string_view title, std::function<void()> open)
    {
        Ref<FaqRow> row = Clone(_window->row, _window->rows->Object());
        row->title->SetText(title);
        row->open->CLICKED.Add(this, std::move(open));
    }

    // With the words that he has searched for.
    Overlay::Way Here() const override
    {
        const std::string& words = _window->search->GetText();
        return _topic ? TopicList(_previous, *_topic, words) : FaqList(words);
    }

    void Leave() override
    {
        if (_window->search->GetText().empty())
            SupportState::Leave();
        else
            _window->search->SetText("");
    }

    std::optional<Topic> _topic;
    std::string _search;
    Ref<FaqListWindow> _window;
};

void BuildFaqList(Build& b)
{
    b.Input("search", Top(Theme::margin).Sized(1008, 130), "#Support.Search");
    b.Scroll("list", Stretch(0, 190, 0, 200), [&] {
        b.Text("result", Size(1008, 60));
        b.Column("rows", {});
    });
    b.Button("ask", Bottom(Theme::margin).Sized(700, 140), "#Support.Ask", Theme::yesButton);
    b.Sleeping<FaqRow>("row", Size(1008, 140), [&] {
        b.Button("open", Fill(), Theme::paperButton, [&] {
            b.Caption("title", Left(40).Sized(860, 110), Theme::counterSize);
            b.Caption("more", Right(40).Sized(40, 90), Theme::buttonSize, "›");
        });
    });
}

// Loads the questions. Without them the tickets follow, so that the player can write.
class FaqStartState : public SupportState {
    void OnEnterState() override
    {
        OpenHeader(TextOf("Support.FAQ"));
        Wait(Run());
    }

    Routine Run()
    {
        ServerResult faq = co_await Ask(Load());
        if (faq.IsError())
            co_await _tickets->Load(); // it will be tried again
        _overlay->Transition(faq.IsError() ? Tickets({}) : FaqList());
    }

    Task<ServerResult> Load()
    {
        ServerResponse<Faq> start = co_await _server->Init();
        if (start.IsError())
            co_return start;
        _tickets->Count(start.data);
        co_return co_await _questions->Load(start.data);
    }
};

}

Overlay::Way FaqStart()
{
    return Overlay::To<FaqStartState>();
}

Overlay::Way FaqList(std::string search)
{
    return Overlay::To<FaqListState>(std::move(search));
}

Overlay::Way TopicList(Overlay::Way previous, Topic topic, std::string search)
{
    return Overlay::To<FaqListState>(std::move(previous), std::move(topic), std::move(search));
}

void AddFaqList(Views& views)
{
    views.Add<FaqListWindow>("SupportFaqList", BuildFaqList);
}

}
