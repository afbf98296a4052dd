/*
 * Lets the player browse topics and their questions, after loading the questions when the help is
 * opened. One state serves both lists: without a topic it lists the topics, with one the questions
 * in it, and a tap on a topic enters the same state again with a way back. The search and the rows
 * come from FaqState, which calls ShowPage when the rows are to be filled.
 */
#include "engine/assets/Views.h"
#include "sdk/support/overlay/FaqState.h"
#include "sdk/support/overlay/SupportHeader.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

namespace {

// Shows topics, or the questions of one, or those that fit what the player types.
class FaqListState : public FaqState {
public:
    explicit FaqListState(std::string search) : FaqState({}, std::move(search)) {}
    FaqListState(Overlay::Way previous, Topic topic, std::string search)
        : FaqState(std::move(previous), std::move(search)),
          _topic(std::move(topic))
    {}

private:
    void OnEnterState() override
    {
        auto window = _topic ? OpenPage<FaqWindow>("FaqList", _topic->title, TextOf("Support.Category"))
                             : OpenPage<FaqWindow>("FaqList", TextOf("Support.FAQ"), TextOf("Support.Help"));
        OfferTickets();
        // Calls ShowPage at once, so the window has to be open by now.
        OfferSearch(window);
    }

    void ShowPage(bool isShown) override
    {
        // The rows are empty here: ShowRows has destroyed the old ones before it calls this.
        if (isShown && _topic)
            ShowQuestions();
        else if (isShown)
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

    // With the words that the player has searched for.
    Overlay::Way Here() const override
    {
        // Takes the words as they are now, not those the page was opened with, so that coming back
        // shows the same search.
        return _topic ? TopicList(_previous, *_topic, Words()) : FaqList(Words());
    }

    std::optional<Topic> _topic;
};

// Loads the questions. Without them the tickets follow, so that the player can write.
class FaqStartState : public SupportState {
    void OnEnterState() override
    {
        OpenHeader(TextOf("Support.FAQ"));
        Wait(Run());
    }

    Routine Run()
    {
        ServerResult faq = co_await Ask(_overlay->InitFaq());
        // The tickets are loaded before their page is entered. The result isn't looked at, so a
        // second error still leads there.
        if (faq.IsError())
            co_await _tickets->Load(); // it will be tried again
        _overlay->Transition(faq.IsError() ? Tickets({}) : FaqList());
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
    views.Add<FaqWindow>("SupportFaqList", [](Build& b) { BuildSearch(b, 200); });
}

}
