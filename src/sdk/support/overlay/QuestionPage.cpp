/*
 * Shows a question with its answer, asks whether it has helped and, if not, offers to write a
 * ticket. On entry the article is built block by block from cloned templates; then OfferSearch
 * starts the search, which switches between the answer and the results through ShowPage. The two
 * bars and the button to ask share the bottom of the window, and ShowVote decides which of them is
 * seen. Links in the text lead to another question or out of the app.
 */
#include "engine/assets/Views.h"
#include "engine/platform/App.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/QuickTaps.h"
#include "sdk/overlay/ActionText.h"
#include "sdk/support/overlay/FaqState.h"
#include "sdk/support/overlay/PictureView.h"
#include "sdk/support/overlay/SupportHeader.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class QuestionWindow : public FaqWindow {
public:
    SLOT(FoldingScroll, page);
    SLOT(Text, title);
    SLOT(Column, article);
    TEMPLATE(ActionText, paragraph);
    TEMPLATE(PicturePages, pictures);

    SLOT(LayoutRect, vote);
    SLOT(Button, no);
    SLOT(Button, yes);
    SLOT(LayoutRect, offer); // shown when the answer hasn't helped
    SLOT(Button, takeBack);
    SLOT(Button, write);

    void OnCreate() override
    {
        FaqWindow::OnCreate();
        // Both scrolls lie under the same search box and fold it away, so the page needs the head
        // that the base class gives only to the list.
        page->head = RectOf(*search);
    }
};

class QuestionState : public FaqState {
public:
    QuestionState(Overlay::Way previous, Question question, std::string search)
        : FaqState(std::move(previous), std::move(search)),
          _question(std::move(question))
    {}

private:
    void OnEnterState() override
    {
        // There may be no topic for the question; the heading is then empty.
        const Topic* topic = _questions->TopicOf(_question.id);
        _window = OpenPage<QuestionWindow>("Question", topic ? topic->title : "", TextOf("Support.Category"));
        OfferTickets();
        _window->title->SetText(_question.title);
        _window->yes->CLICKED.Add(this, [this] { Vote(true); });
        _window->no->CLICKED.Add(this, [this] { Vote(false); });
        _window->takeBack->CLICKED.Add(this, [this] {
            _questions->TakeBackVote(_question.id);
            ShowVote();
        });
        _window->write->CLICKED.Add(this, [this] { _overlay->Transition(TicketForm(Here(), _question.id)); });
        // Clears what an earlier question may have left in this window.
        DestroyChildren(_window->article->Object());
        for (const Article& block : _question.article)
            Add(block);
        _window->page->ShowBeginning();
        // Calls ShowPage at once, which uses _window, so this comes after the window is set.
        OfferSearch(_window, _question.id);
        _server->Tell(_question.id, QuestionNews::Viewed);
    }

    void ShowPage(bool isShown) override
    {
        SetActive(_window->page, isShown);
        SetActive(_window->list, !isShown);
        // Needed while searching too, since the bars depend on whether the search has found
        // anything.
        ShowVote();
    }

    Overlay::Way Here() const override { return QuestionPage(_previous, _question, Words()); }

    // --- The answer

    void Add(const Article& block)
    {
        if (block.type == ArticleType::Text)
            AddParagraph(block.text);
        // The type is part of the loop's condition, so other blocks skip it. Numbers start at 1:
        // the second item gets "2. " before it, or "- " in a list without numbers.
        for (int32_t i = 0; block.type == ArticleType::List && i < block.list.Count(); ++i) {
            bool isNumbered = block.listType == ListType::Number;
            AddParagraph((isNumbered ? fmt::format("{}. ", i + 1) : "- ") + block.list[i]);
        }
        if (block.type == ArticleType::Image)
            AddPictures(block.images);
    }

    // Links are written as <a href="target">words</a>.
    void AddParagraph(std::string_view text)
    {
        constexpr std::string_view start = "<a href=\"", middle = "\">", end = "</a>";
        Ref<ActionText> paragraph = Clone(_window->paragraph, _window->article->Object());
        std::string marked;
        for (;;) {
            // Each search starts where the one before has hit, and one that starts at npos finds
            // nothing. So testing the last result covers all three, and an unfinished link stays
            // in the text as it is.
            size_t link = text.find(start), words = text.find(middle, link), close = text.find(end, words);
            if (close == text.npos)
                break;
            // With a link at 4 and the target "12", the middle is found at 15: the target is the 2
            // characters from 13 on, and the words begin at 17.
            std::string target(text.substr(link + start.size(), words - link - start.size()));
            words += middle.size();
            marked += text.substr(0, link);
            // The mark carries the index that the action is about to get, so it has to be made
            // before push_back.
            marked += ActionText::Mark(paragraph->actions.size(), text.substr(words, close - words));
            paragraph->actions.push_back([this, target] { Follow(target); });
            text.remove_prefix(close + end.size());
        }
        // Adds what follows the last link, or the whole text if there was none.
        paragraph->SetMarkedText(marked.append(text));
    }

    void Follow(const std::string& target)
    {
        // A target with a scheme is an address to open outside; anything else is taken as the id
        // of a question.
        if (target.find("://") != target.npos)
            App::OpenUrl(target);
        else
            Wait(OpenQuestion(target));
    }

    void AddPictures(const List<String>& urls)
    {
        std::vector<Picture> pictures;
        for (const String& url : urls) {
            // Nothing is awaited here: a picture gets in only if it is there at this moment.
            if (Task<Picture> load = _pictures->LoadAndKeep(url); load.IsDone() && load.Result())
                pictures.push_back(load.Result());
        }
        if (pictures.empty())
            return;
        Ref<PicturePages> view = Clone(_window->pictures, _window->article->Object());
        Ref<LayoutRect> rect = RectOf(*view);
        constexpr float highest = 1200;
        // The pages share one height, which the first picture gives at full width. At a width of
        // 940, 1000 by 500 gives 470, while 500 by 1000 would give 1880 and is held at 1200. It is
        // set before Show, which sizes the pages by it.
        rect->SetSize(Axis::Y,
            std::min(highest, rect->Width() * float(pictures[0]->Height()) / float(pictures[0]->Width())));
        view->Show(pictures);
        // The handler holds its own copy of the list, as the local one ends with this method.
        view->CLICKED.Add(
            this, [this, pictures] { _overlay->Get<PictureWindow>("OpenImage")->Show(pictures); });
    }

    // --- Whether it has helped

    void Vote(bool isHelpful)
    {
        _questions->Vote(_question.id, isHelpful);
        ShowVote();
    }

    void ShowVote()
    {
        // There are three answers: none yet, yes and no. Negating the optional asks whether there
        // is no vote, while comparing it with false asks for a no. So no vote shows the question,
        // a no the offer, and a yes neither. A search without results replaces both with the
        // button to ask.
        std::optional<bool> isHelpful = _questions->IsHelpful(_question.id);
        SetActive(_window->ask, HasFoundNothing());
        SetActive(_window->vote, !HasFoundNothing() && !isHelpful);
        SetActive(_window->offer, !HasFoundNothing() && isHelpful == false);
        CatchQuickTaps(); // these buttons take each other's place
    }

    Question _question;
    Ref<QuestionWindow> _window;
};

void BuildQuestionPage(Build& b)
{
    auto addWords = [&](const char* name, float size) {
        auto text = b.Text(name, Size(940, 60), size);
        text->EditFormat().alignment = {0, 1};
        text.With<SizeFitter>([](SizeFitter& fitter) { fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred); });
        return text;
    };
    BuildSearch(b, 210);
    auto page = b.Scroll("page", Stretch(0, 190, 0, 210), [&] {
        auto title = addWords("title", 54);
        title->EditFormat().font = &Font::Title();
        title->SetColor(Theme::ink);
        b.Column("article", {});
    });
    page->content->Object()->Get<Column>()->SetPadding({.top = 50, .bottom = 50});
    // Sleeps outside the page as a template; AddParagraph puts its clones into the article.
    addWords("paragraph", Theme::textSize).Object()->Sleep();
    b.Sleeping<PicturePages>("pictures", Size(940, 500), [&] { BuildPicturePages(b); });

    auto addBar = [&](const char* name, std::string_view words, const Build::Children& buttons) {
        // The height of 210 is the room that the list and the page leave free below, so these
        // numbers have to change together.
        return b.Box(
            name, Place{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}}.Sized(0, 210), [&] {
                b.Text("words", Top(0).Sized(900, 50), Theme::textSize, words);
                b.Row("buttons", Bottom(Theme::margin), buttons);
            });
    };
    addBar("vote", "#Support.DidItHelp", [&] {
        b.Button("no", Size(338, 120), "#Support.No", Theme::paperButton);
        b.Button("yes", Size(338, 120), "#Support.Yes", Theme::yesButton);
    });
    addBar("offer", "#Support.TellUsMore", [&] {
        // 120 and 556 make 676, as do the two 338 of the other bar, so the buttons keep their
        // outer edges when the bars change places.
        b.Button("takeBack", Size(120, 120), "‹", Theme::paperButton);
        b.Button("write", Size(556, 120), "#Support.Ask", Theme::yesButton);
    }).Hidden();
}

}

Overlay::Way QuestionPage(Overlay::Way previous, Question question, std::string search)
{
    return Overlay::To<QuestionState>(std::move(previous), std::move(question), std::move(search));
}

void AddQuestionPage(Views& views)
{
    // The names are those by which the windows are opened, with "Support" before them.
    views.Add<QuestionWindow>("SupportQuestion", BuildQuestionPage);
    views.Add<PictureWindow>("SupportOpenImage", BuildPictureWindow);
}

}
