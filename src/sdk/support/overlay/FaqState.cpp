/*
 * Runs the search box above a page of questions and folds that box away while the player reads. A
 * change of the words rebuilds the rows: ShowRows clears them, ShowResults fills them if there are
 * words, and ShowPage lets the derived state show or hide its own part. OfferSearch has to come
 * first, as it sets the window that the other methods use.
 */
#include "sdk/support/overlay/FaqState.h"

namespace ZandorraSDK {

using namespace Placement;

// --- The box above

void FoldingScroll::OnCreate()
{
    // Offsets from the top are negative, so a list that starts 190 below it gives 190. Read before
    // Fold changes it.
    _headHeight = -RectOf(*this)->OffsetMax().y;
}

void FoldingScroll::OnEnable()
{
    ScrollView::OnEnable();
    Fold(false);
}

void FoldingScroll::ShowBeginning()
{
    Fold(false);
    SetPosition({0, 1});
}

void FoldingScroll::OnLateUpdate()
{
    ScrollView::OnLateUpdate();
    float read = content->AnchoredPosition().y + MissingWay().y; // dragging it beyond its end isn't reading
    // Two limits keep the box from flickering: with a head of 190 it folds above 380 and comes
    // back only at 95 or less.
    bool isFolded = read > _headHeight * (_isFolded ? 0.5f : 2);
    if (isFolded == _isFolded)
        return;
    Fold(isFolded);
    // The upper edge has just moved by the height of the head, so the content moves against it and
    // the text stays put. A position of 380 becomes 190, still above the 95 that would unfold it.
    MoveOrigin({0, isFolded ? -_headHeight : _headHeight});
}

void FoldingScroll::Fold(bool isFolded)
{
    _isFolded = isFolded;
    SetActive(head, !isFolded);
    RectOf(*this)->SetOffsetMax({0, isFolded ? 0 : -_headHeight});
}

// --- What is found

void FaqState::OfferSearch(const Ref<FaqWindow>& window, const String& questionId)
{
    _faq = window;
    _faq->ask->CLICKED.Add(this, [this, questionId] { OpenForm(questionId); });
    _faq->search->SetSilently(_search);
    _faq->search->CHANGED.Add(this, [this](const std::string&) { ShowRows(); });
    ShowRows();
}

void FaqState::ShowRows()
{
    DestroyChildren(_faq->rows->Object());
    _faq->list->ShowBeginning();
    bool isSearching = !Words().empty();
    _hasFoundNothing = false;
    SetActive(_faq->result, isSearching);
    if (isSearching)
        ShowResults();
    // Comes last, since a derived ShowPage may ask HasFoundNothing, which ShowResults sets.
    ShowPage(!isSearching);
}

void FaqState::ShowResults()
{
    std::vector<const Question*> found = _questions->Search(Words());
    _hasFoundNothing = found.empty();
    _faq->result->SetText(found.empty()
                              ? TextOf("Support.NothingFound")
                              : fmt::format("{} {}", found.size(), TextOf("Support.Coincidences")));
    for (const Question* question : found)
        AddQuestion(*question);
}

void FaqState::AddQuestion(const Question& question)
{
    AddRow(question.title, [this, id = question.id] { Wait(OpenQuestion(id)); });
}

void FaqState::AddRow(std::string_view title, std::function<void()> open)
{
    Ref<FaqRow> row = Clone(_faq->row, _faq->rows->Object());
    row->title->SetText(title);
    row->open->CLICKED.Add(this, std::move(open));
}

void FaqState::Leave()
{
    // Uses SetText and not SetSilently, so that the change is told and ShowRows brings the page
    // back.
    if (Words().empty())
        SupportState::Leave();
    else
        _faq->search->SetText("");
}

void BuildSearch(Build& b, float roomBelow)
{
    // The list leaves roomBelow free for what stands at the bottom. The names match the slots of
    // FaqWindow and FaqRow.
    b.Input("search", Top(Theme::margin).Sized(1008, 130), "#Support.Search");
    b.Scroll("list", Stretch(0, 190, 0, roomBelow), [&] {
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

}
