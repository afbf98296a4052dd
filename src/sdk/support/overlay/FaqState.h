#pragma once

#include "engine/assets/Build.h"
#include "sdk/overlay/TruncatedText.h"
#include "sdk/support/overlay/SupportState.h"

namespace ZandorraSDK {

class FaqRow : public Component {
public:
    SLOT(Button, open);
    SLOT(TruncatedText, title);
};

// Takes the room of what lies above it while the player reads on. The text stays where it is.
class FoldingScroll : public ScrollView {
public:
    Ref<LayoutRect> head;

    void ShowBeginning();

    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    void Fold(bool isFolded);

    float _headHeight = 0;
    bool _isFolded = false;
};

// A page with a box in which the player searches all questions.
class FaqWindow : public Window {
public:
    SLOT(InputField, search);
    SLOT(FoldingScroll, list); // of what was found
    SLOT(Text, result);
    SLOT(Column, rows);
    TEMPLATE(FaqRow, row);
    SLOT(Button, ask);

    void OnCreate() override { list->head = RectOf(*search); }
};

// The state of a window with questions.
class FaqState : public SupportState {
protected:
    FaqState(Overlay::Way previous, std::string search)
        : SupportState(std::move(previous)),
          _search(std::move(search))
    {}

    // The question that is open belongs to whatever the player then writes.
    void OfferSearch(const Ref<FaqWindow>& window, const String& questionId = {});
    // Shows or hides the rest of the page, which is there while the player doesn't search.
    virtual void ShowPage(bool isShown) = 0;

    void AddRow(std::string_view title, std::function<void()> open);
    void AddQuestion(const Question& question);

    bool HasFoundNothing() const { return _hasFoundNothing; }            // for the player's words
    const std::string& Words() const { return _faq->search->GetText(); } // that the player searches for
    void Leave() override;                                               // a search ends first

private:
    void ShowRows();
    void ShowResults();

    Ref<FaqWindow> _faq;
    std::string _search; // with which it opens
    bool _hasFoundNothing = false;
};

// Builds the search, with the button to ask at the bottom.
void BuildSearch(Build& b, float roomBelow);

}
